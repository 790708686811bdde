#pragma once

#include "game/Startup/Scenes/SceneState.h"

namespace Varnok {

// The main hub, to which the player comes after the login and after every battle. It opens again what he had open
// before, and leads a new player through the first story into his first battle.
class SceneStateLobby : public SceneStateBase {
public:
    using SceneStateBase::SceneStateBase;
    void Enter() override;
    void Exit() override;
    bool NeedClearGC() override { return true; }

    // The text's key of what the player is to hear as soon as he arrives.
    static inline std::string Notice;

protected:
    void LoadEnded() override { OpenHub(); }

private:
    Engine::FreeTask<> OpenHub();
    Engine::FreeTask<> ReopenForm();
    static void OpenWishedForm();
    static void ReopenRoom();
    Engine::FreeTask<> ShowFirstStory();
    static Engine::FreeTask<> StartFirstBattle();
};

}  // namespace Varnok

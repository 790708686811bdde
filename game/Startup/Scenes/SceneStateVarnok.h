#pragma once

#include "game/Startup/Scenes/SceneState.h"

class MapConfig;

namespace Varnok {

// Every battle of the game; BattleKind::Enter leads here. The .cpp file tells its whole course, from the loading of the
// scene to the last thing that is taken down.
//
// A battle that can't begin ends in the lobby, with a word to the player.
class SceneStateVarnok : public SceneStateBase {
public:
    using SceneStateBase::SceneStateBase;
    void Enter() override;
    void Exit() override;
    void Update() override;
    bool ExitFinish() override { return mbExitFinish; }
    bool NeedClearGC() override { return true; }

protected:
    void LoadEnded() override { Run(); }
    void LoadFailed() override;
    SceneStateID WayOut() const override { return SceneStateID::Lobby; }

private:
    using Step = Engine::Task<bool>;  // false: the battle can't go on

    Engine::FreeTask<> Run();
    Step SetUp();
    Step Begin(const MapConfig& map);

    // Waits for a step. False when it has failed, and when the battle was left meanwhile: then touch nothing any more.
    Step Done(Engine::Task<bool> step) const;
    Step Done(Engine::Task<> step) const;

    Engine::FreeTask<> TakeDown();
    static void StopUnits();
    static void ClearField();

    bool mbExitFinish = true;
};

}  // namespace Varnok

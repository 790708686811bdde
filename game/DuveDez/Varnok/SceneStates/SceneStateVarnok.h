#pragma once

#include "game/DuveDez/Varnok/Scenes/BattleSteps.h"
#include "game/DuveDez/Varnok/SceneStates/SceneState.h"

namespace Varnok {

// Every battle of the game. Who starts one stores its map and its kind in InGamingData first. The state sets up the
// world and the hero, and then begins as the kind of battle demands; it is left for another state, as a rule the lobby,
// and takes everything down again before that one begins.
class SceneStateVarnok : public SceneStateBase {
public:
    using SceneStateBase::SceneStateBase;
    void Enter() override;
    void Exit() override;
    void Update() override;
    bool ExitFinish() override { return mbExitFinish; }
    bool NeedClearGC() override { return true; }

protected:
    void LoadEnded() override;
    void LoadFailed() override;
    SceneStateID WayOut() const override { return SceneStateID::Lobby; }

private:
    static void SetUp();
    Engine::Task<> Begin();
    Engine::Task<> TakeDown();

    int32_t m_Battle = 0;  // tells the routines of a battle that it is over
    bool mbExitFinish = true;
};

}  // namespace Varnok

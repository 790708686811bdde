/*
 * Makes one object for each state of the game and one for the idle phase of a battle, and hands
 * them to the factories. The static variables are filled at the first call; a later call would
 * register the same objects again.
 */
#include "game/Startup/Scenes/SceneStateSet.h"

#include "game/Basics/States/StateFactory.h"
#include "game/Startup/Scenes/SceneState.h"
#include "game/Startup/Scenes/SceneStateLobby.h"
#include "game/Startup/Scenes/SceneStateVarnok.h"

namespace Varnok {

void SceneStateSet::Initialize() {
    // One of each for the whole run.
    static const Engine::Ref<SceneStateBase> states[] = {
        Engine::Make<SceneStateLogo>(SceneStateID::Logo),   Engine::Make<SceneStateLogin>(SceneStateID::Login),
        Engine::Make<SceneStateFirst>(SceneStateID::First), Engine::Make<SceneStateChoose>(SceneStateID::Choose),
        Engine::Make<SceneStateLobby>(SceneStateID::Lobby), Engine::Make<SceneStateVarnok>(SceneStateID::Varnok),
        Engine::Make<SceneStateTest>(SceneStateID::Test),
    };
    auto& factory = StateFactory<SceneStateID, State<SceneStateID>>::Instance();
    for (const auto& state : states) factory.RegisterState(state);
}

// This factory is separate from the one above, as its id type differs, so equal numbers in the two
// enums don't meet.
void BattleStateSet::Initialize() {
    static const Engine::Ref<BattleStateIdle> idle = Engine::Make<BattleStateIdle>();
    StateFactory<BattleStateID, State<BattleStateID>>::Instance().RegisterState(idle);
}

}  // namespace Varnok

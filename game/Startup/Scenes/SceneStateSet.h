#pragma once

#include "game/Basics/States/State.h"

namespace Varnok {

// The states of the whole game.
class SceneStateSet {
public:
    // Registers them; the start-up does so once.
    static void Initialize();
};

// The phases of a battle. No machine runs them so far.
ENGINE_ENUM(BattleStateID, int32_t, Idle = 0, Initialize = 1, Prepare = 2, Begin = 3, End = 4, Restart = 5, Return = 6,
            Exit = 7)
class BattleStateBase : public State<BattleStateID> {
public:
    using State::State;
};
class BattleStateIdle final : public BattleStateBase {
public:
    BattleStateIdle() : BattleStateBase(BattleStateID::Idle) {}
};
class BattleStateSet {
public:
    static void Initialize();
};

class StateSet {
public:
    static void Initialize() {}
};

}  // namespace Varnok

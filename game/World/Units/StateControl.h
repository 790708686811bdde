#pragma once

#include "engine/Core/Enum.h"
#include "engine/Ecs/Entity.h"

namespace Varnok {

ENGINE_ENUM(StateProcess, int32_t, None = 0, Change = 1, Revert = 2, Command = 3)

// How code outside of the world asks an entity for another state of behaviour, by number, and how the entity says that
// it is done. State 0 is idle. A later request takes the place of an earlier one.
struct StateControlComponent {
    StateProcess process = StateProcess::None;
    int32_t previousState = 0, currentState = 0, nextState = 0;

    bool IsValidTick() const { return process == StateProcess::None; }  // nothing is asked for
    void InformChange(int32_t stateID) {
        if (stateID != currentState) Ask(StateProcess::Change, stateID);
    }
    void InformRevert(int32_t /*stateID*/) {
        if (currentState != 0) Ask(StateProcess::Revert, 0);
    }
    // The entity is in the next state; a command may go on there until CommandFinish.
    void InformFinish(bool command) {
        previousState = currentState;
        currentState = nextState;
        process = command ? StateProcess::Command : StateProcess::None;
    }
    void CommandFinish() {
        if (process == StateProcess::Command) process = StateProcess::None;
    }

private:
    void Ask(StateProcess what, int32_t state) {
        nextState = state;
        process = what;
    }
};

// Writes such requests. An entity without the component hears nothing.
class StateControlManager {
public:
    static void InformChange(Engine::Entity entity, int32_t stateID);
    static void InformRevert(Engine::Entity entity, int32_t stateID);
    static void InformChangeImmediate(Engine::Entity entity, int32_t stateID);
    static void InformRevertImmediate(Engine::Entity entity, int32_t stateID);
};

}  // namespace Varnok

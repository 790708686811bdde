/*
 * Registers two controllers as components, and has the removal of a unit take its agent out of
 * SoldierStateController.
 */
#include "game/Rules/Agents/SoldierStateAgentB.h"

#include "game/World/Simulation/ElementRemoveManager.h"

namespace Varnok {

ENGINE_REGISTER(OrcaSimpleStateController, Engine::Component);
ENGINE_REGISTER(SoldierStateController, Engine::Component);

void SoldierStateController::InitInstance() {
    RemovalRegistrations::Get().StandAgent = [](int32_t uniqueID) {
        // Looked up at each call: without a controller nothing happens.
        if (const auto instance = Instance()) instance->UnregisterAgent(uniqueID);
    };
}

}  // namespace Varnok

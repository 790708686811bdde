/*
 * Lends the assistant's component to callers that need a routine started or a single action run
 * later.
 */
#include "game/Startup/DriverAssistant.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(DriverAssistant, Engine::Component);

void DriverAssistant::DoOnceAction() {
    // The field is emptied before the call, so an action that registers a successor doesn't have
    // it wiped afterwards.
    if (const auto action = std::exchange(m_OnceAction, nullptr)) action();
}

Engine::RoutineHandle DriverAssistant::CoroutineOn(Engine::Routine routine) {
    if (const auto instance = Instance()) return instance->StartRoutine(std::move(routine));
    LogManager::Error("DriverAssistant instance is null!");
    return {};
}

void DriverAssistant::CoroutineOff(Engine::RoutineHandle routine) {
    if (Instance())
        routine.Stop();
    else
        LogManager::Error("DriverAssistant instance is null!");
}

}  // namespace Varnok

/*
 * Passes state requests on to an entity through its interface, does nothing for a null one, and
 * logs what happens. No state is kept here: the entity itself knows which state it is in and which
 * names it ignores.
 */
#include "game/World/Scenes/StateManager.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

void StateManager::InitGlobalState(IStateEntity* entity, const std::string& stateName) {
    if (!entity) return;
    LogManager::FormatDebug("{0} initialize global state: {1}", entity->StateEntityName(), stateName);
    entity->InitGlobalState(stateName);
}

void StateManager::RevertState(IStateEntity* entity) {
    if (!entity) return;
    entity->RevertState();
    // Logged after the revert, so the name shown is that of the state the entity has gone back to.
    LogManager::FormatDebug("{0} revert previous state: {1}", entity->StateEntityName(), entity->CurrentStateName());
}

bool StateManager::IsCurrentState(const IStateEntity* entity, const std::string& stateName) {
    return entity && entity->IsCurrentState(stateName);
}

void StateManager::ChangeState(IStateEntity* entity, const std::string& stateName) {
    // A request for the state the entity is already in ends here, without a log line or a debug
    // event.
    if (!entity || entity->IsCurrentState(stateName)) return;
    if (entity->IsIgnoreState(stateName)) {
        LogManager::FormatDebug("{0} ignore state: {1} auto find next...", entity->StateEntityName(), stateName);
        // The ignored name is dropped: neither the entity's ChangeState nor the event below runs
        // for it.
        return entity->FindNextState();
    }
    LogManager::FormatDebug("{0} change state: {1}", entity->StateEntityName(), stateName);
    entity->ChangeState(stateName);
    const SwitchData* switches = SwitchDataManager::Instance().GetCommonData();
    if (switches && switches->showStateDebug)
        EventDispatcher::TriggerEvent(Events::DebugEvent::ChangeState, entity->EntityUniqueID(), stateName);
}

}  // namespace Varnok

/*
 * Passes requests for another state to the StateControlComponent of an entity. The four public
 * methods share Inform and differ only in the request and in how it is written. A missing entity
 * or component ends it without a word.
 */
#include "game/World/Units/StateControl.h"

#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {
namespace {

using Engine::Entity;

void Inform(Entity entity, int32_t stateID, void (StateControlComponent::*request)(int32_t), bool immediate) {
    if (!EntityCommonManager::ExistEntity(entity)) return;
    auto* control = EntityWorldManager::World().Find<StateControlComponent>(entity);
    if (!control) return;
    if (immediate) return (control->*request)(stateID);
    // The request is made on a copy, so the component itself stays as it was until SetComponent
    // writes it. That call comes even when the request altered nothing.
    StateControlComponent changed = *control;
    (changed.*request)(stateID);
    EntityCommonManager::SetComponent(entity, changed);
}

}  // namespace

void StateControlManager::InformChange(Entity entity, int32_t stateID) {
    Inform(entity, stateID, &StateControlComponent::InformChange, false);
}
void StateControlManager::InformRevert(Entity entity, int32_t stateID) {
    Inform(entity, stateID, &StateControlComponent::InformRevert, false);
}
void StateControlManager::InformChangeImmediate(Entity entity, int32_t stateID) {
    Inform(entity, stateID, &StateControlComponent::InformChange, true);
}
void StateControlManager::InformRevertImmediate(Entity entity, int32_t stateID) {
    Inform(entity, stateID, &StateControlComponent::InformRevert, true);
}

}  // namespace Varnok

/*
 * Marks units as dead or hit, and keeps by unique id the callbacks that wait for a death to
 * finish. Ids are turned into entities first, so both Die and Hit end at their overload for an
 * entity. A callback stored by RegisterDead waits until InformDead is called with the same id;
 * Exit drops those still waiting without calling them.
 */
#include "game/Rules/Life/ElementDieManager.h"

#include <unordered_map>

#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {
namespace {

std::unordered_map<int32_t, ElementDieManager::DeadElement> ms_Element;

// Null for ids below 1, unknown ones, and mere scene objects.
Engine::Entity EntityOf(int32_t uniqueID) {
    const auto element = uniqueID >= 1 ? ElementCommonManager::GetElement(uniqueID) : nullptr;
    return element ? element->GetEntity() : Engine::Entity();
}

}  // namespace

void ElementDieManager::Die(Engine::Entity entity) {
    if (!EntityCommonManager::ExistEntity(entity)) return;
    EntityCommonManager::AddTagImmediate<DieTag>(entity);
    AI::TriggerBus::PostTrigger(VK_Battle::DoDie, {entity}, true);
}
void ElementDieManager::Die(int32_t uniqueID) {
    Die(EntityOf(uniqueID));
}
void ElementDieManager::Die(const DeadElement& element) {
    if (element.m_Entity.IsNull()) return;
    if (element.m_DeadFunc) RegisterDead(element);
    Die(element.m_Entity);
}

void ElementDieManager::Die(Engine::Entity entity, const DieEventExtraArg& arg) {
    if (!EntityCommonManager::HasTag<DieComponent>(entity)) return;
    // Written before the event goes out, so that whoever handles DoDie finds the argument in
    // place.
    EntityWorldManager::World().Get<DieComponent>(entity).triggerArg = arg;
    Die(entity);
}
void ElementDieManager::Die(int32_t uniqueID, const DieEventExtraArg& arg) {
    Die(EntityOf(uniqueID), arg);
}

void ElementDieManager::RegisterDead(const DeadElement& element) {
    ms_Element[element.m_UniqueID] = element;
}
void ElementDieManager::InformDead(int32_t uniqueID) {
    // Taken out of the map before the call, so that the callback may register or clear entries
    // freely, and a second call for the same id finds nothing.
    const auto found = ms_Element.extract(uniqueID);
    if (!found.empty() && found.mapped().m_DeadFunc)
        found.mapped().m_DeadFunc(found.mapped().m_ClassifyID, uniqueID, found.mapped().m_Entity);
}
void ElementDieManager::Exit() {
    ms_Element.clear();
}

void ElementHitManager::Hit(Engine::Entity entity) {
    EntityCommonManager::AddTag<HitTag>(entity);
}
void ElementHitManager::Hit(int32_t uniqueID) {
    Hit(EntityOf(uniqueID));
}

}  // namespace Varnok

/*
 * Keeps one table from unique id to classification behind a mutex and fills it from tagged
 * entities. The system tries to register each entity that carries PropertyInitializeTag and takes
 * the tag off in the same visit. PropertyManagementTag then marks those whose own record went in,
 * which matters because UnregisterElement goes by id alone.
 */
#include "game/World/Simulation/EntityPropertyManager.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(PropertyInitializeAuthoring, Authoring);
[[maybe_unused]] static const TagBaker<PropertyInitializeAuthoring, PropertyInitializeTag> PropertyInitializeBaker;

std::mutex EntityPropertyManager::ms_Locker;
std::unordered_map<int32_t, EntityPropertyManager::PropertyElement> EntityPropertyManager::ms_Elements;

void EntityPropertyManager::Clear() {
    std::lock_guard lock(ms_Locker);
    ms_Elements.clear();
}

bool EntityPropertyManager::RegisterElement(const PropertyElement& element) {
    if (element.uniqueID <= 0) return false;
    std::lock_guard lock(ms_Locker);
    // A stored record stays untouched: with {7, 1} in the table, {7, 2} is refused and 7 keeps
    // class 1.
    const bool isFirst = ms_Elements.emplace(element.uniqueID, element).second;
    if (!isFirst) LogManager::Error("EntityPropertyManager repeat to add element: " + std::to_string(element.uniqueID));
    return isFirst;
}

void EntityPropertyManager::UnregisterElement(int32_t uniqueID) {
    std::lock_guard lock(ms_Locker);
    ms_Elements.erase(uniqueID);
}

bool EntityPropertyManager::ExistElement(int32_t uniqueID) {
    // GetElements takes the lock itself, and std::mutex is not recursive, so it must not be held
    // here.
    return !GetElements({uniqueID}).empty();
}

EntityPropertyManager::PropertyElement EntityPropertyManager::GetElement(int32_t uniqueID) {
    const std::vector<PropertyElement> found = GetElements({uniqueID});
    return found.empty() ? PropertyElement() : found.front();
}

std::vector<EntityPropertyManager::PropertyElement> EntityPropertyManager::GetElements(
    const std::vector<int32_t>& uniqueIDs) {
    std::vector<PropertyElement> elements;
    std::lock_guard lock(ms_Locker);
    // Unknown ids are skipped and repeated ones repeat: {5, 9, 5} with only 5 stored gives two
    // records.
    for (const int32_t id : uniqueIDs) {
        const auto found = ms_Elements.find(id);
        if (found != ms_Elements.end()) elements.push_back(found->second);
    }
    return elements;
}

void PropertyInitializeSystem::Update(Engine::World& world) {
    static const Engine::Query waiting =
        Engine::All<UniqueIDComponent, BoidClassifyComponent, PropertyInitializeTag>().None<RemoveTag>();
    world.Visit(waiting, [&](Engine::Entity entity) {
        const int32_t id = world.Get<UniqueIDComponent>(entity).identify;
        const int32_t classify = world.Get<BoidClassifyComponent>(entity).classifyID;
        // Who was refused must not take the first one's record away when it is removed.
        if (classify > 0 && EntityPropertyManager::RegisterElement({id, classify}))
            world.Add<PropertyManagementTag>(entity);
        // Taken off after a refusal, too; otherwise a duplicate id would log its error again on
        // each update.
        world.Remove<PropertyInitializeTag>(entity);
    });
}

}  // namespace Varnok

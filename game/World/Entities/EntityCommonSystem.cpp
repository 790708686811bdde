/*
 * Records component changes for the begin of the simulation and looks up entities by unique id.
 * QueryEntity passes a single id to QueryEntities, which walks the world once for all ids wanted.
 */
#include "game/World/Entities/EntityCommonSystem.h"

#include "game/World/Entities/Identity.h"

namespace Varnok {

using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

void EntityCommonSystem::AddComponents(Entity entity, const Engine::ComponentTypes& types) {
    if (m_world->Exists(entity)) m_world->Commands(Engine::Playback::BeginSimulation).Add(entity, types);
}
void EntityCommonSystem::RemoveComponents(Entity entity, const Engine::ComponentTypes& types) {
    if (m_world->Exists(entity)) m_world->Commands(Engine::Playback::BeginSimulation).Remove(entity, types);
}

bool EntityCommonSystem::QueryEntity(int32_t uniqueID, Entity& resultEntity, Vector3& resultPos) const {
    std::vector<Entity> entities;
    std::vector<Vector3> positions;
    // Ids below 1 are refused before the search. When several entities share the id, back() takes
    // the last one visited.
    const bool found = uniqueID > 0 && QueryEntities({uniqueID}, entities, positions);
    resultEntity = found ? entities.back() : Entity();
    resultPos = found ? positions.back() : Vector3();
    return found;
}

bool EntityCommonSystem::QueryEntities(const std::vector<int32_t>& uniqueIDs, std::vector<Entity>& entities,
                                       std::vector<Vector3>& positions) const {
    if (uniqueIDs.empty()) return false;
    static const Engine::Query named = Engine::All<UniqueIDComponent, LocalTransform>();
    // As a set, repeated ids count once and each entity costs one lookup.
    const std::unordered_set<int32_t> wanted(uniqueIDs.begin(), uniqueIDs.end());
    entities.clear();
    positions.clear();
    m_world->Each(named, [&](Entity entity, const UniqueIDComponent& id, const LocalTransform& place) {
        if (!wanted.contains(id.identify)) return;
        // Both lists grow together, so equal indices belong to the same entity; their order is
        // that of the walk, not of uniqueIDs.
        entities.push_back(entity);
        positions.push_back(place.Position);
    });
    return !entities.empty();
}

}  // namespace Varnok

#pragma once

#include <functional>
#include <span>

#include "engine/Ecs/World.h"
#include "game/World/Simulation/RemovalTags.h"

namespace Varnok {

// Asks for the removal of battle entities, hidden ones included; nothing happens while no battle runs. An entity of
// RelatedRemove is gone at the end of the next frame's simulation, one of Remove a frame later.
class ElementRemoveManager {
public:
    static void Remove(Engine::Entity entity);
    static void Remove(std::span<const Engine::Entity> entities);
    static void Remove(const Engine::Query& query);
    static void Remove(int32_t uniqueID);
    static void Remove(std::span<const int32_t> uniqueIDs);
    // With the book-keeping of its kind.
    static void RelatedRemove(Engine::Entity entity);
    static void RelatedRemove(const Engine::Query& query);
    // Callers clear what is out of view through OutsideRemoveSystem; this does nothing.
    static void OutsideRemove(const Engine::Query&) {}
};

// Where an entity is registered outside of the world, and has to be forgotten when it goes. Each part that keeps such a
// registration sets its function once; those not set are passed over.
struct RemovalRegistrations {
    std::function<void(int count)> DecreaseEnemies, DecreaseFish;
    std::function<void(Engine::Entity)> Materials, Address;
    std::function<void(int32_t uniqueID)> StandAgent, Effect;

    static RemovalRegistrations& Get();
};

}  // namespace Varnok

#pragma once
// In reserve: for agents that ask where their targets are (Rules/Agents/StateAgents.h).

#include "engine/Ecs/Transforms.h"
#include "game/World/Simulation/EntityWorldManager.h"

namespace Varnok {

// Where an entity stands in the world, for whoever isn't a system.
struct TransformSyncSystem {
    // As of the last transform stage. False, and zero, for an entity without a place.
    static bool FindPosition(Engine::Entity entity, Engine::Vector3& position) {
        const auto* matrix =
            EntityWorldManager::Exists() ? EntityWorldManager::World().Find<Engine::LocalToWorld>(entity) : nullptr;
        position = matrix ? Engine::Vector3(matrix->Value[3]) : Engine::Vector3();
        return matrix != nullptr;
    }
};

}  // namespace Varnok

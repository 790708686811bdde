#pragma once
// In reserve: for stats (Simulation/Stats.h).

#include "engine/Ecs/CommandBuffer.h"

namespace Varnok {

// Marks the stats of a context (see StatComponents.h).
class EntitiesExtension {
public:
    // At once.
    static void SetStatsChanged(Engine::World& entityMgr, Engine::Entity context, Engine::Entity receiver);
    static void SetStatsRemoved(Engine::World& entityMgr, Engine::Entity context);
    // By an event for StatsReceiveLinkSystem.
    static void SetStatsChanged(Engine::CommandBuffer& cmdBuffer, Engine::Entity context, Engine::Entity receiver);
    static void SetStatsRemoved(Engine::CommandBuffer& cmdBuffer, Engine::Entity context);
};

}  // namespace Varnok

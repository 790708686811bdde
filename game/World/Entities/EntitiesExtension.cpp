/*
 * Marks the stats in a context's buffer as changed or removed. The World versions tag each stat
 * entity directly, while the CommandBuffer versions record one new entity that carries the
 * request.
 */
#include "game/World/Entities/EntitiesExtension.h"

#include "game/World/Simulation/StatComponents.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::World;

// A copy: whoever marks a stat changes the world.
std::vector<StatBufElement> StatsOf(const World& world, Entity context) {
    const auto stats = world.Buffer<StatBufElement>(context);
    return {stats.begin(), stats.end()};
}

}  // namespace

void EntitiesExtension::SetStatsChanged(World& entityMgr, Entity context, Entity receiver) {
    for (const StatBufElement& stat : StatsOf(entityMgr, context)) {
        // The tag and the receiver go on the stat's own entity, not on the context; an empty
        // buffer marks nothing.
        entityMgr.Add<StatChangedTag>(stat.data);
        entityMgr.Add(stat.data, StatReceiveLink{receiver});
    }
}

void EntitiesExtension::SetStatsRemoved(World& entityMgr, Entity context) {
    for (const StatBufElement& stat : StatsOf(entityMgr, context)) entityMgr.Add<StatRemovedTag>(stat.data);
}

void EntitiesExtension::SetStatsChanged(Engine::CommandBuffer& cmdBuffer, Entity context, Entity receiver) {
    // Nothing changes until the buffer is played, and the stats themselves are not read here.
    cmdBuffer.Add(cmdBuffer.Create(), StatChangedComponent{context, receiver});
}

void EntitiesExtension::SetStatsRemoved(Engine::CommandBuffer& cmdBuffer, Entity context) {
    cmdBuffer.Add(cmdBuffer.Create(), StatRemovedComponent{context});
}

}  // namespace Varnok

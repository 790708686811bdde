/*
 * Puts tagged entities back to their stored transform, and notes the real time for entities with a
 * TimeAuthoring. The tag is the request and the component the memory: the tag goes after one
 * return, while the origin stays, so adding the tag again brings the entity back once more.
 */
#include "game/Rules/Motion/TransformOrigin.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "game/World/Entities/UnitTags.h"

namespace Varnok {

using Engine::Entity, Engine::LocalTransform, Engine::World;

ENGINE_REGISTER(TimeAuthoring, Authoring);

static const Engine::Baker<TimeAuthoring> TimeBaker([](const TimeAuthoring&, World& world, Entity to) {
    world.Add(to, TimeComponent{static_cast<float>(Engine::Time::Real())});
});

// Built at the first call, then shared by Create and Update.
static const Engine::Query& Returning() {
    static const Engine::Query returning =
        Engine::All<TransformOriginTag, TransformOriginComponent, LocalTransform>().None<RemoveTag, GhostTag>();
    return returning;
}
void TransformOriginSystem::Create(World&) {
    Require(Returning());
}
void TransformOriginSystem::Update(World& world) {
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    world.EachParallel(Returning(), [&](Entity entity, LocalTransform& place, const TransformOriginComponent& own) {
        // Replaces the whole transform, not just the position.
        place = own.origin;
        commands.Remove<TransformOriginTag>(entity);
    });
}

}  // namespace Varnok

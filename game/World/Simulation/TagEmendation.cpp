/*
 * Swaps some components of an entity for a limited time and then undoes the swap. The baker stores
 * the lists and the time of the end; the system makes the change on its first visit and reverts it
 * on a later one. Changes go through the command buffer of BeginSimulation, so no components are
 * added or removed during the parallel walk.
 */
#include "game/World/Simulation/TagEmendation.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::ComponentType, Engine::Entity, Engine::World;

ENGINE_REGISTER(TagEmendationAuthoring, Authoring);

const Engine::Baker<TagEmendationAuthoring> TagEmendationBaker([](const TagEmendationAuthoring& from, World& world,
                                                                  Entity to) {
    // A duration of 0 or less means no change at all, since the component isn't even added.
    if (from.duration > 0)
        world.Add(to, TagEmendationComponent{false, static_cast<float>(Engine::Time::Real()) + from.duration,
                                             from.addTypes, from.removeTypes});
});

class TagEmendationSystem : public Engine::System {
    const Engine::Query m_changed = Engine::All<TagEmendationComponent>().None<RemoveTag>();

    void Create(World&) override { Require(m_changed); }
    void Update(World& world) override {
        const float realTime = static_cast<float>(Engine::Time::Real());
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::BeginSimulation);
        world.EachParallel(m_changed, [&](Entity entity, TagEmendationComponent& change) {
            if (!change.once) {
                change.once = true;
                // Must come before the commands are recorded. If addTypes is {A, B} and the entity
                // already has A, only B is left, so the end removes B and keeps A.
                std::erase_if(change.addTypes, [&](ComponentType type) { return world.Has(entity, type); });
                std::erase_if(change.removeTypes, [&](ComponentType type) { return !world.Has(entity, type); });
                commands.Add(entity, change.addTypes);
                commands.Remove(entity, change.removeTypes);
            } else if (realTime >= change.emendationTime) {
                commands.Remove(entity, change.addTypes);
                commands.Add(entity, change.removeTypes);
                commands.Remove<TagEmendationComponent>(entity);
            }
        });
    }
};
VARNOK_SYSTEM(TagEmendationSystem);

}  // namespace
}  // namespace Varnok

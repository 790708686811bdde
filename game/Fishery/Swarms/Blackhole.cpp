/*
 * Moves each falling entity by its own velocity, turns it and bends that velocity towards the
 * centre, more strongly the closer it gets.
 */
#include "game/Fishery/Swarms/Blackhole.h"

#include "engine/Ecs/Transforms.h"
#include "game/Rules/Motion/DirectionMovers.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

class BlackholeSystem final : public Engine::System {
    const Engine::Query m_falling = Engine::All<BlackholeTag, BlackholeComponent, Engine::LocalTransform>();
    void Create(Engine::World&) override { Require(m_falling); }

    void Update(Engine::World& world) override {
        constexpr float Core = 2;  // in which nothing pulls
        world.EachParallel(m_falling, [&](Engine::LocalTransform& place, BlackholeComponent& hole) {
            const Engine::Vector3 way = Engine::Normalize(hole.centre - place.Position);
            // Turns towards the opposite of the way in, so the entity's back faces the centre.
            TurnTowards(place.Rotation, -way, hole.attractionTurnSpeed * world.Delta());
            place.Position += hole.velocity * (hole.attractionLineSpeed * world.Delta());
            const float distance = glm::distance(place.Position, hole.centre);
            // Inside the core the velocity stays as it is, so the entity drifts on through.
            if (distance < Core) return;
            // With a factor of 4 and a radius of 10, a distance of 5 adds 2 towards the centre,
            // and 10 adds nothing.
            hole.velocity += way * (hole.attractionFactor * (1 - distance / hole.attractionRadius));
            if (glm::dot(hole.velocity, hole.velocity) > hole.attractionMaxSqr)
                hole.velocity = Engine::Normalize(hole.velocity) * hole.attractionMax;
        });
    }
};
VARNOK_SYSTEM(BlackholeSystem);

}  // namespace
}  // namespace Varnok

/*
 * Moves and turns entities by a direction that they carry, a little each frame. Each system hands
 * its own components to MoverSystem, which adds the common conditions and calls Move while time
 * passes. The two 2D systems work in the plane and leave z alone; the others work in space.
 * MoveTurnSystem bends the rotation and MoveForwardSystem goes where the rotation points, so an
 * entity with the components of both flies in a curve.
 */
#include "game/Rules/Motion/DirectionMovers.h"

#include "engine/Ecs/CommandBuffer.h"
#include "game/Rules/Motion/Heading.h"
#include "game/World/Avoidance/AvoidanceComponents.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

using Engine::All, Engine::Entity, Engine::LocalTransform, Engine::Quaternion, Engine::Vector3, Engine::World;

// A derived class names just its own needs: the place that it writes to, and the two tags that
// hold an entity back, are added here.
MoverSystem::MoverSystem(const Engine::Query& moving)
    : m_moving(moving.All<LocalTransform>().None<RemoveTag, IgnoreMoveTag>()) {}

namespace {

class Move2DDirectionSystem final : public MoverSystem {
public:
    Move2DDirectionSystem() : MoverSystem(All<Move2DDirectionComponent, SpeedComponent>()) {
        // Comes on top of what MoverSystem::Create requires. The tag is not part of the moving
        // query, so entities without it are moved too.
        Require(All<OrcaAgentTag>());
    }

private:
    void Move(World& world, float delta) override {
        world.EachParallel(m_moving, [&world, delta](Entity entity, LocalTransform& place, const SpeedComponent& speed,
                                                     const Move2DDirectionComponent& own) {
            if (!(speed.currentMove > 0)) return;
            // MoveCommonComponent wins over the entity's own direction even when it holds zero,
            // and then the entity stays where it is.
            const auto* common = world.Find<MoveCommonComponent>(entity);
            const Engine::Vector2 way = common ? Engine::Vector2(common->direction) : own.direction;
            // The length of the direction does not count: (3, 4) becomes (0.6, 0.8), and speed 5
            // over 0.1 s moves it by (0.3, 0.4).
            place.Position += Vector3(VK_Battle::Unit(way) * (speed.currentMove * delta), 0);
        });
    }
};
VARNOK_SYSTEM(Move2DDirectionSystem);

class Move2DTurnSystem final : public MoverSystem {
public:
    Move2DTurnSystem() : MoverSystem(All<Move2DTurnTag, Move2DDirectionComponent>()) {}

private:
    void Move(World& world, float) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_moving,
                           [&commands](Entity entity, LocalTransform& place, const Move2DDirectionComponent& own) {
                               const Engine::Vector2 way = VK_Battle::Unit(own.direction);
                               if (!VK_Battle::IsZero(way)) place.Rotation = VK_Battle::Facing(way);
                               // Removed even when the direction is zero and the rotation was left
                               // alone: one tag is one attempt.
                               commands.Remove<Move2DTurnTag>(entity);
                           });
    }
};
VARNOK_SYSTEM(Move2DTurnSystem);

}  // namespace

void TurnTowards(Quaternion& rotation, Vector3 direction, float part) {
    // A direction along y has no heading in the x-z plane for LookRotation to use, so the goal is
    // then no rotation at all. A zero direction ends up here as well.
    const bool isUpright = direction.x == 0 && direction.z == 0;
    const Quaternion goal = isUpright ? Quaternion() : Engine::LookRotation(direction);
    // The part is a share of the angle that is left: 0.25 of 90 degrees turns by 22.5, and the
    // next call by a quarter of the rest. Normalizing keeps rounding errors from adding up over
    // the frames.
    rotation = Engine::Normalize(glm::slerp(Engine::Normalize(rotation), goal, part));
}

MoveDirectionSystem::MoveDirectionSystem() : MoverSystem(All<MoveDirectionComponent, SpeedComponent>()) {}
void MoveDirectionSystem::Move(World& world, float delta) {
    world.EachParallel(m_moving, [&world, delta](Entity entity, LocalTransform& place, const SpeedComponent& speed,
                                                 const MoveDirectionComponent& own) {
        const auto* common = world.Find<MoveCommonComponent>(entity);
        // Not normalized, so a direction of length 2 doubles the speed. A negative speed counts as
        // 0, and with 0 as the first argument of std::max so does NaN.
        place.Position += (common ? common->direction : own.direction) * (std::max(0.0f, speed.currentMove) * delta);
    });
}

MoveTurnSystem::MoveTurnSystem() : MoverSystem(All<MoveTurnComponent, SpeedComponent>()) {}
void MoveTurnSystem::Move(World& world, float delta) {
    world.EachParallel(m_moving,
                       [delta](LocalTransform& place, const SpeedComponent& speed, const MoveTurnComponent& own) {
                           // Without the check for length, a zero direction would make TurnTowards
                           // turn the entity back to no rotation.
                           if (speed.currentTurn > 0 && glm::dot(own.direction, own.direction) > 0)
                               TurnTowards(place.Rotation, own.direction, speed.currentTurn * delta);
                       });
}

MoveForwardSystem::MoveForwardSystem() : MoverSystem(All<MoveForwardTag, SpeedComponent>()) {}
void MoveForwardSystem::Move(World& world, float delta) {
    world.EachParallel(m_moving, [delta](LocalTransform& place, const SpeedComponent& speed) {
        if (speed.currentMove > 0)
            place.Position += Engine::Rotate(place.Rotation, Engine::Axis::Forward) * (speed.currentMove * delta);
    });
}

}  // namespace Varnok

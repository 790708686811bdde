/*
 * Lets entities rest, ask for a new place, turn towards it and walk there. A new entity first gets
 * its ranges from the visible area, and the tag swap lets it wander from a later update on.
 * Resting ends only when SyncDestination sets a way with estimatedTime above moveTime; the system
 * itself never moves the destination, it only sends a proposal over the network.
 */
#include "game/World/Trajectories/Wander.h"

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

using Engine::All, Engine::Entity, Engine::LocalTransform, Engine::Query, Engine::Vector3, Engine::World;

// Overwrites the baked X and Y ranges. The Z range stays as baked, and its lower value is the
// depth at which the screen is measured.
void RandomLinearMoveComponent::LocateBoundary() {
    const Engine::Vector4 seen = CameraCenterLocator::LocateBoundary(findRangeZ.x, locateWH.x, locateWH.y);
    findRangeX = {seen.x, seen.y};
    findRangeY = {seen.z, seen.w};
}

Vector3 RandomLinearMoveComponent::LocateEligibleDestination() const {
    using enum MovementAxis;
    const auto varies = [&](std::initializer_list<MovementAxis> axes) {
        return std::find(axes.begin(), axes.end(), findAxis) != axes.end();
    };
    // Axes that don't vary keep the value of the last destination, not of the present position.
    Vector3 place = destination;
    // There is always one draw, and locateCount adds more: 3 means up to four. If all are too
    // near, the last one is taken anyway.
    for (int32_t tries = 0; tries == 0 || tries <= locateCount; ++tries) {
        if (varies({XYZ, XY, XZ, X})) place.x = RandomUtils::GetRandomFloat(findRangeX);
        if (varies({XYZ, XY, YZ, Y})) place.y = RandomUtils::GetRandomFloat(findRangeY);
        if (varies({XYZ, XZ, YZ, Z})) place.z = RandomUtils::GetRandomFloat(findRangeZ);
        const Vector3 way = place - destination;
        // Both sides are squares, so a distanceSqr of 25 asks for 5 units.
        if (glm::dot(way, way) >= distanceSqr) break;
    }
    return place;
}

void RandomLinearMoveComponent::SyncDestination(Vector3 selfPos, Vector3 destPos, float speed) {
    // Leaves the times alone when there is no way to go, so estimatedTime doesn't become 0 here.
    if (selfPos == destPos) return;
    estimatedTime = glm::distance(selfPos, destPos) / (speed > 0 ? speed : 1);
    moveTime = 0;
    origin = selfPos;
    destination = destPos;
}

namespace {

constexpr int32_t WanderBehavior = 1000;

ENGINE_REGISTER(RandomLinearMoveAuthoring, Authoring);
const Engine::Baker<RandomLinearMoveAuthoring> RandomLinearMoveBaker([](const RandomLinearMoveAuthoring& from,
                                                                        World& world, Entity to) {
    world.Add<LocationRandomRangeTag>(to);
    world.Add(to, RandomLinearMoveComponent{from});
});

class RandomLinearMoveSystem final : public Engine::System {
    const Query m_all = All<RandomLinearMoveComponent>().None<RemoveTag, IgnoreMoveTag>();
    const Query m_new = m_all.All<LocationRandomRangeTag>();
    const Query m_wandering = m_all.All<LocalTransform, SpeedComponent, RandomLinearMoveTag>();

    void Create(World&) override { Require(m_all); }
    void Update(World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.Each(m_new, [&](Entity entity, RandomLinearMoveComponent& own) {
            own.LocateBoundary();
            commands.Add<RandomLinearMoveTag>(entity);
            commands.Remove<LocationRandomRangeTag>(entity);
        });
        // Asks for an animation only when the state changes, so it isn't started anew each frame.
        const auto show = [&](Entity entity, RandomLinearMoveComponent& own, bool idle) {
            if (std::exchange(own.idle, idle) == idle) return;
            commands.Add<AnimStateChangeTag>(entity);
            commands.Add(entity, AnimLinkComponent{idle ? own.idleAnimID : own.moveAnimID});
        };
        const float delta = world.Delta();
        world.Each(m_wandering, [&](Entity entity, LocalTransform& place, const SpeedComponent& speed,
                                    RandomLinearMoveComponent& own) {
            // Also true at the start, when both times are 0, so a new entity rests first.
            if (own.moveTime >= own.estimatedTime) {
                // Only on the first frame of a rest, before show sets idle. The next way then
                // begins with a full turnInterval.
                if (!own.idle) own.turnTime = 0;
                show(entity, own, true);
                // Counts up to idleInterval, proposes once and starts again at 0. If no
                // destination arrives, another proposal follows after the next interval.
                if ((own.idleTime += delta) < own.idleInterval) return;
                own.idleTime = 0;
                return Propose(world, entity, own.LocateEligibleDestination(), place.Position);
            }
            // At the destination there is no direction to look in, so the rotation stays.
            if (const Vector3 way = own.destination - place.Position; way != Vector3())
                place.Rotation = Engine::Slerp(place.Rotation, Engine::LookRotation(way), speed.currentTurn * delta);
            // Until turnInterval has passed it only turns on the spot. A new destination in the
            // middle of a walk doesn't reset turnTime, so it walks on without a pause.
            if ((own.turnTime += delta) < own.turnInterval) return;
            show(entity, own, false);
            own.moveTime += speed.currentMove * delta;
            // The quotient is the part of the way behind it, 0 at the origin and 1 at the
            // destination. It can't divide by 0, since estimatedTime is above a moveTime that
            // began at 0 or more.
            place.Position = Engine::Lerp(own.origin, own.destination, own.moveTime / own.estimatedTime);
        });
    }
    static void Propose(const World& world, Entity entity, Vector3 destination, Vector3 here) {
        const auto* id = world.Find<UniqueIDComponent>(entity);
        const auto* verify = world.Find<VerifyIDComponent>(entity);
        // An entity without both IDs proposes nothing and stays where it rests.
        if (id && verify)
            NetworkMessageManager::SendAssignDestination(id->identify, WanderBehavior, verify->identify, destination,
                                                         here);
    }
};
VARNOK_SYSTEM(RandomLinearMoveSystem);

}  // namespace
}  // namespace Varnok

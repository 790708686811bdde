/*
 * Steers objects and entities towards the one shared place DestinationManager::ms_Target, and
 * prepares what others chase. Bakers copy the authored values into components; the actuator and
 * DestinationMoveSystem then take the same step through Approach, one for a single object, the
 * other for many entities in parallel. RandomDestinationSystem shifts a destination and drops the
 * request. TargetToDirectionSystem writes the way to a target into MoveTurnComponent, so it has to
 * run before MoveTurnSystem if the turn is to use this frame's places.
 */
#include "game/Rules/Motion/Destinations.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/DestinationManager.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {

using Engine::All, Engine::Baker, Engine::Entity, Engine::LocalTransform, Engine::Quaternion, Engine::Query,
    Engine::Vector3, Engine::World;

ENGINE_REGISTER(DestinationMoveActuator, Engine::Component);
ENGINE_REGISTER(DestinationMoveAuthoring, Authoring);
ENGINE_REGISTER(RandomDestinationAuthoring, Authoring);
ENGINE_REGISTER(PursuerAuthoring, Authoring);
ENGINE_REGISTER(SteerAuthoring, Authoring);

namespace {

const Baker<DestinationMoveAuthoring> DestinationMoveBaker([](const DestinationMoveAuthoring& from, World& world,
                                                              Entity to) {
    // Gives neither DestinationMoveTag nor SpeedComponent; DestinationMoveSystem passes over the
    // entity until it has both.
    world.Add(to, DestinationMoveComponent{from.arrivedSq});
});
const Baker<RandomDestinationAuthoring> RandomDestinationBaker([](const RandomDestinationAuthoring& from, World& world,
                                                                  Entity to) {
    world.Add(to, RandomDestinationComponent{from.ignoreAxis, from.radius});
});
const Baker<PursuerAuthoring> PursuerBaker([](const PursuerAuthoring&, World& world, Entity to) {
    world.Add<PursuerTag>(to);
    world.Add<TargetComponent>(to);
});
const Baker<SteerAuthoring> SteerBaker([](const SteerAuthoring& from, World& world, Entity to) {
    // The square is worked out here from the authored speed, 3 giving 9, so whoever changes
    // maxSpeed later has to change maxSpeedSqr with it.
    world.Add(to, SteerComponent{from.maxForce, from.maxSpeed, from.maxSpeed * from.maxSpeed, from.maxTurnRate});
});

// Turns a part of the way to the target, and goes on as it looks then. False when it has arrived.
bool Approach(Vector3& position, Quaternion& rotation, float arrivedSq, float distance, float turn) {
    const Vector3 way = DestinationManager::ms_Target - position;
    // Compares squares to spare a root: an arrivedSq of 4 stops it within 2 units. Nothing has
    // been changed yet at this point.
    if (glm::dot(way, way) <= arrivedSq) return false;
    TurnTowards(rotation, way, turn);
    // Goes along the new facing and not straight along the way, which makes a curve while the turn
    // is unfinished.
    position += Engine::Rotate(rotation, Engine::Axis::Forward) * distance;
    return true;
}

}  // namespace

void DestinationMoveActuator::Update() {
    const float delta = Engine::Time::Delta();
    Vector3 position = Object().Position();
    Quaternion rotation = Object().Rotation();
    // Approach changes local copies, which are written back only after a step.
    if (!m_Moving || !Approach(position, rotation, m_ArrivedSq, m_MoveSpeed * delta, m_TurnSpeed * delta)) return;
    Object().SetPosition(position);
    Object().SetRotation(rotation);
}

DestinationMoveSystem::DestinationMoveSystem()
    : MoverSystem(All<DestinationMoveComponent, DestinationMoveTag, SpeedComponent>()) {}
void DestinationMoveSystem::Move(World& world, float delta) {
    world.EachParallel(m_moving, [delta](LocalTransform& place, const SpeedComponent& speed,
                                         const DestinationMoveComponent& own) {
        Approach(place.Position, place.Rotation, own.arrivedSq, speed.currentMove * delta, speed.currentTurn * delta);
    });
}

static const Query& Scattered() {
    static const Query scattered =
        All<DestinationComponent, RandomDestinationComponent>().None<RemoveTag, GhostTag, DieTag>();
    return scattered;
}
void RandomDestinationSystem::Create(World&) {
    Require(Scattered());
}
void RandomDestinationSystem::Update(World& world) {
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    world.EachParallel(Scattered(), [&commands](Entity entity, Engine::Place place, DestinationComponent& destination,
                                                const RandomDestinationComponent& request) {
        // Queued before the radius is looked at, so that a request with radius 0 is used up too.
        commands.Remove<RandomDestinationComponent>(entity);
        if (!(request.radius > 0)) return;
        // Adding 1 keeps index 0 off seed 0, on which an xorshift generator would stay for good;
        // the odd factor cannot turn another seed into 0.
        Engine::XorShift32 random(static_cast<uint32_t>(place.Index + entity.Index + 1) * 0x09F6ABC1u);
        // None gives -1, which matches no axis; Y, which is 2, gives 1 and keeps position[1].
        const int kept = static_cast<int>(request.ignoreAxis) - 1;
        for (int axis = 0; axis < 3; ++axis) {
            // Drawn for the kept axis as well, so the other offsets do not depend on which axis is
            // ignored.
            const float offset = random.Float() * request.radius;
            if (axis != kept) destination.position[axis] += offset;
        }
    });
}

void TargetToDirectionSystem::Update(World& world) {
    static const Query pursuers =
        All<LocalTransform, TargetComponent, PursuerTag, MoveTurnComponent>().None<RemoveTag, GhostTag>();
    world.EachParallel(pursuers,
                       [&world](const LocalTransform& place, const TargetComponent& aim, MoveTurnComponent& turn) {
                           // When the target has no place, the old direction stays and
                           // MoveTurnSystem goes on turning to it.
                           if (const LocalTransform* target = world.Find<LocalTransform>(aim.Target()))
                               turn.direction = target->Position - place.Position;
                       });
}

}  // namespace Varnok

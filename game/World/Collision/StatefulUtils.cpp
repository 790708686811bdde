/*
 * Equips entities for contacts, either directly in a world or through a command buffer, with the
 * same templates serving both. A source gets a shape and two buffers, one for trigger events and
 * one for the entities it has hit; a destination gets a shape and a PhysicsVelocity. Scene objects
 * can get the event buffer alone by baking.
 */
#include "game/World/Collision/StatefulUtils.h"

#include "engine/Contacts/ContactEvent.h"
#include "game/World/Damage/DamageRequests.h"
#include "game/World/Simulation/Bakers.h"

namespace Varnok {
namespace {

using Engine::Collider, Engine::Entity;
using Param = StatefulUtils::ColliderParam;

// The extent along z of boxes and cylinders; cubeSize.z plays no part.
constexpr float Depth = 20;

template <class Target>
void AddCollider(Target& target, Entity entity, const Param& param, bool ball) {
    // A cubeSize of (2, 3) with a scale of 1.5 gives a box of 3 by 4.5 by 20.
    if (param.mode == CollisionMode::Cube)
        target.Add(entity, Collider::Box({param.cubeSize.x * param.scale, param.cubeSize.y * param.scale, Depth},
                                         param.center));
    if (param.mode == CollisionMode::Sphere) {
        const float radius = param.sphereRadius * param.scale;
        target.Add(entity,
                   ball ? Collider::Sphere(radius, param.center) : Collider::Cylinder(radius, Depth, param.center));
    }
}

template <class Target>
void MakeSource(Target& target, Entity entity, const Param& param) {
    // None leaves the entity untouched. Ray and Frustum pass this check and get the buffers, but
    // AddCollider has no shape for them.
    if (param.mode == CollisionMode::None) return;
    AddCollider(target, entity, param, false);
    target.template AddBuffer<Engine::StatefulTriggerEvent>(entity);
    target.template AddBuffer<CollisionBufElement>(entity);
}

template <class Target>
void MakeDestination(Target& target, Entity entity, const Param& param, bool ball) {
    if (param.mode == CollisionMode::None) return;
    AddCollider(target, entity, param, ball);
    // This is also what FindMovingBody searches for, so a destination can be found by the
    // pointer's ray.
    target.Add(entity, PhysicsVelocity());
}

}  // namespace

void StatefulUtils::CollisionSrc(Engine::World& entityManager, Entity entity, const ColliderParam& param) {
    MakeSource(entityManager, entity, param);
}
void StatefulUtils::CollisionSrc(Engine::CommandBuffer& commandBuffer, Entity entity, const ColliderParam& param) {
    MakeSource(commandBuffer, entity, param);
}
// Heroes are made this way: they are as deep as they are wide.
void StatefulUtils::CollisionDest(Engine::World& entityManager, Entity entity, const ColliderParam& param) {
    MakeDestination(entityManager, entity, param, true);
}
// Unlike the overload for a world, this one makes a cylinder of CollisionMode::Sphere, so the two
// are not interchangeable.
void StatefulUtils::CollisionDest(Engine::CommandBuffer& commandBuffer, Entity entity, const ColliderParam& param) {
    MakeDestination(commandBuffer, entity, param, false);
}

// Objects of a scene that learn what they touch.
class StatefulTriggerEventAuthoring : public Authoring {
public:
    ENGINE_RECORD(StatefulTriggerEventAuthoring)
};

namespace {

ENGINE_REGISTER(StatefulTriggerEventAuthoring, Authoring);
const Engine::Baker<StatefulTriggerEventAuthoring> s_listener([](const StatefulTriggerEventAuthoring&,
                                                                 Engine::World& world, Entity to) {
    world.AddBuffer<Engine::StatefulTriggerEvent>(to);
});

}  // namespace
}  // namespace Varnok

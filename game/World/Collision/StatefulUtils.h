#pragma once

#include "engine/Contacts/Collider.h"
#include "engine/Core/Enum.h"
#include "engine/Ecs/CommandBuffer.h"

namespace Varnok {

ENGINE_ENUM(CollisionMode, int32_t, None = 0, Ray = 1, Sphere = 2, Cube = 3, Frustum = 4)

// It moves by itself. Nothing in a battle is pushed, so this stays zero.
struct PhysicsVelocity {
    Engine::Vector3 Linear, Angular;
};

// Gives entities their colliders. Everything that is touched in a battle lets the other pass and only tells of it.
class StatefulUtils {
public:
    struct ColliderParam {
        CollisionMode mode = CollisionMode::None;  // only spheres and cubes have a shape
        float scale = 1;                           // of the size, not of the centre
        float sphereRadius = 0;
        Engine::Vector3 cubeSize{};  // all are equally deep
        Engine::Vector3 center{};
    };

    // An effect: it learns what it touches, and hits it.
    static void CollisionSrc(Engine::World& entityManager, Engine::Entity entity, const ColliderParam& param);
    static void CollisionSrc(Engine::CommandBuffer& commandBuffer, Engine::Entity entity, const ColliderParam& param);
    // A unit: it is touched.
    static void CollisionDest(Engine::World& entityManager, Engine::Entity entity, const ColliderParam& param);
    static void CollisionDest(Engine::CommandBuffer& commandBuffer, Engine::Entity entity, const ColliderParam& param);
};

}  // namespace Varnok

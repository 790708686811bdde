#pragma once

#include "engine/Ecs/Entity.h"
#include "game/World/Avoidance/VertexGroup.h"

namespace Varnok {

// A unit as the avoidance knows it: what it wants, and how it takes part. Who writes here is heard in the next pass; a
// position or velocity that is set while a pass is under way is lost to its result.
struct EntityAgent : Vertex, AgentTraits {
    int32_t uniqueID = -1;
    Engine::Entity entity;
    Engine::Vector3 prefVelocity, velocity;
    Engine::Vector3 externalForce;  // units in a hundredth of a second

    // Asks for the way to a point: at full speed, and slower within the last second.
    void TryMovement(Engine::Vector3 target) {
        const float distance = glm::distance(position, target);
        if (movable && distance > 0) prefVelocity = (target - position) * (std::min(distance, maxSpeed) / distance);
    }
};

}  // namespace Varnok

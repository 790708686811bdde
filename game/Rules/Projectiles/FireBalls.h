#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"

namespace VK_Battle {

// A ball that flies; arrows and other things that behave so carry it, too.
struct FireBallComponent {
    int32_t penetration = 0;          // how many more it may hit
    float distance = 0;               // how far it flies
    Engine::Vector3 lastPos{};        // where it starts
    float moveDis = 0;                // that it has flown
    bool isOnlyAttackTarget = false;  // flies through all others, unless the target is null
    Engine::Entity target{};
};

}  // namespace VK_Battle

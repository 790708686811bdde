#pragma once

#include <cmath>
#include <limits>

#include "engine/Core/Math.h"

// Directions in the plane of the battle. Pictures point along +x.
namespace VK_Battle {

// Of length 1; zero when there is no direction in it.
inline Engine::Vector2 Unit(Engine::Vector2 way) {
    const float square = glm::dot(way, way);
    return square > std::numeric_limits<float>::min() ? way / std::sqrt(square) : Engine::Vector2(0);
}
inline bool IsZero(Engine::Vector2 way) {
    return way.x == 0 && way.y == 0;
}

// Turns +x to a direction of length 1: half the angle, without computing the angle.
inline Engine::Quaternion Facing(Engine::Vector2 unit) {
    if (unit.x >= 0) {
        const float cosine = std::sqrt((1 + unit.x) / 2);
        return {cosine, 0, 0, unit.y / (2 * cosine)};
    }
    const float sine = std::copysign(std::sqrt((1 - unit.x) / 2), unit.y);
    return {unit.y / (2 * sine), 0, 0, sine};
}

}  // namespace VK_Battle

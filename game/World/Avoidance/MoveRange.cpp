/*
 * Answers whether a place lies in an area, and moves places back into one. Detection is the area
 * round a unit and counts its border as inside; MoveRange is the area units must stay in and
 * counts its border as outside. CheckMoveOut judges a step, while CheckInAndSetIn changes a
 * target.
 */
#include "game/World/Avoidance/MoveRange.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3;

bool SteerUtils::Detection::InRange(Vector3 position) const {
    // The size is the full width, so a size of 6 reaches 3 to each side of the centre.
    const Vector3 away = position - center, most = size * 0.5f;
    const bool inside = std::abs(away.x) <= most.x && std::abs(away.y) <= most.y;
    switch (type) {
        case RangeType::Rectangle: return inside;
        case RangeType::Box: return inside && std::abs(away.z) <= most.z;
        case RangeType::Circle: return glm::dot(Vector2(away), Vector2(away)) <= radiusSq;
        case RangeType::Sphere: return glm::dot(away, away) <= radiusSq;
        default: return false;
    }
}

Vector3 SteerUtils::Detection::RangePosition(Vector3 position) const {
    if (InRange(position)) return position;
    // Clamping gives the nearest point of a box; for round areas the direction from the centre is
    // stretched to the radius instead.
    const Vector3 away = position - center, nearest = glm::clamp(position, center - size * 0.5f, center + size * 0.5f);
    switch (type) {
        case RangeType::Rectangle: return {nearest.x, nearest.y, position.z};
        case RangeType::Box: return nearest;
        case RangeType::Circle: return center + Engine::Normalize(Vector3(away.x, away.y, 0)) * radius;
        case RangeType::Sphere: return center + Engine::Normalize(away) * radius;
        default: return position;
    }
}

bool MoveRange::Holds(Engine::Vector3 p, float margin) const {
    // The margin shrinks the area from both sides: from 0 to 10 with margin 1, x has to be above 1
    // and below 9.
    const bool between = p.x > mMoveRange.x + margin && p.x < mMoveRange.z - margin;
    switch (mType) {
        case RangeType::LeftRight: return between;
        case RangeType::Rectangle: return between && p.y > mMoveRange.y + margin && p.y < mMoveRange.w - margin;
        case RangeType::Circle: {
            const Engine::Vector2 away = Engine::Vector2(p) - mCenterPosition;
            const float radius = mRadius - margin;
            return glm::dot(away, away) < radius * radius;
        }
        default: return false;
    }
}

bool MoveRange::CheckMoveOut(Engine::Vector3 position, Engine::Vector3 target, float offsetRadius) const {
    // Only the step from inside to outside counts. With an unknown type nothing is held, so the
    // start is not inside and no step is refused.
    return Holds(position, offsetRadius) && !Holds(target, offsetRadius);
}

void MoveRange::CheckInAndSetIn(Vector3& targetPosition, float offsetRadius, float upOffset, float downOffset) const {
    Vector3& to = targetPosition;
    to.z = 0;
    if (mType == RangeType::Circle) {
        const Vector2 away = Vector2(to) - mCenterPosition;
        const float radius = mRadius - offsetRadius;
        // A target at the centre never gets here unless the radius is used up, so there is a
        // direction to normalize.
        if (glm::dot(away, away) >= radius * radius)
            to = Vector3(mCenterPosition + radius * Engine::Normalize(away), 0);
        return;
    }
    if (mType != RangeType::Rectangle && mType != RangeType::LeftRight) return;
    const float left = mMoveRange.x + offsetRadius, right = mMoveRange.z - offsetRadius;
    if (to.x < left || to.x > right) to.x = to.x > right ? right : left;
    if (mType == RangeType::LeftRight) return;
    // Feet stand a little above the lower border.
    constexpr float Above = 0.8f;
    const float bottom = mMoveRange.y + offsetRadius, top = mMoveRange.w - offsetRadius;
    if (to.y < bottom + downOffset) to.y = bottom + Above + offsetRadius;
    // The offset moves the limit but not the place to return to: with the border at 10, radius 1
    // and upOffset 2, a y of 10.5 stays, while 12 becomes 9.
    if (to.y > top + upOffset) to.y = top;
}

}  // namespace Varnok

/*
 * Tells whether a step leads out of the range a unit may move in; a margin draws the borders
 * inwards.
 */
#include "game/DuveDez/Varnok/Avoidance/MoveRange.h"

namespace Varnok {

bool MoveRange::Holds(Engine::Vector3 p, float margin) const {
    const bool between = p.x > mMoveRange.x + margin && p.x < mMoveRange.z - margin;
    switch (mType) {
        // Only x counts here: from 0 to 10 with margin 1, x = 5 is inside, 1 and 9 are not.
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
    // A unit that is already outside gives false wherever it goes, so it can come back.
    return Holds(position, offsetRadius) && !Holds(target, offsetRadius);
}

}  // namespace Varnok

#pragma once

#include "engine/Core/Math.h"
#include "game/World/Animation/AnimUnitManager.h"

// Where entities look and fly.
namespace Varnok {

// 1 for the right, -1 for the left, 0 for straight up and down.
constexpr int SideOf(AnimUnitManager::Direction direction) {
    constexpr int sides[] = {1, 1, 0, -1, -1, -1, 0, 1};
    const auto index = static_cast<uint32_t>(direction);
    return index < 8 ? sides[index] : 0;
}

struct Direction2DComponent {
    using Direction = AnimUnitManager::Direction;
    bool ignoreFlip = false;
    Direction currentDirection = Direction::Right;
    Direction lastDirection = Direction::Right;  // for which the picture was turned
    float time = 0, interval = 0;                // between two looks at its movement
    Engine::Vector3 direction{}, lastPosition{};

    // Whether it looks to the other side than its picture.
    bool IsDirtyDirection() const { return SideOf(currentDirection) * SideOf(lastDirection) < 0; }
    void RefreshDirection() { lastDirection = currentDirection; }
};

struct DirectionTargetTag {};  // it looks at its target
struct IgnoreDirectionTargetTag {};
struct IgnoreDirectionTag {};  // its movement doesn't turn it
// It looks there, wherever it moves.
struct DirectionCustomComponent {
    Engine::Vector3 direction;
};

// On the child of a unit.
struct IgnoreFlipTag {};  // it doesn't turn with the unit
struct DirectionOriginComponent {
    float z = 0;  // its depth while the unit looks to the right
};
struct DirectionOriginTag {};  // it is new, and takes that depth

// An effect that flies straight on, at the speed of its SpeedComponent.
struct Move2DDirectionComponent {
    Engine::Vector2 direction;  // of any length
};
struct Move2DTurnTag {};   // it turns to where it flies, once
struct MoveForwardTag {};  // it moves along its own z axis
// Overrides the direction of whatever moves.
struct MoveCommonComponent {
    Engine::Vector3 direction;
};

// The player steers it.
struct DirectionalSteerComponent {
    bool once = false;
    Engine::Vector3 direction;
};
// Where it storms.
struct RushDirectionComponent {
    Engine::Vector3 direction;
};

}  // namespace Varnok

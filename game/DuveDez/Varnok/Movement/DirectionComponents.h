#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"

// Where a unit looks.
namespace Varnok {

struct AnimUnitManager {
    ENGINE_NESTED_ENUM(Direction, int32_t, Right = 0, RightUp = 1, Up = 2, LeftUp = 3, Left = 4, LeftDown = 5, Down = 6,
                       RightDown = 7)
};

struct Direction2DComponent {
    using Direction = AnimUnitManager::Direction;
    bool ignoreFlip = false;
    Direction currentDirection = Direction::Right;
    Direction lastDirection = Direction::Right;  // for which the picture was turned
    float time = 0, interval = 0;                // between two looks at its movement
    Engine::Vector3 direction{}, lastPosition{};
};

struct DirectionTargetTag {};  // it looks at its target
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

#pragma once

#include "engine/Core/Math.h"
#include "game/DuveDez/Varnok/Animation/AnimUnitManager.h"

// Where a unit looks.
namespace Varnok {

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

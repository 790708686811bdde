#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"

namespace Varnok {

// The directions that the picture of a unit knows.
class AnimUnitManager {
public:
    ENGINE_NESTED_ENUM(Direction, int32_t, Right = 0, RightUp = 1, Up = 2, LeftUp = 3, Left = 4, LeftDown = 5, Down = 6,
                       RightDown = 7)
};

}  // namespace Varnok

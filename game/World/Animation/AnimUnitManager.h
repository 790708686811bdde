#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"

namespace Varnok {

// The directions that the picture of a unit knows.
class AnimUnitManager {
public:
    ENGINE_NESTED_ENUM(Direction, int32_t, Right = 0, RightUp = 1, Up = 2, LeftUp = 3, Left = 4, LeftDown = 5, Down = 6,
                       RightDown = 7)

    // The nearest one of a vector in the plane; Down for one without length.
    static Direction ConvertDirectionByVector(Engine::Vector3 direction) {
        return ConvertDirection(ConvertAngleByVector(direction));
    }
    static Direction Convert4DirectionByVector(Engine::Vector3 direction) {
        return Convert4Direction(ConvertAngleByVector(direction));
    }

    // Angles count eighths of a turn from the right, against the clock: from 0 to 8.
    static int32_t ConvertAngleByVector(Engine::Vector3 direction);
    // The same in steps of 22 degrees: up to 16.
    static int32_t ConvertDeepAngleByVector(Engine::Vector3 direction);
    // Down for what is none.
    static int32_t ConvertAngle(int32_t direction) { return direction >= 0 && direction < 8 ? direction : 6; }
    static Direction ConvertDirection(int32_t angle) { return Direction(angle == 8 ? 0 : ConvertAngle(angle)); }
    // Right, Up, Left or Down; what lies between goes up and down.
    static Direction Convert4Direction(int32_t angle);
};

}  // namespace Varnok

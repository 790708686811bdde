#pragma once

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"

namespace Varnok {

class SteerUtils {
public:
    ENGINE_NESTED_ENUM(RangeType, int32_t, Unknown = 0, Rectangle = 1, Circle = 2, Box = 3, Sphere = 4, LeftRight = 5)

    // The area that a unit watches. Rectangles and circles count at any depth; the border belongs to the area.
    struct Detection {
        RangeType type = RangeType::Unknown;
        float radius = 0, radiusSq = 0;
        Engine::Vector3 center, size;

        bool InRange(Engine::Vector3 position) const;
        // The position, or where the area is nearest to it.
        Engine::Vector3 RangePosition(Engine::Vector3 position) const;
        // Wherever they are
        bool operator==(const Detection& other) const {
            return type == other.type && radius == other.radius && radiusSq == other.radiusSq;
        }
    };
};

// A unit that jumps lands within it.
struct SteerDetectionComponent {
    SteerUtils::Detection detection;
};

// The area in which units have to stay. Who is outside already may go anywhere.
struct MoveRange {
    using RangeType = SteerUtils::RangeType;

    RangeType mType = RangeType::Unknown;  // no limit
    Engine::Vector4 mMoveRange;            // least x and y, greatest x and y
    float mRadius = 0;
    Engine::Vector2 mCenterPosition;

    // No limit any more.
    void InitClear() {
        mType = RangeType::Unknown;
        mMoveRange = {};
    }
    // Whether this step would leave the area, made smaller by the margin.
    bool CheckMoveOut(Engine::Vector3 position, Engine::Vector3 target, float offsetRadius) const;
    // Pulls a target into the area, at depth 0. The offsets move its upper and lower border up.
    void CheckInAndSetIn(Engine::Vector3& targetPosition, float offsetRadius, float upOffset, float downOffset) const;

private:
    bool Holds(Engine::Vector3 point, float margin) const;
};

}  // namespace Varnok

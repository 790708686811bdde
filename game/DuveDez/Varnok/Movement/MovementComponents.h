#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"
#include "game/DuveDez/Config/Battle/EntityModes.h"

struct FlyTag {};

namespace Varnok {

struct SpeedComponent {
    // Of this frame; what every mover reads. The others are what it is computed from.
    float currentMove = 0, currentTurn = 0;
    float currentRate = 0;  // speeds up what is blocked; 1 for no change
    float baseMove = 0, baseTurn = 0;
    float accelRate = 0, decelRate = 0;  // for good: 0.2 is 20 %
    float fixMove = 0, fixTurn = 0;      // for good: added
    float obstacleRate = 0, obstacleAccel = 0, obstacleDecel = 0;
    float originSpeed = 0;
};

ENGINE_ENUM(LayerAdjustMode, int32_t, OffsetYZ = 0, FixedZ = 1)
// The depth of a flat entity, which follows from its place.
struct LayerAutoYZComponent {
    LayerAutoMode autoMode = LayerAutoMode::Always;
    LayerAdjustMode adjustMode = LayerAdjustMode::OffsetYZ;
    float offset = 0;  // depth for each unit of y
    float fix = 0;     // added
    float z = 0;       // for FixedZ
    float fixOffY = 0;
    bool bFly = false, ignoreBlock = false, bFriend = false;  // for avoidance
};

struct ForceFlipTag {};
struct MoveOutsideTag {};    // it is outside of the play area
struct OutsideLocateTag {};  // it shall walk out of view, and go

}  // namespace Varnok

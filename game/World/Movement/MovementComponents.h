#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"
#include "game/Tables/Config/Battle/EntityModes.h"
#include "game/World/Movement/SpeedComponents.h"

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

    float MoveSpeed() const { return currentMove; }
    float TurnSpeed() const { return currentTurn; }
    // For a mover that speeds up while something blocks it.
    float MoveSpeed(bool obstacle, float deltaTime);
    void ClampRate();
    // Speed-ups add up, of slow-downs the strongest counts, of fixes the last one.
    void PermanentAdjust(SpeedAdjustMode mode, float value);
};

struct LayerCommonManager {
    static constexpr float AUTO_YZ_OFFSET = 0.1f;  // depth for each unit of y, by which everything is sorted
    static constexpr float PLAYER_HP_Z_FIX = -10, HERO_HP_Z_FIX = -8, SOLDIER_HP_Z_FIX = -5, MONSTER_HP_Z_FIX = -2;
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

    // For OffsetYZ. Those that stand in one row differ a little.
    float ComputeZ(float positionX, float positionY) const;
};

struct ForceFlipTag {};
struct MoveOutsideTag {};    // it is outside of the play area
struct OutsideLocateTag {};  // it shall walk out of view, and go

}  // namespace Varnok

/*
 * Works out the speed of blocked movers, lasting speed changes and the depth of flat entities.
 */
#include "game/World/Movement/MovementComponents.h"

#include <algorithm>
#include <cmath>

namespace Varnok {

float SpeedComponent::MoveSpeed(bool obstacle, float deltaTime) {
    const float goal = obstacle ? obstacleRate : 1;
    if (currentRate != goal) {
        // Covers a share of what is left: from 1 towards 2, with an acceleration of 5 and a delta
        // of 0.1, the rate becomes 1.5, then 1.75.
        currentRate += (goal - currentRate) * ((obstacle ? obstacleAccel : obstacleDecel) * deltaTime);
        ClampRate();
    }
    return currentMove * currentRate;
}

void SpeedComponent::ClampRate() {
    // The lower bound is applied last, so 1 wins even when obstacleRate is smaller.
    currentRate = std::max(1.0f, std::min(obstacleRate, currentRate));
}

void SpeedComponent::PermanentAdjust(SpeedAdjustMode mode, float value) {
    switch (mode) {
        case SpeedAdjustMode::AccelRate:
            if (value > 0) accelRate += value;
            break;
        case SpeedAdjustMode::DecelRate: decelRate = std::max(decelRate, value); break;
        case SpeedAdjustMode::MoveFix: fixMove = value; break;
        case SpeedAdjustMode::TurnFix: fixTurn = value; break;
    }
}

// With an offset of 0.1, y = 20 gives a depth of 2, while the sine adds at most 0.01 either way.
float LayerAutoYZComponent::ComputeZ(float positionX, float positionY) const {
    // Side by side, they differ by a trace: who stands in front is a matter of y.
    return fix + 0.01f * std::sin(0.1f * positionX) + offset * (positionY + fixOffY);
}

}  // namespace Varnok

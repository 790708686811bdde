#pragma once

#include "game/World/Avoidance/AvoidanceComponents.h"
#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// The speeds of an entity are drawn from ranges: when its template is made, or for each entity anew.
ENGINE_ENUM(SpeedConvertMode, int32_t, Once = 0, Twice = 1)

class SpeedAuthoring : public Authoring {
public:
    SpeedConvertMode convertMode = SpeedConvertMode::Once;
    float leadSpeed = 10;
    Engine::Vector2 moveSpeedRange{1, 9}, turnSpeedRange{1, 5};
    Engine::Vector2 obstacleRateRange{2, 2}, obstacleAccelRange{10, 10}, obstacleDecelRange{1, 1};
    ENGINE_RECORD(SpeedAuthoring, convertMode, leadSpeed, moveSpeedRange, turnSpeedRange, obstacleRateRange,
                  obstacleAccelRange, obstacleDecelRange)
};

// Asks for one more draw.
struct SpeedRangeComponent {
    Engine::Vector2 moveSpeedRange, turnSpeedRange;
    Engine::Vector2 obstacleRateRange, obstacleAccelRange, obstacleDecelRange;
};

}  // namespace Varnok

#pragma once

#include "engine/Core/Math.h"

namespace VK_Battle {

// It is dark: monsters outside of the light around the player's hero are faster. On whoever has brought the darkness,
// until it is over. Seconds.
struct EclipsesComponent {
    float duringTime = 0;        // from the beginning until it becomes light again
    float eclipsesZeroTime = 0;  // which takes so long
    float timer = 0;
    bool isStartZero = false;  // it becomes light
    float speedRate = 0;
    float addInterval = 0.3f, addIntervalTimer = 0;
    Engine::Vector2 area{};  // half of the light's width and height
};

}  // namespace VK_Battle

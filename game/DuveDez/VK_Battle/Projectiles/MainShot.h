#pragma once

namespace VK_Battle {

// Burning ground, as the arrows of the main shot leave it behind them.
struct MainShotComponent {
    float dotDamageRate = 0;
    float dotDamageInterval = 0, intervalTimer = 0;
};

}  // namespace VK_Battle

#pragma once

#include <cstdint>

namespace VK_Battle {

// A unit whose life grows with each interval of the battle's clock, by a part of what it had first.
struct GrowthHealthSkillComponent {
    float growRate = 0, interval = 0;
    int32_t lastAddInterval = 0;
    int32_t beginHealth = -1;  // not known yet
};

}  // namespace VK_Battle

#pragma once

#include "game/DuveDez/Skill/Definitions/ComponentSkills.h"
#include "game/DuveDez/VK_Battle/Records/SkillBaseData.h"

namespace VK_Battle {

// On an arrow that leaves burning ground behind it.
struct MainShotDataComponent {
    const MainShotSkill* Skill = nullptr;
    SkillBaseData skillBaseData;
    int32_t spawnedNum = 0;  // pieces so far
};

// Burning ground, as the arrows of the main shot leave it behind them.
struct MainShotComponent {
    float dotDamageRate = 0;
    float dotDamageInterval = 0, intervalTimer = 0;
};

}  // namespace VK_Battle

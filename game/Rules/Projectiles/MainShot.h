#pragma once

#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Records/SkillBaseData.h"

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

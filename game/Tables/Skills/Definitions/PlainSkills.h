#pragma once

#include "game/Tables/Skills/Definitions/SkillConfig.h"

// Skills that change the battle at once, and one that runs to other soldiers.
struct RunSoldierSkillConfig : SkillConfig {
    float attackDistance = 0;
    Rank targetSoldierMaxRank = Rank::Default;
    SKILL_KIND
};
struct AddSkillToHero : SkillConfig {
    int32_t skillId = 0;
    SKILL_KIND
};
struct BladeArea : SkillConfig {
    SKILL_KIND
};
struct LeadLuckSkill : SkillConfig {
    int32_t luckAddNum = 0;
    SKILL_KIND
};
struct MiracleMagicSkill : SkillConfig {
    float miracleMagicBaseRate = 0, miracleMagicUperRate = 0;
    SKILL_KIND
};

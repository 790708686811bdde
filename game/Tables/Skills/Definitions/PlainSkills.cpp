/*
 * RunSoldierSkillConfig alone names a runtime and a reach; the other four return an empty kind and
 * carry at most their row values.
 */
#include "game/Tables/Skills/Definitions/PlainSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

SKILL(RunSoldierSkillConfig, SkillConfig, attackDistance, targetSoldierMaxRank) {
    return {.Runtime = "AI::SkillAI::RunSoldierSkillAI", .AttackDistance = attackDistance};
}
SKILL(AddSkillToHero, SkillConfig, skillId) {
    return {};
}
SKILL(BladeArea, SkillConfig) {
    return {};
}
SKILL(LeadLuckSkill, SkillConfig, luckAddNum) {
    return {};
}
SKILL(MiracleMagicSkill, SkillConfig, miracleMagicBaseRate, miracleMagicUperRate) {
    return {};
}

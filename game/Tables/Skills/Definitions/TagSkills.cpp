/*
 * Defines kinds that return an empty SkillKind: CreateSkill gives null for them without a warning,
 * and all texts of their detail page are empty.
 */
#include "game/Tables/Skills/Definitions/TagSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

SKILL(DisabaleResistanceSkill, SkillConfig, value) {
    return {};
}
SKILL(KnockbackResistanceSkill, SkillConfig, value) {
    return {};
}
// Adds no fields, so its rows hold just what SkillConfig has.
SKILL(IgnoreKnockBack, SkillConfig) {
    return {};
}
SKILL(IgnoreKnockBackAndDirection, SkillConfig) {
    return {};
}
SKILL(NegativeStatesResistanceSkill, SkillConfig) {
    return {};
}
// Takes over the fields of StrengthSkill, but the empty SkillKind stands alone: no runtime or text
// passes down from the base.
SKILL(InfiniteGrowthSkill, StrengthSkill) {
    return {};
}
SKILL(GrowthHealthSkill, SkillConfig, growRate, interval) {
    return {};
}
SKILL(KillAddLayerSkill, SkillConfig, maxLayers, layersAffterKill, atkFixValue, strikesFixValue,
      increasedDamageFixValue, strikesDamageFixValue, damageReductionFixValue, strikesCounteractFixValue, limitFixValue,
      reduceAfterDeath, totalIcon) {
    return {};
}
SKILL(EnhancementAfterKillSkill, StrengthSkill, killer, killerSkillId, enhancementTarget, enhancementTargetSoldierId,
      enhancementTargetOccupation, enhancementTargetRank, totalIcon, justCounting) {
    return {};
}
SKILL(ShadowDanceSkill, SkillConfig, flashCDReduce) {
    return {};
}
SKILL(SummonExtraSoldierSkill, SkillConfig, extraSoldier) {
    return {};
}

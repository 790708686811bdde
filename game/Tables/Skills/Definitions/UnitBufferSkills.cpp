/*
 * Ties kinds of skills to the runtime classes that act for a unit. Kind() mostly gives just a
 * name, which CreateSkill looks up among the registered classes; a misspelled one compiles, and
 * shows as a warning on use or in SkillKinds::MissingRuntimes(). What a kind leaves out falls back
 * in SkillConfig: attack distance 0, bullet speed 1, duration totalTime, and hpCheckLimit for the
 * health at which it starts.
 */
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

// The namespace is part of the name that is looked up, and it isn't the same for all kinds here,
// so copy it exactly as the class is registered.
SKILL(AddTimeLimitSkillToSoliderWithNoneAISkill, SkillConfig, addSkillID, isOnceType) {
    return {.Runtime = "Skill::NOAIAutoSkillAI"};
}
SKILL(AnimateDeadSkill, SkillConfig, isSoldier, summonId, animId, animDuringTime, summonMonsterParameter) {
    return {.Runtime = "AI::SkillAI::AnimateDeadSkillAI"};
}
SKILL(BitterPerseveranceSkill, SkillConfig, summonHp, minHp, addSkillRange, addAmount, healingHp) {
    return {.Runtime = "AI::SkillAI::BitterPerseveranceSkillAI"};
}
SKILL(ChangeSoldierToFormationSkill, SkillConfig) {
    return {.Runtime = "AI::SkillAI::ChangeSoldierToFormationSkillAI"};
}
SKILL(ChangeSoldierToFreeSkill, SkillConfig) {
    return {.Runtime = "AI::SkillAI::ChangeSoldierToFreeSkillAI"};
}
SKILL(ChangeSoldierToRandomSkill, SkillConfig) {
    return {.Runtime = "AI::SkillAI::ChangeSoldierToRandomSkillAI"};
}
SKILL(CleanMonsterSkill, SkillConfig, CleanTypes) {
    return {.Runtime = "AI::SkillAI::CleanMonsterSkillAI"};
}
// The runtime's name ends in BufferAI, not SkillAI, so it can't be derived from the name of the
// kind.
SKILL(ClearCameraLeftMonsterSkill, SkillConfig) {
    return {.Runtime = "AI::SkillAI::ClearCameraLeftMonsterBufferAI"};
}
SKILL(DestroySelfSkill, SkillConfig, destroyTime) {
    // Hits() puts damageRate, knockbackMaxForce and the size of the effect's picture on the detail
    // page; destroyTime isn't shown there.
    return {.Runtime = "AI::SkillAI::DestroySelfSkillAI", .Texts = Hits(Picture())};
}
SKILL(DisableActiveSkill, SkillConfig) {
    return {.Runtime = "AI::SkillAI::DisableActiveSkillAI"};
}
SKILL(DisdainSkill, SkillConfig, activationTime) {
    return {.Runtime = "AI::SkillAI::DisdainSkillAI"};
}
SKILL(FlyBufferSkillConfig, SkillConfig) {
    return {.Runtime = "AI::SkillAI::FlyBufferSkillAI"};
}
SKILL(ForbiddenTreatmentSkill, SkillConfig) {
    return {.Runtime = "AI::SkillAI::ForbiddenTreatmentSkillAI"};
}
// This name has no namespace at all.
SKILL(FreeReviveSkill, SkillConfig) {
    return {.Runtime = "FreeReviveBufferSkillAI"};
}
SKILL(GodSonSkill, SkillConfig, skillAudio) {
    return {.Runtime = "AI::SkillAI::GodSonSkillAI"};
}
SKILL(OathOfKnightSkill, SkillConfig) {
    return {.Runtime = "AI::SkillAI::OathOfKnightSkillAI"};
}
SKILL(SlimeSplitSkill, SkillConfig, summonMonsterParameter, count, summonRadius, summonID, isAsBoss) {
    return {.Runtime = "AI::SkillAI::SlimeSplitSkillAI"};
}
SKILL(SummonMonkeyMinionsSkill, SkillConfig, color, summonCount, baseAtk, baseHp, baseScale, extraSkill, healHp,
      extraSkillEffectID, extraSkillEffectOffset, extraCloneBySoldierCount, perCount) {
    return {.Runtime = "AI::SkillAI::SummonMonkeyMinionsSkillAI"};
}
SKILL(ThousandArmorSkill, SkillConfig, effectOffset, soliderId, count, radius, lifeTime, targetType, targetOccupation,
      damageReduction, increasedDamage, textKey, isTriggerNow) {
    return {.Runtime = "AI::SkillAI::ThousandArmorSkillAI"};
}

SKILL(HealingOnceSkill, SkillConfig, healingPercentCount) {
    return {.Runtime = "AI::SkillAI::HealingOnceSkillAI"};
}
SKILL(InjuredHealingSkill, SkillConfig, healing) {
    return {.Runtime = "AI::SkillAI::InjuredHealingSkillAI"};
}
SKILL(SelfRecoverySkill, SkillConfig, recoveryHpRate) {
    return {.Runtime = "AI::SkillAI::SelfRecoverySkillAI"};
}
// The same `distance` serves the rules and the page: with 8 in the row, AttackDistance() returns 8
// and the range text shows it too. Hits() sets damageRate, repRadius and radius itself, so values
// for these in the braces would be overwritten.
SKILL(HealingSpellWithNoneStartupSkill, SkillConfig, amount, speed, distance, fireInterval, offset, canHealPlayer) {
    return {.Runtime = "AI::SkillAI::HealingSpellNoneStartupSkillAI",
            .AttackDistance = distance,
            .Texts = Hits(Picture(), {.speed = speed, .range = distance, .num = amount})};
}
SKILL(OdinDeathSkill, SkillConfig, percent, increaseInterval) {
    return {.Runtime = "SkillAI::OdinDeathSkillAI"};
}
SKILL(ShadowSleepSkill, SkillConfig, isMaxLevel, maxLevelExRate, maxLevelExPercent, maxLevelExRatePlayer,
      maxLevelExPercentPlayer, recoverPercent, recoverRate, recoverPercentPlayer, recoverRatePlayer, recoverInterval) {
    return {.Runtime = "AI::SkillAI::ShadowSleepAI"};
}
// Names no runtime, so CreateSkill returns null and logs nothing, and its four fields don't reach
// the detail page.
SKILL(SelfBoomSkill, SkillConfig, lifeTime, interval, dotDamageRate, triggerTime) {
    return {};
}

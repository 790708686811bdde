/*
 * Describes skills whose effect is worked out elsewhere: each entry lists the fields of its row
 * and names, as a string, the runtime that acts on them. The numbers stay in the config object,
 * and no kind here passes on a distance, a speed or texts. Fields that several skills share are
 * listed once for a base; a skill then names that base and only its own fields.
 */
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

// A skill on StrengthSkill has nine shared numbers, six of them by way of FightingSkill. A number
// added to one of these structs has to be added to its list here as well.
CONFIG_FIELDS(FightingSkill, SkillConfig, atk, strikes, increasedDamage, strikesDamage, damageReduction,
              strikesCounteract)
CONFIG_FIELDS(StrengthSkill, FightingSkill, extraSpeed, maxHp, healFix)

SKILL(AddFriendMaxAttributeBufferConfig, SkillConfig, addValue) {
    // The name is plain text to the compiler, so a misspelt runtime still builds.
    return {.Runtime = "AI::SkillAI::AddFriendMaxAttributeBufferAI"};
}
SKILL(AffectAttributeBufferConfig, FightingSkill, isChangeToFriend, changeColor, addSkillList, hpByAttackRate) {
    return {.Runtime = "AI::SkillAI::AffectAttributeBufferAI"};
}
SKILL(AffectFriendBufferSkill, SkillConfig, mDistance, mBulletSpeed, mBulletAmount, mDuringTimeRate, mCDRate,
      mKnockBackForceRate, mPenetration) {
    return {.Runtime = "AI::SkillAI::AffectFriendBufferSkillAI"};
}
SKILL(AttributeEnhancementIDWhenSummonSkill, StrengthSkill, soldierId) {
    return {.Runtime = "AI::SkillAI::AttributeEnhancementIDWhenSummonSkillBufferAI"};
}
// godBlessSoilder is spelt as in the struct: the names in this list have to match the members
// letter by letter.
SKILL(AttributesEnhancementWhenSummonSkill, StrengthSkill, maxTime, itemPickDis, expRate, godBless, godBlessHero,
      godBlessSoilder, ballisticSize, refreshTime, refreshLevelStep, growthStep) {
    return {.Runtime = "AI::SkillAI::AttributesEnhancementWhenSummonSkillAI"};
}
SKILL(DeductHpPerSecondSkill, SkillConfig, reductHpRate, increasedDamage) {
    return {.Runtime = "AI::SkillAI::DeductHpPerSecondSkillAI"};
}
SKILL(EnhanceAttributesBySpecifyTypeSkill, SkillConfig, attributes) {
    return {.Runtime = "AI::SkillAI::EnhanceAttributesBySpecifyTypeSkillAI"};
}
SKILL(ExtraSpeedToAtkSkill, SkillConfig, speedToAtkRate, isApplyWholeTeam) {
    return {.Runtime = "AI::SkillAI::ExtraSpeedToAtkSkillAI"};
}
SKILL(FallenAngelAddAtkSkill, SkillConfig, addAtkPer) {
    return {.Runtime = "AI::SkillAI::FallenAngelAddAtkSkillAI"};
}
// Does not build on StrengthSkill although nine names are the same, because there each is one
// number and here each is a list with a place per threshold. With hpLim {50, 20}, the attack that
// belongs to 20 is atk[1], so the lists have to keep the same order and length.
SKILL(FateByHpBuffConfig, SkillConfig, type, hpLim, atk, strikes, increasedDamage, strikesDamage, damageReduction,
      strikesCounteract, extraSpeed, maxHp, healFix, skillKeepTime) {
    // Stands without the AI::SkillAI:: of its neighbours, so these names can't be put together
    // from a common prefix.
    return {.Runtime = "FateHpTriggerSkillAI"};
}
SKILL(GodBodySkill, SkillConfig, shapeAdd, scaleAdd, atkAdd) {
    return {.Runtime = "AI::SkillAI::GodBodySkillAI"};
}
SKILL(IronBastionsSkill, SkillConfig, deductionPercentage) {
    return {.Runtime = "AI::SkillAI::IronBastionsSkillAI"};
}
SKILL(OccupationCounterSkill, SkillConfig, increase, reduce) {
    return {.Runtime = "AI::SkillAI::OccupationCounterSkillAI"};
}
SKILL(RangeAndAtkConversionSkill, SkillConfig, atkConversion, rangeConversion) {
    return {.Runtime = "AI::SkillAI::RangeAndAtkConversionSkillAI"};
}
SKILL(ReduceChangeToIncreaseDamageSkill, SkillConfig, conversion) {
    return {.Runtime = "AI::SkillAI::ReduceChangeToIncreaseDamageSkillAI"};
}
SKILL(ScoutFovSkill, SkillConfig, cameraConfiguration, attribute) {
    return {.Runtime = "AI::SkillAI::ScoutFovSkillAI"};
}
SKILL(SoldierCountBufferConfig, SkillConfig, eachSoldierAffectList, useSecondAffectOverCount,
      secondEachSoldierAffectList, maxCount) {
    return {.Runtime = "AI::SkillAI::SoldierCountBufferAI"};
}
SKILL(EffectsAdditionalSkill, SkillConfig, vampRate) {
    return {.Runtime = "AI::SkillAI::EffectsAdditionalSkillAI"};
}
SKILL(RemoteBallisticAbsorptionSkill, SkillConfig, rate) {
    return {.Runtime = "AI::SkillAI::RemoteBallisticAbsorptionSkillAI"};
}
SKILL(LuckNewSoldierBornBufferConfig, SkillConfig, atkRate) {
    return {.Runtime = "LuckNewSoldierBornBufferAI"};
}

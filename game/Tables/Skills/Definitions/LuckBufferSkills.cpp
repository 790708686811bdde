/*
 * Gives each record here the name of the runtime that carries it out. These skills hand over no
 * attack distance, bullet speed or texts, so nearly all kinds consist of the name alone and the
 * other values stay in the row. The two buff skills with a duration also pass DuringTime. The
 * names are plain strings, so the compiler does not notice a misspelt one.
 */
#include "game/Tables/Skills/Definitions/LuckBufferSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

SKILL(AddExpByStrikeSkill, SkillConfig, addNum) {
    return {.Runtime = "AI::SkillAI::AddExpByStrikeSkillAI"};
}
SKILL(ArrayingProbabilityIncreaseSkill, SkillConfig, addRate) {
    return {.Runtime = "AI::SkillAI::ArrayingProbabilityIncreaseSkillAI"};
}

// Lists the shared field once, and the five kinds below name HeroLuckSkill as their base and add
// their own. It has no SKILL body because it is no skill by itself and has no runtime.
CONFIG_FIELDS(HeroLuckSkill, SkillConfig, useSkillID)
SKILL(HeroLuckArcherSkill, HeroLuckSkill, shotAdd) {
    return {.Runtime = "AI::SkillAI::HeroLuckArcherSkillAI"};
}
SKILL(HeroLuckKnightSkill, HeroLuckSkill, speedAdd, rushDamageAdd) {
    return {.Runtime = "AI::SkillAI::HeroLuckKnightSkillAI"};
}
SKILL(HeroLuckMagicianSkill, HeroLuckSkill, countAdd, damageAdd) {
    return {.Runtime = "AI::SkillAI::HeroLuckMagicianSkillAI"};
}
SKILL(HeroLuckSpearmanSkill, HeroLuckSkill, sizeAdd, damageAdd) {
    return {.Runtime = "AI::SkillAI::HeroLuckSpearmanSkillAI"};
}
SKILL(HeroLuckWarriorSkill, HeroLuckSkill, damageReductionAdd, shieldAdd, shieldAddMax) {
    return {.Runtime = "AI::SkillAI::HeroLuckWarriorSkillAI"};
}

SKILL(HeroResurrectionSkill, SkillConfig, hpRate, useCountInGaming) {
    return {.Runtime = "AI::SkillAI::HeroResurrectionSkillAI"};
}
SKILL(ItemThiefSkill, SkillConfig, thiefItemType, thiefTime) {
    return {.Runtime = "AI::SkillAI::ItemThiefSkillAI"};
}
// The list of items is itself made of records, whose fields are named by ENGINE_RECORD in the
// header.
SKILL(KingChestSkill, SkillConfig, createRangeLeftBot, createRangeRightTop, kingChestItemData, effectOffset,
      starEffectID, starEffectOffset, buffStartCD) {
    return {.Runtime = "AI::SkillAI::KingChestSkillAI"};
}
SKILL(LevelUpGetItemSkill, SkillConfig, probability, addProbability, items) {
    return {.Runtime = "AI::SkillAI::LevelUpGetItemSkillAI"};
}
SKILL(LevelUpSkill, SkillConfig, levelUpNum) {
    return {.Runtime = "AI::SkillAI::LevelUpSkillAI"};
}
// This name has no "AI::SkillAI::" in front, unlike the others here. It is a different string with
// the prefix, so don't add one for the sake of uniformity.
SKILL(LuckShiXueBufferConfig, SkillConfig, selfHpRestoreRate, heroHpRestoreRate, onceSecondTime) {
    return {.Runtime = "LuckShiXueBufferAI"};
}
// duringTime appears twice on purpose: as a field of the row, and in the kind as DuringTime.
SKILL(PickItemBuffSkill, SkillConfig, buffList, duringTime, excludedType) {
    return {.Runtime = "AI::SkillAI::PickItemBuffSkillAI", .DuringTime = duringTime};
}
SKILL(UpgradeBuffSkill, SkillConfig, buffList, duringTime) {
    return {.Runtime = "AI::SkillAI::UpgradeBuffSkillAI", .DuringTime = duringTime};
}
SKILL(ResurrectionPointReturnSkill, SkillConfig, probability, returnCount) {
    return {.Runtime = "AI::SkillAI::ResurrectionPointReturnSkillAI"};
}
SKILL(SpawnItemByHitSkill, SkillConfig, itemId, itemCount, dropRadius) {
    return {.Runtime = "AI::SkillAI::SpawnItemByHitSkillAI"};
}
SKILL(SummonLegionSkill, SkillConfig, soldierRankList, summonCountRate, atkRate, hpRate, revivePointsRate) {
    return {.Runtime = "AI::SkillAI::SummonLegionSkillAI"};
}
SKILL(UseSkillToRestoreSkill, SkillConfig, occupationsList, restoreRate) {
    return {.Runtime = "AI::SkillAI::UseSkillToRestoreSkillAI"};
}

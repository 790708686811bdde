#pragma once

#include "game/Tables/Config/Battle/SpawnConfiguration.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

// Skills that make units fight better for as long as somebody has them.
struct FightingSkill : SkillConfig {
    float atk = 0, strikes = 0, increasedDamage = 0, strikesDamage = 0, damageReduction = 0, strikesCounteract = 0;
    static const Engine::FieldTable& Fields();
};
struct StrengthSkill : FightingSkill {
    float extraSpeed = 0, maxHp = 0, healFix = 0;
    static const Engine::FieldTable& Fields();
};

// More of the number of the player's side that is highest already.
struct AddFriendMaxAttributeBufferConfig : SkillConfig {
    float addValue = 0;
    SKILL_KIND
};
struct AffectAttributeBufferConfig : FightingSkill {
    bool isChangeToFriend = false;  // monsters that die come over, with these:
    Engine::Colour changeColor;
    std::vector<int32_t> addSkillList;
    int32_t hpByAttackRate = 0;
    SKILL_KIND
};
// The numbers of all skills of the player's side: AI::SkillExtAttribute.
struct AffectFriendBufferSkill : SkillConfig {
    float mDistance = 0, mBulletSpeed = 0;
    int32_t mBulletAmount = 0;
    float mDuringTimeRate = 0, mCDRate = 0, mKnockBackForceRate = 0;
    int32_t mPenetration = 0;
    SKILL_KIND
};
struct AttributeEnhancementIDWhenSummonSkill : StrengthSkill {
    int32_t soldierId = 0;
    SKILL_KIND
};
struct AttributesEnhancementWhenSummonSkill : StrengthSkill {
    int32_t maxTime = 0;
    float itemPickDis = 0;
    int32_t expRate = 0;
    bool godBless = false;
    int32_t godBlessHero = 0, godBlessSoilder = 0, ballisticSize = 0;
    int32_t refreshTime = 0, refreshLevelStep = 0, growthStep = 0;
    SKILL_KIND
};
struct DeductHpPerSecondSkill : SkillConfig {
    int32_t reductHpRate = 0, increasedDamage = 0;
    SKILL_KIND
};
struct EnhanceAttributesBySpecifyTypeSkill : SkillConfig {
    std::vector<std::string> attributes;
    SKILL_KIND
};
struct ExtraSpeedToAtkSkill : SkillConfig {
    float speedToAtkRate = 0;
    bool isApplyWholeTeam = false;
    SKILL_KIND
};
struct FallenAngelAddAtkSkill : SkillConfig {
    float addAtkPer = 0;
    SKILL_KIND
};
// Which of the values apply depends on the hero's life: those at the place of its threshold.
struct FateByHpBuffConfig : SkillConfig {
    ENGINE_NESTED_ENUM(FateByHpCheckType, int32_t, up = 0, down = 1)
    FateByHpCheckType type = FateByHpCheckType::up;
    std::vector<int32_t> hpLim;  // percent
    std::vector<float> atk, strikes, increasedDamage, strikesDamage, damageReduction, strikesCounteract, extraSpeed,
        maxHp, healFix, skillKeepTime;
    SKILL_KIND
};
struct GodBodySkill : SkillConfig {
    float shapeAdd = 0, scaleAdd = 0, atkAdd = 0;
    SKILL_KIND
};
struct IronBastionsSkill : SkillConfig {
    int32_t deductionPercentage = 0;
    SKILL_KIND
};
struct OccupationCounterSkill : SkillConfig {
    float increase = 0, reduce = 0;
    SKILL_KIND
};
struct RangeAndAtkConversionSkill : SkillConfig {
    float atkConversion = 0, rangeConversion = 0;
    SKILL_KIND
};
struct ReduceChangeToIncreaseDamageSkill : SkillConfig {
    float conversion = 0;
    SKILL_KIND
};
struct ScoutFovSkill : SkillConfig {
    CameraConfiguration cameraConfiguration;
    std::vector<std::string> attribute;
    SKILL_KIND
};
// For each soldier that comes; from a certain one on, others.
struct SoldierCountBufferConfig : SkillConfig {
    using Attributes = Engine::OrderedMap<int32_t, float>;
    Attributes eachSoldierAffectList;
    int32_t useSecondAffectOverCount = 0;
    Attributes secondEachSoldierAffectList;
    int32_t maxCount = 0;
    SKILL_KIND
};
struct EffectsAdditionalSkill : SkillConfig {
    int32_t vampRate = 0;
    SKILL_KIND
};
struct RemoteBallisticAbsorptionSkill : SkillConfig {
    int32_t rate = 0;
    SKILL_KIND
};
struct LuckNewSoldierBornBufferConfig : SkillConfig {
    float atkRate = 0;
    SKILL_KIND
};

/*
 * Declares the values of skills that mostly act on growth, items and revival and not by shooting.
 * Five hero skills share HeroLuckSkill, which holds the id of the skill that they use; the others
 * derive from SkillConfig directly. Rates are whole numbers in some records and floats in others,
 * so look at the type before copying a value from one to another.
 */
#pragma once

#include "game/Tables/Config/Battle/ItemInGameConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

// Skills around experience, luck, things to pick up, and coming back to life.
struct AddExpByStrikeSkill : SkillConfig {
    int32_t addNum = 0;
    SKILL_KIND
};
struct ArrayingProbabilityIncreaseSkill : SkillConfig {
    float addRate = 0;
    SKILL_KIND
};

// The hero gets another skill, and it grows with the soldiers of an occupation.
struct HeroLuckSkill : SkillConfig {
    int32_t useSkillID = 0;
    // Declares the field list but no SKILL_KIND: this base exists to be derived from.
    static const Engine::FieldTable& Fields();
};
struct HeroLuckArcherSkill : HeroLuckSkill {
    int32_t shotAdd = 0;
    SKILL_KIND
};
struct HeroLuckKnightSkill : HeroLuckSkill {
    int32_t speedAdd = 0, rushDamageAdd = 0;
    SKILL_KIND
};
struct HeroLuckMagicianSkill : HeroLuckSkill {
    int32_t countAdd = 0, damageAdd = 0;
    SKILL_KIND
};
struct HeroLuckSpearmanSkill : HeroLuckSkill {
    int32_t sizeAdd = 0, damageAdd = 0;
    SKILL_KIND
};
struct HeroLuckWarriorSkill : HeroLuckSkill {
    // The maximum starts at 10 while both gains start at 0, so an object without a maximum of its
    // own still has room to grow.
    int32_t damageReductionAdd = 0, shieldAdd = 0, shieldAddMax = 10;
    SKILL_KIND
};

struct HeroResurrectionSkill : SkillConfig {
    // An int32_t, unlike the float hpRate of SummonLegionSkill: 0.5 would become 0 here.
    int32_t hpRate = 0, useCountInGaming = 0;
    SKILL_KIND
};
struct ItemThiefSkill : SkillConfig {
    // The braces give a defined zero value; without them a fresh object could hold anything.
    ItemInGameType thiefItemType = {};
    float thiefTime = 0;
    SKILL_KIND
};
// Every `cd` seconds one of these lies somewhere.
struct KingChestSkill : SkillConfig {
    struct KingChestItemData {
        int32_t id = 0, count = 0, probability = 0;
        // Names the members a second time, so a new member has to be added here as well as above.
        ENGINE_RECORD(KingChestItemData, id, count, probability)
    };
    // Two corners of one area, which make sense only as a pair.
    Engine::Vector2 createRangeLeftBot, createRangeRightTop;
    std::vector<KingChestItemData> kingChestItemData;
    Engine::Vector3 effectOffset;
    int32_t starEffectID = 0;
    Engine::Vector3 starEffectOffset;
    float buffStartCD = 0;
    SKILL_KIND
};
// The more often it failed, the more likely it gets.
struct LevelUpGetItemSkill : SkillConfig {
    int32_t probability = 0, addProbability = 0;
    std::vector<int32_t> items;
    SKILL_KIND
};
struct LevelUpSkill : SkillConfig {
    int32_t levelUpNum = 0;
    SKILL_KIND
};
struct LuckShiXueBufferConfig : SkillConfig {
    float selfHpRestoreRate = 0, heroHpRestoreRate = 0, onceSecondTime = 0;
    SKILL_KIND
};
struct PickItemBuffSkill : SkillConfig {
    std::vector<std::string> buffList;
    float duringTime = 0;
    std::vector<ItemInGameType> excludedType;
    SKILL_KIND
};
struct UpgradeBuffSkill : SkillConfig {
    std::vector<std::string> buffList;
    float duringTime = 0;
    SKILL_KIND
};
struct ResurrectionPointReturnSkill : SkillConfig {
    int32_t probability = 0, returnCount = 0;
    SKILL_KIND
};
struct SpawnItemByHitSkill : SkillConfig {
    int32_t itemId = 0, itemCount = 0;
    float dropRadius = 0;
    SKILL_KIND
};
struct SummonLegionSkill : SkillConfig {
    std::vector<Rank> soldierRankList;
    int32_t summonCountRate = 0;
    float atkRate = 0, hpRate = 0;
    int32_t revivePointsRate = 0;
    SKILL_KIND
};
// Skills heal those who use them.
struct UseSkillToRestoreSkill : SkillConfig {
    std::vector<VK_Base::Occupation> occupationsList;
    // Whole numbers only: 2.5 would lose its half.
    int32_t restoreRate = 0;
    SKILL_KIND
};

/*
 * Declares rows that only carry data for a unit: the bodies of Kind() in the .cpp file name no
 * runtime for them, so their fields matter to the code that reads the row. A new field must also
 * be named in the SKILL line there, or it is missing from the field table.
 */
#pragma once

#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"

// Skills that leave a mark on their unit, which other rules read.

struct DisabaleResistanceSkill : SkillConfig {
    int32_t value = 0;  // percent
    // Declares the Fields() and Kind() that the SKILL line defines; that line wouldn't compile
    // without it.
    SKILL_KIND
};
struct KnockbackResistanceSkill : SkillConfig {
    int32_t value = 0;
    SKILL_KIND
};
// Has no values of its own; the type of the row is what tells it apart.
struct IgnoreKnockBack : SkillConfig {
    SKILL_KIND
};
struct IgnoreKnockBackAndDirection : SkillConfig {
    SKILL_KIND
};
struct NegativeStatesResistanceSkill : SkillConfig {
    SKILL_KIND
};
// More with each level.
struct InfiniteGrowthSkill : StrengthSkill {
    SKILL_KIND
};
struct GrowthHealthSkill : SkillConfig {
    float growRate = 0, interval = 0;
    SKILL_KIND
};
// More with each kill, up to so many layers.
struct KillAddLayerSkill : SkillConfig {
    int32_t maxLayers = 0, layersAffterKill = 0;
    float atkFixValue = 0, strikesFixValue = 0, increasedDamageFixValue = 0, strikesDamageFixValue = 0;
    float damageReductionFixValue = 0, strikesCounteractFixValue = 0, limitFixValue = 0, reduceAfterDeath = 0;
    std::string totalIcon;
    SKILL_KIND
};
struct EnhancementAfterKillSkill : StrengthSkill {
    KillerType killer{};
    int32_t killerSkillId = 0;
    KillEnhancementType enhancementTarget{};
    int32_t enhancementTargetSoldierId = 0;
    VK_Base::Occupation enhancementTargetOccupation{};
    Rank enhancementTargetRank = Rank::Default;
    std::string totalIcon;
    bool justCounting = false;
    SKILL_KIND
};
struct ShadowDanceSkill : SkillConfig {
    float flashCDReduce = 0;
    SKILL_KIND
};
struct SummonExtraSoldierSkill : SkillConfig {
    // Keyed by kind, so a kind stands here once, with one count.
    Engine::OrderedMap<int32_t, int32_t> extraSoldier;  // kind and count
    SKILL_KIND
};

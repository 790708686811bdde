/*
 * Holds plain records without methods: level and experience, timed effects, and bonuses for a
 * unit, a side or part of it. Systems fill them and count them down, so the only rules here are
 * the field names, types and starting values. Numbers start at 0 and flags at false, so a fresh
 * record adds nothing.
 */
#pragma once

#include "engine/Ecs/Entity.h"
#include "game/Tables/Config/Battle/LuckConfig.h"

// How units become stronger during a battle.
namespace VK_Battle {

struct LevelComponent {
    int32_t level = 0, expNum = 0, levelUpNum = 0;
    float expRate = 0;
};
struct ExpAddBuffer {
    static constexpr int BufferRoom = 4;
    int32_t expAddNum = 0;
};
struct AutoAddHpComponent {
    float value = 0, timer = 0;
};
struct AutoAddExpComponent {
    int32_t value = 0;
    float timer = 0;
};

// For a time.
struct LimitedTimeEnhancementBuffer {
    static constexpr int BufferRoom = 1;
    // These two and isEnd are the names that RunDown works on, so they must stay as they are for
    // it. With time 1 and steps of 0.4 the timer goes 0.4, 0.8, 1.2, and the fourth pass sets
    // isEnd.
    float time = 0, timer = 0;
    bool isUsed = false, isEnd = false;
    int32_t atk = 0, strikes = 0;
    float increasedDamage = 0, strikesDamage = 0, damageReduction = 0;
    int32_t strikesCounteract = 0;
};
struct RemoveComponentWhenTimeBuffer {
    static constexpr int BufferRoom = 1;
    int32_t skillId = 0;
    // The clocks have other names here, so RunDown does not accept this record.
    float lifeTime = 0, lifeTimer = 0;
    bool isRemoved = false;
};

// For the whole side of a hero, who keeps the totals; who comes later gets them too.
struct AttributesEnhancementTag {};
struct AttributesEnhancementSkillComponent {
    float atk = 0, strikes = 0, increasedDamage = 0, strikesDamage = 0, damageReduction = 0, strikesCounteract = 0;
    float extraSpeed = 0, maxHp = 0, healFix = 0, itemPickDis = 0;
    int32_t expRate = 0;
    float ballisticSize = 0;
};
struct AttributesEnhancementBuffer {
    static constexpr int BufferRoom = 1;
    Engine::Entity entity;
    int32_t id = 0, maxTime = 0;
    float atk = 0, strikes = 0, increasedDamage = 0, strikesDamage = 0, damageReduction = 0, strikesCounteract = 0;
    float extraSpeed = 0, maxHp = 0, healFix = 0, itemPickDis = 0;
    int32_t expRate = 0;
    bool godBless = false;
    int32_t godBlessHero = 0, godBlessSoilder = 0;
    // A whole number, while AttributesEnhancementSkillComponent has a float: a plain assignment
    // from there drops the fraction, so 1.5 becomes 1.
    int32_t ballisticSize = 0;
    int32_t refreshTime = 0, refreshLevelStep = 0, growthStep = 0;
    int32_t skillId = 0;
    float skillKeepTime = 0;
};

// For some of them.
struct AttributesEnhancementLimitBuffer {
    static constexpr int BufferRoom = 1;
    KillEnhancementType enhancementTarget{};
    int32_t enhancementTargetSoldierId = 0;
    VK_Base::Occupation enhancementTargetOccupation{};
    Rank enhancementTargetRank{};
    float atk = 0, strikes = 0, increasedDamage = 0, strikesDamage = 0, damageReduction = 0, strikesCounteract = 0;
    float extraSpeed = 0, maxHp = 0, healFix = 0, ballisticSize = 0;
};
// Not to be confused with AttributesEnhancementLimitBuffer: this one also names an entity, a skill
// and a keep time, but has no ballisticSize. AttributesEnhancementLimitSkillComponent carries one
// as the bonus to hand out.
struct AttributeLimitEnhancementBuffer {
    static constexpr int BufferRoom = 1;
    Engine::Entity entity;
    KillEnhancementType enhancementTarget{};
    int32_t enhancementTargetSoldierId = 0;
    VK_Base::Occupation enhancementTargetOccupation{};
    Rank enhancementTargetRank{};
    float atk = 0, strikes = 0, increasedDamage = 0, strikesDamage = 0, damageReduction = 0, strikesCounteract = 0;
    float extraSpeed = 0, maxHp = 0, healFix = 0;
    int32_t skillId = 0;
    float skillKeepTime = 0;
};

}  // namespace VK_Battle

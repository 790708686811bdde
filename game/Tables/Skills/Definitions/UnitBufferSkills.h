/*
 * Plain settings for skills that summon, split, remove, strengthen or heal units, with one type
 * for each skill. Nothing here acts: the structs hold values for other code and have no methods
 * written out. Each derives from SkillConfig and ends with SKILL_KIND, so a new skill needs both.
 * Numbers start at 0, flags at false and lists empty, which gives a field that nobody fills a
 * defined value.
 */
#pragma once

#include "game/Tables/Config/Battle/SpawnTypes.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

// Skills around who is there: they summon, clean away, and change how units act and die.

// Works for units without a mind, too.
struct AddTimeLimitSkillToSoliderWithNoneAISkill : SkillConfig {
    int32_t addSkillID = 0;
    bool isOnceType = false;
    SKILL_KIND
};
// Where somebody dies, another one rises.
struct AnimateDeadSkill : SkillConfig {
    bool isSoldier = false;
    int32_t summonId = 0, animId = 0;
    float animDuringTime = 0;
    // It has no initial value here, so it starts with whatever Spawn::BornParameter gives itself.
    // SlimeSplitSkill holds the same type.
    Spawn::BornParameter summonMonsterParameter;
    SKILL_KIND
};
struct BitterPerseveranceSkill : SkillConfig {
    int32_t summonHp = 0, minHp = 0;  // percent
    float addSkillRange = 0;
    int32_t addAmount = 0, healingHp = 0;
    SKILL_KIND
};
// This type and the next two have no data: which order is meant lies in the type alone. Another
// order needs another type, not another value.
struct ChangeSoldierToFormationSkill : SkillConfig {
    SKILL_KIND
};
struct ChangeSoldierToFreeSkill : SkillConfig {
    SKILL_KIND
};
struct ChangeSoldierToRandomSkill : SkillConfig {
    SKILL_KIND
};
struct CleanMonsterSkill : SkillConfig {
    // A list, so that one skill can name several types. It starts empty.
    std::vector<MonsterType> CleanTypes;
    SKILL_KIND
};
struct ClearCameraLeftMonsterSkill : SkillConfig {
    SKILL_KIND
};
struct DestroySelfSkill : SkillConfig {
    int32_t destroyTime = 0;
    SKILL_KIND
};
struct DisableActiveSkill : SkillConfig {
    SKILL_KIND
};
struct DisdainSkill : SkillConfig {
    float activationTime = 0;
    SKILL_KIND
};
struct FlyBufferSkillConfig : SkillConfig {
    SKILL_KIND
};
struct ForbiddenTreatmentSkill : SkillConfig {
    SKILL_KIND
};
struct FreeReviveSkill : SkillConfig {
    SKILL_KIND
};
struct GodSonSkill : SkillConfig {
    int32_t skillAudio = 0;
    SKILL_KIND
};
struct OathOfKnightSkill : SkillConfig {
    SKILL_KIND
};
struct SlimeSplitSkill : SkillConfig {
    Spawn::BornParameter summonMonsterParameter;
    int32_t count = 0;
    float summonRadius = 0;
    int32_t summonID = 0;
    bool isAsBoss = false;
    SKILL_KIND
};
struct SummonMonkeyMinionsSkill : SkillConfig {
    Engine::Colour color;
    int32_t summonCount = 0;
    float baseAtk = 0, baseHp = 0, baseScale = 0;  // of those of the unit
    bool extraSkill = false;
    float healHp = 0;
    int32_t extraSkillEffectID = 0;
    Engine::Vector3 extraSkillEffectOffset;
    bool extraCloneBySoldierCount = false;
    int32_t perCount = 0;
    SKILL_KIND
};
struct ThousandArmorSkill : SkillConfig {
    Engine::Vector3 effectOffset;
    int32_t soliderId = 0, count = 0;
    float radius = 0, lifeTime = 0;
    // Two separate lists, by rank and by occupation. Both start empty, and the type itself doesn't
    // say how an empty one is read.
    std::vector<Rank> targetType;
    std::vector<VK_Base::Occupation> targetOccupation;
    float damageReduction = 0, increasedDamage = 0;
    std::string textKey;
    bool isTriggerNow = false;
    SKILL_KIND
};

// --- Health

struct HealingOnceSkill : SkillConfig {
    float healingPercentCount = 0;
    SKILL_KIND
};
struct InjuredHealingSkill : SkillConfig {
    float healing = 0;
    SKILL_KIND
};
struct SelfRecoverySkill : SkillConfig {
    float recoveryHpRate = 0;
    SKILL_KIND
};
struct HealingSpellWithNoneStartupSkill : SkillConfig {
    // Amount and distance are whole numbers, unlike the other measures here: a fraction would be
    // lost.
    int32_t amount = 0;
    float speed = 0;
    int32_t distance = 0;
    float fireInterval = 0, offset = 0;
    bool canHealPlayer = false;
    SKILL_KIND
};
struct OdinDeathSkill : SkillConfig {
    float percent = 0, increaseInterval = 0;
    SKILL_KIND
};
struct ShadowSleepSkill : SkillConfig {
    bool isMaxLevel = false;
    float maxLevelExRate = 0, maxLevelExPercent = 0, maxLevelExRatePlayer = 0, maxLevelExPercentPlayer = 0;
    // Rates and percentages come in pairs, with separate values for the names that end in Player.
    // The interval has no such twin, so there is one value for both.
    float recoverPercent = 0, recoverRate = 0, recoverPercentPlayer = 0, recoverRatePlayer = 0, recoverInterval = 0;
    SKILL_KIND
};
struct SelfBoomSkill : SkillConfig {
    float lifeTime = 0, interval = 0, dotDamageRate = 0, triggerTime = 0;
    SKILL_KIND
};

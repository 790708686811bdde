/*
 * Declares the values of skills tied to their owner's life. MarkedStrikes holds what ChaoticSkill
 * and DisloyalSkill have in common and builds their kind through Marked(), while the two orbiting
 * skills take their movement values from OrbitSkill, which is why the shot skills are included.
 * The limit is mostly a pair of flag and number.
 */
#pragma once

#include "game/Tables/Skills/Definitions/ShotSkills.h"

// Skills that begin when their owner has lost enough life; without a limit, as soon as he has them.

struct AvatarSkillConfig : SkillConfig {
    float speedRate = 0;
    int32_t bounceCount = 0;
    bool rotate = false;
    float speed = 0, bounceTime = 0;
    bool isRemoveByTime = false;
    SKILL_KIND
};
struct CloneSoldierSkillConfig : SkillConfig {
    Rank soldierRank = Rank::Default;
    Engine::Colour soldierColor;
    // No flag goes with this rate, so no value here is set apart to mean "at once".
    float triggerHpRate = 0;
    int32_t runCount = 0;
    SKILL_KIND
};
struct EatGuardianSkill : SkillConfig {
    float lifeTime = 0;
    SKILL_KIND
};

// A sign at the target, then what it announced.
struct MarkedStrikes : SkillConfig {
    float lifeTime = 0;
    // Decides whether hpLimit counts: with false, Marked() ignores the number, even if it is 0.5.
    bool hasHpLimit = false;
    float hpLimit = 0;
    bool usingOnSummonOrRespawn = false;
    int32_t warningEffectID = 0;
    Engine::Vector2 warningEffectOffset;
    float warningEffectLifeTime = 0;
    static const Engine::FieldTable& Fields();

protected:
    // For derived kinds, which add their own texts through more. Left out, it is empty and just
    // the lifetime gets filled in.
    SkillKind Marked(const char* runtime, SkillTexts more = {}) const;
};
struct ChaoticSkill : MarkedStrikes {
    Rank rankLimit = Rank::Default;
    bool hasSecTarget = false;
    float disableTimeForPlayer = 0;
    int32_t boomEffectID = 0;
    float boomEffectLifeTime = 0, boomDamageRate = 0, boomDamageRateForPlayer = 0;
    SKILL_KIND
};
struct DisloyalSkill : MarkedStrikes {
    int32_t amount = 0;
    float scale = 0;
    Engine::Vector2 skillBornOffset;
    int32_t bulletEffectID = 0;
    float bulletDamageRate = 0, bulletDamageRateForPlayer = 0, speed = 0;
    int32_t distance = 0, penetration = 0;
    SKILL_KIND
};

// Adds nothing but the limit; speed, distance and duringTime, which its kind passes on, are
// inherited.
struct SpiralShieldSkill : OrbitSkill {
    bool hasHpLimit = false;
    float hpLimit = 0;
    SKILL_KIND
};
struct SunBallSkill : OrbitSkill {
    bool hasHpLimit = false;
    float hpLimit = 0;
    SKILL_KIND
};
struct SunRotationSkill : SkillConfig {
    bool isSelfRound = false;
    int32_t amount = 0;
    float speed = 0, distance = 0, rotateSpeed = 0, attackDis = 0, targetScale = 0;
    SKILL_KIND
};
struct WolfBiteSkill : SkillConfig {
    int32_t topEffectID = 0, bottomEffectID = 0;
    float speed = 0, inactiveTime = 0, lifeTime = 0;
    bool hasHpLimit = false;
    float hpLimit = 0;
    SKILL_KIND
};

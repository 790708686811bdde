/*
 * Ties skill records to the name of their runtime and to the values that the battle needs before
 * that runtime starts. Most kinds here fill StartByHpRate, the share of life at which they begin,
 * and several choose between their own limit and AtOnce by a flag. The marked kinds share
 * Marked(), the orbiting ones OrbitTexts().
 */
#include "game/Tables/Skills/Definitions/HpSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

// Full life is a rate of 1, and 1.1 lies above it, so an owner at full life is already under the
// limit, whether the comparison is strict or not.
constexpr float AtOnce = 1.1f;  // of all life

SKILL(AvatarSkillConfig, SkillConfig, speedRate, bounceCount, rotate, speed, bounceTime, isRemoveByTime) {
    return {.Runtime = "AI::AvatarSkillAI", .StartByHpRate = hasHpCheck ? hpCheckLimit : AtOnce};
}
// The rate goes in as it stands, with no flag and no AtOnce: a triggerHpRate of 0 stays 0.
SKILL(CloneSoldierSkillConfig, SkillConfig, soldierRank, soldierColor, triggerHpRate, runCount) {
    return {.Runtime = "AI::SkillAI::CloneSoldierSkillAI", .StartByHpRate = triggerHpRate, .RunCount = runCount};
}
SKILL(EatGuardianSkill, SkillConfig, lifeTime) {
    return {.Runtime = "Skill::EatGuardianSkillAI", .StartByHpRate = hasHpCheck ? hpCheckLimit : AtOnce};
}

CONFIG_FIELDS(MarkedStrikes, SkillConfig, lifeTime, hasHpLimit, hpLimit, usingOnSummonOrRespawn, warningEffectID,
              warningEffectOffset, warningEffectLifeTime)
SkillKind MarkedStrikes::Marked(const char* runtime, SkillTexts more) const {
    // Set last on the by-value copy, so the row's lifeTime replaces whatever the caller put there.
    more.lifeTime = lifeTime;
    return {.Runtime = runtime, .StartByHpRate = hasHpLimit ? hpLimit : AtOnce, .Texts = Hits(Picture(), more)};
}
SKILL(ChaoticSkill, MarkedStrikes, rankLimit, hasSecTarget, disableTimeForPlayer, boomEffectID, boomEffectLifeTime,
      boomDamageRate, boomDamageRateForPlayer) {
    return Marked("Skill::ChaoticSkillAI");
}
// Only the amount is added by hand; Marked() supplies the lifetime, the limit and the rest.
SKILL(DisloyalSkill, MarkedStrikes, amount, scale, skillBornOffset, bulletEffectID, bulletDamageRate,
      bulletDamageRateForPlayer, speed, distance, penetration) {
    return Marked("AI::SkillAI::DisloyalSkillAI", {.num = amount});
}

SKILL(SpiralShieldSkill, OrbitSkill, hasHpLimit, hpLimit) {
    return {.Runtime = "Skill::SpiralShieldSkillAI",
            .AttackDistance = distance,
            .BulletSpeed = speed,
            .DuringTime = duringTime,
            .StartByHpRate = hasHpLimit ? hpLimit : AtOnce,
            .Texts = OrbitTexts()};
}
SKILL(SunBallSkill, OrbitSkill, hasHpLimit, hpLimit) {
    return {.Runtime = "Skill::SunBallSkillAI", .StartByHpRate = hasHpLimit ? hpLimit : AtOnce, .Texts = OrbitTexts()};
}
// AttackDistance comes from attackDis; distance is a separate value and does not reach the kind.
SKILL(SunRotationSkill, SkillConfig, isSelfRound, amount, speed, distance, rotateSpeed, attackDis, targetScale) {
    return {.Runtime = "Skill::SunRotationSkillAI", .AttackDistance = attackDis, .BulletSpeed = speed};
}
SKILL(WolfBiteSkill, SkillConfig, topEffectID, bottomEffectID, speed, inactiveTime, lifeTime, hasHpLimit, hpLimit) {
    return {.Runtime = "Skill::WolfBiteSkillAI",
            .StartByHpRate = hpLimit,
            .Texts = {.damageRate = damageRate, .speed = speed, .radius = Body()}};
}

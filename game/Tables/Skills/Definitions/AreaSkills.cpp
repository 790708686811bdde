/*
 * Describes the skills that strike, heal or summon at places. CONFIG_FIELDS lists the members of
 * the shared bases, and SKILL does so for a skill and also returns its description, computed from
 * the configured values. Each skill here names its Runtime, in some cases chosen by switches in
 * the configuration. Values that the texts mention, such as amounts and life times, go through
 * Hits or through the helpers of the bases, StrikeTexts, DashTexts and StarTexts.
 */
#include "game/Tables/Skills/Definitions/AreaSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

// The bases have field lists but no description, as they are no skills themselves. A skill names
// its base as the second argument and lists only what it adds.
CONFIG_FIELDS(WarnedStrikes, SkillConfig, amount, earlyWarringEffectId, needFlying, effectFlyTime, penetration,
              skillArea, fireRainEarlyWariingTime, boomTime, fireInterval, hasDot, dotDamageInterval, dotDamageRate)
CONFIG_FIELDS(DashStrikes, WarnedStrikes, healthLimit, isYawAbsolute, addAmount, speed, warningOffset)
SKILL(DevourSkill, DashStrikes) {
    return {.Runtime = "AI::SkillAI::DevourSkillAI", .Texts = DashTexts()};
}
// Differs from DevourSkill in its runtime and in isOpposite; the texts are built in the same way.
SKILL(EnchantSkill, DashStrikes, isOpposite) {
    return {.Runtime = "Skill::EnchantSkillAI", .Texts = DashTexts()};
}
// The swamp's life time in the texts is boomTime. It can be passed along because StrikeTexts
// overwrites only range, num and attackNum.
SKILL(ToxSwampSkill, WarnedStrikes, offsetYDis, boomYOffset, hasHealing, healingRate, healingFixedValue) {
    return {.Runtime = "Skill::ToxSwampSkillAI", .Texts = StrikeTexts(Picture(), {.lifeTime = boomTime})};
}
// isStone is asked first, so with both switches on the stones win over isCompleteImmediately.
// Strikes that go on hurting last boomTime, others the totalTime that comes from a base: with
// hasDot on and a boomTime of 4, DuringTime is 4. Without hasHpLimit, hpLimit is ignored and
// StartByHpRate is 1.
SKILL(FireRainSkill, WarnedStrikes, flyUpAnimation, flySecondTime, flySpeed, flyBackAnimaitonID, flyBackAnimationTime,
      flyBackSpeed, flyBackSecondTime, isStone, xCount, yCount, xSpace, ySpace, summonMonsterID, summonMonsterCount,
      summonMonsterRadius, summonMonsterParameter, boomEffectId, isSpawnedInCamera, isYawAbsolute, isRowAbsolute, minX,
      maxX, minY, maxY, offset, offsetYDis, boomYOffset, boomOffsetY, WarningEffectOffset, speedRate, hasHpLimit,
      hpLimit, isBaseOnPlayerPos, isCompleteImmediately, boomSound, boomSoundDelay, executeSound, executeSoundDelay) {
    return {.Runtime = isStone                 ? "AI::SkillAI::StoneDropSkillAI"
                       : isCompleteImmediately ? "Skill::FireRainCompleteImmediatelySkillAI"
                                               : "Skill::FireRainSkillAI",
            .DuringTime = hasDot ? boomTime : totalTime,
            .StartByHpRate = hasHpLimit ? hpLimit : 1,
            .Texts = StrikeTexts(Body())};
}
// Gives nothing but the runtime: hpLimit is not passed to StartByHpRate as in FireRainSkill, and
// there are no texts.
SKILL(KrakenHandAndFireRainSkill, SkillConfig, isTopDown, randomOffset, leftRightRange, topDownRange, rowCount, rowDis,
      colCount, colDis, effectOffset, warningEffectId, warningEffectOffset, lifeTime, hasHpLimit, hpLimit, isFireRain,
      offsetYDis, effectFlyTime, boomEffectId, boomYOffset, boomOffsetY, boomTime, hasDot, dotDamageInterval,
      dotDamageRate, boomSound, boomSoundDelay) {
    return {.Runtime = "AI::SkillAI::KrakenHandAndFireRainSkillAI"};
}

CONFIG_FIELDS(StarFalls, SkillConfig, amount, wave, dis, lifeTime, interval, hasWarning, warningEffectID,
              skillBornOffset, effectOffset)
SKILL(StarFallSkill, StarFalls) {
    return {.Runtime = "Skill::StarFallSkillAI", .Texts = StarTexts()};
}
SKILL(StarFallTripleSkill, StarFalls, amountList, effectLifeTime, hasHpLimit, hpLimit) {
    // A limit counts only when its switch is on and its value lies above 0. With hasHpCheck on,
    // hpCheckLimit at 0 and hasHpLimit off, nothing is waited for and the base runtime is taken.
    // hasHpCheck and hpCheckLimit are inherited.
    const bool waits = (hasHpCheck && hpCheckLimit > 0) || (hasHpLimit && hpLimit > 0);
    return {.Runtime = waits ? "Skill::StarFallTripleSkillAI" : "Skill::StarFallTripleBaseSkillAI",
            .StartByHpRate = hpLimit,
            .Texts = StarTexts()};
}

// lifeTime serves twice, as the duration of the skill and in the texts, so both always agree.
SKILL(ForestRainSkill, SkillConfig, damageOnceEffectId, lifeTime, firstDamageRate, dizzyDuringTime, dotInterval,
      healingInterval, heroHealingRate, soldierHealingRate, downEffectBaseScale, upEffectBaseScale, goldEffect,
      offsetForPlayer) {
    return {.Runtime = "AI::SkillAI::ForestRainSkillAI",
            .DuringTime = lifeTime,
            .Texts = Hits(Body(), {.lifeTime = lifeTime})};
}
SKILL(RandomStunSkill, SkillConfig, groundEffectID, interval, stunnedTime, lifeTime, isYawAbsolute, minY, maxY,
      isRowAbsolute, minX, maxX) {
    return {.Runtime = "Skill::RandomStunSkillAI", .Texts = Hits(Picture())};
}
// distance goes to AttackDistance only; the texts mention the number of stomps and the life time,
// but no range.
SKILL(TrampleSkill, SkillConfig, amount, scale, skillBornOffset, lifeTime, isDot, effectDamageInterval, dotDamageRate,
      hasWarning, warningEffectID, warningEffectOffset, interval, hasMovingAttack, isIgnoreSkillState, isFollow,
      usingOnSummonOrRespawn, attackWhenGetTarget, distance, haveParticleSystem, particleId, particleScale,
      addDamageRateByAmount, addSizeRateByAmount, isAttackMove) {
    return {.Runtime = "Skill::TrampleSkillAI",
            .AttackDistance = distance,
            .DuringTime = lifeTime,
            .Texts = Hits(Body(), {.num = amount, .lifeTime = lifeTime})};
}
SKILL(GreatCleaveSkill, SkillConfig, atkDis, penetration, isNeedTarget, usingOnSummonOrRespawn, skillBornOffset, isDot,
      lifeTime, isFollow, knockForce2DamageRate, knockForce2RangeRate) {
    return {.Runtime = "AI::SkillAI::GreatCleaveSkillAI", .Texts = Hits(Picture())};
}
// Penetration and the attackNum of the texts come from the same value, so the player reads what
// the skill is given.
SKILL(TianconSwordSkill, SkillConfig, interval, penetration, lifeTime, offset, knockForce2DamageRate,
      knockForce2RangeRate, loopAudio, loopAudioDelay) {
    return {.Runtime = "AI::SkillAI::TianconSwordSkillAI",
            .DuringTime = lifeTime,
            .Penetration = penetration,
            .Texts = Hits(Picture(), {.attackNum = penetration, .lifeTime = lifeTime})};
}
// The number of rays becomes num in the texts, and the speed of their turning becomes speed.
SKILL(KingTreasurySkill, SkillConfig, startEffectID, rayCount, rotateSpeed, lifeTime, interval, startRadius, rayRadius,
      loopAudioId, loopAudioDelay, purpleEffect) {
    return {.Runtime = "AI::SkillAI::KingTreasurySkillAI",
            .DuringTime = lifeTime,
            .Texts = Hits(Body(), {.speed = rotateSpeed, .num = rayCount, .lifeTime = lifeTime})};
}
SKILL(BaptismSkill, SkillConfig, effectLifeTime, healingRate, distance, canHealPlayer) {
    return {
        .Runtime = "Skill::BaptismSkillAI", .AttackDistance = distance, .Texts = Hits(Picture(), {.range = distance})};
}
// Fills the texts directly instead of through Hits, so only the radius and the life time are set.
SKILL(HolySpearBaptismSkill, SkillConfig, interval, lifeTime, followOffset, atk2HpRateByHero, atk2HpRate, isOnlyHero) {
    return {.Runtime = "AI::SkillAI::HolySpearBaptismAI",
            .DuringTime = lifeTime,
            .Texts = {.radius = Body(), .lifeTime = lifeTime}};
}
// The size in the texts is taken from the picture of the burst, boomEffectId, and not from the
// skill's own picture.
SKILL(AssassinDomainSkill, SkillConfig, attackDis, boomEffectId, boomDamageRate, penetrate, extra) {
    return {.Runtime = "AI::SkillAI::AssassinDomainSkillAI",
            .AttackDistance = attackDis,
            .Penetration = penetrate,
            .Texts = Hits(SkillText::Picture(boomEffectId), {.attackNum = penetrate})};
}

SKILL(SlimeFallSkill, SkillConfig, useLimitByHp, flySecondTime, flySpeed, flyBackAnimaitonID, flyBackAnimationTime,
      flyBackSpeed, flyBackSecondTime, warringID, warringEffectOffset, shadowID, shadowEffectOffset, spatterEffectID,
      spatterEffectLifeTime, spatterEffectOffset, poolEffectID, poolEffectOffset, poolLifeTime, poolDamageRate,
      poolDamageInterval, poolSlowRate, needDeadTargetId, fallDownSound) {
    return {.Runtime = "AI::SkillAI::SlimeFallSkillAI"};
}
// This Runtime has no namespace in front, unlike many others here. The names follow no single
// pattern, so they cannot be derived from the struct's name.
SKILL(SlimeSummoningSkill, SkillConfig, summonMonsterParameter, summonRadio, summonCount, summonId, offset, extra,
      speed, healHp, triggerHp) {
    return {.Runtime = "SlimeSummoningSkillAI"};
}
// One configuration serves two runtimes, and isAsBuff alone decides between them.
SKILL(RandomSummoningSkill, SkillConfig, ranks, summonCountRate, isAsBuff) {
    return {.Runtime = isAsBuff ? "RandomSummoningBuffSkillAI" : "RandomSummoningSkillAI"};
}
SKILL(PeelSoulSkill, SkillConfig, tipTextKey, soulEffectId, soulEffectOffset, summonEffectId, summonEffectOffset,
      summonCount, skillDuringTime, checkDis, isInvincible, summonMonsterId, summonMonsterParameter) {
    return {.Runtime = "AI::SkillAI::PeelSoulSkillAI"};
}

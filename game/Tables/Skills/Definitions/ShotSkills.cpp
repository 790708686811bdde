/*
 * Builds the kinds of skills that shoot, and the helpers they share. ShotTexts() turns the common
 * shot fields into texts, and Shots() adds runtime, reach, speed and penetration to them, so many
 * skills need just a name and a size. Skills that must leave out or add something write their kind
 * by hand, often still with ShotTexts(). OrbitTexts() does the same job for what circles, here and
 * for the orbiting life skills.
 */
#include "game/Tables/Skills/Definitions/ShotSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

CONFIG_FIELDS(ShotSkill, SkillConfig, amount, speed, penetration, distance, fireInterval, banRotate)
SkillTexts ShotSkill::ShotTexts(SkillText size) const {
    // An amount of 3 with penetration 2 gives num 3 and attackNum 2. The size comes from the
    // caller, because some skills measure by Body() and others by Picture().
    return Hits(size, {.speed = speed, .range = distance, .num = amount, .attackNum = penetration});
}
SkillKind ShotSkill::Shots(const char* runtime, SkillText size) const {
    // Sets neither a duration nor a life limit; a skill that needs one has to write out its own
    // kind.
    return {.Runtime = runtime,
            .AttackDistance = distance,
            .BulletSpeed = speed,
            .Penetration = penetration,
            .Texts = ShotTexts(size)};
}
// Adds the two fan fields on top of ShotSkill, so its kinds can still use Shots() and ShotTexts().
CONFIG_FIELDS(FanSkill, ShotSkill, amountOneSide, angle)
CONFIG_FIELDS(OrbitSkill, SkillConfig, isSelfRound, isAroundPoint, duringTime, amount, speed, distance,
              damageReduceRate)
SkillTexts OrbitSkill::OrbitTexts() const {
    // No attackNum, as an orbit has no penetration, but a lifetime, which shots lack.
    return Hits(Picture(), {.speed = speed, .range = distance, .num = amount, .lifeTime = duringTime});
}

SKILL(ArcherShotSkill, ShotSkill, occupation, isGathering, trailOffset) {
    return Shots("Skill::ArcherShotSkillAI", Body());
}
SKILL(AsuraRoadSkill, ShotSkill, shadowEffectID, fadeTime, spawnInterval, redEffect, haveSp, spCount, useSkillID,
      delayUseTime) {
    return Shots("Skill::AsuraRoadSkillAI", Picture());
}
// Reach and text differ on purpose of the code: the kind gets distance, while the text gets
// WholeScreen as its range. Shots() would show distance instead.
SKILL(BladeWorldSkill, ShotSkill, angle) {
    return {.Runtime = "Skill::BladeWorldSkillAI",
            .AttackDistance = distance,
            .Texts = Hits(Picture(), {.range = WholeScreen})};
}
SKILL(ChaosBulletSkill, ShotSkill, changingInterval) {
    return Shots("Skill::ChaosBulletSkillAI", Picture());
}
// Speed, distance and duration show up in the texts alone; the kind itself gets just its runtime.
SKILL(EnchantBulletSkill, OrbitSkill, isOpposite, healthWhenStartOpposite) {
    return {.Runtime = "Skill::EnchantBulletSkillAI", .Texts = OrbitTexts()};
}
// Written out because Shots() has no place for the two beheading values. The speed is in the
// texts, but BulletSpeed is not set.
SKILL(ExBallOneSkill, ShotSkill, explodeID, boomTime, beheadedHpRateByPenetration, beheadedDeadEffect) {
    return {.Runtime = "AI::SkillAI::ExBallSkillAI",
            .AttackDistance = distance,
            .Penetration = penetration,
            .BeheadedHpRateByPenetration = beheadedHpRateByPenetration,
            .BeheadedDeadEffect = beheadedDeadEffect,
            .Texts = ShotTexts(Picture())};
}
// Speed and penetration go into the texts but not into the kind; going through Shots() would set
// both there, too.
SKILL(FierceBulletSkill, ShotSkill, addAmount, warningEffectID, warningEffectLifeTime, isExtraSpawnOnPlayerPos) {
    return {.Runtime = "Skill::FierceBulletSkillAI", .AttackDistance = distance, .Texts = ShotTexts(Picture())};
}
SKILL(FierceSkill, ShotSkill, hasHpLimit, hpLimit, warningEffectID, warningEffectLifeTime) {
    return {.Runtime = "AI::SkillAI::FierceSkillAI", .AttackDistance = distance, .Texts = ShotTexts(Picture())};
}
SKILL(FireBallOneSkill, ShotSkill, loopAudioId, loopAudioDelay, particalEffectId, particalEffectScale, isShotByOath) {
    return Shots("Skill::FireBallSkillAI", Body());
}
SKILL(GreedBulletSkill, ShotSkill, hasSecBullet, healthRateToStartSecBullet, angle) {
    return {.Runtime = "Skill::GreedBulletSkillAI",
            .AttackDistance = distance,
            .Texts = Hits(Picture(), {.range = WholeScreen})};
}
SKILL(GungnirSkill, ShotSkill, isCtrledByJoyStick) {
    return Shots("Skill::GungnirSkillAI", Body());
}
// Leaves penetration out of both kind and texts, which is why it uses neither Shots() nor
// ShotTexts().
SKILL(HealingSpellSkill, ShotSkill, offset, canHealPlayer) {
    return {.Runtime = "Skill::HealingSpellSkillAI",
            .AttackDistance = distance,
            .BulletSpeed = speed,
            .Texts = Hits(Picture(), {.speed = speed, .range = distance, .num = amount})};
}
// Derives from SkillConfig and not from ShotSkill, so amount, speed and fireInterval are fields of
// its own and have to be listed here.
SKILL(HeroLuckAssassinSkill, SkillConfig, countAdd, amount, speed, accSpeed, fireInterval, baseBeheadedValue,
      beheadedValueAdd, beheadedValueAddMax, beheadedDeadEffect) {
    return {.Runtime = "Skill::HeroLuckAssassinSkillAI", .BeheadedDeadEffect = beheadedDeadEffect};
}
// The flight time serves as the duration of the whole kind.
SKILL(HeroLuckSwordsmanSkill, SkillConfig, countAdd, speed, amount, fireInterval, r, flyTime) {
    return {.Runtime = "Skill::HeroLuckSwordsmanSkillAI", .DuringTime = flyTime};
}
SKILL(JoyStickBallOneSkill, ShotSkill, isOnlyForSelf, guaridanOccupation) {
    return Shots("Skill::JoyStickBallSkillAI", Body());
}
SKILL(KendoSkill, SkillConfig, checkDis, zjPenetration, zjAmount, zjFireInterval, zjEffectList, aniTime, skillDis,
      zjBanRotate, spawnSec, skillBornOffset, canSelfDestruct, jqEffectId, canCircleDance, amount, amountOneSide, angle,
      speed, jqPenetration, distance, fireInterval, jqBanRotate, loopAudioId, loopAudioDelay) {
    // Two attacks share one row, and each slash joins the values of both into one text. The first
    // operand is wrapped in SkillText so that the slash is not plain arithmetic: 6 and 3 as bare
    // integers would give 2. The kind takes its reach and speed from the fields without a prefix.
    return {
        .Runtime = "AI::SkillAI::KendoSkillAI",
        .AttackDistance = distance,
        .BulletSpeed = speed,
        .Texts = Hits(Body() / SkillText::Body(jqEffectId), {.speed = speed,
                                                             .range = distance,
                                                             .num = SkillText(zjAmount) / amount,
                                                             .attackNum = SkillText(zjPenetration) / jqPenetration})};
}
SKILL(KrakenBulletSkill, FanSkill, earlyWarningEffectId, alwaysAimingPlayer, doSkillSound) {
    return {.Runtime = "Skill::KrakenBulletSkillAI", .AttackDistance = distance, .Texts = ShotTexts(Picture())};
}
// The word order in this runtime name differs from its neighbours, and the string has to stay
// exactly so.
SKILL(NightArrowSkill, FanSkill, canCircleDance, speedDamageRate, speedAmountRate) {
    return Shots("Skill::SkillNightArrowAI", Body());
}
SKILL(PercentBallOneSkill, ShotSkill, hasExtraPercentDamage, damagePercent, damagePecentForElite, damagePercentForBoss,
      damageLimit) {
    return Shots("Skill::PercentBallSkillAI", Picture());
}
SKILL(ShotgunSkill, FanSkill, canCircleDance, loopAudioId, loopAudioDelay) {
    return Shots("Skill::ShotgunSkillAI", Body());
}
SKILL(ShurikenSkill, ShotSkill, amountOneSide, bulletDis, isGathering, isUseByActive, alwaysRefreshTarget,
      alwaysAimingPlayer, warningEffectId, warningEffectOffset, particalHitId, particalScale) {
    // An id of 0 or below means no warning and takes the plain runtime; from 1 on, the warning one
    // is used. Both get the same values and texts.
    return Shots(warningEffectId < 1 ? "Skill::ShurikenSkillAI" : "Skill::WarningShurikenSkillAI", Picture());
}
// Has its own names for count, speed and reach, so they are matched to the text fields by hand:
// bulletCount 4 becomes num 4. There is no penetration to show.
SKILL(SnipeSkill, SkillConfig, bulletCount, bulletSpeed, attackInterval, attackDis, disAddDamageRate) {
    return {.Runtime = "AI::SkillAI::SnipeSkillAI",
            .AttackDistance = attackDis,
            .BulletSpeed = bulletSpeed,
            .Texts = Hits(Picture(), {.speed = bulletSpeed, .range = attackDis, .num = bulletCount})};
}
// Unlike EnchantBulletSkill, which also circles, this one hands reach, speed and duration to the
// kind besides showing them in the texts.
SKILL(SpiralHealingSkill, OrbitSkill, hasHpLimit, hpLimit) {
    return {.Runtime = "Skill::SpiralHealingSkillAI",
            .AttackDistance = distance,
            .BulletSpeed = speed,
            .DuringTime = duringTime,
            .Texts = OrbitTexts()};
}
SKILL(SurtrFireSkill, ShotSkill, alwaysAimingPlayer, earlyWarningEffectId, earlyWarningDis) {
    return Shots("Skill::SurtrFireSkillAI", Picture());
}

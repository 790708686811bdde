/*
 * Describes shots, strikes on places and support skills by turning the numbers of a row into a
 * kind. For most of them that means texts with figures such as range and number, and for the shots
 * an attack distance too; only a few name a runtime. Families share their fields through a base,
 * and extra strikes and placed strikes also share a protected helper for their texts, so a change
 * there reaches the whole family.
 */
#include "game/Tables/Skills/Definitions/ComponentSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

SKILL(AsuraRoadClone1Skill, ShotSkill, shadowEffectID, fadeTime, spawnInterval) {
    return {.AttackDistance = distance, .Texts = ShotTexts(Picture())};
}
SKILL(GungnirAutoSkill, ShotSkill, isCtrledByJoyStick) {
    return {.AttackDistance = distance, .Texts = ShotTexts(Body())};
}
// The distance used by both whirlwinds is not in this list because it comes from ShotSkill, as
// ShotTexts does.
CONFIG_FIELDS(Whirlwinds, ShotSkill, hasPenetration, isDot, dotDamageRate, dotDamageInterval)
SKILL(AutoHurricaneSkill, Whirlwinds, btnCd) {
    return {.AttackDistance = distance, .Texts = ShotTexts(Picture())};
}
SKILL(VortexSkill, Whirlwinds) {
    return {.AttackDistance = distance, .Texts = ShotTexts(Picture())};
}
SKILL(ShotgunClone1Skill, FanSkill) {
    return {.AttackDistance = distance, .Texts = ShotTexts(Picture())};
}
CONFIG_FIELDS(SteeredFire, SkillConfig, invincibleTime, lifeTime, distanceWhenFollowJoyStick, speedUpRate, speedUpTime,
              fireDamageInterval)
SKILL(SpitfireClone1Skill, SteeredFire, hasReverseEffect, hasGOEffect, GOEffectID, GODistance) {
    // The range in the texts is distanceWhenFollowJoyStick, but unlike the shots above this kind
    // sets no AttackDistance from it.
    return {.Texts = Hits(Picture(), {.range = distanceWhenFollowJoyStick, .lifeTime = lifeTime})};
}
SKILL(GoldenCarLevelUpSkill, SteeredFire, setAll, childCarNum, childDis, particalOffset) {
    return {.Texts = Hits(Picture())};
}
SKILL(MainShotSkill, SkillConfig, spawnDis, lifeTime, dotDamageRate, dotDamageInterval) {
    return {.Texts = Hits(Picture())};
}

SKILL(DeathSwampSkill, SkillConfig, effectDuringTime, offset, dotDamageInterval, dotDamageRateForPlayer) {
    return {.Texts = Hits(Picture())};
}
SKILL(ExtinctionSkill, SkillConfig, effectDis, groundEffectDis, offsetY, leftEffectID, groundEffectID, speed,
      inactiveTime, lifeTime, hasHpLimit, hpLimit) {
    // Fills in the texts directly instead of through Hits, so just these three entries are set and
    // lifeTime is not among them.
    return {.Runtime = "Skill::ExtinctionSkillAI",
            .StartByHpRate = hpLimit,
            .Texts = {.damageRate = damageRate, .speed = speed, .radius = Picture()}};
}
// healthLimit is kept as the row has it and is to be read through HealthLimit(), which takes both
// ways of writing it: 0.3 stays 0.3 and 30 becomes 0.3. Exactly 1 already counts as percent and
// gives 0.01, not the whole life.
CONFIG_FIELDS(ExtraStrikes, SkillConfig, amount, earlyWarringEffectId, boomEffectId, needFlying, effectFlyTime,
              penetration, skillArea, offsetYDis, boomYOffset, extraRainEarlyWariingTime, boomTime, fireInterval,
              hasDot, dotDamageInterval, dotDamageRate, hasHealthLimit, healthLimit)
SkillTexts ExtraStrikes::StrikeTexts() const {
    // The range is a pair here, since skillArea has two sides, where other skills give a single
    // length. An amount of 4 with a penetration of 2 gives num 4 and attackNum 2.
    return Hits(Picture(), {.range = skillArea, .num = amount, .attackNum = penetration});
}
// boomOffsetY is a field of its own beside the boomYOffset that comes from ExtraStrikes; mixing
// them up still compiles, as both are floats.
SKILL(ExtraRainSkill, ExtraStrikes, boomOffsetY, boomSound, boomSoundDelay) {
    return {.Texts = StrikeTexts()};
}
SKILL(ExtraSwampSkill, ExtraStrikes, healingRate, healingRateForPlayer) {
    return {.Texts = StrikeTexts()};
}
CONFIG_FIELDS(PlacedStrike, SkillConfig, dis, isSpawnedInCamera, isYawAbsolute, minY, maxY, isRowAbsolute, minX, maxX,
              lifeTime, hasWarning, warningEffectID, canHealingSelf, healingRate, skillBornOffset, hasHpLimit, hpLimit)
SkillTexts PlacedStrike::PlaceTexts() const {
    // The number is a fixed 1 because a placed strike has no amount in its row.
    return Hits(Picture(), {.range = dis, .num = 1});
}
SKILL(KrakenHandSkill, PlacedStrike, hasExtraHand, selfWarningOffset) {
    // hpLimit counts only if hasHpLimit is set. Otherwise the rate is 1.1, which lies above a full
    // life of 1, so that even an unhurt owner is below it.
    return {.Runtime = "Skill::KrakenHandSkillAI", .StartByHpRate = hasHpLimit ? hpLimit : 1.1f, .Texts = PlaceTexts()};
}
SKILL(WitchcraftSkill, PlacedStrike, isOpposite) {
    return {.Runtime = "Skill::WitchcraftSkillAI", .Texts = PlaceTexts()};
}
SKILL(MagicalCircleSkill, SkillConfig, penetration, aniTime, canSelfDestruct, banRotate, scale, atkDis, skillBornOffset,
      skillDis) {
    // atkDis feeds both the distance and the text, so the two can't drift apart; skillDis goes
    // into neither.
    return {.Runtime = "AI::SkillAI::MagicalCircleSkillAI",
            .AttackDistance = atkDis,
            .Texts = Hits(Picture(), {.range = atkDis, .attackNum = penetration})};
}
SKILL(StarFallClone1Skill, SkillConfig, amount, wave, dis, lifeTime, interval, hasWarning, warningEffectID,
      skillBornOffset, hasHpLimit, hpLimit) {
    return {.Texts = Hits(Picture(), {.range = dis, .num = amount})};
}
SKILL(StarFallClone2Skill, StarFallClone1Skill) {
    // Runs the other skill's description on this object, so the figures are still those of its own
    // row: with dis 6 and amount 3 the texts get range 6 and num 3. A change to
    // StarFallClone1Skill changes this one too.
    return StarFallClone1Skill::Kind();
}
// Many names are the same as in ExtraStrikes, but this skill has its own copies, so a field added
// there does not arrive here.
SKILL(WolfDashSkill, SkillConfig, healthLimit, isYawAbsolute, amount, addAmount, earlyWarringEffectId, needFlying,
      speed, warningOffset, effectFlyTime, penetration, skillArea, fireRainEarlyWariingTime, boomTime, fireInterval,
      hasDot, dotDamageInterval, dotDamageRate) {
    return {.Texts = Hits(Picture(), {.speed = speed, .range = skillArea, .num = amount, .attackNum = penetration})};
}

// speed has no single unit for the whole family. EnchantRoarSkill takes it as percent, while auras
// go through ShareOf: 30 means 0.3 for both, but 0.3 means 0.003 for the roar and 0.3 for an aura.
CONFIG_FIELDS(Encouragement, SkillConfig, atk, strikes, increasedDamage, strikesDamage, damageReduction,
              strikesCounteract, speed)
SKILL(EnchantRoarSkill, Encouragement, duringTime, offset, enchantBuffTime) {
    // An empty kind leaves everything at its default, with neither a runtime nor texts; the
    // numbers are found in the config alone.
    return {};
}
SKILL(BerserkerWrathSkill, Encouragement, triggerPercent, color) {
    return {};
}
CONFIG_FIELDS(Auras, Encouragement, addBuffCD, skillOffset)
SKILL(AttackCircleSkill, Auras) {
    return {.Texts = Hits(Picture())};
}
SKILL(MonsterBuffSkill, Auras) {
    return {.Texts = Hits(Picture())};
}
SKILL(HealingCircleSkill, SkillConfig, playerRecoverRate, playerRecoverPercent, guardianRecoverRate,
      guardianRecoverPercent, recoverInterval, skillOffset) {
    return {.Texts = Hits(Picture())};
}
SKILL(BladeArrayClone1Skill, SkillConfig, skillDamageInterval, skillOffset) {
    return {.Texts = Hits(Picture())};
}
SKILL(SpiralShieldClone1Skill, OrbitSkill) {
    return {.Texts = OrbitTexts()};
}
SKILL(SpiralShieldClone2Skill, OrbitSkill) {
    return {.Texts = OrbitTexts()};
}
SKILL(CircleDanceWhenAttackSkill, SkillConfig, lifeTime) {
    return {.Texts = Hits(Picture())};
}
SKILL(RandomDebuffSkill, SkillConfig, interval, healingRate, damageRateOfHealth, accelRate, accelRateTime, decelRate,
      decelRateTime, atkReduceRate) {
    return {.Texts = Hits(Picture())};
}

// The four skills below add no fields and differ only in their type, so each row name still has a
// kind to belong to.
CONFIG_FIELDS(MarkSkill, SkillConfig, effectID)
SKILL(ChangeHunDunSkill, MarkSkill) {
    return {};
}
SKILL(ChangeQiongQiSkill, MarkSkill) {
    return {};
}
SKILL(ChangeTaoTieSkill, MarkSkill) {
    return {};
}
SKILL(ChangeTaoWuSkill, MarkSkill) {
    return {};
}

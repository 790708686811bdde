/*
 * Describes skills that, except for ShootingSunSkill, run through a named runtime, and copies into
 * the kind those numbers of the row that are wanted outside it, such as attack distance, bullet
 * speed and penetration. The same field often goes in twice, once as a bare number and once within
 * the texts, so a change of source has to be made in both places.
 */
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

SKILL(AlchemyVenomSkill, SkillConfig, offset, lifeTime, interval, needMoveDis) {
    // The entries follow the order in which the kind declares them, as C++ demands of designated
    // initialisers; a new one can't go just anywhere. lifeTime serves both as DuringTime and in
    // the texts.
    return {.Runtime = "AI::SkillAI::AlchemyVenomSkillAI",
            .DuringTime = lifeTime,
            .Texts = {.damageRate = damageRate, .radius = Body(), .lifeTime = lifeTime}};
}
SKILL(AntiInjuryArmorSkill, SkillConfig, offset, lifeTime, extraReduce, useCount) {
    return {.Runtime = "AI::SkillAI::AntiInjuryArmorSkillAI", .Texts = {.damageRate = damageRate}};
}
SKILL(BladeArraySkill, SkillConfig, skillDamageInterval, skillOffset, particalScale, bladeArrayType) {
    return {.Runtime = "AI::SkillAI::BladeArraySkillAI", .Texts = Hits(Picture())};
}
SKILL(ChargeShotSkill, SkillConfig, chargeTime, attackTime, sideCount, angle, speed, penetration, distance,
      fireInterval, maxIncreaseCount, maxIncreaseDamage, sliderOffset, chargeMaxAudio) {
    // The texts show the shot as the row has it before any charging: with a sideCount of 2 and a
    // maxIncreaseCount of 3, num is 2.
    return {.Runtime = "AI::SkillAI::ChargeShotSkillAI",
            .AttackDistance = distance,
            .BulletSpeed = speed,
            .Penetration = penetration,
            .Texts = Hits(Body(), {.speed = speed, .range = distance, .num = sideCount, .attackNum = penetration})};
}
SKILL(FallenAngelSkill, SkillConfig, killOneGear, killTwoGear, killThreeGear, evolvedHealMaxHp, evolvedDuringTime,
      evolvedCdTime, evolvedDamageRate, totalIcon, textKeyList) {
    return {.Runtime = "AI::SkillAI::FallenAngelSkillAI"};
}
SKILL(FranceFlagSkill, SkillConfig, shotEffectId, amountOneSide, angle, penetration, dis, interval, lifeTime, offset,
      shotOffset, speed) {
    // num is amountOneSide as it stands, for one side and not doubled. dis goes into
    // AttackDistance only, and the texts get no range.
    return {.Runtime = "FranceFlagAI",
            .AttackDistance = dis,
            .BulletSpeed = speed,
            .Penetration = penetration,
            .Texts = Hits(Body(), {.speed = speed, .num = amountOneSide, .attackNum = penetration})};
}
SKILL(GhostHandSkill, SkillConfig, startEffectID, transEffectID, speed, yawLimit, isRowAbsolute, minX, maxX, upTime,
      downTime, lifeTime, hasHpLimit, hpLimit) {
    return {.Runtime = "AI::SkillAI::GhostHandSkillAI",
            .Texts = {.damageRate = damageRate, .speed = speed, .radius = Picture()}};
}
SKILL(HubrisSkill, SkillConfig, offset, lifeTime, dotInterval) {
    return {.Runtime = "AI::SkillAI::HubrisSkillAI",
            .Texts = {.damageRate = damageRate, .radius = Picture(), .lifeTime = lifeTime}};
}
SKILL(ShieldSkillConfig, SkillConfig, skillOffset) {
    return {.Runtime = "AI::SkillAI::ShieldSkillAI"};
}
SKILL(ShootingSunSkill, SkillConfig, groundCrackId, maskMaxTime, maskBreakTime, meteorLandingOffset, meteoriteShowTime,
      meteoriteOffset, meteoriteFlyTime, groundCrackOffset, groundCrackTime, obsEffectId, obsKeepTime, obsEffectOffset,
      obsOffset, boomSound, boomSoundDelay) {
    // The range is the fixed WholeScreen, as no field of the row gives one. An obsKeepTime of 2.5
    // is passed on as 2.5, but zero or less becomes a default SkillText, so that no duration of 0
    // is handed over.
    return {.Texts = Hits(Body(), {.range = WholeScreen, .lifeTime = obsKeepTime > 0 ? obsKeepTime : SkillText()})};
}
SKILL(TianmaGuardianSkill, SkillConfig, offset, isAssistanceSkill) {
    return {.Runtime = "AI::SkillAI::TianmaGuardianAI"};
}
SKILL(YataMirrorSkill, SkillConfig, dis, attackEffectId, offset, attackEffectOffset, breakEffectId, breakEffectOffset,
      collOffset, speed, penetration, extraEffect, healHp) {
    // Takes the picture of the attack effect by its number instead of the skill's own Picture(),
    // so the texts go by attackEffectId and change with it.
    return {
        .Runtime = "AI::SkillAI::YataMirrorSkillAI",
        .AttackDistance = dis,
        .BulletSpeed = speed,
        .Penetration = penetration,
        .Texts = Hits(SkillText::Picture(attackEffectId), {.speed = speed, .range = dis, .attackNum = penetration})};
}

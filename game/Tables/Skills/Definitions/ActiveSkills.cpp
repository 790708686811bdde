/*
 * Describes the skills declared in the header: each entry names the members its struct adds to its
 * base and returns a description computed from the configured values. What an entry leaves out
 * keeps its default, so an empty return means a skill with nothing special to tell. Texts are
 * filled through helpers such as Hits, ShotTexts and Shots, or borrowed from another skill by
 * TextsOf.
 */
#include "game/Tables/Skills/Definitions/ActiveSkills.h"

#include "game/Tables/Skills/Definitions/SkillTable.h"

// What the page about the skill says that this one lets others use.
static SkillTexts TextsOf(int32_t skill, const SkillConfig& own) {
    // A skill that names itself would ask for the very description it is still building, so it
    // gets empty texts, as does an id that SkillConfig::Get does not find.
    const SkillConfig* other = skill == own.id ? nullptr : SkillConfig::Get(skill);
    return other ? other->Kind().Texts : SkillTexts();
}

SKILL(AddSkillAndExecuteNowSkill, SkillConfig, targetOcc, skillId) {
    return {.Texts = TextsOf(skillId, *this)};
}
SKILL(AddTimeLimitSkillToSoldierSkill, SkillConfig, enhancementTarget, enhancementTargetSoldierId,
      enhancementTargetOccupation, enhancementTargetRank, skillId, skillKeepTime) {
    return {};
}
// The text speaks of the whole screen, while AttackDistance keeps the configured distance.
SKILL(ArcherAttackSkill, ShotSkill, trailOffset) {
    return {.AttackDistance = distance, .Texts = Hits(Picture(), {.range = WholeScreen})};
}
SKILL(ArrowRainSkill, ShotSkill, attackTimes, spawnInterval) {
    return Shots("Skill::ArrowRainSkillAI", Picture());
}
SKILL(CavalrySkill, SkillConfig, soldierIDs) {
    return {};
}
SKILL(DevilBaptismSkill, SkillConfig, deductHpRate, addCount) {
    return {};
}
SKILL(FlashSkill, SkillConfig, distance) {
    return {.Texts = {.range = distance}};
}
SKILL(FormationChangeSkill, SkillConfig) {
    return {};
}
SKILL(GoldenCarSkill, SteeredFire, btnCd) {
    return {.Texts = Hits(Picture())};
}
SKILL(HavocInHeavenSkill, SkillConfig, rotateAudio, offset, lifeTime, dotDamageInterval, extraSkill, count) {
    return {.Runtime = "AI::SkillAI::HavocInHeavenSkillAI", .Texts = Hits(Picture(), {.lifeTime = lifeTime})};
}
SKILL(HolyLightGuideSkill, SkillConfig, lifeTime, offset, increasedDamage, damageReduction, skillKeepTime, atk2hpRate,
      atk2hpRateByHero) {
    return {.Texts = {.lifeTime = lifeTime}};
}
SKILL(HurricaneSkill, Whirlwinds, btnCd) {
    return {.AttackDistance = distance, .Texts = ShotTexts(Picture())};
}
// Has the same members as HurricaneSkill but gives no texts.
SKILL(HurricaneClone1Skill, Whirlwinds, btnCd) {
    return {.AttackDistance = distance};
}
// hpLimit counts only together with hasHpLimit: 0.5 with the switch on gives 0.5, with it off 1.1.
// Distance and duration are given twice, once as values of the skill and once for its texts.
SKILL(ImmortalRuneSkill, OrbitSkill, hasHpLimit, hpLimit, extraCountPer) {
    return {.AttackDistance = distance,
            .BulletSpeed = speed,
            .DuringTime = duringTime,
            .StartByHpRate = hasHpLimit ? hpLimit : 1.1f,
            .Texts = Hits(Body(), {.speed = speed, .range = distance, .num = amount, .lifeTime = duringTime})};
}
SKILL(KingFearlessSkill, SkillConfig, targetSoldiers, invincibleTime, attribute) {
    return {};
}
SKILL(MassSkill, SkillConfig, waitTime) {
    return {};
}
SKILL(PyroblastSkill, SkillConfig, runSkillId) {
    return {.Texts = TextsOf(runSkillId, *this)};
}
SKILL(ShadowDestructionSkill, ShotSkill, perAdd, shadowEffectID, fadeTime, spawnInterval, trailEffect, redEffect,
      lockAttackTime, lockAttackTimeCount) {
    return Shots("Skill::ShadowDestructionSkillAI", Picture());
}
SKILL(ShadowSacrificeSkill, SkillConfig) {
    return {};
}
SKILL(WarriorsAngerSkill, Encouragement, triggerPercent, time, color, btnCd) {
    return {};
}
// No distance is configured here, so the range in the texts is the whole screen.
SKILL(YasakaniNoMagatamaSkill, SkillConfig, lifeTime, offset, interval, knockForce2DamageRate, knockForce2RangeRate,
      loopAudio, loopAudioDelay) {
    return {.Texts = Hits(Picture(), {.range = WholeScreen, .lifeTime = lifeTime})};
}

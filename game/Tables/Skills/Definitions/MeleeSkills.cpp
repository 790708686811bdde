/*
 * Connects close-range skills with their runtimes, and for those that hit, with the texts that
 * describe them. Strikes and Breaths hold common fields; Strike() also builds the whole kind for
 * two skills, while the breaths each build their own. Values such as reach are handed over twice,
 * once for the battle and once for the text. The roars pass just a duration, and the oaths nothing
 * but a runtime name.
 */
#include "game/Tables/Skills/Definitions/MeleeSkills.h"

#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Skills/Definitions/SkillTable.h"

// attackDis is both the reach and the range in the text. Change both together, or the text no
// longer tells the reach that the kind carries.
SKILL(CommonAttackSkill, SkillConfig, attackDis) {
    return {.Runtime = "AI::SkillAI::CommonAttackSkillAI",
            .AttackDistance = attackDis,
            .Texts = Hits(Picture(), {.range = attackDis})};
}

CONFIG_FIELDS(Strikes, SkillConfig, penetration, aniTime, canSelfDestruct, banRotate, spawnSec, scale, atkDis,
              skillBornOffset, skillDis)
SkillKind Strikes::Strike(const char* runtime) const {
    // With atkDis 3 and penetration 2 the kind gets AttackDistance 3 and Penetration 2, and the
    // text a range of 3 and an attackNum of 2.
    return {.Runtime = runtime,
            .AttackDistance = atkDis,
            .Penetration = penetration,
            .Texts = Hits(Body(), {.range = atkDis, .attackNum = penetration})};
}
// addCritical stays a value of the row; Strike() knows the common fields only.
SKILL(EvilThoughtsSlashSkill, Strikes, addCritical) {
    return Strike("AI::SkillAI::EvilThoughtsSlashSkillAI");
}
SKILL(ShieldBashSkill, Strikes) {
    return Strike("AI::SkillAI::ShieldBashSkillAI");
}
// Has similar fields to Strikes but does not derive from it, so a change to Strike() does not
// reach this skill. It also takes Picture() and not Body(), and its penetration goes into the text
// alone.
SKILL(MonkeyKingBarSkill, SkillConfig, penetration, aniTime, canSelfDestruct, atkDis, skillBornOffset) {
    return {.Runtime = "AI::SkillAI::MonkeyKingBarSkillAI",
            .AttackDistance = atkDis,
            .Texts = Hits(Picture(), {.range = atkDis, .attackNum = penetration})};
}

CONFIG_FIELDS(Breaths, SkillConfig, invincibleTime, lifeTime, hasReverseEffect, speedUpRate, speedUpTime,
              fireDamageInterval, penetration, applyAffectBuffer, bUsePenetration, changeFriendMonsterCount)
SKILL(SpearAttackSkill, Breaths, attackDis, offset) {
    // The reach goes to the kind but not into the text, which shows penetration and lifetime.
    return {.Runtime = "AI::SkillAI::SpearAttackSkillAI",
            .AttackDistance = attackDis,
            .DuringTime = lifeTime,
            .Penetration = penetration,
            .Texts = Hits(Body(), {.attackNum = penetration, .lifeTime = lifeTime})};
}
SKILL(SpitfireSkill, Breaths, hasGOEffect, GOEffectID, GODistance, distanceWhenFollowJoyStick) {
    // The same record serves two runtimes, chosen by the inherited skillType: special takes the
    // buffer one, any other type the plain one. The row must therefore be filled before its kind
    // is asked for. The range in the text is the joystick distance, and no AttackDistance is set.
    return {.Runtime =
                skillType == SkillType::special ? "AI::SkillAI::SpitfireSkillBufferAI" : "AI::SkillAI::SpitfireSkillAI",
            .DuringTime = lifeTime,
            .Texts = Hits(Body(), {.range = distanceWhenFollowJoyStick, .lifeTime = lifeTime})};
}
SKILL(SpitfireBindBoneSkillConfig, SkillConfig, goEffectID, boneName, positionOffset, eulerOffset, lifeTime,
      spitfireSpeed, fireDamageInterval, isLoopAudio) {
    return {.Runtime = "AI::SkillAI::SpitfireBindBoneSkillAI"};
}

// effectID in this list is the skill's own field. The body below looks up effectId, an inherited
// one that differs only in case, so don't swap them.
SKILL(RushSkill, SkillConfig, effectID, pierce, knockDuration, knockForce, rushTime, speedMultiple, rushDist, effectXY,
      offset, rushCount, isAlwaysAimHero, hpRate, rushBack, limitTime, hitEffectID) {
    // The body that hits is another one, so that the row may name no picture.
    const bool hasPicture = EffectConfig::Get(effectId) != nullptr;
    // Picture() is called only if the effect row was found; otherwise an empty SkillText takes its
    // place and the other texts still appear. A rushDist left at its default gives 10 both as
    // reach and as range.
    return {.Runtime = "AI::SkillAI::RushSkillAI",
            .AttackDistance = rushDist,
            .DuringTime = rushTime,
            .Texts = Hits(hasPicture ? Picture() : SkillText(), {.range = rushDist, .lifeTime = rushTime})};
}
SKILL(ClapAttackSkillConfig, SkillConfig, leftAnimationID, rightAnimationID, groundFissureEffectID,
      groundFissureInterval, leftOffset, rightOffset, clapTime, shotgunTime, shotgunSkillID) {
    return {.Runtime = "AI::SkillAI::ClapAttackSkillAI"};
}
// duringTime is not handed to the kind here; it remains a value of the row, like the start and end
// times.
SKILL(ClipsesSkill, SkillConfig, startTime, endTime, duringTime, range, extraSpeed) {
    return {.Runtime = "Skill::ClipsesSkillAI"};
}
SKILL(CloneSoldierAndRunSkillConfig, SkillConfig, cloneSoldierLifeTime, changeEffectTime, mChangeColor, restoreEffect,
      restoreEffectTime) {
    return {.Runtime = "AI::SkillAI::CloneSoldierAndRunSkillAI"};
}
SKILL(BlinkShurikenSkill, SkillConfig, effectOffset, skillDuringTime, posOffset, punishmentCounter, dizzyTime,
      dizzyAnimId, excuseSkillId, isLockOriginalPos, tagEffectID) {
    return {.Runtime = "BlinkShurikenSkillAI"};
}
// Fills a single text directly, without Hits(), so neither a size nor a range is given.
SKILL(DepravitySkill, SkillConfig, effectOffset, extraEffect, range, rangeThree) {
    return {.Runtime = "AI::SkillAI::DepravitySkillAI", .Texts = {.damageRate = damageRate}};
}

CONFIG_FIELDS(Roars, SkillConfig, duringTime, offset, atk, strikes, strikesDamage, strikesCounteract, increasedDamage,
              damageReduction, speed)
SKILL(BerserkerRoarSkill, Roars) {
    return {.Runtime = "Skill::BerserkerRoarSkillAI", .DuringTime = duringTime};
}
// DuringTime is the duringTime inherited from Roars, not effectDuringTime, which belongs to this
// skill alone.
SKILL(WolfRoarSkill, Roars, isAttachedToOtherMonster, effectDuringTime, dustCricleID, dustCircleOffset) {
    return {.Runtime = "Skill::WolfRoarSkillAI", .DuringTime = duringTime};
}

// Mind the crossed names: this main skill runs OathOfArcherSkillAI, while the record called
// OathOfArcherSkill runs OathOfArcherShotSkillAI.
SKILL(OathOfArcherMainSkill, SkillConfig, waringEffect, shotSkillID) {
    return {.Runtime = "AI::SkillAI::OathOfArcherSkillAI"};
}
SKILL(OathOfArcherSkill, SkillConfig, boomEffect, flySpeed, height) {
    return {.Runtime = "AI::SkillAI::OathOfArcherShotSkillAI"};
}
SKILL(OathOfAssassinSkill, SkillConfig, flyTime, downTime, height, boomOriginalSize) {
    return {.Runtime = "AI::SkillAI::OathOfAssassinSkillAI"};
}
SKILL(OathOfMagicianSkill, SkillConfig, centerOffset, centerBaseSize, duringTime, r, addSize, addDamage, fazhenOffset,
      fazhenSize) {
    return {.Runtime = "AI::SkillAI::OathOfMagicianSkillAI"};
}
SKILL(OathOfSpearmanSkill, SkillConfig, useSkillID) {
    return {.Runtime = "AI::SkillAI::OathOfSpearmanSkillAI"};
}
SKILL(OathOfSwordManSkill, SkillConfig, duringTime, r, useSkill) {
    return {.Runtime = "AI::SkillAI::OathOfSwordManSkillAI"};
}
SKILL(OathOfWarriorSkill, SkillConfig, effectId2, effectId3, effectOffset1, effectOffset2, effectOffset3, duringTime,
      r) {
    return {.Runtime = "AI::SkillAI::OathOfWarriorSkillAI"};
}

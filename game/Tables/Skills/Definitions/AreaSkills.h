/*
 * Holds the configured values of the area skills. WarnedStrikes, DashStrikes and StarFalls gather
 * what related skills share, together with protected helpers that turn these values into texts;
 * the skills derive from them and add their own. The descriptions in AreaSkills.cpp read the
 * members and call the helpers. Numbers start at 0 and switches at false unless a member says
 * otherwise, so a row needs to name only what it uses.
 */
#pragma once

#include "game/Tables/Config/Battle/SpawnTypes.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

// Attacks on places: rains and falls that warn first, blades and stomps around a unit, healing ground, summoning.

// Strikes that a warning announces: it shows for a while, then something flies in, and bursts or stays.
struct WarnedStrikes : SkillConfig {
    // Shown in the texts as their num.
    int32_t amount = 0;
    int32_t earlyWarringEffectId = 0;
    bool needFlying = false;
    float effectFlyTime = 0;
    // Shown in the texts as attackNum. It does not become the Penetration of the skills derived
    // from here.
    int32_t penetration = 0;
    Engine::Vector2 skillArea;           // around the aim
    float fireRainEarlyWariingTime = 0;  // that the warning shows
    // In FireRainSkill this is the whole duration when hasDot is on; in ToxSwampSkill it is the
    // life time that the texts show.
    float boomTime = 0;
    float fireInterval = 0;
    bool hasDot = false;  // it goes on hurting
    float dotDamageInterval = 0, dotDamageRate = 0;
    static const Engine::FieldTable& Fields();

protected:
    // Takes `more` by value and overwrites its range, num and attackNum, so a caller can add other
    // entries but not these three. With an amount of 3, a penetration of 2 and {.speed = 5}, the
    // texts get speed 5, num 3 and attackNum 2.
    SkillTexts StrikeTexts(SkillText size, SkillTexts more = {}) const {
        more.range = skillArea;
        more.num = amount;
        more.attackNum = penetration;
        return Hits(size, more);
    }
};
// Bodies that dash from where the warning was.
struct DashStrikes : WarnedStrikes {
    float healthLimit = 0;
    bool isYawAbsolute = false;
    int32_t addAmount = 0;  // more of them from a wounded boss
    float speed = 0, warningOffset = 0;
    static const Engine::FieldTable& Fields();

protected:
    // Adds only the speed; the rest comes from StrikeTexts, with the skill's own picture as the
    // size.
    SkillTexts DashTexts() const { return StrikeTexts(Picture(), {.speed = speed}); }
};
struct DevourSkill : DashStrikes {
    SKILL_KIND
};
// Shares its values and texts with DevourSkill, but has a runtime of its own.
struct EnchantSkill : DashStrikes {
    bool isOpposite = false;  // the player's hero is enchanted as soon as it begins
    SKILL_KIND
};
// Inherits amount, area and penetration from WarnedStrikes, and these reach the texts. The healing
// values do not.
struct ToxSwampSkill : WarnedStrikes {
    float offsetYDis = 0, boomYOffset = 0;
    bool hasHealing = false;
    float healingRate = 0, healingFixedValue = 0;
    SKILL_KIND
};
struct FireRainSkill : WarnedStrikes {
    // The owner flies out of sight before it rains.
    int32_t flyUpAnimation = 0;
    float flySecondTime = 0, flySpeed = 0;
    int32_t flyBackAnimaitonID = 0;
    float flyBackAnimationTime = 0, flyBackSpeed = 0, flyBackSecondTime = 0;
    // Stones that fall in a grid instead.
    bool isStone = false;
    // Matter for the stones' grid; isStone also picks the runtime, before isCompleteImmediately is
    // looked at.
    float xCount = 0, yCount = 0, xSpace = 0, ySpace = 0;
    // Who comes with a strike.
    int32_t summonMonsterID = 0, summonMonsterCount = 0;
    float summonMonsterRadius = 0;
    Spawn::BornParameter summonMonsterParameter;

    int32_t boomEffectId = 0;
    bool isSpawnedInCamera = false, isYawAbsolute = false, isRowAbsolute = false;  // anywhere in view, within these:
    float minX = 0, maxX = 0, minY = 0, maxY = 0;
    Engine::Vector2 offset;
    float offsetYDis = 0, boomYOffset = 0, boomOffsetY = 0;
    Engine::Vector2 WarningEffectOffset;
    float speedRate = 0;
    bool hasHpLimit = false;
    // Becomes StartByHpRate only when hasHpLimit is on; otherwise 1 is used.
    float hpLimit = 0;
    bool isBaseOnPlayerPos = false;
    // Has no effect on the choice of the runtime while isStone is on.
    bool isCompleteImmediately = false;
    int32_t boomSound = 0, boomSoundDelay = 0, executeSound = 0, executeSoundDelay = 0;
    SKILL_KIND
};
struct KrakenHandAndFireRainSkill : SkillConfig {
    // The places lie in a grid, from the upper edge of the view.
    bool isTopDown = false;
    Engine::Vector2 randomOffset;
    float leftRightRange = 0, topDownRange = 0;
    int32_t rowCount = 0;
    float rowDis = 0;
    int32_t colCount = 0;
    float colDis = 0;
    Engine::Vector3 effectOffset;
    int32_t warningEffectId = 0;
    Engine::Vector3 warningEffectOffset;
    float lifeTime = 0;
    bool hasHpLimit = false;
    // Not part of the skill's description, unlike the member of the same name in FireRainSkill.
    float hpLimit = 0;
    bool isFireRain = false;  // instead of hands
    float offsetYDis = 0, effectFlyTime = 0;
    int32_t boomEffectId = 0;
    float boomYOffset = 0, boomOffsetY = 0, boomTime = 0;
    bool hasDot = false;
    float dotDamageInterval = 0, dotDamageRate = 0;
    int32_t boomSound = 0;
    float boomSoundDelay = 0;
    SKILL_KIND
};

// Waves of stars on a circle.
struct StarFalls : SkillConfig {
    // The texts get amount as it stands, not multiplied by wave: 5 stars in 3 waves are shown as
    // 5.
    int32_t amount = 0, wave = 0;
    // The range that the texts show.
    float dis = 0;
    float lifeTime = 0, interval = 0;
    bool hasWarning = false;
    int32_t warningEffectID = 0;
    Engine::Vector2 skillBornOffset;
    Engine::Vector3 effectOffset;
    static const Engine::FieldTable& Fields();

protected:
    SkillTexts StarTexts() const { return Hits(Picture(), {.range = dis, .num = amount}); }
};
struct StarFallSkill : StarFalls {
    SKILL_KIND
};
// Picks one of two runtimes, depending on whether a limit of health is in force. Its texts still
// show the inherited amount, not the numbers in amountList.
struct StarFallTripleSkill : StarFalls {
    std::vector<int32_t> amountList;  // for one wave after the other; the last one goes on
    float effectLifeTime = 0;
    bool hasHpLimit = false;
    // Needs hasHpLimit and a value above 0 to count as a limit when the runtime is chosen, yet it
    // is passed to StartByHpRate in either case.
    float hpLimit = 0;
    SKILL_KIND
};

struct ForestRainSkill : SkillConfig {
    int32_t damageOnceEffectId = 0;
    float lifeTime = 0;
    float firstDamageRate = 0, dizzyDuringTime = 0;
    float dotInterval = 0, healingInterval = 0;
    float heroHealingRate = 0, soldierHealingRate = 0;
    // Both scales start at 5 instead of 0, so a row that leaves them out does not shrink the
    // effects to nothing.
    float downEffectBaseScale = 5, upEffectBaseScale = 5;
    bool goldEffect = false;
    Engine::Vector3 offsetForPlayer;
    SKILL_KIND
};
struct RandomStunSkill : SkillConfig {
    int32_t groundEffectID = 0;
    float interval = 0, stunnedTime = 0, lifeTime = 0;
    bool isYawAbsolute = false;
    float minY = 0, maxY = 0;
    bool isRowAbsolute = false;
    float minX = 0, maxX = 0;
    SKILL_KIND
};
struct TrampleSkill : SkillConfig {
    // The number of stomps, which the texts show as num.
    int32_t amount = 0;
    float scale = 0;
    Engine::Vector2 skillBornOffset;
    float lifeTime = 0;
    bool isDot = false;
    float effectDamageInterval = 0, dotDamageRate = 0;
    bool hasWarning = false;
    int32_t warningEffectID = 0;
    Engine::Vector2 warningEffectOffset;
    float interval = 0;
    bool hasMovingAttack = false, isIgnoreSkillState = false;
    bool isFollow = false;
    bool usingOnSummonOrRespawn = false;
    bool attackWhenGetTarget = false;
    // Becomes AttackDistance.
    float distance = 0;
    bool haveParticleSystem = false;
    int32_t particleId = 0;
    float particleScale = 0;
    float addDamageRateByAmount = 0, addSizeRateByAmount = 0;  // percent for each stomp before
    bool isAttackMove = false;
    SKILL_KIND
};
struct GreatCleaveSkill : SkillConfig {
    int32_t atkDis = 0, penetration = 0;
    bool isNeedTarget = false, usingOnSummonOrRespawn = false;
    Engine::Vector2 skillBornOffset;
    bool isDot = false;
    float lifeTime = 0;
    bool isFollow = false;
    float knockForce2DamageRate = 0, knockForce2RangeRate = 0;  // percent of the push
    SKILL_KIND
};
struct TianconSwordSkill : SkillConfig {
    float interval = 0;
    // Used both for the skill's Penetration and for the attackNum in its texts.
    int32_t penetration = 0;
    float lifeTime = 0;
    Engine::Vector3 offset;
    float knockForce2DamageRate = 0, knockForce2RangeRate = 0;
    int32_t loopAudio = 0;
    float loopAudioDelay = 0;
    SKILL_KIND
};
struct KingTreasurySkill : SkillConfig {
    // The texts show rayCount as num and rotateSpeed as speed, so a change to either also changes
    // what the player reads.
    int32_t startEffectID = 0, rayCount = 0, rotateSpeed = 0;
    float lifeTime = 0, interval = 0, startRadius = 0, rayRadius = 0;
    int32_t loopAudioId = 0;
    float loopAudioDelay = 0;
    bool purpleEffect = false;
    SKILL_KIND
};
struct BaptismSkill : SkillConfig {
    float effectLifeTime = 0, healingRate = 0;
    // Used twice, as AttackDistance and as the range in the texts.
    int32_t distance = 0;
    bool canHealPlayer = false;
    SKILL_KIND
};
struct HolySpearBaptismSkill : SkillConfig {
    // lifeTime is the skill's duration and also stands in the texts. The healing rates below are
    // not mentioned there.
    float interval = 0, lifeTime = 0, followOffset = 0;
    float atk2HpRateByHero = 0, atk2HpRate = 0;
    bool isOnlyHero = false;
    SKILL_KIND
};
struct AssassinDomainSkill : SkillConfig {
    float attackDis = 0;
    // Besides being the burst's effect, it supplies the size for the texts, so another effect can
    // change the radius they show.
    int32_t boomEffectId = 0;
    float boomDamageRate = 0;
    // Passed on as Penetration and as attackNum.
    int32_t penetrate = 0;
    bool extra = false;  // a kill gives the skill back, and bursts
    SKILL_KIND
};

// --- Who comes

struct SlimeFallSkill : SkillConfig {
    int32_t useLimitByHp = 0;
    float flySecondTime = 0, flySpeed = 0;
    int32_t flyBackAnimaitonID = 0;
    float flyBackAnimationTime = 0, flyBackSpeed = 0, flyBackSecondTime = 0;
    int32_t warringID = 0;
    Engine::Vector3 warringEffectOffset;
    int32_t shadowID = 0;
    Engine::Vector3 shadowEffectOffset;
    int32_t spatterEffectID = 0;
    float spatterEffectLifeTime = 0;
    Engine::Vector3 spatterEffectOffset;
    int32_t poolEffectID = 0;
    Engine::Vector3 poolEffectOffset;
    float poolLifeTime = 0, poolDamageRate = 0, poolDamageInterval = 0, poolSlowRate = 0;
    std::vector<int32_t> needDeadTargetId;  // none of these may live
    int32_t fallDownSound = 0;
    SKILL_KIND
};
struct SlimeSummoningSkill : SkillConfig {
    Spawn::BornParameter summonMonsterParameter;
    float summonRadio = 0;
    int32_t summonCount = 0, summonId = 0;
    Engine::Vector3 offset;
    bool extra = false;  // those who die heal their maker
    float speed = 0;
    int32_t healHp = 0, triggerHp = 0;
    SKILL_KIND
};
struct RandomSummoningSkill : SkillConfig {
    std::vector<Rank> ranks;
    int32_t summonCountRate = 0;
    // Chooses the buff's runtime instead of the plain one; the other values are the same for both.
    bool isAsBuff = false;
    SKILL_KIND
};
// Only its runtime is described in AreaSkills.cpp, so skillDuringTime does not become DuringTime
// there.
struct PeelSoulSkill : SkillConfig {
    std::string tipTextKey;
    int32_t soulEffectId = 0;
    Engine::Vector3 soulEffectOffset;
    int32_t summonEffectId = 0;
    Engine::Vector3 summonEffectOffset;
    int32_t summonCount = 0;
    float skillDuringTime = 0, checkDis = 0;
    bool isInvincible = false;
    int32_t summonMonsterId = 0;
    Spawn::BornParameter summonMonsterParameter;
    SKILL_KIND
};

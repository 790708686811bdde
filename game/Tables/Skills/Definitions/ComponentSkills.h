#pragma once

#include "game/Tables/Skills/Definitions/ShotSkills.h"

// Skills that units use without a mind: a system lets everybody who has them act. World/Records/SkillCast.h is what
// a unit carries of each.

// Some numbers of rows are shares, or from 1 on percent: 0.3 and 30 are the same.
inline float ShareOf(float number) {
    return number < 1 ? number : number / 100;
}

// --- Shots

struct AsuraRoadClone1Skill : ShotSkill {
    int32_t shadowEffectID = 0;
    float fadeTime = 0, spawnInterval = 0;
    SKILL_KIND
};
struct GungnirAutoSkill : ShotSkill {
    bool isCtrledByJoyStick = false;
    SKILL_KIND
};
// Whirlwinds: each of them may go on hurting whom it touches.
struct Whirlwinds : ShotSkill {
    bool hasPenetration = false;  // otherwise it goes through all
    bool isDot = false;
    float dotDamageRate = 0, dotDamageInterval = 0;
    static const Engine::FieldTable& Fields();
};
struct AutoHurricaneSkill : Whirlwinds {
    float btnCd = 0;
    SKILL_KIND
};
struct VortexSkill : Whirlwinds {
    SKILL_KIND
};
struct ShotgunClone1Skill : FanSkill {
    SKILL_KIND
};
// Fire, or cars, in front of the owner, who is invincible and faster meanwhile.
struct SteeredFire : SkillConfig {
    float invincibleTime = 0, lifeTime = 0, distanceWhenFollowJoyStick = 0;
    float speedUpRate = 0, speedUpTime = 0;
    float fireDamageInterval = 0;
    float SpeedUp() const { return speedUpRate * 0.01f; }
    static const Engine::FieldTable& Fields();
};
struct SpitfireClone1Skill : SteeredFire {
    bool hasReverseEffect = false, hasGOEffect = false;
    int32_t GOEffectID = 0;
    float GODistance = 0;
    SKILL_KIND
};
// Makes the cars of the golden car better.
struct GoldenCarLevelUpSkill : SteeredFire {
    bool setAll = false;
    int32_t childCarNum = 0;
    float childDis = 0;
    Engine::Vector3 particalOffset;
    SKILL_KIND
};
// The owner's arrows leave burning ground behind them.
struct MainShotSkill : SkillConfig {
    float spawnDis = 0, lifeTime = 0, dotDamageRate = 0, dotDamageInterval = 0;
    SKILL_KIND
};

// --- Places

// Where its owner dies.
struct DeathSwampSkill : SkillConfig {
    float effectDuringTime = 0;
    Engine::Vector3 offset;
    float dotDamageInterval = 0, dotDamageRateForPlayer = 0;
    SKILL_KIND
};
struct ExtinctionSkill : SkillConfig {
    float effectDis = 0, groundEffectDis = 0, offsetY = 0;
    int32_t leftEffectID = 0, groundEffectID = 0;
    float speed = 0, inactiveTime = 0, lifeTime = 0;
    bool hasHpLimit = false;
    float hpLimit = 0;
    SKILL_KIND
};
// More strikes for a fire rain or a swamp, once the owner has lost enough life.
struct ExtraStrikes : SkillConfig {
    int32_t amount = 0, earlyWarringEffectId = 0, boomEffectId = 0;
    bool needFlying = false;
    float effectFlyTime = 0;
    int32_t penetration = 0;
    Engine::Vector2 skillArea;
    float offsetYDis = 0, boomYOffset = 0, extraRainEarlyWariingTime = 0, boomTime = 0, fireInterval = 0;
    bool hasDot = false;
    float dotDamageInterval = 0, dotDamageRate = 0;
    bool hasHealthLimit = false;
    float healthLimit = 0;
    float HealthLimit() const { return ShareOf(healthLimit); }
    static const Engine::FieldTable& Fields();

protected:
    SkillTexts StrikeTexts() const;
};
struct ExtraRainSkill : ExtraStrikes {
    float boomOffsetY = 0;
    int32_t boomSound = 0, boomSoundDelay = 0;
    SKILL_KIND
};
struct ExtraSwampSkill : ExtraStrikes {
    float healingRate = 0, healingRateForPlayer = 0;
    SKILL_KIND
};
// One strike at a target or anywhere in view, which may heal its owner.
struct PlacedStrike : SkillConfig {
    float dis = 0;
    bool isSpawnedInCamera = false;
    bool isYawAbsolute = false;
    float minY = 0, maxY = 0;
    bool isRowAbsolute = false;
    float minX = 0, maxX = 0;
    float lifeTime = 0;
    bool hasWarning = false;
    int32_t warningEffectID = 0;
    bool canHealingSelf = false;
    float healingRate = 0;
    Engine::Vector2 skillBornOffset;
    bool hasHpLimit = false;
    float hpLimit = 0;
    static const Engine::FieldTable& Fields();

protected:
    SkillTexts PlaceTexts() const;
};
struct KrakenHandSkill : PlacedStrike {
    bool hasExtraHand = false;
    Engine::Vector2 selfWarningOffset;
    SKILL_KIND
};
struct WitchcraftSkill : PlacedStrike {
    bool isOpposite = false;
    SKILL_KIND
};
struct MagicalCircleSkill : SkillConfig {
    int32_t penetration = 0;
    float aniTime = 0;
    bool canSelfDestruct = false, banRotate = false;
    float scale = 0, atkDis = 0;
    Engine::Vector2 skillBornOffset;
    float skillDis = 0;
    SKILL_KIND
};
struct StarFallClone1Skill : SkillConfig {
    int32_t amount = 0, wave = 0;
    float dis = 0, lifeTime = 0, interval = 0;
    bool hasWarning = false;
    int32_t warningEffectID = 0;
    Engine::Vector2 skillBornOffset;
    bool hasHpLimit = false;
    float hpLimit = 0;
    SKILL_KIND
};
// Retired: rows of old tables may still name it.
struct StarFallClone2Skill : StarFallClone1Skill {
    SKILL_KIND
};
struct WolfDashSkill : SkillConfig {
    float healthLimit = 0;
    bool isYawAbsolute = false;
    int32_t amount = 0, addAmount = 0, earlyWarringEffectId = 0;
    bool needFlying = false;
    float speed = 0, warningOffset = 0, effectFlyTime = 0;
    int32_t penetration = 0;
    Engine::Vector2 skillArea;
    float fireRainEarlyWariingTime = 0, boomTime = 0, fireInterval = 0;
    bool hasDot = false;
    float dotDamageInterval = 0, dotDamageRate = 0;
    SKILL_KIND
};

// --- Support

// Numbers that others get.
struct Encouragement : SkillConfig {
    int32_t atk = 0, strikes = 0;
    float increasedDamage = 0, strikesDamage = 0, damageReduction = 0;
    int32_t strikesCounteract = 0;
    float speed = 0;
    static const Engine::FieldTable& Fields();
};
struct EnchantRoarSkill : Encouragement {
    float duringTime = 0;
    Engine::Vector3 offset;
    float enchantBuffTime = 0;
    float SpeedUp() const { return speed * 0.01f; }
    SKILL_KIND
};
struct BerserkerWrathSkill : Encouragement {
    float triggerPercent = 0;  // of all life
    Engine::Colour color;
    SKILL_KIND
};
// For those who stand around the owner.
struct Auras : Encouragement {
    float addBuffCD = 0;
    Engine::Vector3 skillOffset;
    float SpeedUp() const { return ShareOf(speed); }
    static const Engine::FieldTable& Fields();
};
struct AttackCircleSkill : Auras {
    SKILL_KIND
};
struct MonsterBuffSkill : Auras {
    SKILL_KIND
};
struct HealingCircleSkill : SkillConfig {
    float playerRecoverRate = 0, playerRecoverPercent = 0, guardianRecoverRate = 0, guardianRecoverPercent = 0;
    float recoverInterval = 0;
    Engine::Vector3 skillOffset;
    SKILL_KIND
};
struct BladeArrayClone1Skill : SkillConfig {
    float skillDamageInterval = 0;
    Engine::Vector3 skillOffset;
    SKILL_KIND
};
struct SpiralShieldClone1Skill : OrbitSkill {
    SKILL_KIND
};
struct SpiralShieldClone2Skill : OrbitSkill {
    SKILL_KIND
};
struct CircleDanceWhenAttackSkill : SkillConfig {
    float lifeTime = 0;
    SKILL_KIND
};
struct RandomDebuffSkill : SkillConfig {
    float interval = 0, healingRate = 0, damageRateOfHealth = 0;
    float accelRate = 0, accelRateTime = 0, decelRate = 0, decelRateTime = 0, atkReduceRate = 0;
    SKILL_KIND
};

// Marks that nothing reads.
struct MarkSkill : SkillConfig {
    int32_t effectID = 0;
    static const Engine::FieldTable& Fields();
};
struct ChangeHunDunSkill : MarkSkill {
    SKILL_KIND
};
struct ChangeQiongQiSkill : MarkSkill {
    SKILL_KIND
};
struct ChangeTaoTieSkill : MarkSkill {
    SKILL_KIND
};
struct ChangeTaoWuSkill : MarkSkill {
    SKILL_KIND
};

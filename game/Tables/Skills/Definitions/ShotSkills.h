#pragma once

#include "game/Tables/Skills/Definitions/SkillConfig.h"

// Skills that shoot.
struct ShotSkill : SkillConfig {
    int32_t amount = 0;  // of shots in one use
    float speed = 0;
    int32_t penetration = 0;  // how many a shot may hit
    int32_t distance = 0;
    float fireInterval = 0;
    bool banRotate = false;  // the picture doesn't turn to where it flies

    static const Engine::FieldTable& Fields();

protected:
    SkillKind Shots(const char* runtime, SkillText size) const;
    SkillTexts ShotTexts(SkillText size) const;
};
// Shots side by side, `angle` degrees apart: one ahead and some on each side.
struct FanSkill : ShotSkill {
    int32_t amountOneSide = 0, angle = 0;
    static const Engine::FieldTable& Fields();
};
// Bodies that circle around the unit, or around a point.
struct OrbitSkill : SkillConfig {
    bool isSelfRound = false, isAroundPoint = false;
    float duringTime = 0;
    int32_t amount = 0;
    float speed = 0, distance = 0;
    float damageReduceRate = 0;  // for the unit, as long as it lasts
    static const Engine::FieldTable& Fields();

protected:
    SkillTexts OrbitTexts() const;
};

// Archers of the same side shoot along.
struct ArcherShotSkill : ShotSkill {
    VK_Base::Occupation occupation = {};
    bool isGathering = false;  // at the target, not side by side
    Engine::Vector3 trailOffset;
    SKILL_KIND
};
struct AsuraRoadSkill : ShotSkill {
    int32_t shadowEffectID = 0;
    float fadeTime = 0, spawnInterval = 0;  // of the shadows that it leaves
    bool redEffect = false;
    // Every so many uses, another skill as well.
    bool haveSp = false;
    int32_t spCount = 3, useSkillID = 0;
    float delayUseTime = 0;
    SKILL_KIND
};
struct BladeWorldSkill : ShotSkill {
    static constexpr int32_t OfSwordsmen = 2052;  // the one that all of them use when the hero calls
    float angle = 0;                              // between one blade and the next
    SKILL_KIND
};
struct ChaosBulletSkill : ShotSkill {
    float changingInterval = 0;
    SKILL_KIND
};
struct EnchantBulletSkill : OrbitSkill {
    bool isOpposite = false;  // enchants the player as well, once health is low
    float healthWhenStartOpposite = 0;
    SKILL_KIND
};
struct ExBallOneSkill : ShotSkill {
    int32_t explodeID = 0;
    float boomTime = 0;
    int32_t beheadedHpRateByPenetration = 0, beheadedDeadEffect = 0;
    SKILL_KIND
};
// A warning shows where each shot will start.
struct FierceBulletSkill : ShotSkill {
    int32_t addAmount = 0;
    int32_t warningEffectID = 0, warningEffectLifeTime = 0;
    bool isExtraSpawnOnPlayerPos = false;
    SKILL_KIND
};
struct FierceSkill : ShotSkill {
    bool hasHpLimit = false;
    float hpLimit = 0;
    int32_t warningEffectID = 0, warningEffectLifeTime = 0;
    SKILL_KIND
};
struct FireBallOneSkill : ShotSkill {
    int32_t loopAudioId = 0;
    float loopAudioDelay = 0;
    int32_t particalEffectId = 0;
    float particalEffectScale = 0;
    bool isShotByOath = false;  // at the place that an oath names
    SKILL_KIND
};
struct GreedBulletSkill : ShotSkill {
    bool hasSecBullet = false;
    float healthRateToStartSecBullet = 0;
    float angle = 0;  // between one shot and the next
    SKILL_KIND
};
struct GungnirSkill : ShotSkill {
    bool isCtrledByJoyStick = false;  // flies where the player steers
    SKILL_KIND
};
struct HealingSpellSkill : ShotSkill {
    float offset = 0;
    bool canHealPlayer = false;
    SKILL_KIND
};
// More of them for each assassin on the field.
struct HeroLuckAssassinSkill : SkillConfig {
    int32_t countAdd = 0, amount = 0;
    float speed = 0, accSpeed = 0, fireInterval = 0;
    int32_t baseBeheadedValue = 0, beheadedValueAdd = 0, beheadedValueAddMax = 0, beheadedDeadEffect = 0;
    SKILL_KIND
};
struct HeroLuckSwordsmanSkill : SkillConfig {
    int32_t countAdd = 0;
    float speed = 0;
    int32_t amount = 0;
    float fireInterval = 0;
    float r = 0;  // of the spiral
    float flyTime = 0;
    SKILL_KIND
};
struct JoyStickBallOneSkill : ShotSkill {
    bool isOnlyForSelf = false;
    VK_Base::Occupation guaridanOccupation = {};
    SKILL_KIND
};
// Slashes at who is near (zj), and sends waves at who isn't (jq).
struct KendoSkill : SkillConfig {
    float checkDis = 0;
    int32_t zjPenetration = 0, zjAmount = 0;
    float zjFireInterval = 0;
    std::vector<int32_t> zjEffectList;  // for one slash after the other, as are the next two
    std::vector<float> aniTime, skillDis;
    bool zjBanRotate = false, spawnSec = false;
    Engine::Vector2 skillBornOffset;
    bool canSelfDestruct = false;
    int32_t jqEffectId = 0;
    bool canCircleDance = false;
    int32_t amount = 0, amountOneSide = 0, angle = 0;
    float speed = 0;
    int32_t jqPenetration = 0, distance = 0;
    float fireInterval = 0;
    bool jqBanRotate = false;
    int32_t loopAudioId = 0;
    float loopAudioDelay = 0;
    SKILL_KIND
};
struct KrakenBulletSkill : FanSkill {
    int32_t earlyWarningEffectId = 0;
    bool alwaysAimingPlayer = false;
    int32_t doSkillSound = 0;
    SKILL_KIND
};
// The faster the archer, the more and the harder they hit.
struct NightArrowSkill : FanSkill {
    bool canCircleDance = false;
    float speedDamageRate = 0, speedAmountRate = 0;
    SKILL_KIND
};
// Takes a part of all the life that its target can have, by the kind of monster.
struct PercentBallOneSkill : ShotSkill {
    bool hasExtraPercentDamage = false;
    float damagePercent = 0, damagePecentForElite = 0, damagePercentForBoss = 0, damageLimit = 0;
    SKILL_KIND
};
struct ShotgunSkill : FanSkill {
    bool canCircleDance = false;
    int32_t loopAudioId = 0;
    float loopAudioDelay = 0;
    SKILL_KIND
};
struct ShurikenSkill : ShotSkill {
    int32_t amountOneSide = 0;
    float bulletDis = 0;
    bool isGathering = false;
    bool isUseByActive = false, alwaysRefreshTarget = false, alwaysAimingPlayer = false;
    int32_t warningEffectId = 0;
    Engine::Vector3 warningEffectOffset;
    int32_t particalHitId = 0;
    float particalScale = 1;
    SKILL_KIND
};
struct SnipeSkill : SkillConfig {
    int32_t bulletCount = 0, bulletSpeed = 0;
    float attackInterval = 0;
    int32_t attackDis = 0, disAddDamageRate = 0;
    SKILL_KIND
};
struct SpiralHealingSkill : OrbitSkill {
    bool hasHpLimit = false;
    float hpLimit = 0;
    SKILL_KIND
};
struct SurtrFireSkill : ShotSkill {
    bool alwaysAimingPlayer = false;
    int32_t earlyWarningEffectId = 0;
    float earlyWarningDis = 0;
    SKILL_KIND
};

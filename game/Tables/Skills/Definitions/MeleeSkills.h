#pragma once

#include "game/Tables/Skills/Definitions/SkillConfig.h"

// Strikes from close by, charges, breaths of fire, roars, and what heroes do who keep an oath.

struct CommonAttackSkill : SkillConfig {
    float attackDis = 0;
    SKILL_KIND
};

// A strike stands between its owner and the target.
struct Strikes : SkillConfig {
    int32_t penetration = 0;
    float aniTime = 0;
    bool canSelfDestruct = false;  // it costs the owner's life
    bool banRotate = false;
    bool spawnSec = false;  // another one goes anywhere
    float scale = 0, atkDis = 0;
    Engine::Vector2 skillBornOffset;
    float skillDis = 0;
    static const Engine::FieldTable& Fields();

protected:
    SkillKind Strike(const char* runtime) const;
};
struct EvilThoughtsSlashSkill : Strikes {
    float addCritical = 0;  // against who is burning, slowed or stunned
    SKILL_KIND
};
struct ShieldBashSkill : Strikes {
    SKILL_KIND
};
struct MonkeyKingBarSkill : SkillConfig {
    int32_t penetration = 0;
    float aniTime = 0;
    bool canSelfDestruct = false;
    float atkDis = 0;
    Engine::Vector2 skillBornOffset;
    SKILL_KIND
};

// Ground that burns in front of the owner, while he may be invincible and faster.
struct Breaths : SkillConfig {
    float invincibleTime = 0, lifeTime = 0;
    bool hasReverseEffect = false;  // behind him, too
    float speedUpRate = 0, speedUpTime = 0;
    float fireDamageInterval = 0;
    int32_t penetration = 0;
    int32_t applyAffectBuffer = 0;  // a skill for everybody that it touches
    bool bUsePenetration = false;
    int32_t changeFriendMonsterCount = 0;  // how many may come over to the player
    static const Engine::FieldTable& Fields();
};
struct SpearAttackSkill : Breaths {
    float attackDis = 0, offset = 0;
    SKILL_KIND
};
struct SpitfireSkill : Breaths {
    bool hasGOEffect = false;
    int32_t GOEffectID = 0;
    float GODistance = 0;
    float distanceWhenFollowJoyStick = 0;
    SKILL_KIND
};
struct SpitfireBindBoneSkillConfig : SkillConfig {
    int32_t goEffectID = 0;
    std::string boneName;
    Engine::Vector2 positionOffset;
    float eulerOffset = 0, lifeTime = 0, spitfireSpeed = 0, fireDamageInterval = 0;
    bool isLoopAudio = false;
    SKILL_KIND
};

struct RushSkill : SkillConfig {
    int32_t effectID = 0;
    int32_t pierce = 0;  // below 1: all
    float knockDuration = 1.5f, knockForce = 0.1f;
    float rushTime = 0, speedMultiple = 2, rushDist = 10;
    Engine::Vector2 effectXY;
    Engine::Vector3 offset;
    int32_t rushCount = 0;
    bool isAlwaysAimHero = false;
    float hpRate = 0;
    bool rushBack = false;
    float limitTime = 0;
    int32_t hitEffectID = 0;
    SKILL_KIND
};
struct ClapAttackSkillConfig : SkillConfig {
    int32_t leftAnimationID = 0, rightAnimationID = 0, groundFissureEffectID = 0;
    float groundFissureInterval = 0;
    Engine::Vector2 leftOffset, rightOffset;
    float clapTime = 0, shotgunTime = 0;
    int32_t shotgunSkillID = 0;
    SKILL_KIND
};
struct ClipsesSkill : SkillConfig {
    float startTime = 0, endTime = 0, duringTime = 0;
    Engine::Vector2 range;
    float extraSpeed = 0;  // above 5, percent
    SKILL_KIND
};
struct CloneSoldierAndRunSkillConfig : SkillConfig {
    float cloneSoldierLifeTime = 0, changeEffectTime = 0;
    Engine::Colour mChangeColor;
    int32_t restoreEffect = 0;
    float restoreEffectTime = 0;
    SKILL_KIND
};
struct BlinkShurikenSkill : SkillConfig {
    Engine::Vector3 effectOffset;
    float skillDuringTime = 0;
    Engine::Vector3 posOffset;
    int32_t punishmentCounter = 0;
    float dizzyTime = 0;
    int32_t dizzyAnimId = 0, excuseSkillId = 0;
    bool isLockOriginalPos = false;
    int32_t tagEffectID = 0;
    SKILL_KIND
};
struct DepravitySkill : SkillConfig {
    Engine::Vector3 effectOffset;
    bool extraEffect = false;
    float range = 0, rangeThree = 0;
    SKILL_KIND
};

// The owner fights better for a while.
struct Roars : SkillConfig {
    float duringTime = 0;
    Engine::Vector3 offset;
    int32_t atk = 0, strikes = 0;
    float strikesDamage = 0;
    int32_t strikesCounteract = 0;
    float increasedDamage = 0, damageReduction = 0, speed = 0;
    static const Engine::FieldTable& Fields();
};
struct BerserkerRoarSkill : Roars {
    SKILL_KIND
};
struct WolfRoarSkill : Roars {
    bool isAttachedToOtherMonster = false;
    float effectDuringTime = 0;
    int32_t dustCricleID = 0;
    Engine::Vector2 dustCircleOffset;
    SKILL_KIND
};

// --- Oaths: all soldiers of one occupation act at once

struct OathOfArcherMainSkill : SkillConfig {
    int32_t waringEffect = 0, shotSkillID = 0;
    SKILL_KIND
};
struct OathOfArcherSkill : SkillConfig {
    int32_t boomEffect = 0;
    float flySpeed = 0, height = 20;
    SKILL_KIND
};
struct OathOfAssassinSkill : SkillConfig {
    float flyTime = 0, downTime = 0, height = 20, boomOriginalSize = 3;
    SKILL_KIND
};
struct OathOfMagicianSkill : SkillConfig {
    Engine::Vector3 centerOffset;
    float centerBaseSize = 3, duringTime = 0, r = 0;
    int32_t addSize = 0, addDamage = 0;  // percent for each magician
    Engine::Vector3 fazhenOffset{0, -4, 0};
    float fazhenSize = 5;
    SKILL_KIND
};
struct OathOfSpearmanSkill : SkillConfig {
    int32_t useSkillID = 0;
    SKILL_KIND
};
struct OathOfSwordManSkill : SkillConfig {
    float duringTime = 0, r = 0;
    int32_t useSkill = 0;
    SKILL_KIND
};
struct OathOfWarriorSkill : SkillConfig {
    int32_t effectId2 = 0, effectId3 = 0;
    Engine::Vector3 effectOffset1, effectOffset2, effectOffset3;
    float duringTime = 0, r = 0;
    SKILL_KIND
};

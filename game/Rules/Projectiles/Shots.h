#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"

// What flies out for a skill, and what is particular about it. FireBalls.h has the usual one.
namespace VK_Battle {

// How many more it may hit, how far it flies, where it was, and how far it has flown.
#define SHOT_FIELDS            \
    int32_t penetration = 0;   \
    int32_t distance = 0;      \
    Engine::Vector3 lastPos{}; \
    float moveDis = 0;

struct JoyStickBallComponent {
    SHOT_FIELDS
};
struct BladeWorldComponent {
    SHOT_FIELDS
};
struct FierceComponent {
    SHOT_FIELDS
};
struct FierceBulletComponent {
    SHOT_FIELDS
};
struct KrakenBulletComponent {
    SHOT_FIELDS
};
struct SurtrFireComponent {
    SHOT_FIELDS
};
struct GreedBulletComponent {
    SHOT_FIELDS
};
struct ShotgunComponent {
    SHOT_FIELDS
};
struct ShotgunClone1Component {
    SHOT_FIELDS
};
struct ShurikenComponent {
    SHOT_FIELDS
    int32_t particalHitId = 0;  // a picture at whom it hits
    float particalScale = 0;
};
// Turns to the nearest friend of the player, again and again.
struct ChaosBulletComponent {
    SHOT_FIELDS
    float changingInterval = 0, intervalTimer = 0;
};
// Takes a part of all the life that a monster can have, too.
struct PercentBallComponent {
    SHOT_FIELDS
    bool hasExtraPercentDamage = false;
    float damagePercent = 0, damagePecentForElite = 0, damagePercentForBoss = 0;
    float damageLimit = 0;  // in attacks
};
struct ArcherShotComponent {
    SHOT_FIELDS
    float ballistiSckillsScale = 0;
    Engine::Entity attackerEntity{};
};
struct ArcherAttackComponent {
    SHOT_FIELDS
};
struct AsuraRoadClone1Component {
    SHOT_FIELDS
};
// Ends where the view ends, however far that is.
struct AsuraRoadComponent {
    SHOT_FIELDS
};

// A whirlwind. It may go on hurting whoever is in it.
#define WIND_FIELDS                                 \
    SHOT_FIELDS                                     \
    bool isDot = false;                             \
    float dotDamageRate = 0, dotDamageInterval = 0; \
    float damageTimer = 0;

struct HurricaneComponent {
    WIND_FIELDS
};
struct HurricaneClone1Component {
    WIND_FIELDS
};
struct AutoHurricaneComponent {
    WIND_FIELDS
};
struct VortexComponent {  // hurts in no other way
    WIND_FIELDS
};
#undef WIND_FIELDS

// Flies through all, stops, and bursts. Its PenetrationComponent says how many it can take along.
struct ExBallComponent {
    SHOT_FIELDS
    float boomTime = 0;          // seconds that the explosion lasts
    bool isAnimChanged = false;  // it has stopped
    int32_t explodeID = 0;       // the row of the explosion; 0 for none
    float ballistiSckillsScale = 0;
};
struct CanExplodeTag {};
struct ExplodeTag {
    int32_t explodeID = 0;
};

// Circles a fire ball, and grows on its way.
struct ScaleFireBallComponent {
    float targetScale = 0, startScale = 0, startRadius = 0;
    Engine::Entity parent{};
};

// Comes back from the edges of the view: each costs one penetration.
struct GungnirComponent {
    int32_t penetration = 0;
    int32_t boundNum = 0;  // the last edge: right, left, top, bottom
    float attackedBufferRestoreTimer = 0;
};

#undef SHOT_FIELDS

}  // namespace VK_Battle

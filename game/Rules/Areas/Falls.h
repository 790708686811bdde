#pragma once

#include "game/Rules/Hits/Sender.h"
#include "game/Tables/Config/Battle/SpawnTypes.h"
#include "game/World/Records/BattleRecords.h"

// Fire, stones and swamps that fall on a place and burst there; what is left of them may stay for a while. Three
// stages: a warning, which these functions make, the fall, and the blast.
//
//     const Sender by(*this, owner);
//     Announce(by, skill.earlyWarringEffectId, place, FallOf<FireRainComponent>(skill, secondsOfTheWarning));
namespace VK_Battle {

struct NextStage;

struct Falling {
    int32_t effectId = 0, boomEffectId = 0;            // what falls, and its blast
    float ballistiSckillsScale = 1;                    // of both
    float warringTime = 0, flyTime = 0, boomTime = 0;  // seconds of each stage
    bool needFlying = false;                           // otherwise it stands where it will burst
    float offsetYDis = 0;                              // how high above the place it appears
    float boomYOffset = 0;                             // it appears and lands that much higher
    Engine::Vector2 WarningEffectOffset{};             // and falls that much farther
    float boomOffsetY = 0;                             // of the blast above where it landed
    int32_t flySound = 0, boomSound = 0;
    float flySoundDelay = 0, boomSoundDelay = 0;

    // The blast hits so many units once, and then, if it stays, everybody in it at each interval.
    int32_t penetration = 0;
    bool hasDot = false;
    float dotDamageInterval = 0, dotDamageRate = 0;
    float speedRate = 0;  // it slows them, too
    // Friends of the attacker are healed instead, by a part of his attack and a fixed value.
    float healingRate = 0, healingFixedValue = 0, healingRateForPlayer = 0;

    // Who comes with it.
    int32_t summonMonsterID = 0, summonMonsterCount = 0;
    float summonMonsterRadius = 0;
    Spawn::BornParameter summonMonsterParameter{};

    int32_t strikes = 0;  // of the blast so far
    float dotDamageTimer = 0;
};
struct FireRainComponent : Falling {};
struct ExtraRainComponent : Falling {};
struct ExtraSwampComponent : Falling {};
struct ToxSwampComponent : Falling {};

template <class Fall>
struct FallWarning {
    Fall Next;
    float timer = 0;
    float Time() const { return Next.warringTime; }
    void End(const NextStage& next) const;
};

// As the row of a skill says.
template <class Fall, class Skill>
Fall FallOf(const Skill& skill, float warningTime) {
    Fall fall;
    fall.effectId = fall.boomEffectId = skill.effectId;
    fall.warringTime = warningTime;
    fall.flyTime = skill.effectFlyTime;
    fall.boomTime = skill.boomTime;
    fall.needFlying = skill.needFlying;
    fall.offsetYDis = skill.offsetYDis;
    fall.boomYOffset = skill.boomYOffset;
    fall.penetration = skill.penetration;
    fall.hasDot = skill.hasDot;
    fall.dotDamageInterval = skill.dotDamageInterval;
    fall.dotDamageRate = skill.dotDamageRate;
    if constexpr (requires { skill.boomEffectId; }) fall.boomEffectId = skill.boomEffectId;
    if constexpr (requires { skill.boomOffsetY; }) fall.boomOffsetY = skill.boomOffsetY;
    if constexpr (requires { skill.boomSound; }) {
        fall.flySound = skill.sound;
        fall.flySoundDelay = skill.soundDelay;
        fall.boomSound = skill.boomSound;
        fall.boomSoundDelay = static_cast<float>(skill.boomSoundDelay);
    }
    if constexpr (requires { skill.summonMonsterID; }) {
        fall.speedRate = skill.speedRate;
        fall.WarningEffectOffset = skill.WarningEffectOffset;
        fall.summonMonsterID = skill.summonMonsterID;
        fall.summonMonsterCount = skill.summonMonsterCount;
        fall.summonMonsterRadius = skill.summonMonsterRadius;
        fall.summonMonsterParameter = skill.summonMonsterParameter;
    }
    if constexpr (requires { skill.healingRate; }) fall.healingRate = skill.healingRate;
    if constexpr (requires { skill.healingFixedValue; }) fall.healingFixedValue = skill.healingFixedValue;
    if constexpr (requires { skill.healingRateForPlayer; }) fall.healingRateForPlayer = skill.healingRateForPlayer;
    return fall;
}

// Marks the place until it is hit.
template <class Fall>
void Announce(Sender by, int32_t mark, Engine::Vector3 place, Fall fall) {
    by.Effect = mark;
    fall.ballistiSckillsScale = by.Scale;
    by.Send(place, FallWarning<Fall>{fall}, LifeTimeComponent{.lifeTime = fall.warringTime + fall.flyTime});
}

// Those who have an ExtraRainSkill or an ExtraSwampSkill, and have lost enough life for it, make more of it on the
// player's hero: as long as they use their fire rain, and once with a swamp.
void BeginExtraRain(Entity unit);
void EndExtraRain(Entity unit);
void AddExtraSwamp(Entity unit);

// Any place in a rectangle: as far as this to each side.
Engine::Vector3 Around(Engine::Vector3 centre, Engine::Vector2 reach);

}  // namespace VK_Battle

/*
 * Declares records of tuning values, with no behaviour of their own, for skills that all derive
 * straight from SkillConfig. Plain numbers and flags carry a default in the class, mostly zero or
 * false, so a freshly made object holds defined values before a row fills it. SKILL_KIND closes
 * each record and gives it its place among the skill kinds.
 */
#pragma once

#include "game/Tables/Skills/Definitions/SkillConfig.h"

// Skills that keep something at the unit that hits by itself, or that answers hits.

// It leaves these behind as it walks.
struct AlchemyVenomSkill : SkillConfig {
    Engine::Vector2 offset;
    float lifeTime = 0, interval = 0, needMoveDis = 0;
    SKILL_KIND
};
struct AntiInjuryArmorSkill : SkillConfig {
    Engine::Vector3 offset;
    float lifeTime = 0;
    int32_t extraReduce = 0, useCount = 0;
    SKILL_KIND
};
struct BladeArraySkill : SkillConfig {
    // The numbers are written out and leave a gap: an int32_t of 1 names none of the three
    // entries. Changing a number changes what stored values mean, while reordering the names does
    // not.
    ENGINE_NESTED_ENUM(BladeArrayType, int32_t, Null = 0, Normal = 133, Ice = 134)
    float skillDamageInterval = 0;
    Engine::Vector3 skillOffset;
    // Starts at 3 and not at 0, so an object whose scale was never set still has a size.
    float particalScale = 3;
    BladeArrayType bladeArrayType = BladeArrayType::Null;
    SKILL_KIND
};
// The longer it is charged, the more bullets and damage.
struct ChargeShotSkill : SkillConfig {
    float chargeTime = 0;
    int32_t attackTime = 0, sideCount = 0, angle = 0;
    float speed = 0;
    int32_t penetration = 0, distance = 0;
    float fireInterval = 0;
    int32_t maxIncreaseCount = 0;
    float maxIncreaseDamage = 0;
    Engine::Vector3 sliderOffset;
    int32_t chargeMaxAudio = 0;
    SKILL_KIND
};
struct FallenAngelSkill : SkillConfig {
    int32_t killOneGear = 0, killTwoGear = 0, killThreeGear = 0;
    float evolvedHealMaxHp = 0, evolvedDuringTime = 0, evolvedCdTime = 0, evolvedDamageRate = 0;
    std::string totalIcon;
    // Empty until filled, and nothing here ties its length to the number of levels, so check the
    // size before indexing by level.
    std::vector<std::string> textKeyList;  // for each level
    SKILL_KIND
};
struct FranceFlagSkill : SkillConfig {
    int32_t shotEffectId = 0, amountOneSide = 0, angle = 0, penetration = 0;
    float dis = 0, interval = 0, lifeTime = 0;
    Engine::Vector2 offset, shotOffset;
    float speed = 0;
    SKILL_KIND
};
struct GhostHandSkill : SkillConfig {
    int32_t startEffectID = 0, transEffectID = 0;
    float speed = 0, yawLimit = 0;
    bool isRowAbsolute = false;
    float minX = 0, maxX = 0, upTime = 0, downTime = 0, lifeTime = 0;
    // A flag of its own, because 0 is a possible hpLimit and could not also mean that there is no
    // limit.
    bool hasHpLimit = false;
    float hpLimit = 0;
    SKILL_KIND
};
struct HubrisSkill : SkillConfig {
    Engine::Vector3 offset;
    float lifeTime = 0, dotInterval = 0;
    SKILL_KIND
};
struct ShieldSkillConfig : SkillConfig {
    Engine::Vector3 skillOffset;
    SKILL_KIND
};
struct ShootingSunSkill : SkillConfig {
    int32_t groundCrackId = 0;
    float maskMaxTime = 0, maskBreakTime = 0;
    Engine::Vector3 meteorLandingOffset;
    float meteoriteShowTime = 0, meteoriteOffset = 0, meteoriteFlyTime = 0;
    Engine::Vector3 groundCrackOffset;
    float groundCrackTime = 0;
    int32_t obsEffectId = 0;
    float obsKeepTime = 0;
    Engine::Vector3 obsEffectOffset, obsOffset;
    // The delay is a whole number, unlike the float times above: 0.5 would be cut to 0.
    int32_t boomSound = 0, boomSoundDelay = 0;
    SKILL_KIND
};
struct TianmaGuardianSkill : SkillConfig {
    Engine::Vector2 offset;
    bool isAssistanceSkill = false;
    SKILL_KIND
};
struct YataMirrorSkill : SkillConfig {
    int32_t dis = 0, attackEffectId = 0;
    Engine::Vector3 offset, attackEffectOffset;
    int32_t breakEffectId = 0;
    Engine::Vector3 breakEffectOffset, collOffset;
    float speed = 0;
    int32_t penetration = 0;
    bool extraEffect = false;
    int32_t healHp = 0;
    SKILL_KIND
};

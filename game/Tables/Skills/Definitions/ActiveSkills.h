/*
 * Holds the configured values of these skills, one struct for each, with defaults for what a row
 * does not set. Shared values come from bases such as ShotSkill, Whirlwinds and OrbitSkill, and a
 * struct adds only its own. The entries in ActiveSkills.cpp list the same members, so a new one
 * has to be added in both places.
 */
#pragma once

#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"

// Skills on a button of the battle's screen: the player decides when they are used. Minds/Skills/Active/ has what each
// button does.

struct AddSkillAndExecuteNowSkill : SkillConfig {
    std::vector<VK_Base::Occupation> targetOcc;
    // The skill whose texts are shown for this one. If it is this skill's own id or unknown, the
    // texts stay empty.
    int32_t skillId = 0;
    SKILL_KIND
};
// Lends a skill.
struct AddTimeLimitSkillToSoldierSkill : SkillConfig {
    // The braces give the enum its zero value; without them it would start undefined.
    KillEnhancementType enhancementTarget{};
    int32_t enhancementTargetSoldierId = 0;
    VK_Base::Occupation enhancementTargetOccupation{};
    Rank enhancementTargetRank = Rank::Default;
    int32_t skillId = 0;
    float skillKeepTime = 0;
    SKILL_KIND
};
struct ArcherAttackSkill : ShotSkill {
    Engine::Vector3 trailOffset;
    SKILL_KIND
};
struct ArrowRainSkill : ShotSkill {
    int32_t attackTimes = 0;
    float spawnInterval = 0;  // between two arrows, in heights of the view
    SKILL_KIND
};
struct CavalrySkill : SkillConfig {
    std::vector<int32_t> soldierIDs;
    SKILL_KIND
};
struct DevilBaptismSkill : SkillConfig {
    int32_t deductHpRate = 0, addCount = 0;
    SKILL_KIND
};
struct FlashSkill : SkillConfig {
    float distance = 0;
    SKILL_KIND
};
struct FormationChangeSkill : SkillConfig {
    SKILL_KIND
};
struct GoldenCarSkill : SteeredFire {
    float btnCd = 0;
    SKILL_KIND
};
struct HavocInHeavenSkill : SkillConfig {
    int32_t rotateAudio = 0;
    Engine::Vector3 offset;
    float lifeTime = 0, dotDamageInterval = 0;
    bool extraSkill = false;
    int32_t count = 0;
    SKILL_KIND
};
struct HolyLightGuideSkill : SkillConfig {
    float lifeTime = 0;
    Engine::Vector2 offset;
    float increasedDamage = 0, damageReduction = 0, skillKeepTime = 0;
    float atk2hpRate = 0, atk2hpRateByHero = 0;
    SKILL_KIND
};
struct HurricaneSkill : Whirlwinds {
    float btnCd = 0;
    SKILL_KIND
};
// A type of its own despite the same members, because its description differs from that of
// HurricaneSkill: it has no texts.
struct HurricaneClone1Skill : Whirlwinds {
    float btnCd = 0;
    SKILL_KIND
};
struct ImmortalRuneSkill : OrbitSkill {
    bool hasHpLimit = false;
    // Ignored unless hasHpLimit is set; StartByHpRate is then 1.1.
    float hpLimit = 0;
    int32_t extraCountPer = 0;
    SKILL_KIND
};
struct KingFearlessSkill : SkillConfig {
    std::vector<int32_t> targetSoldiers;
    float invincibleTime = 0;
    std::vector<std::string> attribute;
    SKILL_KIND
};
struct MassSkill : SkillConfig {
    // Starts at 1, unlike the times in the other structs here, which start at 0.
    float waitTime = 1;
    SKILL_KIND
};
struct PyroblastSkill : SkillConfig {
    // Lends its texts to this skill, in the same way as skillId in AddSkillAndExecuteNowSkill.
    int32_t runSkillId = 0;
    SKILL_KIND
};
struct ShadowDestructionSkill : ShotSkill {
    int32_t perAdd = 0, shadowEffectID = 0;
    float fadeTime = 0, spawnInterval = 0;
    // The trail is on by default, so a row has to switch it off.
    bool trailEffect = true, redEffect = false;
    bool lockAttackTime = false;
    int32_t lockAttackTimeCount = 0;
    SKILL_KIND
};
struct ShadowSacrificeSkill : SkillConfig {
    SKILL_KIND
};
struct WarriorsAngerSkill : Encouragement {
    float triggerPercent = 0;
    int32_t time = 0;
    Engine::Colour color;
    float btnCd = 0;
    SKILL_KIND
};
struct YasakaniNoMagatamaSkill : SkillConfig {
    // Reaches the texts as their life time; interval and the knock rates are not part of the
    // description.
    float lifeTime = 0;
    Engine::Vector3 offset;
    float interval = 0, knockForce2DamageRate = 0, knockForce2RangeRate = 0;
    int32_t loopAudio = 0;
    float loopAudioDelay = 0;
    SKILL_KIND
};

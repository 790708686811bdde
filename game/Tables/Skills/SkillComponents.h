#pragma once

#include <cstdint>

#include "engine/Ecs/Entity.h"

// What skills leave on units for others to read.
namespace AI::SkillAI {

// This hero fights alone: he takes what his soldiers would have brought.
struct GodSonComponent {
    float soundDelay = 0;
    int32_t sound = 0, skillAudio = 0;
};
struct OathOfKnightTag {};
struct ScoutFovComponent {};  // this hero sees far: the camera stays as it is
// This hero swore to lead only one kind of soldiers.
struct OathComponent {
    int32_t occupation = 0;
};

// It grows with its kills.
struct FallenAngelComponent {
    Engine::Entity owner;
    int32_t killOneGear = 0, killTwoGear = 0, killThreeGear = 0;
    float evolvedHealMaxHp = 0, evolvedDuringTime = 0, evolvedCdTime = 0, evolvedDamageRate = 0;
    int32_t DevilBaptismCount = 0;
    float addAtkPer = 0;
    int32_t showCount = 0, evolveLevel = 0;
};
struct FireBallOneIncreasedComponent {
    int32_t shotAdd = 0;  // more shots of the skill for each archer
    int32_t skillID = 0;
};
struct StarFallTripleIncreasedComponent {
    int32_t damageAdd = 0;  // percent for each magician
    int32_t countAdd = 0;   // more stars for each
};
struct RushIncreasedComponent {
    int32_t rushDamageAdd = 0;  // more damage of the skill for each knight
    int32_t skillID = 0;
};
struct SpitfireIncreasedComponent {
    int32_t damageAdd = 0, sizeAdd = 0;  // percent for each spearman, for the flames of the skill
    int32_t skillID = 0;
};
struct ShieldIncreasedComponent {
    int32_t shieldAdd = 0;  // more bodies around the unit for each warrior, up to a maximum
    int32_t max = 0;
    int32_t skillID = 0;
};
struct BitterPerseveranceBuffComponent {
    int32_t addAmount = 0;  // of attacks in each use
};

}  // namespace AI::SkillAI

namespace Varnok {

struct EnhancementAfterKillSkillTag {};
struct CloneSoldierTag {};  // it counts for nothing
struct FreeReviveTag {      // it comes back at no cost
    bool isOnce = false;
};

}  // namespace Varnok

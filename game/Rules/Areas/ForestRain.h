#pragma once

#include "engine/Ecs/Entity.h"

// The two effects of a rain of leaves: its first drops stun enemies, and what stays hurts them and heals friends.
namespace AI::SkillAI {

struct ForestRainComponent {
    float duringTime = 0;  // that the picture of the stun stays
    int32_t effectID = 0;
};
struct ForestRainDotComponent {
    Engine::Entity owner{};
    float heroHealing = 0, soldierHealing = 0;  // parts of all their life
    float healingInterval = 0;
    float damageRate = 0, damageInterval = 0;
    float damageTimer = 0, healingTimer = 0;  // until the next time
};

}  // namespace AI::SkillAI

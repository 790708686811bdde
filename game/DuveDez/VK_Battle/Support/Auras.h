#pragma once

#include "engine/Ecs/Entity.h"

// What stands around a unit as long as it has the skill that made it. `fatherEntity` is that unit.

// Numbers that an aura gives to those in it.
#define AURA_FIELDS                               \
    Engine::Entity fatherEntity{};                \
    int32_t atk = 0, strikes = 0;                 \
    float increasedDamage = 0, strikesDamage = 0; \
    float damageReduction = 0;                    \
    int32_t strikesCounteract = 0;                \
    float speed = 0;  // a share

namespace VK_Base {

struct AttackCircleComponent {
    AURA_FIELDS
    float addBuffTimer = 0, addBuffCD = 0;
    bool isEnemyCirlce = false;  // for the monsters
};

}  // namespace VK_Base

namespace VK_Battle {

struct MonsterBuffEffectComponent {
    AURA_FIELDS
};
#undef AURA_FIELDS

// Heals by the attack that its owner had when it began.
struct HealingCircleComponent {
    Engine::Entity fatherEntity{};
    int32_t atkOfFatherEntity = 0;
    float playerRecoverRate = 0, playerRecoverPercent = 0, guardianRecoverRate = 0, guardianRecoverPercent = 0;
    float recoverInterval = 0, recoverTimer = 0;
};

struct BladeArrayClone1Component {
    Engine::Entity fatherEntity{};
    float skillDamageInterval = 0, skillDamageIntervalTimer = 0;
};

}  // namespace VK_Battle

#pragma once

#include "engine/Ecs/Entity.h"

struct AttackCircleSkill;
struct HealingCircleSkill;
struct BladeArrayClone1Skill;

// What stands around a unit, `fatherEntity`, as long as it has the skill that made it.

namespace VK_Base {

struct AttackCircleComponent {
    Engine::Entity fatherEntity{};
    const AttackCircleSkill* Skill = nullptr;
    float addBuffTimer = 0;
};

}  // namespace VK_Base

namespace VK_Battle {

struct HealingCircleComponent {
    Engine::Entity fatherEntity{};
    const HealingCircleSkill* Skill = nullptr;
    int32_t atkOfFatherEntity = 0;  // when it began
    float recoverTimer = 0;
};

struct BladeArrayClone1Component {
    Engine::Entity fatherEntity{};
    const BladeArrayClone1Skill* Skill = nullptr;
    float skillDamageIntervalTimer = 0;
};
// Blades that need no skill.
struct BladeArrayComponent {
    Engine::Entity fatherEntity{};
    float skillDamageInterval = 0, skillDamageIntervalTimer = 0;
};

}  // namespace VK_Battle

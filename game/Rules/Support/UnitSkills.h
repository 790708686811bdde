#pragma once

#include "game/Battle/BattleParts.h"

namespace VK_Battle {

// What rules ask of the skills that minds use for their units. AI stands above the rules and answers.
struct UnitSkills {
    using Entity = Engine::Entity;

    // False when the unit can't have it. It may come before the unit's others, and go after one use.
    static inline VK_Base::Answer<bool(Entity unit, const SkillConfig& skill, bool isFirst, bool isForOnce)> Add;
    static inline Varnok::Hook<Entity, const SkillConfig&> Remove{"AIManager.RemoveSkill"};
    static inline VK_Base::Answer<std::vector<const SkillConfig*>(Entity unit)> Of;

    // The unit gets a skill that knows whose it was, and by which skill it came.
    static inline Varnok::Hook<Entity, const SkillConfig&, int32_t, Entity> Infect{"Infect"};
    // Now and again, all soldiers of an occupation use this skill `count` times, turning by an angle.
    static inline Varnok::Hook<Entity, const SkillConfig&, int32_t, float> CallVolleys{"CallVolleys"};
};

}  // namespace VK_Battle

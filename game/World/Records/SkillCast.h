#pragma once

#include "game/World/Records/SkillBaseData.h"

namespace VK_Battle {

// What a unit carries of a skill that a system uses for it, with or without a mind.
template <class Kind>
struct SkillCast {
    const Kind* Skill = nullptr;  // its row
    SkillBaseData skillBaseData;  // with the clocks of this unit
    int32_t Strikes = 0;          // of the use under way
    float SinceStrike = 0;
    bool IsAsked = false;    // to be used now: by a button, or by another skill
    bool IsUsed = false;     // a use is under way
    bool IsHolding = false;  // and the unit makes no other attack meanwhile
    Engine::Vector3 Target{};
};

// The unit may attack again: its attack is over, or it has lost the skill.
void EndAttack(Engine::Entity unit, bool isStunned = false);

}  // namespace VK_Battle

#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"

namespace VK_Battle {

// Away from what, or along what, a hit pushes.
ENGINE_ENUM(KnockbackType, int32_t, SkillPos = 0, AttackPos = 1, BackToAttacker = 2, BackToSkill = 3,
            PerpendicularToSkill = 4, PerpendicularToAttacker = 5, BackToHero = 6)

}  // namespace VK_Battle

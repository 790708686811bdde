#pragma once

#include "engine/Core/Enum.h"

namespace VK_Base {

// The classes of fighting units. Knight counters Warrior, Warrior Archer, Archer Spearman, Spearman Knight; Swordsman
// counters Assassin, Assassin Magician, Magician Swordsman.
ENGINE_ENUM(Occupation, int32_t, Special = -1, Null = 0, Knight = 1, Warrior = 2, Archer = 3, Spearman = 4, Swordsman = 5,
            Assassin = 6, Magician = 7, Max = 8)

}  // namespace VK_Base

#pragma once

#include "game/BaseHot/Triggers/TriggerBus.h"

namespace VK_Battle {

// For each level that the hero gains in a battle: which one it is.
inline constexpr AI::Event<int32_t> OnHeroLevelUp{"ON_HERO_LEVELUP"};

}  // namespace VK_Battle

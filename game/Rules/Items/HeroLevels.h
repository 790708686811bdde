#pragma once

#include "game/Framework/Triggers/TriggerBus.h"

namespace VK_Battle {

struct LevelUpTag {};  // levels that its LevelComponent owes the hero are to be applied
// For units whose skill grows with each level: that many more. The growth takes it away.
struct InfiniteGrowTag {
    int32_t LevelupNum = 0;
};

// For each level that the hero gains in a battle: which one it is.
inline constexpr AI::Event<int32_t> OnHeroLevelUp{"ON_HERO_LEVELUP"};

}  // namespace VK_Battle

#pragma once

#include "game/Framework/Data/Lifetime.h"

struct EnhancementAfterKillSkill;

namespace VK_UI {

// What the screen of a battle shows of the rules under way.
struct BattleUIformState {
    static inline const EnhancementAfterKillSkill*& mEnhancementAfterKillSkill = PerBattle();  // what kills bring
};

}  // namespace VK_UI

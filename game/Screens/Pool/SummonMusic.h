#pragma once

#include "game/Framework/Data/Lifetime.h"

namespace VK_UI {

// Summonings have their own music. The former one goes on when the player has seen what they have brought.
class SummonMusic {
public:
    static void Begin();
    static void End();

private:
    static inline int32_t& s_former = PerSession();
};

}  // namespace VK_UI

#pragma once

#include <memory>

#include "game/Framework/Data/Lifetime.h"

namespace VK_Base {

// The battle under way, for what goes on after a wait:
//
//     const ThisBattle battle;
//     const auto reply = co_await Ask(request);
//     if (!battle.IsOn()) co_return;  // the player has left it, and may be in another one, or at the log-in
class ThisBattle {
public:
    bool IsOn() const { return m_battle == s_now; }

private:
    static inline std::shared_ptr<int>& s_now = PerBattle([] { return std::make_shared<int>(); });
    const std::shared_ptr<int> m_battle = s_now;
};

}  // namespace VK_Base

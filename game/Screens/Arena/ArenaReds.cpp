#include "game/Screens/Arena/ArenaReds.h"

#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Ids.h"

namespace VK_UI::RedDots {

bool IsArenaClosed() {
    return !VKTools::IsLockPanel(FunctionId::Arena);
}

// The hub asks each second, the server is asked once a day.
static const HubDot s_arena("m_ArenaGame", [] {
    static int64_t& asked = PerSession(-1);
    if (!IsArenaClosed() && std::exchange(asked, ServerTime::Today()) != ServerTime::Today())
        ArenaMainUIFormState::GetData();
    return RedTree(ArenaRed).NeedRed();
});

}  // namespace VK_UI::RedDots

#include "game/Screens/Arena/ArenaReds.h"

#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Ids.h"

namespace VK_UI::RedDots {

bool IsArenaClosed() {
    return !VKTools::IsLockPanel(FunctionId::Arena);
}

// The hub asks each second, the server is asked once.
static const HubDot s_arena("m_ArenaGame", [] {
    static bool& asked = PerSession();
    if (!IsArenaClosed() && !std::exchange(asked, true)) ArenaMainUIFormState::GetData();
    return RedTree(ArenaRed).NeedRed();
});

}  // namespace VK_UI::RedDots

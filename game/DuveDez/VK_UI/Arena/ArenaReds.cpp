#include "game/DuveDez/VK_UI/Arena/ArenaReds.h"

#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/VK_UI/RedDots/HubDot.h"
#include "game/DuveDez/VK_UI/Tools/AccountTools.h"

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

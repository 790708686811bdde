#include "game/Screens/Arena/ArenaReds.h"

#include "engine/Core/Time.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Ids.h"

namespace VK_UI::RedDots {

bool IsArenaClosed() {
    return !VKTools::IsLockPanel(FunctionId::Arena);
}

// The hub asks each second, the server is asked once a day, and again when its answer got lost.
static Engine::FreeTask<> AskForToday() {
    constexpr double pause = 60;  // seconds
    static int64_t& known = PerSession(-1);
    static double& nextTry = PerSession();
    const int64_t today = ServerTime::Today();
    if (known == today || Engine::Time::Real() < nextTry) co_return;
    nextTry = std::numeric_limits<double>::infinity();  // one at a time
    const auto asking = ArenaMainUIFormState::GetData();
    const bool isAnswered = co_await asking;
    if (isAnswered) known = today;
    nextTry = isAnswered ? 0 : Engine::Time::Real() + pause;
}
static const HubDot s_arena("m_ArenaGame", [] {
    if (!IsArenaClosed()) AskForToday();
    return RedTree(ArenaRed).NeedRed();
});

}  // namespace VK_UI::RedDots

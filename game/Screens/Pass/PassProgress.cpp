/*
 * Derives the state of the pass from the server's last answer and the number of experience items
 * the player owns. Nothing is cached here, so callers ask again after each change. Without an
 * answer Info() is null, which gives no levels, a zero progress and no rewards. The dot on the hub
 * is built from the same two reward questions that the screen asks.
 */
#include "game/Screens/Pass/PassProgress.h"

#include "engine/Core/Weeks.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/PassInfo.h"
#include "game/Tables/Messages/S2CGetPassInfo.h"

namespace VK_UI::Pass {
namespace {

const HubDot s_pass("m_Pass", [] { return HasRewards() || HasWeekReward(); });

}  // namespace

const std::shared_ptr<Msg::PassInfo>& Info() {
    static const std::shared_ptr<Msg::PassInfo> none;
    return PassUIFormState::mPassData ? PassUIFormState::mPassData->Info() : none;
}

Levels AllLevels() {
    return Info() ? PassConfig::GetSeason(static_cast<int32_t>(Info()->SeasonId())) : Levels();
}

bool HasCard() {
    return Info() && !Info()->BuyCarId().empty();
}

Progress Now() {
    const Levels levels = AllLevels();
    if (levels.empty()) return {};
    Progress now{.Top = levels.back()->level, .PerLevel = PassConfig::FirstValue(levels.front()->levelExp)};
    // Divides by the first row's experience for all levels: 250 with 100 per level gives level 2
    // and 50 of 100. At the top the remainder gives way to a full level, so the bar reads 100/100.
    const int32_t experience = VKTools::GetItemNum(PassConfig::FirstKey(levels.front()->levelExp));
    now.Level = now.PerLevel < 1 ? 0 : std::min(experience / now.PerLevel, now.Top);
    now.Experience = now.Level == now.Top ? now.PerLevel : now.PerLevel < 1 ? experience : experience % now.PerLevel;
    return now;
}

bool HasRewards() {
    if (!Info()) return false;
    const auto level = static_cast<uint32_t>(Now().Level);
    return Info()->TakeLowMaxLv() < level || (HasCard() && Info()->TakeTallMaxLv() < level);
}

bool HasWeekReward() {
    const auto endOfWeek = [](int64_t time) { return Engine::NextMonday(time / ServerTime::Day); };
    return Info()
           && endOfWeek(ServerTime::Add8HourServerTime(Info()->TakeWeekRewardTime()))
                  != endOfWeek(ServerTime::GetNowServerSecondTime(true));
}

}  // namespace VK_UI::Pass

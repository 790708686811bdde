/*
 * Turns the arena's last server messages and the configuration tables into what screens show: idle
 * income, reward steps and the marks for things that wait. GetData fills the overview and the
 * tickets that the other methods read, so before the first visit these methods give empty or
 * unreached results rather than failing. Nothing derived is stored; each call computes it afresh
 * from the session's messages. Fights arrive on their own, and those against the player set the
 * mark that HasNewBattle reads.
 */
#include "game/Account/State/ArenaState.h"

#include "game/Account/State/LoginState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/OwnReply.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/ArenaIds.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/ArenaLoginInfo.h"
#include "game/Tables/Messages/C2SApplyAreaInfo.h"
#include "game/Tables/Messages/C2SApplyCouponInfo.h"
#include "game/Tables/Messages/S2CAreaBattleEnd.h"

namespace VK_UI {
namespace {

// It answers whoever has fought, and tells whom he has attacked.
const Varnok::OwnReply s_ownFight([](const Msg::S2CAreaBattleEnd& end) { return end.TRoleId() != OwnRole(); });
const Varnok::Push s_attacked([](const Msg::S2CAreaBattleEnd& end) {
    const auto& login = ArenaMainUIFormState::mArenaLoginInfo;
    // Without a log-in record there is nothing to hold the mark, so the message is dropped.
    if (login && end.TRoleId() == OwnRole()) login->SetIsNewBattle(true);
});

// "3:28:60,8:28:120": what is needed, an item and how many. Some have a number before that.
std::vector<ArenaMainUIFormState::Step> StepsOf(int32_t parameter, size_t first) {
    // With first = 0, "3:28:60" gives Needs 3, Item 28, Count 60; with first = 1 the leading
    // number is skipped and four are needed. Shorter entries are left out.
    std::vector<ArenaMainUIFormState::Step> steps;
    for (const std::string& text : ParamConfig::NewGetList(parameter).value_or(std::vector<std::string>())) {
        const std::vector<int32_t> entry = DataConfig::ParseIntList(text, ':');
        if (entry.size() >= first + 3) steps.push_back({entry[first], entry[first + 1], entry[first + 2]});
    }
    return steps;
}
bool CanTakeAny(const std::vector<ArenaMainUIFormState::Step>& steps) {
    return std::ranges::any_of(steps, &ArenaMainUIFormState::Step::CanTake);
}

}  // namespace

// The tickets are asked for even when the overview fails, and a failed part leaves its older copy
// in place.
Engine::FreeTask<bool> ArenaMainUIFormState::GetData() {
    const auto overview = co_await Msg::Ask<Msg::C2SApplyAreaInfo>();
    if (overview) mS2CApplyAreaInfo = overview;
    const auto tickets = co_await Msg::Ask<Msg::C2SApplyCouponInfo>();
    if (tickets) mS2CApplyCouponInfo = tickets;
    co_return (overview && tickets);
}

ArenaMainUIFormState::Idle ArenaMainUIFormState::GuaJi() {
    Idle idle;
    if (!mS2CApplyAreaInfo) return idle;
    idle.Award = AwardArenaConfig::GetConfigByRank(static_cast<int32_t>(mS2CApplyAreaInfo->Rank()));
    if (!idle.Award) return idle;
    constexpr int64_t Hour = 3600;
    // A row with time 8 gives Most = 28800 seconds; after ten hours Seconds stays at 28800 and
    // IsFull turns true.
    idle.Most = idle.Award->time * Hour;
    // The server's clock may be a little ahead.
    idle.Seconds = std::clamp<int64_t>(-ServerTime::SecondsUntil(mS2CApplyAreaInfo->OnHookStartTime()), 0, idle.Most);
    return idle;
}

std::vector<ArenaMainUIFormState::Step> ArenaMainUIFormState::WeekWins() {
    auto steps = StepsOf(ParamId::ArenaWins, 0);
    if (!mS2CApplyAreaInfo) return steps;
    for (Step& step : steps) {
        // TakeId is one mark for the whole row: with TakeId 3 and 8 wins, step 3 is taken and step
        // 8 can be taken.
        step.IsTaken = static_cast<int32_t>(mS2CApplyAreaInfo->TakeId()) >= step.Needs;
        step.CanTake = !step.IsTaken && static_cast<int32_t>(mS2CApplyAreaInfo->VictoryNum()) >= step.Needs;
    }
    return steps;
}
std::vector<ArenaMainUIFormState::Step> ArenaMainUIFormState::SpentTickets() {
    auto steps = StepsOf(ParamId::SpentTickets, 1);
    if (!mS2CApplyCouponInfo) return steps;
    for (Step& step : steps) {
        // Here each step is taken by itself, and the server lists the Needs of those already
        // taken.
        step.IsTaken = std::ranges::count(mS2CApplyCouponInfo->TakeCostNumId(), static_cast<uint32_t>(step.Needs)) > 0;
        step.CanTake = !step.IsTaken && static_cast<int32_t>(mS2CApplyCouponInfo->CostNum()) >= step.Needs;
    }
    return steps;
}

bool ArenaMainUIFormState::GetWeekWinRed() {
    return CanTakeAny(WeekWins());
}
bool ArenaMainUIFormState::GetJingJiRed() {
    // The daily reward alone is enough for the mark; the steps are computed only once it has been
    // taken.
    return mS2CApplyCouponInfo && (!mS2CApplyCouponInfo->IsTakeEveryday() || CanTakeAny(SpentTickets()));
}
bool ArenaMainUIFormState::GetQYRankRed() {
    if (!mS2CApplyAreaInfo || !mArenaLoginInfo) return false;
    const uint32_t tier = mS2CApplyAreaInfo->Dan();
    // A tier without a row in the table has no reward, so it never shows the mark.
    return DataConfig::Get<RankArenaDataConfig>().Find(static_cast<int32_t>(tier), false)
           && !std::ranges::count(mArenaLoginInfo->TakeDanConfigIds(), tier);
}
bool ArenaMainUIFormState::HasNewBattle() {
    return mArenaLoginInfo && mArenaLoginInfo->IsNewBattle();
}

}  // namespace VK_UI

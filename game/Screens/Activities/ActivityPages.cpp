/*
 * Fills the pages of the activities screen: ways to other screens, signing in, presents of the day
 * and the tasks of the wind. Each ShowPage draws from answers of the server that are kept in
 * shared state and may still be absent. A Take sends its request, writes the result into that
 * state when a reply comes, and calls ShowAgain, which draws the page and tells the rest of the
 * game. The static Waits functions read the same state, so they work without an open page.
 */
#include "game/Screens/Activities/ActivityPages.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/TaskState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Activities/SignDayUIItem.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Screens/Tasks/TaskUIItem.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/C2SEightSignTake.h"
#include "game/Tables/Messages/C2STakeActivityWindReward.h"
#include "game/Tables/Messages/C2STakeEverydayCoupons.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CDrawCards.h"
#include "game/Tables/Messages/S2CEightSignTake.h"
#include "game/Tables/Messages/S2CGetActivityWind.h"
#include "game/Tables/Messages/S2CGetEightSignInfo.h"
#include "game/Tables/Messages/S2CGetEverydayCouponsInfo.h"
#include "game/Tables/Messages/S2CTakeActivityWindReward.h"
#include "game/Tables/Messages/S2CTakeEverydayCoupons.h"

namespace VK_UI {

ENGINE_REGISTER(OverviewPage, UIFormBase);
ENGINE_REGISTER(SignPage, UIFormBase);
ENGINE_REGISTER(CouponBlock, UIFormBase);
ENGINE_REGISTER(CouponPage, UIFormBase);
ENGINE_REGISTER(WindPage, UIFormBase);

void ActivityPage::ShowAgain() {
    // The page may have been closed while the reply was on its way. The news goes out all the
    // same, since the state has changed.
    if (IsAlive()) ShowPage();
    AI::TriggerBus::PostTrigger(ActivitiesChanged);
}

// --- What there is

void OverviewPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const Way& way : m_ways)
        AddClick(way.Node, [this, to = way.To] {
            if (to == Daily) SetShow(m_ckDes, false);  // it leads to another page of this screen
            FollowTask(to);
        });
    AddClick(m_gotoCz, [] { VKUIManager::Open("ShopUIForm", UIScene::OutSide, std::string("Recharge")); });
    AddClick(m_sdCkGoto, [] { VKUIManager::Open("TempleUIForm", UIScene::OutSide, std::string("OpenAll")); });
    AddClick(m_gotoCk, [this] { SetShow(m_ckDes, true); });
    AddClick(m_closeCkDes, [this] { SetShow(m_ckDes, false); });
}

void OverviewPage::ShowPage() {
    // A way without a function is open from the start. For the others a true from IsLockPanel
    // counts as open, whatever its name suggests.
    const auto isOpen = [](int32_t function) { return !function || VKTools::IsLockPanel(function); };
    // The way to signing in also goes once all days are signed.
    for (const Way& way : m_ways)
        SetShow(way.Shown, isOpen(way.Function) && (way.To != SignIn || !SignPage::IsSignFinish()));
    SetShow(m_cz, isOpen(FunctionId::Shop));
    SetShow(m_sdCkGoto, isOpen(FunctionId::Temple));
}

// --- Signing in

bool SignPage::IsSignFinish() {
    // Days are counted against the rows of the table, so a longer table opens the page again.
    return mEightSignData && mEightSignData->SignMaxDay() >= EightSignConfig::GetAll().size();
}
bool SignPage::Waits() {
    return mEightSignData && !mEightSignData->IsSign() && !IsSignFinish();
}

void SignPage::ShowPage() {
    if (!mEightSignData) return;
    const auto signedDays = static_cast<int32_t>(mEightSignData->SignMaxDay());
    const int32_t next = signedDays + 1;
    // With 3 days signed and today still open, day 4 is Open and day 5 is Tomorrow. Once today is
    // signed as well, the next day is itself Tomorrow and none is Open.
    const int32_t tomorrow = mEightSignData->IsSign() ? next : next + 1;
    std::vector<ShownDay> days;
    for (const auto& day : EightSignConfig::GetAll())
        days.push_back({.Day = day->id,
                        .Is = day->id <= signedDays ? ShownDay::Taken
                              : day->id == tomorrow ? ShownDay::Tomorrow
                              : day->id < tomorrow  ? ShownDay::Open
                                                    : ShownDay::Later,
                        .Reward = day->item});
    // The request names no day, so each button does the same; the server decides which day it is.
    FillItems<SignDayUIItem>(m_sign, std::move(days), [this](SignDayUIItem& item, const ShownDay&) {
        AddClick(item.m_Get, [this] { return Take(); });
    });
}

Engine::Task<> SignPage::Take() {
    const Msg::C2SEightSignTake request;
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    // The count is taken from the reply and not added up here.
    mEightSignData->SetSignMaxDay(reply->SignMaxDay());
    mEightSignData->SetIsSign(true);
    ShowAgain();
    ShowWhatCame(reply->Items());
}

// Whoever joins the player enters as after a summoning. When that is over, the goods show, as always.
Engine::FreeTask<> SignPage::ShowWhatCame(std::vector<std::shared_ptr<Msg::Item>> items) {
    // Heroes and soldiers are told from goods by the range of their id.
    const bool hasUnit = std::ranges::any_of(items, [](const auto& item) {
        const auto id = static_cast<int32_t>(item->Id());
        return IdRanges::Heroes.Has(id) || IdRanges::Soldiers.Has(id);
    });
    if (hasUnit) {
        // The result screen expects the message of a summoning, so the items are put into one.
        const auto shown = std::make_shared<Msg::S2CDrawCards>();
        shown->DrawItems() = items;
        const auto opening = VKUIManager::Open("PoolResultUIForm", UIScene::OutSide, shown);
        // The screen must be there before its closing is awaited. Otherwise the check below would
        // find none and end at once.
        co_await opening;
        const auto closed = Engine::Tasks::Until([] { return !VKUIManager::GetByName("PoolResultUIForm"); });
        co_await closed;
    }
    VKTools::ShowRewardItems(items);
}

// --- Presents of the day. Two of them belong together at noon, and two in the evening.

namespace {

// False as long as the server has not answered.
bool IsTaken(const EveryDayCouponsConfig& coupon) {
    const auto& data = ActivityUIFormState::mEverydayCouponsResultData;
    return data && std::ranges::count(data->TakeIds(), coupon.mId) > 0;
}
int32_t Hour() {
    // The seconds of the day, cut to full hours: with 86400 seconds a day, 131400 leaves 45000,
    // which is hour 12.
    return static_cast<int32_t>(ServerTime::GetNowServerSecondTime(true) % ServerTime::Day / 3600);
}
bool IsNow(const EveryDayCouponsConfig& coupon) {
    return coupon.IsTime(Hour());
}
// All must be in their hours, but one that is not yet taken is enough: a pair with one half taken
// can still be claimed.
bool CanTake(std::span<const EveryDayCouponsConfig> coupons) {
    return ActivityUIFormState::mEverydayCouponsResultData && std::ranges::all_of(coupons, IsNow)
           && !std::ranges::all_of(coupons, IsTaken);
}

}  // namespace

bool CouponPage::Waits() {
    const auto coupons = EveryDayCouponsConfig::All();
    // Each present is asked for by itself, as a span of one.
    return std::ranges::any_of(coupons, [](const auto& one) { return CanTake({&one, 1}); });
}

void CouponPage::ShowPage() {
    const auto coupons = EveryDayCouponsConfig::All();
    if (coupons.empty()) return;
    const std::span all(coupons);
    // The blocks go by the order of the rows: the first is the daily one, the next two are noon,
    // the two after them evening. The table needs at least these five.
    ShowBlock(*m_Daily.Get(), all.first(1));
    ShowBlock(*m_Noon.Get(), all.subspan(1, 2));
    ShowBlock(*m_Night.Get(), all.subspan(3, 2));
    // Some come and go while the player looks.
    if (!m_clock)
        m_clock = Every(1, Clock::Real, [this, shown = Hour()]() mutable {
            // Looks each second, but draws only when the hour has changed.
            if (std::exchange(shown, Hour()) != Hour()) ShowAgain();
        });
}

void CouponPage::ShowBlock(CouponBlock& block, std::span<const EveryDayCouponsConfig> coupons) {
    const auto& talents = VK_Base::Data::AccountInfo::GetInstance().mTalentArcanaData;
    const auto bonus = [&] {  // for the last one of the block
        if (!talents) return 0;
        return &block == m_Daily.Get().Get()  ? talents->mFreeChallenge
               : &block == m_Noon.Get().Get() ? talents->mMiddayChallenge
                                              : talents->mEveningChallenge;
    }();
    Goods goods;
    std::vector<uint32_t> ids;
    for (const EveryDayCouponsConfig& coupon : coupons) {
        // Presents of the same item add up, and the bonus counts once: two of 30 with a bonus of
        // 10 show as 70.
        goods[coupon.mItemId] += coupon.mItemCount + (&coupon == &coupons.back() ? bonus : 0);
        ids.push_back(coupon.mId);
    }
    // A pair shares its hours, so those of the first one stand for the block.
    SetText(block.m_Time, Engine::Format(Language("Server_Hours"), coupons[0].mStartTime, coupons[0].mEndTime));
    block.ShowGoods(block.m_Content, goods);
    // The two never show together, as CanTake is false once all are taken. Out of hours, with
    // something left, neither shows.
    SetShow(block.m_Get, CanTake(coupons));
    SetShow(block.m_Grey, std::ranges::all_of(coupons, IsTaken));
    AddClick(block.m_Get, [this, ids] { return Take(ids); });
}

Engine::Task<> CouponPage::Take(std::vector<uint32_t> coupons) {
    Msg::C2STakeEverydayCoupons request;
    request.TakeIds() = coupons;
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // The state exists here, because the button shows only after CanTake has found it.
    auto& taken = mEverydayCouponsResultData->TakeIds();
    taken.insert(taken.end(), coupons.begin(), coupons.end());
    ShowAgain();
}

// --- The pact of the wind

namespace {

std::vector<ShownTask> WindTasks() {
    const auto& data = ActivityUIFormState::mGetActivityWind;
    return data ? ShowTasks(DataConfig::Get<ActivityWindDataConfig>().values, data->TaskInfos())
                : std::vector<ShownTask>();
}
bool IsWindDone() {
    const auto tasks = WindTasks();
    // Without data the list is empty, and none_of alone would call that done.
    return !tasks.empty() && std::ranges::none_of(tasks, [](const auto& task) { return task.Is == ShownTask::Runs; });
}

}  // namespace

bool WindPage::IsTakeAll() {
    // Without an answer there is nothing left to take.
    if (!mGetActivityWind) return true;
    const bool isOver = ServerTime::SecondsUntil(mGetActivityWind->EndTime()) < 1;
    // Once the time is over, the reward for the whole no longer holds this back, but tasks that
    // are not taken still do.
    return std::ranges::all_of(WindTasks(), [](const auto& task) { return task.Is == ShownTask::Taken; })
           && (isOver || mGetActivityWind->IsTakeOtherReward());
}
bool WindPage::Waits() {
    // IsWindDone is true only when there is data, so the right side may read it.
    return !ReadyTasks(WindTasks()).empty() || (IsWindDone() && !mGetActivityWind->IsTakeOtherReward());
}

void WindPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_HeroDetail, [] {
        VKUIManager::Open("HeroDesUIForm", UIScene::OutSide, Boxed(DataConfig::GetConfig<HeroConfig>(HeroId::Dunstan)));
    });
    // Task 0 stands for the reward for the whole.
    AddClick(m_get, [this] { return Take(0); });
}

void WindPage::ShowPage() {
    if (!mGetActivityWind) return;
    if (!m_clock) m_clock = ShowEnd(*this, m_haveTime, [] { return mGetActivityWind->EndTime(); });
    FillTasks(*this, m_datapanel, WindTasks(), [this](int32_t task) { return Take(static_cast<uint32_t>(task)); });
    // Once the reward is taken, or when there is no text about a replacement for the hero, the
    // usual words show.
    const std::string instead = mGetActivityWind->IsTakeOtherReward() ? "" : VKTools::InsteadOf(HeroId::Dunstan);
    SetText(m_Words, instead.empty() ? Language("Wind_Words") : instead);
    SetShow(m_get, IsWindDone() && !mGetActivityWind->IsTakeOtherReward());
    SetShow(m_geted, mGetActivityWind->IsTakeOtherReward());
}

Engine::Task<> WindPage::Take(uint32_t task) {
    Msg::C2STakeActivityWindReward request;
    request.ConfigIds() = {task};
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // The reply is not read for this: what was asked for is marked as taken in the shared state,
    // the whole by its own flag and a task by its id.
    if (!task) mGetActivityWind->SetIsTakeOtherReward(true);
    for (const auto& one : mGetActivityWind->TaskInfos())
        if (one->Id() == task) one->SetIsTake(true);
    ShowAgain();
}

}  // namespace VK_UI

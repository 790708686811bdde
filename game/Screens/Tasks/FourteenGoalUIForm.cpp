/*
 * Shows the goals and the shop of a player's first days, one day at a time, with a common bar of
 * rewards above them. Begin fetches msFourteenTaskData, and nothing is drawn before it is there,
 * because the helpers for goals and steps dereference it. After that, ShowAll redraws everything
 * from this data whenever a task, a purchase, an advert or a claimed reward changes it. The hub's
 * dot uses the same helpers without the form.
 */
#include "game/Screens/Tasks/FourteenGoalUIForm.h"

#include <numeric>

#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Recharge/Example.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Screens/Tasks/SpecialShop.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Messages/C2SGetFourteenInfo.h"
#include "game/Tables/Messages/C2STakeFourteenBarReward.h"
#include "game/Tables/Messages/C2STakeFourteenTask.h"
#include "game/Tables/Messages/S2CGetFourteenInfo.h"
#include "game/Tables/Messages/S2CTakeFourteenBarReward.h"
#include "game/Tables/Messages/S2CTakeFourteenTask.h"

namespace VK_UI {
namespace {

constexpr int32_t Days = Limits::FirstDays, FirstWeek = 7;

// Counts from 1, also while there is no data. It can go past Days once the event is over, so
// callers limit it or close.
int32_t Today() {
    const auto& data = FourteenGoalUIFormState::msFourteenTaskData;
    return data ? std::max(static_cast<int32_t>(data->Day()), 1) : 1;
}

std::vector<ShownTask> GoalsOf(int32_t day) {
    const auto rows = DataConfig::Get<FourteenTaskDataConfig>().All([day](const auto& row) { return row.day == day; });
    std::vector<ShownTask> goals = ShowTasks(rows, FourteenGoalUIFormState::msFourteenTaskData->TaskTakeInfos());
    // The goals of a day still to come are marked as Later, whatever progress they have.
    if (day > Today())
        for (ShownTask& goal : goals) goal.Is = ShownTask::Later;
    return goals;
}

bool IsStepTaken(const TaskAwardConfig& step) {
    return std::ranges::count(FourteenGoalUIFormState::msFourteenTaskData->BarRewardIds(),
                              static_cast<uint32_t>(step.id))
           > 0;
}
std::vector<const TaskAwardConfig*> Steps() {
    return TaskAwardConfig::Find(ETaskType::eFourteenDay);
}

bool GoalsWait(int32_t day) {
    return !ReadyTasks(GoalsOf(day)).empty();
}
bool ShopWaits(int32_t day) {
    // The wares carry no such mark as the goals do, so days to come are ruled out here.
    return day <= Today() && std::ranges::any_of(WaresOf(day), [](const auto* ware) { return IsWorthALook(*ware); });
}

const HubDot s_days("m_Qrmb", [] {
    // The hub may ask before the data has come, and the helpers below need it.
    if (!FourteenGoalUIFormState::msFourteenTaskData) return false;
    for (int32_t day = 1; day <= std::min(Today(), Days); ++day)
        if (GoalsWait(day) || ShopWaits(day)) return true;
    return PointsBar::Waits(Steps(), IsStepTaken);
});

}  // namespace

ENGINE_REGISTER(GoalDayUIItem, UIFormBase);
ENGINE_REGISTER(FourteenGoalUIForm, UIFormBase);

void GoalDayUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto day = userdata.AsOr<int32_t>(0);
    SetText(m_DayText, Engine::Replace(Language("Fourteen_Day"), "0", std::to_string(day)));
    // On day 3, day 4 is still clear and the shadow starts with day 5.
    SetShow(m_shadow, day > Today() + 1);  // tomorrow invites
}

void FourteenGoalUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    m_Coins->Show(ItemId::Copper);
    m_Diamonds->Show(ItemId::Diamonds);
    m_ADCard->Show(ItemId::AdvertCard);
    Begin();
}

Engine::FreeTask<> FourteenGoalUIForm::Begin() {
    const auto reply = co_await Msg::Ask<Msg::C2SGetFourteenInfo>();
    // Without an answer no listeners are set and no day is drawn; the form stays open with its
    // purses and can be closed.
    if (!IsAlive() || !reply) co_return;
    msFourteenTaskData = reply;
    // Needs the new data, since Today reads it.
    m_chosenDay = std::min(Today(), Days);
    Hear(FourteenTasksChanged, [this] { ShowAll(); });
    Hear(VKTools::AdvertSeen, [this] { AskAgain(); });
    Hear(SpecialWareBought, [this] { AskAgain(); });
    const auto show = [this](Page page) {
        s_page = page;
        ShowDay(m_chosenDay);
    };
    m_Pages.Begin(show, s_page);
    ShowAll();
}

Engine::FreeTask<> FourteenGoalUIForm::AskAgain() {
    const auto reply = co_await Msg::Ask<Msg::C2SGetFourteenInfo>();
    // Kept even if the form has closed meanwhile, as the hub's dot reads it too. A failed request
    // leaves the old data in place.
    if (reply) msFourteenTaskData = reply;
    if (reply && IsAlive()) ShowAll();
}

void FourteenGoalUIForm::OnClose(const Value& userdata) {
    AI::TriggerBus::PostTrigger(FourteenTasksChanged);
    UIFormBase::OnClose(userdata);
}

// In the first week, the second one doesn't show yet.
void FourteenGoalUIForm::ShowAll() {
    if (Today() > Days) return Close();  // what was left has come by letter
    // The end of today plus the whole days after it: on day 5 of 14 that adds 9 days, on the last
    // day none. The check above keeps the difference from going below zero before the cast.
    const uint64_t end = ServerTime::EndOfDay() + static_cast<uint64_t>((Days - Today()) * ServerTime::Day);
    // Each redraw starts a new clock, and without this the old one would go on writing to the same
    // text.
    if (m_clock) m_clock->Stop();
    m_clock = ShowEnd(
        *this, m_LastDay, [end] { return end; }, "Time_Left");
    ShowDay(m_chosenDay);
    ShowBar();
}

void FourteenGoalUIForm::ShowDay(int32_t day) {
    m_chosenDay = day;
    // Up to day 7 the list has seven entries, from day 8 on it has all of them.
    std::vector<int32_t> days(Today() > FirstWeek ? Days : FirstWeek);
    std::iota(days.begin(), days.end(), 1);
    FillItems<GoalDayUIItem>(m_days_list, days, [this](GoalDayUIItem& item, int32_t one) {
        SetShow(item.m_DayChoose, one == m_chosenDay);
        SetShow(item.m_DayRed, GoalsWait(one) || ShopWaits(one));
        AddClick(item.m_Day, [this, one] { ShowDay(one); });
    });
    const bool isShop = m_Pages.Chosen() == Page::Shop;
    // The dots on the tabs speak of the chosen day, those in the list above of each day for
    // itself.
    m_Pages.ShowDots([day](Page page) { return page == Page::Shop ? ShopWaits(day) : GoalsWait(day); });
    if (isShop)
        ShowShop();
    else
        FillTasks(*this, m_Content, GoalsOf(day), [this](int32_t goal) { return Take(goal); });
}

// What has been bought comes last.
void FourteenGoalUIForm::ShowShop() {
    auto wares = WaresOf(m_chosenDay);
    // Stable, so that both the unsold and the bought wares keep their order among themselves.
    std::ranges::stable_partition(wares, [](const auto* ware) { return !IsBought(*ware); });
    FillItems<SpecialShopItemUIItem>(m_ShopContent, std::move(wares));
}

// The first seven steps, and once those are taken, the others.
void FourteenGoalUIForm::ShowBar() {
    constexpr ptrdiff_t AtATime = 7;
    auto steps = Steps();
    // Counts the taken steps up to the first gap, not all of them: with 1, 2 and 4 taken, this is
    // 2. Of ten steps, seven taken in a row leave 8 to 10 to show; with fewer, 1 to 7 show.
    const ptrdiff_t taken =
        std::ranges::find_if_not(steps, [](const auto* step) { return IsStepTaken(*step); }) - steps.begin();
    if (taken >= AtATime)
        steps.erase(steps.begin(), steps.begin() + AtATime);
    else if (steps.size() > AtATime)
        steps.resize(AtATime);
    m_Bar->Show(steps, IsStepTaken, [this](int32_t step) { return TakeStep(step); });
}

Engine::Task<> FourteenGoalUIForm::Take(int32_t goal) {
    Msg::C2STakeFourteenTask request;
    request.SetConfigId(static_cast<uint32_t>(goal));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (reply && IsAlive()) ShowAll();
}

Engine::Task<> FourteenGoalUIForm::TakeStep(int32_t step) {
    Msg::C2STakeFourteenBarReward request;
    request.SetConfigId(static_cast<uint32_t>(step));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // The bar reads what is taken from this list, so the step is added here, and before IsAlive is
    // asked, since the hub's dot needs it as well.
    msFourteenTaskData->BarRewardIds().push_back(request.ConfigId());
    if (IsAlive()) ShowAll();
}

}  // namespace VK_UI

/*
 * Holds the screens of the new soldier's event: the announcement, the main screen, and those for
 * sign-in, tasks and packs. They share the event's last reply, msS2CApplyRoleActInfo, from which
 * SoldierEvent derives the soldier, the day and what waits. The main screen asks for that reply;
 * claims on the others write their progress into it and post EventsChanged, so that dots and lists
 * follow. While it is null or names no soldier, there is no event.
 */
#include "game/Screens/Activities/NewSoldierForms.h"

#include "engine/Files/Preferences.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/State/SocialState.h"
#include "game/Account/State/TaskState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Activities/SignDayUIItem.h"
#include "game/Screens/Common/Greeting.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SApplyRoleActInfo.h"
#include "game/Tables/Messages/C2STakeRoleActPointAward.h"
#include "game/Tables/Messages/C2STakeRoleActSignAward.h"
#include "game/Tables/Messages/S2CApplyRoleActInfo.h"
#include "game/Tables/Messages/S2CTakeRoleActPointAward.h"
#include "game/Tables/Messages/S2CTakeRoleActSignAward.h"

namespace VK_UI {
namespace {

// The last day with a present; SignWaits caps the event's day with it.
constexpr int32_t SignDays = 7;
using Page = ActivityLimitTimeConfig::ESoldierRank;

EventTasks::Rows TasksOf(Page page) {
    using Type = ActivityLimitTimeConfig::EActivityType;
    // A row has to match the event type, the current soldier and the page, so tasks of earlier
    // soldiers in the table don't show up.
    return DataConfig::Get<ActivityLimitTimeDataConfig>().All([page](const auto& row) {
        return row.activitytype == Type::eNewSoldier && row.soldier == SoldierEvent::Soldier()
               && row.tasknewsoldier == page;
    });
}
std::vector<const TaskAwardConfig*> Steps() {
    return TaskAwardConfig::FindMonth(ETaskType::eNewSoldier, SoldierEvent::Soldier());
}
bool IsStepTaken(const TaskAwardConfig& step) {
    const auto& event = SoldierEvent::msS2CApplyRoleActInfo;
    // The server keeps only the highest step taken, so this relies on ids that rise along the bar.
    // If 12 is the highest, 11 and 12 are taken and 13 is not. Without an event nothing counts as
    // taken.
    return event && step.id <= static_cast<int32_t>(event->TakeMaxTaskAwardConfigId());
}
Packs PacksOfSoldier() {
    return PacksOf(PackageConfig::PackType::ENewSoldier, SoldierEvent::Soldier());
}

const HubDot s_soldier("m_NewSoldier", [] {
    // The soldier is checked first, so without an event no table is searched.
    return SoldierEvent::Soldier()
           && (SoldierEvent::SignWaits() || SoldierEvent::TasksWait() || SoldierEvent::PacksWait());
});

const Greeting s_newcomer([] {
    // The setting keeps the id of the soldier last announced. The same soldier is therefore not
    // announced twice from these settings, while the next one, with another id, is.
    constexpr const char* Announced = "_NEW_SOLDIER_ACT_";
    Engine::Preferences& settings = Engine::Preferences::Current();
    const int32_t soldier = SoldierEvent::Soldier();
    if (!soldier || !VKTools::IsLockPanel(FunctionId::NewSoldier) || settings.GetInt(Announced) == soldier)
        return false;
    settings.SetInt(Announced, soldier);
    VKUIManager::Open<NewSoldierEnterUIForm>(UIScene::OutSide);
    return true;
});

}  // namespace

int32_t SoldierEvent::Soldier() {
    // 0 stands for no event, whether no reply has come yet or the server names no soldier.
    return msS2CApplyRoleActInfo ? static_cast<int32_t>(msS2CApplyRoleActInfo->CurSoldierActId()) : 0;
}
int32_t SoldierEvent::Day() {
    if (!msS2CApplyRoleActInfo) return 0;
    const int64_t passed = -ServerTime::SecondsUntil(msS2CApplyRoleActInfo->StartTime());
    // Rounds up, so the event's first second already belongs to day 1. With a Day of 86400
    // seconds, 1 and 86400 seconds passed both give day 1, and 86401 gives day 2. Before the
    // start, or exactly at it, the day is 0.
    return passed > 0 ? static_cast<int32_t>((passed + ServerTime::Day - 1) / ServerTime::Day) : 0;
}
bool SoldierEvent::SignWaits() {
    return msS2CApplyRoleActInfo
           && std::min(Day(), SignDays) > static_cast<int32_t>(msS2CApplyRoleActInfo->TakeMaxSignDay());
}
bool SoldierEvent::TasksWait() {
    constexpr Page pages[] = {Page::eNewSoldier, Page::eSR, Page::eSSR};
    // Either a finished task on one of the three pages or a step reached on the points bar is
    // enough.
    return std::ranges::any_of(pages, [](Page page) { return EventTasks::Waits(TasksOf(page)); })
           || PointsBar::Waits(Steps(), IsStepTaken);
}
bool SoldierEvent::PacksWait() {
    return PackList::Waits(PacksOfSoldier());
}

// --- The soldier

ENGINE_REGISTER(SoldierPoster, UIFormBase);

void SoldierPoster::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    Show();
}

// Runs when the poster opens, with whatever is stored by then, and again from
// NewSoldierUIForm::Begin once the reply is here. Without a known soldier or an event, it leaves
// the poster as it is.
void SoldierPoster::Show() {
    const auto* soldier = DataConfig::GetConfig<SoldierConfig>(SoldierEvent::Soldier(), false);
    const auto& event = SoldierEvent::msS2CApplyRoleActInfo;
    if (!soldier || !event) return;
    SetSprite(m_Portrait, "CharacterPic/Soldier_" + std::to_string(soldier->id));
    m_Rankimg->SetSprite(VKTools::GetRankBySoldierRank(soldier->rank));
    SetText(m_Name, soldier->Names());
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(soldier->profession));
    SetText(m_Ocptext, VKTools::GetJobName(soldier->profession));
    SetText(m_time, ServerTime::ConvertTimeStampDay(event->StartTime()) + " - "
                        + ServerTime::ConvertTimeStampDay(event->EndTime()));
    CountDown(m_time_rest, event->EndTime());
}

// --- The event

ENGINE_REGISTER(NewSoldierUIForm, UIFormBase);

void NewSoldierUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    AddClick(m_oneSummon, [] { VKUIManager::Open("PoolUIForm", UIScene::OutSide); });
    AddClick(m_ChatOpen, [] { VKUIManager::Open("ChatUIForm", UIScene::OutSide, ChatUIFormState::ChatType::EWorld); });
    AddClick(m_Button_sign, [] { VKUIManager::Open<NewSoldier_qdUIForm>(UIScene::OutSide); });
    AddClick(m_Button_task, [] { VKUIManager::Open<NewSoldierTaskUIForm>(UIScene::OutSide); });
    AddClick(m_Button_gift, [] { VKUIManager::Open<NewSoldierGiftUIForm>(UIScene::OutSide); });
    // Claims and purchases have already changed the stored state, so the dots only need to be
    // worked out again.
    for (const auto& news : {EventsChanged, TasksChanged, Bought}) Hear(news, [this] { ShowDots(); });
    // A new day can bring another soldier or end the event, so the server is asked afresh.
    Hear(NewDayBegins, [this] { Begin(); });
    Begin();
}

Engine::FreeTask<> NewSoldierUIForm::Begin() {
    const auto reply = co_await Msg::Ask<Msg::C2SApplyRoleActInfo>();
    // Stored even if the form has closed meanwhile, since the hub's dot and the other screens read
    // it too.
    if (reply) msS2CApplyRoleActInfo = reply;
    if (!IsAlive()) co_return;
    // Without a reply the form just closes. The log entry is for a server that answered but has no
    // event running.
    if (!reply || !Soldier()) {
        if (reply) LOG::logError("新角色活动未开启");
        Close();
        co_return;
    }
    m_soldier->Show();
    ShowDots();
}

void NewSoldierUIForm::ShowDots() {
    SetShow(m_SignRed, SignWaits());
    SetShow(m_TaskRed, TasksWait());
    SetShow(m_GiftRed, PacksWait());
}

ENGINE_REGISTER(NewSoldierEnterUIForm, UIFormBase);

void NewSoldierEnterUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ClickOnceSeen(*this, {m_return}, [this] { Close(); });
    ClickOnceSeen(*this, {m_go_activity}, [this] {
        // The announcement closes first, so it doesn't stay behind the summoning screen.
        Close();
        VKUIManager::Open("PoolUIForm", UIScene::OutSide);
    });
}

// --- Seven presents. Only the last day that was taken is kept, so each one brings those before it along.

ENGINE_REGISTER(NewSoldier_qdUIForm, UIFormBase);

void NewSoldier_qdUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    Hear(TasksChanged, [this] { Show(); });  // a new day brings it, too
    Show();
}

void NewSoldier_qdUIForm::Show() {
    if (!msS2CApplyRoleActInfo) return;
    const auto taken = static_cast<int32_t>(msS2CApplyRoleActInfo->TakeMaxSignDay());
    std::vector<ShownDay> days;
    for (const auto& row : DataConfig::Get<SignRewardDataConfig>().values) {
        // In these rows the type holds the id of the soldier they belong to.
        if (static_cast<int32_t>(row->type) != Soldier()) continue;
        // The tests run from the earliest days to the latest, and the first match wins. With day 2
        // taken on day 4 of the event, days 1 and 2 are Taken, 3 and 4 Open, 5 Tomorrow and the
        // rest Later.
        days.push_back({.Day = row->days,
                        .Is = row->days <= taken       ? ShownDay::Taken
                              : row->days <= Day()     ? ShownDay::Open
                              : row->days == Day() + 1 ? ShownDay::Tomorrow
                                                       : ShownDay::Later,
                        .Reward = row->reward});
    }
    FillItems<SignDayUIItem>(m_group_item, std::move(days), [this](SignDayUIItem& item, const ShownDay& day) {
        // The click keeps its own copy of the number, so it doesn't depend on the row still being
        // there.
        AddClick(item.m_Get, [this, number = day.Day] { return Take(number); });
    });
}

Engine::Task<> NewSoldier_qdUIForm::Take(int32_t day) {
    Msg::C2STakeRoleActSignAward request;
    request.SetDay(static_cast<uint32_t>(day));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // The day comes from the reply and not from the request, so the stored state follows what the
    // server has booked.
    msS2CApplyRoleActInfo->SetTakeMaxSignDay(reply->Day());
    AI::TriggerBus::PostTrigger(EventsChanged);
    // This form doesn't listen to EventsChanged, which is for the dots of the main screen, so it
    // redraws itself.
    if (IsAlive()) Show();
}

// --- Tasks

ENGINE_REGISTER(NewSoldierTaskUIForm, UIFormBase);

void NewSoldierTaskUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    m_Coins->Show(ItemId::Copper);
    m_Diamonds->Show(ItemId::Diamonds);
    if (msS2CApplyRoleActInfo) CountDown(m_time_rest, msS2CApplyRoleActInfo->EndTime());
    // Claims made by the task list and by TakeStep both end in EventsChanged, and this is what
    // redraws the screen after them.
    for (const auto& news : {TasksChanged, EventsChanged}) Hear(news, [this] { Show(); });
    m_Pages.Begin([this](Page) { Show(); }, Page::eNewSoldier);
}

void NewSoldierTaskUIForm::Show() {
    // The list gets the rows of the chosen page only, while the dots are worked out for each page.
    m_Tasks->Show(TasksOf(m_Pages.Chosen()));
    m_Pages.ShowDots([](Page page) { return EventTasks::Waits(TasksOf(page)); });
    const auto steps = Steps();
    // The tasks are shown before this check, so a soldier without steps in the table loses only
    // the bar.
    if (steps.empty()) return LOG::logError("未配置新英灵积分进度奖励 : " + std::to_string(Soldier()));
    m_Bar->Show(steps, IsStepTaken, [this](int32_t step) { return TakeStep(step); });
}

Engine::Task<> NewSoldierTaskUIForm::TakeStep(int32_t step) {
    Msg::C2STakeRoleActPointAward request;
    request.SetTakeAwardConfigId(static_cast<uint32_t>(step));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // IsStepTaken compares against this id, so it has to be stored before the news goes out, or
    // the bar would be redrawn with the old progress.
    msS2CApplyRoleActInfo->SetTakeMaxTaskAwardConfigId(reply->TakeAwardConfigId());
    AI::TriggerBus::PostTrigger(EventsChanged);
}

// --- Packs

ENGINE_REGISTER(NewSoldierGiftUIForm, UIFormBase);

void NewSoldierGiftUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    m_Diamonds->Show(ItemId::Diamonds);
    // Without the event's data there is no end to count down to, and the text stays as it is.
    if (msS2CApplyRoleActInfo) CountDown(m_restDay, msS2CApplyRoleActInfo->EndTime());
    m_Packs->Show(PacksOfSoldier());
}

}  // namespace VK_UI

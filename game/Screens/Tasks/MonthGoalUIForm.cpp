/*
 * Shows the goals of a month with their bar of rewards, and lets the player turn back to the month
 * before while something is left there. Begin asks the server for mMonthTaskInfo at the opening
 * and on each new day, and ShowMonth draws everything from it for mCurrentMonth and the chosen
 * page. Take and TakeStep claim rewards and then draw the month again. Most helpers dereference
 * the data, so Waits, which the hub's dot calls without the form, checks for it first.
 */
#include "game/Screens/Tasks/MonthGoalUIForm.h"

#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/C2SGetMonthTaskInfo.h"
#include "game/Tables/Messages/C2STakeMonthTaskBarReward.h"
#include "game/Tables/Messages/C2STakeMonthTaskReward.h"
#include "game/Tables/Messages/S2CGetMonthTaskInfo.h"
#include "game/Tables/Messages/S2CTakeMonthTaskBarReward.h"
#include "game/Tables/Messages/S2CTakeMonthTaskReward.h"
#include "game/Tables/Messages/TaskInfo.h"

namespace VK_UI {
namespace {

using Page = MonthTaskConfig::MonthType;

int32_t ThisMonth() {
    const auto& data = MonthGoalUIFormState::mMonthTaskInfo;
    return data ? std::max(static_cast<int32_t>(data->CurMonth()), 1) : 1;
}

// Goals follow one another: the first one shows whose reward hasn't been taken, or else the last.
ShownTask Current(const MonthTaskConfig* goal) {
    const TaskInfos& infos = MonthGoalUIFormState::mMonthTaskInfo->TaskTakeInfos();
    // Goes on while a goal is taken and has another behind it. With A and B taken in a row of A, B
    // and C, it gives C, and still C once that is taken too. The rows must not lead back to an
    // earlier one, or this wouldn't end.
    for (;;) {
        const Msg::TaskInfo* progress = FindProgress(infos, goal->id);
        const MonthTaskConfig* next = goal->next ? MonthTaskConfig::Get(goal->next) : nullptr;
        if (!next || !progress || !progress->IsTake()) return ShowTask(*goal, progress);
        goal = next;
    }
}

std::vector<ShownTask> GoalsOf(int32_t month, std::optional<Page> page = {}) {
    const auto rows = MonthTaskConfig::GetMonthConfigs(month);
    std::vector<ShownTask> goals;
    for (const auto* row : rows) {
        // A row that no other names as its next begins a chain, and each chain gives one goal. The
        // page is compared with this first row, not with the goal that Current arrives at.
        const bool follows = std::ranges::any_of(rows, [row](const auto* other) { return other->next == row->id; });
        if (!follows && (!page || row->type == static_cast<int32_t>(*page))) goals.push_back(Current(row));
    }
    SortTasks(goals);
    return goals;
}

// Also those behind one that shows.
std::vector<uint32_t> ReadyGoals(int32_t month) {
    return ReadyTasks(
        ShowTasks(MonthTaskConfig::GetMonthConfigs(month), MonthGoalUIFormState::mMonthTaskInfo->TaskTakeInfos()));
}

std::vector<const TaskAwardConfig*> StepsOf(int32_t month) {
    return TaskAwardConfig::FindMonth(ETaskType::eMontyTask, month);
}
bool IsStepTaken(const TaskAwardConfig& step) {
    return std::ranges::count(MonthGoalUIFormState::mMonthTaskInfo->BarRewardIds(), static_cast<uint32_t>(step.id)) > 0;
}

bool Waits(int32_t month) {
    return MonthGoalUIFormState::mMonthTaskInfo
           && (!ReadyGoals(month).empty() || PointsBar::Waits(StepsOf(month), IsStepTaken));
}

// The month before counts too, as its rewards can still be claimed after it has ended.
const HubDot s_month("m_Month", [] { return Waits(ThisMonth()) || Waits(ThisMonth() - 1); });

}  // namespace

ENGINE_REGISTER(MonthGoalUIForm, UIFormBase);

void MonthGoalUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    AddClick(m_GotoShop, [] { VKUIManager::Open("ShopUIForm", UIScene::OutSide); });
    m_Coins->Show(ItemId::Copper);
    m_Diamonds->Show(ItemId::Diamonds);
    Hear(MonthTasksChanged, [this] {
        // The clock is made in Begin once the first answer is in, so until then there is nothing
        // to draw.
        if (m_clock) ShowMonth();
    });
    // A new day may bring a new month, so the data is fetched again.
    Hear(NewDayBegins, [this] { Begin(); });
    Begin();
}

Engine::FreeTask<> MonthGoalUIForm::Begin() {
    const auto reply = co_await Msg::Ask<Msg::C2SGetMonthTaskInfo>();
    if (!IsAlive()) co_return;
    if (!reply) {
        Close();
        co_return;
    }
    // Has to be stored before ThisMonth is asked, which reads it. A new day thus also leads back
    // to the current month.
    mMonthTaskInfo = reply;
    MaxSeason();
    mCurrentMonth = ThisMonth();
    // Begin runs again on each new day, but one clock is enough: it asks for the end at each tick
    // and so follows the new data.
    if (!m_clock) m_clock = ShowEnd(*this, m_LastDay, [] { return mMonthTaskInfo->EndTime(); });
    const auto turn = [this](int32_t months) {
        mCurrentMonth += months;
        ShowMonth();
    };
    AddStep(m_lastmoth, [turn] { turn(-1); });
    AddStep(m_nextmonth, [turn] { turn(1); });
    // Gathered at the tap and not here, so that it fits the month then shown.
    AddClick(m_GetAll, [this] { return Take(ReadyGoals(mCurrentMonth)); });
    const auto show = [this](Page page) {
        mCurrentPage = static_cast<int32_t>(page);
        ShowMonth();
    };
    m_Pages.Begin(show, static_cast<Page>(mCurrentPage));
}

void MonthGoalUIForm::OnClose(const Value& userdata) {
    AI::TriggerBus::PostTrigger(MonthTasksChanged);
    UIFormBase::OnClose(userdata);
}

bool MonthGoalUIForm::IsPast() {
    // The button for the next month is hidden in the current one, so a month that differs lies
    // before it.
    return mCurrentMonth != ThisMonth();
}

void MonthGoalUIForm::ShowMonth() {
    const auto steps = StepsOf(mCurrentMonth);
    // The code below relies on a last step, which an empty list doesn't have.
    if (steps.empty()) return Engine::Log::Error("TaskAwardConfig 没找到 : " + std::to_string(mCurrentMonth));

    // Of the month before, the server tells only while something may still be taken.
    const auto isLeft = [](const ShownTask& goal) {
        const auto* progress = FindProgress(mMonthTaskInfo->TaskTakeInfos(), goal.Id);
        return progress && !progress->IsTake();
    };
    // The way back shows for unclaimed goals, finished or not, while the dot beside it needs
    // something that can be taken now.
    SetShow(m_lastmoth, std::ranges::any_of(GoalsOf(mCurrentMonth - 1), isLeft) || Waits(mCurrentMonth - 1));
    SetShow(m_GetRedLast, Waits(mCurrentMonth - 1));
    SetShow(m_nextmonth, IsPast());
    SetShow(m_GetRedNext, IsPast() && Waits(mCurrentMonth + 1));
    SetShow(m_LastDay, !IsPast());
    SetShow(m_End, IsPast());
    SetShow(m_GotoShop, IsPast());
    SetText(m_Month,
            Engine::Replace(Language("Month_Number"), "0", Language("Month_" + std::to_string(mCurrentMonth))));

    // Who comes late gets another reward at the end.
    std::vector<PointsStep> shown = PointsBar::StepsOf(steps, IsStepTaken);
    const bool isLate = IsPast() && !steps.back()->expired.empty();
    // Changes the copy made for the bar and leaves the table as it is.
    if (isLate) shown.back().Reward = steps.back()->expired;
    SetShow(m_MonthReward, !isLate);
    m_Bar->Show(
        PointsBar::PointsOf(steps), shown, [this](int32_t step) { return TakeStep(step); },
        steps.back()->GetNeedItemID());
    ShowPrize(*steps.back());

    FillTasks(*this, m_Content, GoalsOf(mCurrentMonth, m_Pages.Chosen()),
              [this](int32_t goal) { return Take({static_cast<uint32_t>(goal)}); });
    // Looks at the goals that show on each page, while the button for all also counts finished
    // ones further down a chain.
    m_Pages.ShowDots([](Page page) { return !ReadyTasks(GoalsOf(mCurrentMonth, page)).empty(); });
    SetShow(m_GetAll, !ReadyGoals(mCurrentMonth).empty());
}

void MonthGoalUIForm::ShowPrize(const TaskAwardConfig& last) {
    // The first item of the last step's award stands for the whole month.
    const int32_t prize = SerializationConfigBase::FirstKey(last.award);
    const VKTools::RewardFacts facts = VKTools::FactsOf(prize);
    SetText(m_heroName, facts.Row ? facts.Row->Names() : std::string());
    const bool isTaken = IsStepTaken(last);
    // Once the prize is taken, the table's own words show again, without a replacement or the note
    // on the later reward.
    const std::string instead = isTaken ? "" : VKTools::InsteadOf(prize);
    std::string words = instead.empty() ? Language(last.awardText) : instead;
    if (!isTaken && !last.expired.empty()) {
        const auto [late, count] = last.expired.EntryAt(0);
        const auto* row = VKTools::FactsOf(late).Row;
        words += Engine::Format(Language("Month_Award_Later"),
                                Engine::Format(Language("Reward_Count"), row ? row->Names() : "", count));
    }
    SetText(m_MonthReward, words);
    SetSprite(m_heroImage, "CharacterPic/" + last.picture);
    VKTools::SetOffset(&m_heroImage->Object(), last.offsetX, last.offsetY, last.scale);
    // The id is checked against the range of heroes first, as the prize may be another kind of
    // item. For those, the two profession fields are hidden and the rest is skipped.
    const auto* hero = IdRanges::Heroes.Has(prize) ? HeroConfig::Get(prize) : nullptr;
    SetShow(m_Ocpimg, hero);
    SetShow(m_Ocptext, hero);
    if (!hero) return;
    m_Ocpimg->SetSprite(VKTools::GetOcpImg(hero->profession));
    SetText(m_Ocptext, VKTools::GetJobName(hero->profession));
}

Engine::Task<> MonthGoalUIForm::Take(std::vector<uint32_t> goals) {
    Msg::C2STakeMonthTaskReward request;
    // One goal from its own button or many from the button for all go out in a single request.
    request.ConfigId() = std::move(goals);
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (reply && IsAlive()) ShowMonth();
}

Engine::Task<> MonthGoalUIForm::TakeStep(int32_t step) {
    Msg::C2STakeMonthTaskBarReward request;
    request.SetConfigId(static_cast<uint32_t>(step));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // Noted here so that IsStepTaken knows of it at once, and before IsAlive is asked, since the
    // hub's dot reads the same list after the form has closed.
    mMonthTaskInfo->BarRewardIds().push_back(request.ConfigId());
    if (IsAlive()) ShowMonth();
}

}  // namespace VK_UI

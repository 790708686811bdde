/*
 * Shows daily tasks, weekly tasks and achievements, and claims their rewards. Begin fetches the
 * task data into the shared mTaskData before it wires the tabs; from then on ShowPage rebuilds
 * everything from that data and the config tables, after a tab change, a claim or TasksChanged.
 * The helpers at the top derive tasks, reward steps and red dots from the same data, so the screen
 * and the dot in the hub follow the same rules. Claims write the last taken step back into
 * mTaskData before the page is drawn again.
 */
#include "game/Screens/Tasks/TaskUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SGetTaskInfo.h"
#include "game/Tables/Messages/C2STakeTaskActivationReward.h"
#include "game/Tables/Messages/C2STakeTaskCountReward.h"
#include "game/Tables/Messages/S2CGetTaskInfo.h"
#include "game/Tables/Messages/S2CTakeTaskActivationReward.h"
#include "game/Tables/Messages/S2CTakeTaskCountReward.h"

namespace VK_UI {
namespace {

const TaskInfos& Infos() {
    // Static, so that the reference returned without data still points at something after the
    // call.
    static const TaskInfos none;
    const auto& data = TaskUIFormState::mTaskData;
    return data ? data->TaskInfos() : none;
}

std::vector<ShownTask> TasksOf(ETaskType type) {
    return ShowTasks(DataConfig::Get<DailyTaskDataConfig>().All([type](const auto& row) { return row.type == type; }),
                     Infos());
}
std::vector<ShownTask> AchievementsOf(EAchieveType type) {
    return ShowTasks(DataConfig::Get<AchieveDataConfig>().All([type](const auto& row) { return row.type == type; }),
                     Infos());
}

// The id of the last step taken, or 0 without data, which leaves steps with positive ids untaken.
// Every type but eDailyTask reads the weekly value.
int32_t LastStep(ETaskType type) {
    const auto& data = TaskUIFormState::mTaskData;
    if (!data) return 0;
    return static_cast<int32_t>(type == ETaskType::eDailyTask ? data->TakeDailyId() : data->TakeWeeklyId());
}
void SetLastStep(ETaskType type, uint32_t step) {
    const auto& data = TaskUIFormState::mTaskData;
    type == ETaskType::eDailyTask ? data->SetTakeDailyId(step) : data->SetTakeWeeklyId(step);
}

// Talents add to the last one.
std::vector<PointsStep> StepsOf(ETaskType type) {
    // One id stands for all taken steps: with a last id of 3, the steps with ids 1 to 3 are taken
    // and 4 is not.
    auto steps = PointsBar::StepsOf(TaskAwardConfig::Find(type),
                                    [last = LastStep(type)](const TaskAwardConfig& step) { return step.id <= last; });
    const auto& talents = VK_Base::Data::AccountInfo::GetInstance().mTalentArcanaData;
    // The checks run in this order because back() needs a step and FirstKey needs a reward entry.
    if (steps.empty() || steps.back().Reward.empty() || !talents) return steps;
    const int32_t more = (type == ETaskType::eDailyTask ? talents->mDailyTasks : talents->mWeeklyTasks).num;
    // Only the first item of the last reward grows: 10 of it with a talent value of 5 becomes 15.
    steps.back().Reward[SerializationConfigBase::FirstKey(steps.back().Reward)] += more;
    return steps;
}
int32_t PointsOf(ETaskType type) {
    return PointsBar::PointsOf(TaskAwardConfig::Find(type));
}

bool Waits(EAchieveType type) {
    return !ReadyTasks(AchievementsOf(type)).empty();
}
bool Waits(ETaskType type) {
    constexpr EAchieveType all[] = {EAchieveType::eBattle, EAchieveType::eGrowth, EAchieveType::eOther,
                                    EAchieveType::eHide};
    // Achievements have no points bar, so their dot asks the four pages alone, the hidden one
    // included.
    if (type == ETaskType::eAchieve) return std::ranges::any_of(all, [](EAchieveType page) { return Waits(page); });
    // A step of the bar lights the dot too, even when no task is ready.
    return !ReadyTasks(TasksOf(type)).empty() || PointsBar::Waits(PointsOf(type), StepsOf(type));
}

const HubDot s_tasks("m_Task", [] {
    return Waits(ETaskType::eDailyTask) || Waits(ETaskType::eWeekTask) || Waits(ETaskType::eAchieve);
});

}  // namespace

ENGINE_REGISTER(TaskUIForm, UIFormBase);

void TaskUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Wired before Begin asks the server, so the player can leave while the answer is still on its
    // way.
    AddClick(m_return, [this] { Close(); });
    m_Coins->Show(ItemId::Copper);
    m_Diamonds->Show(ItemId::Diamonds);
    Begin();
}

Engine::FreeTask<> TaskUIForm::Begin() {
    const auto reply = co_await Msg::Ask<Msg::C2SGetTaskInfo>();
    // Comes before the reply is looked at, since both paths below touch the form, which may be
    // gone after the wait.
    if (!IsAlive()) co_return;
    if (!reply) {
        Close();
        co_return;
    }
    // Has to be set before the tabs begin: ShowPage reads its tasks and steps from here.
    mTaskData = reply;
    AddClick(m_GetAll, [this] { return TakeAll(); });
    // Asks for the chosen page at each call, so one function serves the countdown on both the
    // daily and the weekly tab.
    const auto end = [this] {
        return m_Pages.Chosen() == ETaskType::eWeekTask ? ServerTime::EndOfWeek() : ServerTime::EndOfDay();
    };
    ShowEnd(*this, m_TimeLeft, end, "Time_Left");
    Hear(TasksChanged, [this] { ShowPage(); });
    m_Achievements.Begin([this](EAchieveType) { ShowPage(); }, EAchieveType::eBattle);
    const auto turn = [this, end](ETaskType) {
        SetText(m_TimeLeft, Engine::Format(Language("Time_Left"), TimeUntil(end())));  // not that of the last page
        ShowPage();
    };
    m_Pages.Begin(turn, ETaskType::eDailyTask);
}

void TaskUIForm::OnClose(const Value& userdata) {
    AI::TriggerBus::PostTrigger(TasksChanged);
    UIFormBase::OnClose(userdata);
}

Engine::FreeTask<> TaskUIForm::ShowPage() {
    const ETaskType type = m_Pages.Chosen();
    const bool isAchievements = type == ETaskType::eAchieve;
    m_Pages.ShowDots([](ETaskType page) { return Waits(page); });
    m_Achievements.ShowDots([](EAchieveType page) { return Waits(page); });
    // Achievements fail the first test, so Waits is asked only for pages that have a bar.
    m_GetAll->SetInteractable(!isAchievements && Waits(type));
    if (!isAchievements) ShowBar(type);

    std::vector<ShownTask> tasks = isAchievements ? AchievementsOf(m_Achievements.Chosen()) : TasksOf(type);
    // Counted here because the list is moved into FillTasks below and is empty to this function
    // afterwards.
    const std::string taken =
        Engine::Format("{0}/{1}", std::ranges::count(tasks, ShownTask::Taken, &ShownTask::Is), tasks.size());
    const auto filling = FillTasks(*this, m_Content, std::move(tasks),
                                   [this](int32_t task) { return Take({static_cast<uint32_t>(task)}); });
    const bool filled = co_await filling;
    // When the list wasn't filled, the count and the visibility around it stay as they were.
    if (!filled) co_return;

    // What stands around the list moves it, and so waits for the new tasks.
    SetText(m_Complish, taken);
    SetShow(m_AchieveTabs, isAchievements);
    SetShow(m_GetAll, !isAchievements);
    SetShow(m_TimeLeft, !isAchievements);
    SetShow(&m_Bar->Object(), !isAchievements);
}

void TaskUIForm::ShowBar(ETaskType type) {
    const auto rows = TaskAwardConfig::Find(type);
    // The item id from the last row tells the bar what the points are; 0 stands in when the type
    // has no rows.
    m_Bar->Show(
        PointsOf(type), StepsOf(type), [this, type](int32_t step) { return TakeStep(type, step); },
        rows.empty() ? 0 : rows.back()->GetNeedItemID());
}

// The progress comes as news of its own, before the answer.
Engine::Task<> TaskUIForm::Take(std::vector<uint32_t> tasks, std::vector<uint32_t> steps) {
    // Noted before the wait, because the player may turn to another tab before the answer arrives.
    const ETaskType type = m_Pages.Chosen();
    Msg::C2STakeTaskCountReward request;
    request.Id() = std::move(tasks);
    request.ActiveId() = std::move(steps);
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // The last id in the reply becomes the last taken step, and StepsOf marks everything up to it
    // as taken. Without steps in the reply the old value stands.
    if (!reply->ActiveId().empty()) SetLastStep(type, reply->ActiveId().back());
    // Only the drawing depends on the form; the shared data above is updated even if it was
    // closed.
    if (IsAlive()) ShowPage();
}

Engine::Task<> TaskUIForm::TakeStep(ETaskType type, int32_t step) {
    Msg::C2STakeTaskActivationReward request;
    request.SetId(static_cast<uint32_t>(step));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // The type comes from the click that started the claim, not from the tab chosen now.
    SetLastStep(type, request.Id());
    if (IsAlive()) ShowPage();
}

Engine::Task<> TaskUIForm::TakeAll() {
    const ETaskType type = m_Pages.Chosen();
    // The server takes the tasks first: their points count.
    const auto rows = TaskAwardConfig::Find(type);
    int32_t points = PointsOf(type);
    // Adds what the ready tasks will bring in the item the bar counts. With 40 points and two
    // ready tasks worth 10 and 20, the steps below are tested at 70, so one at 60 goes into the
    // same request.
    for (const ShownTask& task : TasksOf(type))
        if (task.Is == ShownTask::Ready && !rows.empty()) {
            // Find gives null when a task's reward holds none of the point item; such a task adds
            // nothing.
            const int32_t* more = task.Reward.Find(rows.back()->GetNeedItemID());
            points += more ? *more : 0;
        }
    std::vector<uint32_t> steps;
    for (const PointsStep& step : StepsOf(type))
        if (step.IsOpen(points)) steps.push_back(static_cast<uint32_t>(step.Id));
    // Tasks and steps travel in one request. This function is no coroutine itself; it hands on the
    // task that Take returns.
    return Take(ReadyTasks(TasksOf(type)), std::move(steps));
}

}  // namespace VK_UI

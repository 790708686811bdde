/*
 * Picks the one task that the hub shows, with its progress and a button that leads to it or takes
 * its reward. InitAllTask asks Next for the task and hands it to Show, whose buttons call
 * FollowTask or TakeReward. The progress lives in the static states of the task screens, and the
 * group keeps no copy. TakeReward therefore marks the entry there as taken before it runs
 * InitAllTask again, and that brings up the following task.
 */
#include "game/Screens/Hub/TaskLineUIGroup.h"

#include "game/Account/State/TaskState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tasks/TaskUIItem.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2STakeFourteenTask.h"
#include "game/Tables/Messages/C2STakeMonthTaskReward.h"
#include "game/Tables/Messages/C2STakeTaskCountReward.h"
#include "game/Tables/Messages/S2CGetFourteenInfo.h"
#include "game/Tables/Messages/S2CGetMonthTaskInfo.h"
#include "game/Tables/Messages/S2CGetTaskInfo.h"
#include "game/Tables/Messages/S2CTakeFourteenTask.h"
#include "game/Tables/Messages/S2CTakeMonthTaskReward.h"
#include "game/Tables/Messages/S2CTakeTaskCountReward.h"

namespace VK_UI {
namespace {

using Type = TaskLineUIGroup::TakeType;

// What the server has told of a kind of tasks; null when it hasn't, or when they aren't open.
TaskInfos* InfosOf(Type type) {
    const auto& fourteen = FourteenGoalUIFormState::msFourteenTaskData;
    const auto& month = MonthGoalUIFormState::mMonthTaskInfo;
    const auto& day = TaskUIFormState::mTaskData;
    switch (type) {
        case Type::eFourteen:
            // A true IsLockPanel means here that the function is open. From day 15 on this kind
            // yields null, and Next passes on to the month.
            return VKTools::IsLockPanel(FunctionId::FourteenDays) && fourteen && fourteen->Day() <= 14
                       ? &fourteen->TaskTakeInfos()
                       : nullptr;
        case Type::eMonth:
            return VKTools::IsLockPanel(FunctionId::MonthGoals) && month ? &month->TaskTakeInfos() : nullptr;
        case Type::eDay: return day ? &day->TaskInfos() : nullptr;
    }
    return nullptr;
}

}  // namespace

ENGINE_REGISTER(TaskLineUIGroup, UIFormBase);

void TaskLineUIGroup::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    InitAllTask();
}

// A finished one comes before the others of its kind: its reward waits.
std::optional<TaskLineUIGroup::Shown> TaskLineUIGroup::Next() {
    std::optional<Shown> next;
    bool isDone = false;
    // Once a kind has given a task, the later kinds get null infos and are left out. The same test
    // keeps the isDue functions below from running before InfosOf has found their data, so they
    // may use fourteen and month without a check.
    const auto look = [&]<class Table>(Type type, const Table& table, auto isDue) {
        const TaskInfos* infos = next ? nullptr : InfosOf(type);
        if (!infos) return;
        for (const auto& row : table.values) {
            const Msg::TaskInfo* info = FindProgress(*infos, row->id);
            // A task of which the server has told nothing counts as 0 and as not taken.
            const int32_t count = info ? static_cast<int32_t>(info->Count()) : 0;
            const bool done = count >= row->GetTargetCount();
            if (!isDue(*row, done) || !row->NeedUnlockFunciton() || (info && info->IsTake())) continue;
            // Finished beats unfinished, and among equals the lower id wins, whatever the order of
            // the table. With 7 unfinished in hand, a finished 9 replaces it, an unfinished 3 is
            // then passed over, and a finished 5 replaces the 9.
            if (next && (isDone != done ? isDone : next->Row->id < row->id)) continue;
            next = Shown{type, row.get(), row->gotoui, count};
            isDone = done;
        }
    };
    const auto& fourteen = FourteenGoalUIFormState::msFourteenTaskData;
    const auto& month = MonthGoalUIFormState::mMonthTaskInfo;
    look(Type::eFourteen, DataConfig::Get<FourteenTaskDataConfig>(),
         [&](const auto& row, bool) { return row.day <= static_cast<int32_t>(fourteen->Day()); });
    // What wasn't reached last month is over, and of earlier ones the server tells nothing.
    look(Type::eMonth, DataConfig::Get<MonthTaskDataConfig>(), [&](const auto& row, bool done) {
        // In month 5, for example, each row of month 5 is due, one of month 4 only if its target
        // was reached, and one of month 3 no more.
        const int32_t current = static_cast<int32_t>(month->CurMonth());
        return row.month == current || (row.month == current - 1 && done);
    });
    look(Type::eDay, DataConfig::Get<DailyTaskDataConfig>(), [](const auto&, bool) { return true; });
    return next;
}

// While tasks are closed, both the task and the sign that all is done stay hidden. The sign needs
// open tasks and nothing left to show.
void TaskLineUIGroup::InitAllTask() {
    const bool open = VKTools::IsLockPanel(FunctionId::Tasks);
    const std::optional<Shown> task = open ? Next() : std::nullopt;
    SetShow(m_Maintask, task.has_value());
    SetShow(m_FinishTask, open && !task);
    if (task) Show(*task);
}

void TaskLineUIGroup::Show(const Shown& task) {
    // The count is capped at the target, so 7 of 5 reads 5/5. These are the figures meant for
    // display, while Next judges by GetTargetCount.
    const int32_t target = task.Row->GetShowTargetCount(), count = std::min(task.Row->GetShowCount(task.Count), target);
    const bool done = count >= target;
    SetText(m_Tasktext, VKTools::GetTaskText(*task.Row));
    SetText(m_Completenum, std::to_string(count));
    SetText(m_Tasknum, "/" + std::to_string(target));
    for (const auto& text : {m_Completenum.Get(), m_Tasknum.Get()})
        text->SetColour(done ? Engine::Colour(0.43f, 0.8f, 0.45f, 1) : Engine::Colour(0.64f, 0.67f, 0.75f, 1));
    SetShow(m_lq, done);
    // A task that names no screen has no way to offer, so its button stays hidden.
    SetShow(m_go, !done && !task.GoTo.empty());
    // The listeners copy the type, the id and the target screen, because the task itself is a
    // local of InitAllTask and is gone when the player presses.
    VKTools::AddListener(m_lq, [this, type = task.Type, id = task.Row->id] { return TakeReward(type, id); });
    VKTools::AddListener(m_go, [to = task.GoTo] { FollowTask(to); });
}

Engine::Task<> TaskLineUIGroup::TakeReward(TakeType type, int32_t id) {
    const auto configId = static_cast<uint32_t>(id);
    std::vector<std::shared_ptr<Msg::Item>> items;
    bool taken = false;
    // The three replies differ in type but all have Items, so one generic function reads them. It
    // copies the items out, as each reply ends with its branch.
    const auto take = [&](const auto& reply) {
        taken = static_cast<bool>(reply);
        if (taken) items = reply->Items();
    };
    if (type == TakeType::eFourteen) {
        Msg::C2STakeFourteenTask request;
        request.SetConfigId(configId);
        const auto reply = co_await Ask(request);
        take(reply);
    } else if (type == TakeType::eMonth) {
        Msg::C2STakeMonthTaskReward request;
        request.ConfigId() = {configId};
        const auto reply = co_await Ask(request);
        take(reply);
    } else {
        Msg::C2STakeTaskCountReward request;
        request.Id() = {configId};
        const auto reply = co_await Ask(request);
        take(reply);
    }
    // After a refusal nothing is marked, and the reward can still be asked for.
    if (!taken) co_return;
    VKTools::ShowRewardItems(items);
    // The infos are looked up again after the wait, since the server may have replaced them
    // meanwhile. This comes before the test for a living panel: the shared state must know of the
    // taken reward even if the hub has closed, or Next would offer it again.
    if (const TaskInfos* infos = InfosOf(type))
        for (const auto& info : *infos)
            if (info->Id() == configId) info->SetIsTake(true);
    if (!IsAlive()) co_return;
    InitAllTask();
    AI::TriggerBus::PostTrigger(TasksChanged);
}

}  // namespace VK_UI

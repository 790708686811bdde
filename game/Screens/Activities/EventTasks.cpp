/*
 * Lists an event's tasks with their progress and claims the rewards of one task or of all that are
 * ready. Show joins the given rows with the stored task data; Take sends the ids and posts
 * EventsChanged, on which the surrounding screen is expected to call Show again.
 */
#include "game/Screens/Activities/EventTasks.h"

#include "game/Account/State/TaskState.h"
#include "game/Screens/Tasks/TaskUIItem.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Messages/C2STakeTaskCountReward.h"
#include "game/Tables/Messages/S2CGetTaskInfo.h"
#include "game/Tables/Messages/S2CTakeTaskCountReward.h"

namespace VK_UI {
namespace {

std::vector<ShownTask> Shown(const EventTasks::Rows& rows) {
    const auto& data = TaskUIFormState::mTaskData;
    // Before any task data has arrived, an empty list takes its place, so the rows are still
    // listed.
    return ShowTasks(rows, data ? data->TaskInfos() : TaskInfos());
}

}  // namespace

ENGINE_REGISTER(EventTasks, UIFormBase);

bool EventTasks::Waits(const Rows& rows) {
    return !ReadyTasks(Shown(rows)).empty();
}

void EventTasks::Show(Rows rows) {
    m_rows = std::move(rows);
    std::vector<ShownTask> tasks = Shown(m_rows);
    const auto taken = std::ranges::count(tasks, ShownTask::Taken, &ShownTask::Is);
    // Only tasks whose reward is taken count: two taken of five read "2/5", even if a third is
    // ready.
    SetText(m_Complish, Engine::Format("{0}/{1}", taken, tasks.size()));
    const std::vector<uint32_t> ready = ReadyTasks(tasks);
    SetShow(m_GetAll, !ready.empty());
    AddClick(m_GetAll, [this, ready] { return Take(ready); });
    FillTasks(*this, m_taskContent, std::move(tasks),
              [this](int32_t task) { return Take({static_cast<uint32_t>(task)}); });
}

// The screen around it hears of the new progress, and shows the tasks again.
Engine::Task<> EventTasks::Take(std::vector<uint32_t> tasks) {
    Msg::C2STakeTaskCountReward request;
    request.Id() = std::move(tasks);
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (reply) AI::TriggerBus::PostTrigger(EventsChanged);
}

}  // namespace VK_UI

/*
 * Turns a config row and the player's progress into a ShownTask, and draws that as a row of a
 * list. Detail::ShowTask settles the state and the numbers for every table, and the template in
 * the header adds what a table has besides. Sorting and the collecting of ready ids work on the
 * result, so they needn't know the table. FillTasks builds the rows and ties each take button to
 * the caller's callback.
 */
#include "game/Screens/Tasks/TaskUIItem.h"

#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {

ShownTask Detail::ShowTask(const TaskRow& row, const Msg::TaskInfo* progress) {
    const int32_t count = progress ? static_cast<int32_t>(progress->Count()) : 0;
    ShownTask task{.Id = row.id, .Words = VKTools::GetTaskText(row), .Target = row.GetShowTargetCount()};
    // What is read stops at the target, while readiness below uses the raw count. If the two
    // scales agree, 12 of 10 reads 10/10 and is ready.
    task.Count = std::min(row.GetShowCount(count), task.Target);
    // Asked first: a taken task has usually reached its target as well and would otherwise look
    // ready again.
    if (progress && progress->IsTake())
        task.Is = ShownTask::Taken;
    else if (count >= row.GetTargetCount())
        task.Is = ShownTask::Ready;
    return task;
}

std::string Detail::WithName(const std::string& words, int32_t soldier) {
    const auto* row = DataConfig::GetConfig<SoldierConfig>(soldier, false);
    return row ? Engine::Replace(words, "NAME", row->Names()) : words;
}

const Msg::TaskInfo* FindProgress(const TaskInfos& infos, int32_t id) {
    const auto found = std::ranges::find(infos, static_cast<uint32_t>(id), [](const auto& one) { return one->Id(); });
    return found == infos.end() ? nullptr : found->get();
}

void SortTasks(std::vector<ShownTask>& tasks) {
    // Follows the order of the State enum, Ready, Runs, Taken, Later, and then the id. Changing
    // that enum changes the list.
    std::ranges::sort(tasks, {}, [](const ShownTask& task) { return std::pair(task.Is, task.Id); });
}

std::vector<uint32_t> ReadyTasks(const std::vector<ShownTask>& tasks) {
    std::vector<uint32_t> ready;
    for (const ShownTask& task : tasks)
        if (task.Is == ShownTask::Ready) ready.push_back(static_cast<uint32_t>(task.Id));
    return ready;
}

void FollowTask(const std::string& gotoui) {
    std::vector<std::string> parts = DataConfig::StringArray(gotoui);
    // Has to be read before the resize, after which there are three parts whatever came in:
    // "Form:button" waits 200, "Form:button:next button" 400.
    const int32_t wait = parts.size() > 2 ? 400 : 200;  // two buttons take their time
    // Fills missing buttons with empty strings, so the indexes below exist even for "Form" alone.
    parts.resize(3);
    VKTools::OpenUIAndClickButton(parts[0], parts[1], wait, parts[2]);
}

ENGINE_REGISTER(TaskUIItem, UIFormBase);

void TaskUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* task = userdata.TryGet<ShownTask>();
    if (!task) return;
    const bool runs = task->Is == ShownTask::Runs;
    SetText(m_task, task->Words);
    SetText(m_Name, task->Name);
    SetShow(m_Name, !task->Name.empty());
    SetShow(m_Achievement, !task->Icon.empty());
    if (!task->Icon.empty()) SetSprite(m_Rank, "ItemIcon/" + task->Icon);
    SetText(m_Progress, Engine::Format("{0}/{1}", task->Count, task->Target));
    // A target of 0 shows a full slider instead of dividing by zero.
    m_Slider->SetValueSilently(task->Target ? static_cast<float>(task->Count) / static_cast<float>(task->Target) : 1);
    SetShow(m_Slider, task->Is != ShownTask::Later);
    SetShow(m_NotTime, task->Is == ShownTask::Later);
    SetShow(m_Light, task->Is == ShownTask::Ready);
    SetShow(m_Get, task->Is == ShownTask::Ready);
    SetShow(m_shadow, task->Is == ShownTask::Taken);
    SetShow(m_Gotoui, runs && !task->GoTo.empty());
    // The lambda keeps its own copy of the target, as the ShownTask belongs to the userdata.
    AddClick(m_Gotoui, [to = task->GoTo] { FollowTask(to); });
    ShowGoods(m_reward, task->Reward);
}

Engine::FreeTask<bool> FillTasks(UIFormBase& form, const Engine::Ref<Engine::SceneObject>& list,
                                 std::vector<ShownTask> tasks, std::function<Engine::Task<>(int32_t id)> take) {
    return form.FillItems<TaskUIItem>(list, std::move(tasks), [take](TaskUIItem& item, const ShownTask& task) {
        // Only the id is captured, so the click doesn't depend on the ShownTask living on.
        UIFormBase::AddClick(item.m_Get, [take, id = task.Id] { return take(id); });
    });
}

}  // namespace VK_UI

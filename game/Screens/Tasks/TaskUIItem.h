#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Messages/TaskInfo.h"

namespace VK_UI {

// A task as the player sees it, whatever table it stands in.
struct ShownTask {
    enum State : uint8_t { Ready, Runs, Taken, Later };

    int32_t Id = 0;
    State Is = Runs;
    std::string Words = {};
    int32_t Count = 0, Target = 0;  // of what the player reads
    UIFormBase::Goods Reward = {};
    std::string GoTo = {};             // where it is done; empty for what isn't open yet
    std::string Name = {}, Icon = {};  // achievements have them
};

namespace Detail {
ShownTask ShowTask(const TaskRow& row, const Msg::TaskInfo* progress);
std::string WithName(const std::string& words, int32_t soldier);
}  // namespace Detail

using TaskInfos = std::vector<std::shared_ptr<Msg::TaskInfo>>;
const Msg::TaskInfo* FindProgress(const TaskInfos& infos, int32_t id);  // null for a task that nobody has begun

// The tables differ in what they call the reward, and in what they know besides.
template <class Row>
ShownTask ShowTask(const Row& row, const Msg::TaskInfo* progress) {
    ShownTask task = Detail::ShowTask(row, progress);
    if constexpr (requires { row.reward; }) task.Reward = row.reward;
    if constexpr (requires { row.progress; }) task.Reward = row.progress;
    if constexpr (requires { row.award; }) task.Reward = row.award;
    if constexpr (requires { row.Award; }) {
        task.Reward = row.Award;
        task.Name = row.Names();
        task.Icon = row.icon;
    }
    if constexpr (requires { row.tasksoldierid; }) task.Words = Detail::WithName(task.Words, row.tasksoldierid);
    if constexpr (requires { row.gotoui; }) task.GoTo = row.gotoui;
    if constexpr (requires { row.NeedUnlockFunciton(); })
        if (!row.NeedUnlockFunciton()) task.GoTo.clear();
    return task;
}

// What can be taken comes first, what has been taken last.
void SortTasks(std::vector<ShownTask>& tasks);
template <class Rows>
std::vector<ShownTask> ShowTasks(const Rows& rows, const TaskInfos& infos) {
    std::vector<ShownTask> tasks;
    for (const auto& row : rows) tasks.push_back(ShowTask(*row, FindProgress(infos, row->id)));
    SortTasks(tasks);
    return tasks;
}
std::vector<uint32_t> ReadyTasks(const std::vector<ShownTask>& tasks);

// Leads to "Form", "Form:button" or "Form:button:next button".
void FollowTask(const std::string& gotoui);

// The row of a list of tasks.
class TaskUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;  // with a ShownTask

    Bound<Button> m_Get{this, "m_Get"};

private:
    Bound<SceneObject> m_Light{this, "m_Light"};
    Bound<SceneObject> m_Achievement{this, "m_Achievement"};
    Bound<Image> m_Rank{this, "m_Achievement/m_Rank"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Text> m_task{this, "m_task"};
    Bound<Engine::Slider> m_Slider{this, "m_Slider"};
    Bound<Text> m_Progress{this, "m_Slider/m_Progress"};
    Bound<SceneObject> m_reward{this, "m_reward"};
    Bound<Button> m_Gotoui{this, "m_Gotoui"};
    Bound<Text> m_NotTime{this, "m_NotTime"};
    Bound<SceneObject> m_shadow{this, "m_shadow"};
};

// The tasks in a list. `take` gets the id of one whose reward the player wants.
Engine::FreeTask<bool> FillTasks(UIFormBase& form, const Engine::Ref<Engine::SceneObject>& list,
                                 std::vector<ShownTask> tasks, std::function<Engine::Task<>(int32_t id)> take);

}  // namespace VK_UI

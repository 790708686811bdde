#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"

namespace VK_UI {

// The next thing to do, on the hub: a task of the fourteen days, or else of the month, or else of the day. It leads to
// the screen where it is done, and takes the reward.
class TaskLineUIGroup final : public UIFormBase {
public:
    // In the order in which they come.
    enum class TakeType : uint8_t { eFourteen, eMonth, eDay };

    void OnInit(const Value& userdata) override;
    void InitAllTask();

private:
    struct Shown {
        TakeType Type;
        const TaskRow* Row;
        std::string GoTo;
        int32_t Count = 0;
    };
    static std::optional<Shown> Next();
    void Show(const Shown& task);
    Task<> TakeReward(TakeType type, int32_t id);

    Bound<SceneObject> m_Maintask{this, "m_Maintask"};
    Bound<Text> m_Tasktext{this, "m_Maintask/m_Tasktext"};
    Bound<Text> m_Completenum{this, "m_Maintask/m_Completenum"};
    Bound<Text> m_Tasknum{this, "m_Maintask/m_Tasknum"};
    Bound<Button> m_go{this, "m_Maintask/m_go"};
    Bound<Button> m_lq{this, "m_Maintask/m_lq"};
    Bound<SceneObject> m_FinishTask{this, "m_FinishTask"};
};

}  // namespace VK_UI

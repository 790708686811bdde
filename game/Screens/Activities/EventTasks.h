#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"

namespace VK_UI {

// The tasks of an event, with how many are done, and a way to take all that waits.
class EventTasks final : public UIFormBase {
public:
    using Rows = std::vector<const ActivityLimitTimeConfig*>;
    static bool Waits(const Rows& rows);
    void Show(Rows rows);

private:
    Task<> Take(std::vector<uint32_t> tasks);
    Rows m_rows;
    Bound<SceneObject> m_taskContent{this, "m_taskContent"};
    Bound<Text> m_Complish{this, "m_Complish"};
    Bound<Button> m_GetAll{this, "m_GetAll"};
};

}  // namespace VK_UI

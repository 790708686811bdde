/*
 * Declares the form that shares one list, one points bar and one take-all button among its tabs.
 * The outer tabs choose the type of task; the inner ones choose a kind of achievement and matter
 * only on the achievements page. ShowPage draws whatever the two sets of tabs say, and the three
 * Take methods lead back to it once a claim has been answered.
 */
#pragma once

#include "game/Account/State/TaskState.h"
#include "game/Screens/Tasks/TaskUIItem.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/PointsBar.h"
#include "game/Screens/Widgets/Tabs.h"

namespace VK_UI {

// The tasks of the day and of the week, with the rewards for their points, and the achievements.
class TaskUIForm final : public UIFormBase, public TaskUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

private:
    FreeTask<> Begin();
    // A coroutine, since filling the list takes time: the call can return before the new rows
    // stand.
    FreeTask<> ShowPage();
    void ShowBar(ETaskType type);
    // A single task is taken without steps; TakeAll passes both.
    Task<> Take(std::vector<uint32_t> tasks, std::vector<uint32_t> steps = {});
    Task<> TakeStep(ETaskType type, int32_t step);
    Task<> TakeAll();

    Bound<Button> m_return{this, "m_return"};
    Panel<ItemPurse> m_Coins{this, "m_Coins"};
    Panel<ItemPurse> m_Diamonds{this, "m_Diamonds"};
    PageTabs<ETaskType> m_Pages{this,
                                {{ETaskType::eDailyTask, "m_DailyTask"},
                                 {ETaskType::eWeekTask, "m_WeekTask"},
                                 {ETaskType::eAchieve, "m_AchieveTask"}}};
    // Waits in the source file names these same four types for the outer dot, so a new page has to
    // be added there too.
    PageTabs<EAchieveType> m_Achievements{this,
                                          {{EAchieveType::eBattle, "m_battle"},
                                           {EAchieveType::eGrowth, "m_growth"},
                                           {EAchieveType::eOther, "m_other"},
                                           {EAchieveType::eHide, "m_secret"}}};
    Bound<SceneObject> m_AchieveTabs{this, "m_AchieveTabs"};
    Panel<PointsBar> m_Bar{this, "m_Bar"};
    Bound<SceneObject> m_Content{this, "m_Content"};
    Bound<Text> m_Complish{this, "m_Complish"};
    Bound<Text> m_TimeLeft{this, "m_TimeLeft"};
    Bound<Button> m_GetAll{this, "m_GetAll"};
};

}  // namespace VK_UI

/*
 * Declares a screen that shows the goals of one month at a time, on three page tabs above a points
 * bar. Two statics, the month and the page, stand outside any single instance, so what one opening
 * of the form leaves there is what the next one finds. The node members tie themselves to the form
 * by path as it is constructed, and OnInit then leads over to the waiting part in Begin.
 */
#pragma once

#include "game/Account/State/TaskState.h"
#include "game/Screens/Tasks/TaskUIItem.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/PointsBar.h"
#include "game/Screens/Widgets/Tabs.h"

namespace VK_UI {

// The goals of a month, and what their points bring. Rewards of the month before can still be taken.
class MonthGoalUIForm final : public UIFormBase, public MonthGoalUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

private:
    using Page = MonthTaskConfig::MonthType;
    FreeTask<> Begin();
    void ShowMonth();
    void ShowPrize(const TaskAwardConfig& last);
    Task<> Take(std::vector<uint32_t> goals);
    Task<> TakeStep(int32_t step);
    static bool IsPast();

    static inline int32_t mCurrentMonth = 1;  // that shows
    // A reference, not a value: assigning to it writes into what PerSession() returned.
    static inline int32_t& mCurrentPage = PerSession();

    Bound<Button> m_return{this, "m_return"};
    Panel<ItemPurse> m_Coins{this, "m_Coins"};
    Panel<ItemPurse> m_Diamonds{this, "m_Diamonds"};
    // PageTabs looks a page up in this list, so a page that is to be shown or chosen needs a row
    // here.
    PageTabs<Page> m_Pages{this,
                           {{Page::eMainCity, "m_Maincity"}, {Page::eHero, "m_Hero"}, {Page::eSoldier, "m_Soldier"}}};
    Panel<PointsBar> m_Bar{this, "m_Bar"};
    Bound<SceneObject> m_Content{this, "m_Content"};
    Bound<Button> m_GetAll{this, "m_GetAll"};

    Bound<Image> m_heroImage{this, "show/m_heroImage"};
    Bound<Image> m_Ocpimg{this, "show/m_Ocpimg"};
    Bound<Text> m_Ocptext{this, "show/m_Ocptext"};
    Bound<Text> m_heroName{this, "show/m_heroName"};
    Bound<Text> m_MonthReward{this, "show/m_MonthReward"};

    Bound<Text> m_Month{this, "m_Month"};
    Bound<Text> m_LastDay{this, "m_LastDay"};
    Ref<AI::Timer> m_clock;
    Bound<Text> m_End{this, "m_End"};
    Bound<Button> m_GotoShop{this, "m_GotoShop"};
    Bound<Button> m_lastmoth{this, "m_lastmoth"};
    Bound<SceneObject> m_GetRedLast{this, "m_lastmoth/m_GetRedLast"};
    Bound<Button> m_nextmonth{this, "m_nextmonth"};
    Bound<SceneObject> m_GetRedNext{this, "m_nextmonth/m_GetRedNext"};
};

}  // namespace VK_UI

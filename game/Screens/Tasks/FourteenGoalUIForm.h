#pragma once

#include "game/Account/State/TaskState.h"
#include "game/Screens/Tasks/TaskUIItem.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/PointsBar.h"
#include "game/Screens/Widgets/Tabs.h"

class SpecialShopConfig;

namespace VK_UI {

// A day of the fourteen, opened with its number.
class GoalDayUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    Bound<Button> m_Day{this, "m_Day"};
    Bound<SceneObject> m_DayChoose{this, "m_Day/m_DayChoose"};
    Bound<SceneObject> m_DayRed{this, "m_Day/m_DayRed"};

private:
    Bound<Text> m_DayText{this, "m_Day/m_DayText"};
    Bound<SceneObject> m_shadow{this, "m_shadow"};
};

// The goals of a player's first fourteen days, with a shop for each day, and one bar of rewards for all.
class FourteenGoalUIForm final : public UIFormBase, public FourteenGoalUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

private:
    enum class Page : uint8_t { Goals, Shop };
    FreeTask<> Begin();
    FreeTask<> AskAgain();
    void ShowAll();
    void ShowDay(int32_t day);
    void ShowShop();
    void ShowBar();
    Task<> Take(int32_t goal);
    Task<> TakeStep(int32_t step);

    static inline Page& s_page = PerSession();  // that he has seen last
    int32_t m_chosenDay = 1;

    Bound<Button> m_return{this, "m_return"};
    Panel<ItemPurse> m_Coins{this, "m_Coins"};
    Panel<ItemPurse> m_Diamonds{this, "m_Diamonds"};
    Panel<ItemPurse> m_ADCard{this, "m_ADCard"};
    PageTabs<Page> m_Pages{
        this,
        {{Page::Goals, {"m_GoalTask", {}, "m_TaskPanel"}}, {Page::Shop, {"m_SpecialShop", {}, "m_SpecialShopPanel"}}}};
    Bound<SceneObject> m_days_list{this, "m_days_list"};
    Panel<PointsBar> m_Bar{this, "m_Bar"};
    Bound<SceneObject> m_Content{this, "m_TaskPanel/m_Content"};
    Bound<SceneObject> m_ShopContent{this, "m_SpecialShopPanel/m_ShopContent"};
    Bound<Text> m_LastDay{this, "m_LastDay"};
    Ref<AI::Timer> m_clock;
};

}  // namespace VK_UI

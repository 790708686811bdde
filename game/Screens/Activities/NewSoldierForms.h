/*
 * Declares the screens of the new soldier event: a main form with buttons leading on, an
 * announcement, and one form each for presents, tasks and packs. The four event forms share
 * SoldierEvent, whose static functions answer which soldier it concerns, which day it is and what
 * is waiting. The main form and the announcement both embed SoldierPoster as a panel for the
 * soldier himself. Widgets are bound by node name when a form is constructed, so the strings here
 * must match the layout.
 */
#pragma once

#include "game/Account/State/TaskState.h"
#include "game/Screens/Activities/EventTasks.h"
#include "game/Screens/Activities/PackList.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/PointsBar.h"
#include "game/Screens/Widgets/Tabs.h"

// The event around a new soldier: seven presents, tasks, and packs.
namespace VK_UI {

// What it declares is static, so these questions can be asked without an open form; the forms
// inherit it only to call them by their short names.
struct SoldierEvent : NewSoldierUIFormState {
    // Check for 0 before using it as a filter: PacksOf takes 0 to mean packs for whichever
    // soldier, not none.
    static int32_t Soldier();  // whom it is about; 0 without an event
    static int32_t Day();      // of the event, from 1
    static bool SignWaits();
    static bool TasksWait();
    static bool PacksWait();
};

// The soldier, and until when he is new.
class SoldierPoster final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Show();

private:
    Bound<Image> m_Portrait{this, "m_Portrait"};
    Bound<Image> m_Rankimg{this, "m_Rankimg"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Image> m_Ocpimg{this, "m_Ocpimg"};
    Bound<Text> m_Ocptext{this, "m_Ocptext"};
    Bound<Text> m_time{this, "m_time"};
    Bound<Text> m_time_rest{this, "m_time_rest"};
};

class NewSoldierUIForm final : public UIFormBase, public SoldierEvent {
public:
    void OnInit(const Value& userdata) override;

private:
    FreeTask<> Begin();
    void ShowDots();
    Bound<Button> m_return{this, "m_return"};
    Panel<SoldierPoster> m_soldier{this, "m_soldier"};
    Bound<Button> m_Button_sign{this, "m_Button_sign"};
    // The path runs through the button, so the dot is looked up beneath it; moving the node in the
    // layout means changing this string too.
    Bound<SceneObject> m_SignRed{this, "m_Button_sign/m_SignRed"};
    Bound<Button> m_Button_task{this, "m_Button_task"};
    Bound<SceneObject> m_TaskRed{this, "m_Button_task/m_TaskRed"};
    Bound<Button> m_Button_gift{this, "m_Button_gift"};
    Bound<SceneObject> m_GiftRed{this, "m_Button_gift/m_GiftRed"};
    Bound<Button> m_oneSummon{this, "m_oneSummon"};
    Bound<Button> m_ChatOpen{this, "m_ChatOpen"};
};

// Announces him, once.
class NewSoldierEnterUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Panel<SoldierPoster> m_soldier{this, "m_soldier"};
    Bound<Button> m_return{this, "m_return"};
    Bound<Button> m_go_activity{this, "m_go_activity"};
};

class NewSoldier_qdUIForm final : public UIFormBase, public SoldierEvent {
public:
    void OnInit(const Value& userdata) override;

private:
    void Show();
    Task<> Take(int32_t day);
    Bound<Button> m_return{this, "m_return"};
    Bound<SceneObject> m_group_item{this, "m_group_item"};
};

class NewSoldierTaskUIForm final : public UIFormBase, public SoldierEvent {
public:
    void OnInit(const Value& userdata) override;

private:
    using Page = ActivityLimitTimeConfig::ESoldierRank;
    void Show();
    Task<> TakeStep(int32_t step);
    Bound<Button> m_return{this, "m_return"};
    Panel<ItemPurse> m_Coins{this, "m_Coins"};
    Panel<ItemPurse> m_Diamonds{this, "m_Diamonds"};
    // Tabs are tied to rank values rather than to their position, so code that picks a page names
    // the rank and the order of this list can change without touching it.
    PageTabs<Page> m_Pages{
        this, {{Page::eSSR, "m_TaskOption1"}, {Page::eSR, "m_TaskOption2"}, {Page::eNewSoldier, "m_TaskOption3"}}};
    Panel<PointsBar> m_Bar{this, "m_Bar"};
    Panel<EventTasks> m_Tasks{this, "m_Tasks"};
    Bound<Text> m_time_rest{this, "m_time_rest"};
};

class NewSoldierGiftUIForm final : public UIFormBase, public SoldierEvent {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> m_return{this, "m_return"};
    Panel<ItemPurse> m_Diamonds{this, "m_Diamonds"};
    // Its rows are gift_buy_item forms, which do their own buying and refreshing.
    Panel<PackList> m_Packs{this, "m_Packs"};
    Bound<Text> m_restDay{this, "m_restDay"};
};

}  // namespace VK_UI

/*
 * Declares the sprint screen with its four pages, the panel of points with its list of sources,
 * and the screen of rules. ActSummonUIForm owns the panels and decides when they are filled;
 * m_summon_panel draws the points and claims their rewards. Both read the server's answer through
 * SprintState, so neither hands it to the other.
 */
#pragma once

#include "game/Screens/Activities/EventTasks.h"
#include "game/Screens/Activities/PackList.h"
#include "game/Screens/Activities/SprintState.h"
#include "game/Screens/Ranks/ActivityRankPanel.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/PointsBar.h"
#include "game/Screens/Widgets/Tabs.h"

namespace VK_UI {

// What brings points of the sprint, opened with its numbers: item, how many, -, points.
class ji_fen_show_info_item final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_info{this, "m_info"};
    Bound<Text> m_value{this, "m_value"};
};

// The points of the round, and what they bring.
class m_summon_panel final : public UIFormBase, public SprintState {
public:
    // Static, so that the dots can ask without an open panel.
    static bool IsNeedRed();
    void OnInit(const Value& userdata) override;
    // Called by the screen whenever this page is to be drawn; OnInit fills in no numbers.
    void UpdateData();

private:
    // Takes the id of a step. The answer must have come before, since its shared copy is changed.
    Task<> Take(int32_t step);
    Bound<Text> m_text2{this, "m_text2"};
    Bound<Button> m_rule{this, "m_rule"};
    Panel<PointsBar> m_Bar{this, "m_Bar"};
    // What the last step of the round brings on top.
    Bound<SceneObject> m_finish_reward{this, "m_finish_reward"};
    Bound<SceneObject> m_ji_fen_list{this, "m_ji_fen_list"};
};

// The sprint: four rounds of rewards for those who summon, or forge.
class ActSummonUIForm final : public UIFormBase, public SprintState {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;

private:
    // Asks the server, then draws. It runs again when a new day begins.
    FreeTask<> Begin();
    void ChangePage(EActPage page);
    void UpdateRed();

    Bound<Button> m_return{this, "m_return"};
    Panel<ItemPurse> m_Coins{this, "m_Coins"};
    Panel<ItemPurse> m_Diamonds{this, "m_Diamonds"};
    Bound<Text> m_Title{this, "m_Title"};
    Bound<Text> m_last_time{this, "m_last_time"};
    // The last name of each page is the panel it shows, the same name as in the bindings below, so
    // both must change together.
    PageTabs<EActPage> m_Pages{this,
                               {{EActPage::eSummon, {"m_SummonPage", {}, "m_summon_panel"}},
                                {EActPage::eGift, {"m_GiftPage", {}, "m_NewGift_panel"}},
                                {EActPage::eRank, {"m_RankPage", {}, "m_RankUIForm"}},
                                {EActPage::eTask, {"m_TaskPage", {}, "m_RushTaskPanel"}}}};
    Panel<VK_UI::m_summon_panel> m_Summon{this, "m_summon_panel"};
    Panel<PackList> m_Gifts{this, "m_NewGift_panel"};
    Panel<VK_UI::m_RankUIForm> m_Rank{this, "m_RankUIForm"};
    Panel<EventTasks> m_Tasks{this, "m_RushTaskPanel"};
};

// The rules of the sprint.
class ActSummonRuleUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_rule_text{this, "m_rule_text"};
    // Both buttons close the screen.
    Bound<Button> m_close{this, "m_close"};
    Bound<Button> m_ShutRulePanel{this, "m_ShutRulePanel"};
};

}  // namespace VK_UI

/*
 * Declares the screen that joins the tabs, the list of a ranking and two separate windows for
 * rewards. The form keeps only the present choice itself; the resource rewards live in the
 * inherited RankUIFormState, where the red dots read them too. Methods that return FreeTask are
 * started and left to run, while TackReward returns a Task that the click handlers pass on.
 */
#pragma once

#include "game/Account/State/SocialState.h"
#include "game/Screens/Ranks/RankBoard.h"
#include "game/Screens/Ranks/RankRewards.h"
#include "game/Screens/Widgets/Choice.h"
#include "game/Screens/Widgets/Tabs.h"

namespace VK_UI {

// The rankings of all players, a tab for each. Other screens open it and press their tab:
//     VKTools::OpenUIAndClickButton("RankUIForm", "m_Boss", 200);
// Opened with a RankType, it also shows what the places of that one bring.
class RankUIForm final : public UIFormBase, public RankUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void ShowPanelReward(bool show) { SetShow(m_searchRed, show); }
    // Resource rewards can be taken only under the gather tab, so on other tabs the gift button
    // stays without a dot even if something waits. UpdateRed must therefore follow a change of
    // tab.
    void ShowRankReward(bool show) { SetShow(m_GiftRed, show && m_tabs.Chosen() == RankType::gather); }

private:
    FreeTask<> LoadResourceRank();
    void Show(RankType type);
    FreeTask<> Load(uint32_t about);
    FreeTask<> ShowBosses();
    void ShowDifficulties();
    void UpdateRed();
    void ShowRewards();
    void TrialRandReward(int32_t difficulty);
    void CollectReward();
    Task<> TackReward(std::vector<uint32_t> ids);

    // 0 until Load has been called for the present tab, and also for tabs that have nothing to
    // choose. For a boss it is the bossid, not the BossConfigId that m_boss uses.
    uint32_t m_about = 0;  // the boss, or the difficulty
    // Set when the form is opened with a RankType, and used up by the first ranking that gets
    // shown.
    bool m_asksForRewards = false;
    Choice<uint32_t> m_boss;
    Choice<int32_t> m_difficulty;

    Bound<Button> m_return{this, "UpPanel/m_return"};
    PageTabs<RankType> m_tabs{this,
                              {{RankType::mainline, {"LeftPanel/m_MainLine", "LeftPanel/m_chooseMainLine"}},
                               {RankType::gather, {"LeftPanel/m_Get", "LeftPanel/m_chooseGet"}},
                               {RankType::boss, {"LeftPanel/m_Boss", "LeftPanel/m_chooseBoss"}},
                               {RankType::varnok, {"LeftPanel/m_Ranked", "LeftPanel/m_chooseRanked"}},
                               {RankType::Trial, {"LeftPanel/m_Trial", "LeftPanel/m_chooseTrial"}}}};
    Bound<SceneObject> m_searchRed{this, "LeftPanel/m_Get/m_searchRed"};
    Bound<Button> m_Gift{this, "LeftPanel/m_Gift"};
    Bound<SceneObject> m_GiftRed{this, "LeftPanel/m_Gift/m_GiftRed"};
    Bound<SceneObject> m_BossRankPanel{this, "RankPanel/m_BossRankPanel"};
    Bound<SceneObject> m_allBossContent{this, "RankPanel/m_BossRankPanel/m_allBossContent"};
    Bound<SceneObject> m_TrialsRankPanel{this, "RankPanel/m_TrialsRankPanel"};
    Bound<SceneObject> m_allTrialContent{this, "RankPanel/m_TrialsRankPanel/m_allTrialContent"};
    Panel<RankBoard> m_ListPanel{this, "RankPanel/m_ListPanel"};
    // Serves boss, varnok and Trial; its dropdown is shown for Trial alone.
    Panel<RankRewardPanel> m_AllRankReward{this, "m_AllRankReward"};
    // The window for gather, whose rewards are taken here by hand, one by one or all at once.
    Bound<SceneObject> m_RankCollectReward{this, "m_RankCollectReward"};
    Bound<Button> m_shutCollect{this, "m_RankCollectReward/m_shutCollect"};
    Bound<Button> m_Rewardclose{this, "m_RankCollectReward/m_Rewardclose"};
    Bound<SceneObject> m_CollectRewardContent{this, "m_RankCollectReward/m_CollectRewardContent"};
    Bound<Button> m_oneallTack{this, "m_RankCollectReward/m_oneallTack"};
};

// A difficulty whose ranking can be chosen. Opened with its number.
class trials_difficulty_UIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    Bound<Button> Tap{this, "."};
    Bound<SceneObject> mChoose{this, "m_choose"};

private:
    Bound<Text> m_level{this, "m_level"};
};

}  // namespace VK_UI

/*
 * Declares the entrance screen and the nodes it is bound to. Its data comes from the inherited
 * state: Load fills it, UpdatePanelData shows it in the standing, and OpenRewards shows the rest
 * in a panel of its own with two pages. The red dots call back into the two public Show methods.
 */
#pragma once

#include "engine/UI/Slider.h"
#include "game/Account/State/BattleRoyaleState.h"
#include "game/Screens/UIFormBase.h"
#include "game/Screens/Widgets/Tabs.h"
#include "game/Tables/Config/Limits.h"

class RankVarnokConfig;

namespace VK_UI {

// The way into the battle royale: the player's rank and what it brings, and both kinds of matches.
class VarnokGameUIForm final : public UIFormBase, public VarnokGameUIFormState {
public:
    // These values are sent as the match type, so they have to agree with what the server expects.
    enum class GameType : uint32_t { eMatching = 1, eRanked = Limits::RankedRoyale };

    void OnInit(const Value& userdata) override;

    // The panel's dot has no key, so the first argument is ignored.
    void ShowPanelRed(const Value&, bool bRed) { SetShow(m_RankRed, bRed); }
    // The rank is the id of its row, as in the item's mConfigID, and not its place in the list.
    void ShowItemRed(int32_t rank, bool bRed);

private:
    // Starts from OnInit and runs on by itself, so it has to check that the form is still alive
    // after each wait.
    FreeTask<> Load();
    void UpdatePanelData();
    void UpSection();
    void OpenRewards();
    // Fills over time and sets up the red dots afterwards, unlike the weekly page, which has none.
    FreeTask<> RankReward();
    void WeekReward();
    void ShowOwnCard();
    Task<> Enter(GameType type);
    const RankVarnokConfig* OwnRank() const;

    Bound<Button> m_return{this, "m_return"};
    Bound<Button> m_RankBtn{this, "m_RankBtn"};
    Bound<Button> m_TaskBtn{this, "m_TaskBtn"};
    Bound<Button> m_ShopBtn{this, "m_ShopBtn"};
    Bound<Button> m_MatchMode{this, "m_MatchMode"};
    Bound<Button> m_RankedMode{this, "m_RankedMode"};
    Bound<Text> m_TimeText{this, "m_TimeText"};
    Bound<Text> m_SeasonText{this, "m_SeasonText"};
    Bound<Text> m_SeasonLeft{this, "m_SeasonLeft"};
    // Counts down to the end of the season. Kept so that it can be stopped before another one
    // starts.
    Ref<AI::Timer> m_clock;
    Bound<Button> m_DesBtn{this, "m_DesBtn"};
    Bound<SceneObject> m_DesDetailArea{this, "m_DesDetailArea"};
    Bound<Button> m_CloseAuctionDetail{this, "m_DesDetailArea/m_CloseAuctionDetail"};

    Bound<SceneObject> m_Standing{this, "m_Standing"};
    // Shown only while a new rank comes down.
    Bound<Image> m_AnimateDb{this, "m_AnimateDb"};
    Bound<Engine::Slider> m_ScoreSlider{this, "m_ScoreSlider"};
    Bound<Text> m_Scoretext{this, "m_ScoreSlider/m_Scoretext"};
    Bound<SceneObject> m_RankPanel{this, "m_RankPanel"};
    Bound<Text> m_RankName{this, "m_RankName"};
    Bound<Button> m_RankReward{this, "m_RankReward"};
    // Switched by ShowPanelRed alone.
    Bound<SceneObject> m_RankRed{this, "m_RankReward/m_RankRed"};

    Bound<SceneObject> m_AllRankReward{this, "m_AllRankReward"};
    Bound<Button> m_shut{this, "m_AllRankReward/m_shut"};
    Bound<Button> m_closeRankReward{this, "m_AllRankReward/m_closeRankReward"};
    // The order matters: OpenRewards takes page 0 for the rewards that come once and the other one
    // for the weekly rewards.
    Tabs m_Rewards{this,
                   {{"m_upbtn", "m_upbtn/m_upbtnchoose", "m_AllRankReward/m_ScrollView"},
                    {"m_weekbtn", "m_weekbtn/m_weekbtnchoose", "m_AllRankReward/m_weekreward"}}};
    // Holds the items that ShowItemRed searches.
    Bound<SceneObject> m_RewardContent{this, "m_RewardContent"};
    Bound<Text> m_weektexttip{this, "m_weekreward/m_weektexttip"};
    Bound<SceneObject> m_weekRewardContent{this, "m_weekRewardContent"};
    Bound<Image> m_head{this, "m_AllRankReward/m_head"};
    Bound<Image> m_frame{this, "m_AllRankReward/m_frame"};
    Bound<Text> m_Name{this, "m_AllRankReward/m_Name"};
    Bound<SceneObject> m_RankSelf{this, "m_AllRankReward/m_RankSelf"};
    Bound<Text> m_RankedPoint{this, "m_AllRankReward/m_RankedPoint"};
    Bound<Text> m_RankNameSelf{this, "m_AllRankReward/m_RankNameSelf"};
    Bound<SceneObject> m_Guide{this, "m_Guide"};
};

}  // namespace VK_UI

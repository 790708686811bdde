#pragma once

#include "game/Screens/UIFormBase.h"

class RankVarnokConfig;

// How the screens of the battle royale show what players have reached.
namespace VK_UI {

// The player has taken what a rank brings.
inline constexpr AI::Event<> RankRewardTaken{"UpdateRankRewards"};

// A rank: its sign, its name, and a star for each step within it. Opened with its boxed row.
class RankedIconUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowStar(int32_t filled, int32_t all);

private:
    Bound<Image> m_rankImage{this, "m_rankImage"};
    Bound<Text> m_Name{this, "m_Name"};
    Engine::BoundList<SceneObject> m_star{this, "m_star{0}", 1, 5};  // each holds a filled one
};

// A player, opened with his Msg::ChickenPlayerInfo. The screen around it shows the buttons that it needs.
class RankedHeadUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowText(const std::string& words);  // what he says, with its mark-up, for a while

    uint64_t mPlayerId = 0;
    Bound<SceneObject> mRankName{this, "m_RankDb"};
    Bound<Button> mOut{this, "m_Kickout"};
    Bound<Button> mAdd{this, "m_addFriend"};

private:
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Image> m_frame{this, "m_frame"};
    Bound<Text> m_userName{this, "m_userName"};
    Bound<SceneObject> m_Sign{this, "m_Sign"};
    Bound<SceneObject> m_RankIcon{this, "m_RankIcon"};
    Bound<Text> m_RankName{this, "m_RankName"};
    Bound<SceneObject> m_TeamChat{this, "m_TeamChat"};
    Bound<Text> m_Chatcontent{this, "m_TeamChat/m_Chatcontent"};
    Ref<AI::Timer> m_speech;
};

// What a rank brings to whoever reaches it, once. A tap takes it. Opened with the boxed row, as the next one.
class RankedRewardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowRed(bool bRed);

    int32_t mConfigID = 0;

private:
    void Show(const RankVarnokConfig& rank);
    Task<> Take();

    Bound<Text> m_task{this, "m_task"};
    Bound<SceneObject> m_reward{this, "m_reward"};
};

// What it brings each week.
class RankedWeekRewardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_task{this, "m_task"};
    Bound<SceneObject> m_reward{this, "m_reward"};
};

// The row of a rank by its number; null when there is none.
const RankVarnokConfig* RoyaleRank(uint32_t id);
// How far somebody is in it. The highest one has no end.
std::string PointsIn(const RankVarnokConfig& rank, int32_t points);
float ShareIn(const RankVarnokConfig& rank, int32_t points);

}  // namespace VK_UI

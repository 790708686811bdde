#pragma once

#include "engine/UI/Dropdown.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/SerializationConfigBase.h"

class MapCollectConfig;
class RankVarnokConfig;
namespace Msg {
class ResourceRankPlayer;
}

namespace VK_UI {

// What some places of a ranking bring.
struct RankRewardData {
    static constexpr int32_t Open = -1;  // all further places
    int32_t First = 0, Last = 0;
    SerializationConfigBase::IntMap Reward;
    int32_t Rank = 0;  // the player's own place

    std::string Places() const;  // "4-10"
    bool IsOwn() const { return Rank >= First && (Last == Open || Rank <= Last) && Rank; }
};
class RankRewardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_RankImg{this, "m_RankImg"};  // a medal
    Bound<Text> m_Num{this, "m_RankImg/m_Num"};
    Bound<Text> m_RankNum{this, "m_RankNum"};
    Bound<SceneObject> m_Current{this, "m_Current"};
    Bound<SceneObject> m_RewardPanel{this, "m_RewardPanel"};
};

// A rank of the battle royale with the goods that it brings at the end of a season.
class RankedSeasonUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_rankicon{this, "db/m_rankicon"};
    Bound<SceneObject> m_reward{this, "db/m_reward"};
    Bound<Text> m_rank{this, "db/m_rank"};
};

// Who was the first to win a resource level. Everybody else gets something for it, too.
class RankCollectUIItem final : public UIFormBase {
public:
    struct RankCollectData {
        std::shared_ptr<Msg::ResourceRankPlayer> Player;  // null as long as nobody has won it
        const MapCollectConfig* Config = nullptr;
    };
    void OnInit(const Value& userdata) override;

    Bound<Button> m_Get{this, "db/m_Get"};

private:
    Bound<Text> m_Title{this, "db/m_Title"};
    Bound<Text> m_username{this, "db/m_username"};
    Bound<SceneObject> m_noPlayer{this, "db/m_noPlayer"};
    Bound<SceneObject> m_headDb{this, "db/m_headDb"};
    Bound<Image> m_head{this, "db/m_headDb/m_head"};
    Bound<Image> m_frame{this, "db/m_frame"};
    Bound<SceneObject> m_userTitle{this, "db/m_userTitle"};
    Bound<SceneObject> m_RewardPanel{this, "db/m_RewardPanel"};
    Bound<SceneObject> m_Finish{this, "db/m_Finish"};
};

// The window with what the places of a ranking bring, as the panel of a screen.
class RankRewardPanel final : public UIFormBase {
public:
    void Show(std::vector<RankRewardData> rewards);
    void ShowSeason();  // of the battle royale

    Bound<Engine::Dropdown> m_Dropdown{this, "m_Dropdown"};  // difficulties; hidden when the screen has none

private:
    void Open();
    Bound<Button> m_shut{this, "m_shut"};
    Bound<Button> m_close{this, "m_close"};
    Bound<SceneObject> m_RewardContent{this, "m_RewardContent"};
};

}  // namespace VK_UI

#pragma once

#include "game/Screens/Tools/Lookup.h"
#include "game/Tables/Messages/C2SGetRank.h"
#include "game/Tables/Messages/RankItem.h"

namespace VK_UI {

// Whatever players are ranked by.
ENGINE_ENUM(RankType, int32_t, mainline = 0, gather = 1, boss = 2, varnok = 3, Trial = 4, eActSummon = 5)

struct RankInfo {
    RankType mRankType = {};
    std::shared_ptr<Msg::RankItem> mRankItemData;
};

// A player with his place: one of the first three, a row of the list, or the player himself. Opened with a RankInfo, or
// shown by the screen around it.
class RankUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Show(const RankInfo& info);
    void Clear(const std::string& name);  // nobody has that place

private:
    Bound<Text> m_rank{this, "m_rank"};
    Bound<Text> m_username{this, "m_username"};
    Bound<Image> m_head{this, "m_head"};
    Bound<Button> m_headButton{this, "m_head"};
    Bound<Image> m_frame{this, "m_frame"};
    Bound<SceneObject> m_userTitle{this, "m_userTitle"};
    Bound<Text> m_userLevelText{this, "m_userLevelText"};
    Bound<Image> m_rankinfo{this, "m_rankinfo"};     // the sign of a rank of the battle royale
    Bound<Text> m_RankedName{this, "m_RankedName"};  // its name
    Bound<SceneObject> m_BossChallengeType{this, "m_BossChallengeType"};
};

// The ranking itself, as the panel of a screen: the first three, the others, and below them the player.
class RankBoard final : public UIFormBase {
public:
    // Asks the server and shows what it tells; `about` is a boss or a difficulty. Of several that are asked for one
    // after the other, the last one counts: false for the others, and when there is no answer. Until then the last
    // ranking stays.
    FreeTask<bool> Load(RankType type, uint32_t about = 0);
    int32_t OwnRank() const { return m_ownRank; }  // 0 for none

private:
    Lookup m_lookup;
    int32_t m_ownRank = 0;
    Panel<RankUIItem> m_Podium[3] = {{this, "m_User1"}, {this, "m_User2"}, {this, "m_User3"}};
    Engine::BoundList<Image> m_Medals{this, "m_User{0}/Medal", 1, 3};
    Panel<RankUIItem> m_Own{this, "DownDb"};
    Bound<Text> m_Heading{this, "m_Heading"};  // of what counts
    Bound<SceneObject> m_Content{this, "m_Content"};
    Bound<SceneObject> m_Tip{this, "m_Tip"};  // over an empty list
};

}  // namespace VK_UI

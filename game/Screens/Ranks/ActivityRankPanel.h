#pragma once

#include "game/Screens/Ranks/RankBoard.h"
#include "game/Screens/Ranks/RankRewards.h"
#include "game/Tables/Config/Ranks/RankConfig.h"

namespace VK_UI {

// The ranking of an event, as a page of its screen: the parts "RankBoard" and "RankRewards".
//     Panel<m_RankUIForm> m_Rank{this, "m_RankUIForm"};
class m_RankUIForm final : public UIFormBase {
public:
    using Kind = RankRewardActivityConfig::EActivityRankType;
    void UpdateData(Kind kind);  // each time that the page opens

private:
    void RandReward(Kind kind);  // what its places bring
    Bound<Button> m_Gift{this, "m_Gift"};
    Panel<RankBoard> m_ListPanel{this, "m_ListPanel"};
    Panel<RankRewardPanel> m_AllRankReward{this, "m_AllRankReward"};
};

}  // namespace VK_UI

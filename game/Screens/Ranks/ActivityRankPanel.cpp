/*
 * Joins the event's ranking with its rewards: opening the page loads the list, and the gift button
 * shows what the places bring.
 */
#include "game/Screens/Ranks/ActivityRankPanel.h"

namespace VK_UI {

ENGINE_REGISTER(m_RankUIForm, UIFormBase);

void m_RankUIForm::UpdateData(Kind kind) {
    AddClick(m_Gift, [this, kind] { RandReward(kind); });
    m_ListPanel->Load(RankType::eActSummon);
}

void m_RankUIForm::RandReward(Kind kind) {
    std::vector<RankRewardData> rewards;
    // Own rank is read at the click, when Load has had time to fill it.
    for (const auto& row : DataConfig::Get<RankRewardActivityDataConfig>().values)
        if (row->type == kind) rewards.push_back({row->rankup, row->rankdown, row->reward, m_ListPanel->OwnRank()});
    m_AllRankReward->Show(std::move(rewards));
}

}  // namespace VK_UI

/*
 * Shows a panel with one row per rarity, giving its name and its present chance in percent; the
 * panel starts hidden and OpenPanel brings it up.
 */
#include "game/Screens/Forge/EquipProbabilityUIGroup.h"

#include "game/Screens/Equipment/EquipRates.h"
#include "game/Screens/Tools/TextTools.h"

namespace VK_UI {

ENGINE_REGISTER(EquipForgingUIItem, UIFormBase);
ENGINE_REGISTER(EquipProbabilityUIGroup, UIFormBase);

void EquipForgingUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* rate = userdata.TryGet<EquipRate>();
    if (!rate) return;
    ShowRarity(m_beforeDb, rate->Rank, 0);
    SetText(m_RareName, VKTools::GetRankNameByRank(static_cast<::Rank>(rate->Rank)));
    SetText(m_beforeNum, Percent(rate->Now));
}

void EquipProbabilityUIGroup::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    Hide();
    AddClick(m_shadow, [this] { Hide(); });
    AddClick(m_Shut, [this] { Hide(); });
}
void EquipProbabilityUIGroup::OpenPanel() {
    Show();
    // The rates are fetched at each opening, so the rows follow the player's progress.
    FillItems<EquipForgingUIItem>(m_EquipmentRate, EquipRatesNow());
}

}  // namespace VK_UI

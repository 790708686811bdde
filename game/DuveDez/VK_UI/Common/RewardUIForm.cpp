/*
 * Lists the rewards passed in, each with its own equipment or relic record where it has one, and
 * closes on a tap on either button.
 */
#include "game/DuveDez/VK_UI/Common/RewardUIForm.h"

namespace VK_UI {

ENGINE_REGISTER(RewardUIForm, UIFormBase);

void RewardUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_Bg, [this] { Close(); });
    AddClick(m_barImg, [this] { Close(); });
    const auto* rewards = userdata.TryGet<std::vector<RewardDetail>>();
    // The buttons are bound by now, so an empty form can still be closed.
    if (!rewards) return;
    std::vector<RewardItemDetail> items;
    for (const auto& [id, num, equipment, relic] : *rewards)
        items.push_back({.id = id, .num = num, .equipmentInfo = equipment, .relicEquipmentInfo = relic});
    FillItems<RewardItem>(&m_ScrollView->Content()->Object(), std::move(items));
}

}  // namespace VK_UI

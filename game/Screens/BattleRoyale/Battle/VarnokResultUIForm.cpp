/*
 * Shows how a match ended, either straight after the battle or later from a settlement handed in
 * as userdata. Both forms pass the settlement to the same group panel; the one after the battle
 * adds victory or defeat and the equipment won, and forgets the match when it closes.
 */
#include "game/Screens/BattleRoyale/Battle/VarnokResultUIForm.h"

#include "game/Account/State/RoyaleMatch.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Messages/ChickenSettlement.h"
#include "game/Tables/Messages/Equipment.h"
#include "game/Tables/Messages/S2CChickenStartMatch.h"

namespace VK_UI {

ENGINE_REGISTER(VarnokResultUIForm, UIFormBase);
ENGINE_REGISTER(VarnokResultGroupUIForm, UIFormBase);

void VarnokResultUIForm::OnInit(const Value& userdata) {
    BattleEnd::OnInit(userdata);
    if (const auto battle = VKUIManager::GetByName("VarnokBattleUIform")) battle->Close();
    LetLeave({m_InfoMask});
    Take([this](const Msg::S2CChickenStartMatch&) { ClosePanel(); });  // his team looks for the next one
    AddClick(m_Detail, [] { VKUIManager::Open("BattleStopUIform", UIScene::Battle, true); });
    // The ways out are wired above, so the player can still leave when there is no settlement to
    // show.
    const auto result = RoyaleMatch::Settlement;
    if (!result) return;
    SettlementUIGroup::TellSeen(false);

    // Only rank 1 is a victory; any other value, 0 included, shows the defeat.
    SetShow(m_Victory, result->Rank() == 1);
    SetShow(m_Fail, result->Rank() != 1);
    std::vector<RewardItemDetail> won;
    for (const auto& piece : result->Equips()) {
        const auto info = std::make_shared<VK_Base::Data::EquipmentInfo>(VKTools::GetEquipmentInfoByNetMess(*piece));
        won.push_back({.id = info->id, .num = 1, .equipmentInfo = info});
    }
    SetShow(m_RewardImage, !won.empty());
    FillItems<RewardItem>(m_Reward, won);
    m_Result->Show(*result);
    // True for ranks 1 and 2 only. A second place therefore shows the defeat and still counts
    // here, while rank 0 does not.
    ShowMvp(result->Rank() > 0 && result->Rank() <= 2);
}

void VarnokResultUIForm::OnClose(const Value& userdata) {
    BattleEnd::OnClose(userdata);
    // The settlement is read from this state in OnInit, so it is dropped only on closing.
    RoyaleMatch::Forget();
}

void VarnokResultGroupUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_InfoMask, [this] { Close(); });
    // Userdata without a settlement yields null; the form then stays empty until a click on the
    // mask closes it.
    const auto result = userdata.AsOr(std::shared_ptr<Msg::ChickenSettlement>());
    if (!result) return;
    SettlementUIGroup::TellSeen(true);
    m_Result->Show(*result);
}

}  // namespace VK_UI

/*
 * Asks for a way to pay and returns it as a ZfType, or nothing if the window closes unconfirmed or
 * doesn't open. Choose waits for a completion that Decide settles through mBuyCall.
 */
#include "game/Screens/Recharge/PayUIForm.h"

#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"

namespace VK_UI {

ENGINE_REGISTER(PayUIForm, UIFormBase);

Engine::Task<std::optional<ZfType>> PayUIForm::Choose(int32_t rechargeAllID) {
    using Choice = std::optional<ZfType>;
    const Engine::Completion<Choice> chosen;
    PayUIParam param;
    param.mRechageAllConfigID = rechargeAllID;
    param.mBuyCall = [chosen](bool bOK, ZfType type) { chosen.Settle(bOK ? Choice(type) : Choice()); };
    const auto opening = VKUIManager::Open<PayUIForm>(UIScene::OutSide, param);
    const bool isOpen = co_await opening;
    if (!isOpen) co_return Choice();
    const auto choosing = chosen.Wait();
    co_return co_await choosing;
}

void PayUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* param = userdata.TryGet<PayUIParam>();
    if (!param) return;
    mParam = *param;
    AddClick(m_close, [this] { Close(); });
    // Deciding first empties mBuyCall, so the Decide(false) from closing can't turn the
    // confirmation into a refusal.
    AddClick(m_Confirm, [this] {
        Decide(true);
        Close();
    });
    // One way is selected from the start; Decide takes anything but m_ToggleWx as eZFB.
    m_ToggleZfb->SetOn(true);
    const auto* good = RechargeAllConfig::Get(mParam.mRechageAllConfigID);
    if (!good) return;
    SetLanguage(m_RechargeItem, good->title);
    SetText(m_Price, MoneyConfig::GetCNYString(good->moneydiscount));
}

void PayUIForm::Decide(bool bOK) {
    if (const auto call = std::exchange(mParam.mBuyCall, {}))
        call(bOK, m_ToggleWx->IsOn() ? ZfType::eWx : ZfType::eZFB);
}

}  // namespace VK_UI

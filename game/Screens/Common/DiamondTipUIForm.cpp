/*
 * Offers an exchange of gold diamonds for missing diamonds and closes once it has succeeded.
 */
#include "game/Screens/Common/DiamondTipUIForm.h"

#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/MessageTools.h"

namespace VK_UI {

ENGINE_REGISTER(DiamondTipUIForm, UIFormBase);

void DiamondTipUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const Bound<Button>* button : {&m_shutTip, &m_CancelBtn, &m_close})
        VKTools::AddListener(*button, [this] { Close(); });
    const auto* need = userdata.TryGet<int32_t>();
    if (!need) return;
    // Ten diamonds for each gold one: a need of 250 offers 25.
    m_gold = *need / 10;
    SetText(m_zuanNum, std::to_string(*need));
    SetText(m_jinNum, std::to_string(m_gold));
    VKTools::AddListener(m_OK, [this] { return Exchange(m_gold); });
}

// The amount comes as a copy because this form may be gone after the wait. The open question is
// therefore looked up anew and closed only if it offers the same: after 25 were exchanged, a newer
// one for 40 stays.
Engine::Task<> DiamondTipUIForm::Exchange(int32_t gold) {
    const auto exchange = VKTools::ExchangeGold(gold);
    const bool exchanged = co_await exchange;
    // He may have closed this one meanwhile, and been asked the same again.
    const auto question = VKUIManager::Get<DiamondTipUIForm>();
    if (exchanged && question && question->m_gold == gold) question->Close();
}

}  // namespace VK_UI

/*
 * Asks whether to exchange for an amount that the opener passes as an int32_t, shows both sides of
 * the exchange, and sends the request when confirmed.
 */
#include "game/DuveDez/VK_UI/Forms/DiamondTipUIForm.h"

#include "game/DuveDez/Msg/C2SGoldExchange.h"
#include "game/DuveDez/Msg/S2CGoldExchange.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/VK_UI/Tools/ControlTools.h"

namespace VK_UI {

ENGINE_REGISTER(DiamondTipUIForm, UIFormBase);

void DiamondTipUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const Bound<Button>* button : {&m_shutTip, &m_CancelBtn, &m_close})
        VKTools::AddListener(*button, [this] { Close(); });
    const auto* need = userdata.TryGet<int32_t>();
    // Without an amount the form can still be closed, but the confirm button gets no listener.
    if (!need) return;
    // Ten of what is needed cost one: a need of 250 asks for 25, and this smaller number is what
    // the request carries.
    const int32_t gold = *need / 10;
    SetText(m_zuanNum, std::to_string(*need));
    SetText(m_jinNum, std::to_string(gold));
    VKTools::AddListener(m_OK, [this, gold] { Exchange(gold); });
}

Engine::Task<> DiamondTipUIForm::Exchange(int32_t gold) {
    const auto request = std::make_shared<Msg::C2SGoldExchange>();
    request->SetNum(static_cast<uint32_t>(gold));
    const auto wait = Varnok::NetworkBytesMessageManager::WaitSend<Msg::S2CGoldExchange>(
        Msg::ID::Msg_C2SGoldExchange, Msg::ID::Msg_S2CGoldExchange, request, 6);
    const auto reply = co_await wait;
    // The player may have closed the form during the wait. Without a reply it stays open.
    if (IsAlive() && reply) Close();
}

}  // namespace VK_UI

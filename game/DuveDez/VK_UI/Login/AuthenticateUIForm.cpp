/*
 * Asks for the player's real name and identity number and has them checked. If they pass, it keeps
 * them, closes, requests the list of servers with them, and at last tells the others by trigger.
 */
#include "game/DuveDez/VK_UI/Login/AuthenticateUIForm.h"

#include "game/BaseHot/LOG.h"
#include "game/DuveDez/Msg/C2SGetAllServers.h"
#include "game/DuveDez/Msg/S2CGetAllServers.h"
#include "game/DuveDez/VK_UI/Login/ShiMingRenZeng.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"

namespace VK_UI {

ENGINE_REGISTER(AuthenticateUIForm, UIFormBase);

void AuthenticateUIForm::OnInit(const Value&) {
    UIFormBase::OnInit({});
    AddClick(m_AutheConfirm, [this] { Confirm(); });
}

Engine::Task<> AuthenticateUIForm::Confirm() {
    // Copies, because the fields can change or vanish during the wait, and the values that were
    // checked are the ones to keep.
    const std::string name = m_identityName->GetText(), number = m_identityNumber->GetText();
    if (name.empty() || number.empty()) {
        ShowTips(Language(name.empty() ? "请正确输入姓名" : "请正确输入身份证号码"));
        co_return;
    }
    // Off until the answer is there, so that a second tap can't start another check.
    m_AutheConfirm->SetInteractable(false);
    const auto check = ShiMingRenZeng::Check(name, number);
    const auto result = co_await check;
    // The form may have been closed meanwhile, and then its members mustn't be touched.
    if (!IsAlive()) co_return;
    m_AutheConfirm->SetInteractable(true);
    if (!result.IsSucceed()) {
        ShowTips(Language("实名认证失败, 请检查姓名与身份证号码。"));
        co_return;
    }
    LOG::log("验证结果 : True");
    mbCheckOk = msNeedSave = true;
    mName = name;
    mIdentityNumber = number;
    Close();

    const auto request = std::make_shared<Msg::C2SGetAllServers>();
    // The user's name goes along only if a login result is at hand.
    if (NewLoginUIFormState::mLoginResult) request->SetUserName(NewLoginUIFormState::mLoginResult->UserName());
    request->SetInfo(Identity());
    const auto wait = Varnok::NetworkBytesMessageManager::WaitSend<Msg::S2CGetAllServers>(
        Msg::ID::Msg_C2SGetAllServers, Msg::ID::Msg_S2CGetAllServers, request, 6);
    co_await wait;
    // Comes after the wait, so that listeners act only when the request for the servers is over.
    PostTrigger("SHI_MING_REN_ZENG", true);
}

}  // namespace VK_UI

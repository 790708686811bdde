/*
 * Has the typed name and identity number checked, and on success keeps them in the form's state
 * and closes it. Only then is the server list asked for and Authenticated posted.
 */
#include "game/Screens/Login/AuthenticateUIForm.h"

#include "game/Framework/LOG.h"
#include "game/Screens/Login/ShiMingRenZeng.h"

namespace VK_UI {

ENGINE_REGISTER(AuthenticateUIForm, UIFormBase);

void AuthenticateUIForm::OnInit(const Value&) {
    UIFormBase::OnInit({});
    AddClick(m_AutheConfirm, [this] { return Confirm(); });
}

Engine::Task<> AuthenticateUIForm::Confirm() {
    const std::string name = m_identityName->GetText(), number = m_identityNumber->GetText();
    if (name.empty() || number.empty()) {
        ShowTips(Language(name.empty() ? "请正确输入姓名" : "请正确输入身份证号码"));
        co_return;
    }
    m_AutheConfirm->SetInteractable(false);
    const auto check = ShiMingRenZeng::Check(name, number);
    const auto result = co_await check;
    // The form may have gone during the wait, and its button with it.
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

    // The form is closed by now, so what follows uses static calls alone.
    const auto told = NewLoginUIFormState::AskForServers();
    co_await told;
    AI::TriggerBus::PostTrigger(Authenticated);
}

}  // namespace VK_UI

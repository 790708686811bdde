// Log-in with the account of a store. It needs neither credentials nor an identity.
#include "engine/Core/Log.h"
#include "engine/Files/Preferences.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Text/JsonExtension.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Login/NewLoginUIForm.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2STapTapLogin.h"
#include "game/Tables/Messages/QaaAppInfo.h"

namespace VK_UI {
namespace {

constexpr uint32_t TapTap = 0, OpenSDK = 1;  // as the server counts

// Set by the callback of "initialize" and not cleared again, so a form opened later goes straight
// to CreateLoginAI.
bool s_initialised = false;  // the OpenSDK, once for all forms

struct OpenLoginResponse {
    int32_t code = 0;
    std::string message, data, signature, algorithm;
    ENGINE_RECORD(OpenLoginResponse, code, message, data, signature, algorithm)
};

}  // namespace

// Read from the parameter table at every call. eNone means the game's own accounts with name and
// password; the other kinds take the path through LoginWithStore.
ELogicSDKType NewLoginUIForm::GetLoginSDKType() {
    return static_cast<ELogicSDKType>(ParamConfig::GetInt(ParamId::LoginKind, false));
}

// Does nothing for eNone, where OnInit creates the flow itself. For the OpenSDK the flow has to
// wait for the callback, so until then there are no nodes to jump to.
void NewLoginUIForm::SetUpSDK() {
    if (GetLoginSDKType() == ELogicSDKType::eTaptap) {
        TapLogin::Initialize();
        CreateLoginAI();
    } else if (GetLoginSDKType() == ELogicSDKType::eOpenSDK && s_initialised) {
        CreateLoginAI();
    } else if (GetLoginSDKType() == ELogicSDKType::eOpenSDK) {
        OpenSDKCallback::Call(
            "initialize", Engine::Make<OpenSDKCallback>("OpenSDK初始化失败", [self = Ref(this)](const std::string&) {
                // Set even if the form has gone meanwhile, since the SDK is ready all the same.
                // Just the flow needs a living form.
                s_initialised = true;
                if (self) self->CreateLoginAI();
            }));
    }
}

Engine::FreeTask<> NewLoginUIForm::LoginWithStore(Call finish) {
    SetShow(m_LoginWindow, false);
    SetShow(m_RegisterWindow, false);
    if (GetLoginSDKType() != ELogicSDKType::eTaptap) {
        OpenSDKCallback::Call("login", Engine::Make<OpenSDKCallback>(
                                           "OpenSDK登陆失败", [self = Ref(this), finish](const std::string& response) {
                                               if (self) self->OnOpenSDKLoginResponse(response, finish);
                                           }));
        // This ends the coroutine but not the log-in: finish lives on in the callback, which hands
        // it to OnOpenSDKLoginResponse.
        co_return;
    }
    const auto login = TapLogin::Login();
    const auto token = co_await login;
    // Without a token finish isn't called, so the flow stays at its log-in step. The log-in button
    // can start that step again.
    if (!IsAlive() || !token) co_return;
    const auto request = std::make_shared<Msg::C2STapTapLogin>();
    request->SetSdkType(TapTap);
    request->SetAccessToken(token->AccessToken);
    request->SetMacKey(token->MacKey);
    request->SetTapTapUserName("");
    request->SetDeviceId(Engine::Platform::DeviceId());
    SendStoreLogin(request, std::move(finish));
}

void NewLoginUIForm::OnOpenSDKLoginResponse(const std::string& response, Call finish) {
    const auto login = Varnok::JsonUtils::ParseJson<OpenLoginResponse>(response);
    if (!login) return LOG::logError("恢复OpenSDK response json 失败");
    const auto info = std::make_shared<Msg::QaaAppInfo>();
    info->SetData(login->data);
    info->SetSignature(login->signature);
    info->SetUserId(response);
    const auto request = std::make_shared<Msg::C2STapTapLogin>();
    request->SetSdkType(OpenSDK);
    request->SetQaaAppInfo(info);
    SendStoreLogin(request, std::move(finish));
}

// Both stores end here. TakeLogin must come before finish, because the next step of the flow looks
// at the server that TakeLogin has selected. An answer without LoginInfo counts as a failure and
// leaves the flow where it is.
Engine::FreeTask<> NewLoginUIForm::SendStoreLogin(std::shared_ptr<Msg::C2STapTapLogin> request, Call finish) {
    const auto reply = co_await AskOnce(*request, 30);
    if (!IsAlive() || !reply || !reply->LoginInfo()) co_return;
    TakeLogin(reply->LoginInfo());
    if (finish) finish();
}

void NewLoginUIForm::LoginOut() {
    if (GetLoginSDKType() == ELogicSDKType::eTaptap) return TapLogin::Logout();
    if (GetLoginSDKType() == ELogicSDKType::eNone) return;
    OpenSDKCallback::Call("logout", Engine::Make<OpenSDKCallback>("OpenSDK登出失败", [](const std::string&) {
                              // The order matters: the old form is closed before the data is
                              // wiped, and the new one opens after it and so starts from empty
                              // settings. DeleteAll takes the agreement to the policies with it,
                              // so the player has to tick the box again.
                              VKUIManager::CloseUI<NewLoginUIForm>();
                              Engine::Preferences::Current().DeleteAll();
                              Engine::Preferences::Current().Flush();
                              ForgetLast();
                              SaveAllLoginAccount({});
                              VKUIManager::Open<NewLoginUIForm>(UIScene::Login);
                          }));
}

}  // namespace VK_UI

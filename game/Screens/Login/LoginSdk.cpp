/*
 * Passes log-in calls to two stores through Engine::Services and brings their answers back to the
 * main thread. OpenSDKCallback gives the answer to a stored function, while TapLogin::Login lets a
 * coroutine wait for it.
 */
#include "game/Screens/Login/LoginSdk.h"

#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Screens/Login/LoginSettings.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

using Engine::Service;

void OpenSDKCallback::onSuccess(const std::string& response) {
    // The captured reference keeps the callback alive until the timer runs, even if its caller has
    // let go of it.
    AI::Timer::WaitMainThread(0, [self = Engine::Ref(this), response] {
        if (self->mSucceedCall) self->mSucceedCall(response);
    });
}

void OpenSDKCallback::onError(const std::string& error) {
    AI::Timer::WaitMainThread(0, [self = Engine::Ref(this), error] {
        LOG::log("opensdk onError error = " + error);
        UIFormBase::ShowTips(Language(self->mErrorInfo));
    });
}

void OpenSDKCallback::Call(std::string method, const Engine::Ref<OpenSDKCallback>& callback) {
    Engine::Services::Call(
        {Service::LogIn, "OpenSDK." + std::move(method), {}, [callback](const Engine::ServiceCall::Values& answer) {
             // The size is tested first, so a short answer counts as a failure with an empty
             // reason and answer[1] is read only where it exists.
             if (answer.size() < 2 || answer[0] != "success")
                 callback->onError(answer.size() < 2 ? "" : answer[1]);
             else
                 callback->onSuccess(answer[1]);
         }});
}

void TapLogin::Initialize() {
    Engine::Services::Call({Service::LogIn, "TapLogin.Init", {LoginSettings::Get().StoreClientId}});
}

Engine::Task<std::optional<TapLogin::Token>> TapLogin::Login() {
    // Both lambdas hold copies of this, and settling one of them ends the wait below.
    const Engine::Completion<Engine::ServiceCall::Values> answered;
    const auto settle = [answered](const Engine::ServiceCall::Values& answer) {
        AI::Timer::WaitMainThread(0, [answered, answer] { answered.Settle(answer); });
    };
    Engine::Services::Call({Service::LogIn, "TapLogin.Login", {}, settle});
    const auto wait = answered.Wait();
    const auto answer = co_await wait;
    std::optional<Token> token;
    // Success takes exactly three values: the word, the access token and the key. Anything else is
    // logged and returns an empty optional.
    if (answer.size() == 3 && answer[0] == "success")
        token = {answer[1], answer[2]};
    else
        LOG::logError("OpenSDK 登录错误: " + (answer.size() > 1 ? answer[1] : std::string()));
    co_return token;
}

void TapLogin::Logout() {
    Engine::Services::Call({Service::LogIn, "TapLogin.Logout"});
}

}  // namespace VK_UI

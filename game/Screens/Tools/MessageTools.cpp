/*
 * Carries messages between the server, the player and the screens: it shows errors, builds the
 * login, exchanges currency, reports events and presses buttons on the player's behalf. The login
 * is filled from the static fields of InGamingData, which must be set before. OpenUIAndClickButton
 * is the longest path: it opens a form, waits for each button to be ready, and gives way as soon
 * as the player acts himself.
 */
#include "game/Screens/Tools/MessageTools.h"

#include "engine/Core/Time.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/UIRoot.h"
#include "game/Screens/Widgets/ButtonDataComponent.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/Tables/Messages/C2SGoldExchange.h"
#include "game/Tables/Messages/C2SLoginGame.h"
#include "game/Tables/Messages/C2SLogMsg.h"

namespace VK_UI::VKTools {

bool GetErrorMessageByErrorId(uint32_t errorId) {
    if (!errorId) return false;
    const auto* row = DataConfig::GetConfig<ErrorConfig>(static_cast<int32_t>(errorId), false);
    // An error without a row still shows its number: 7 gives the text of Error_Unknown followed by
    // 7.
    UIFormBase::ShowTips(row ? Language(row->text) : Language("Error_Unknown") + std::to_string(errorId), 3);
    return true;
}

std::shared_ptr<Msg::C2SLoginGame> CreateLoginGameMsg(bool isAgain) {
    using VK_Base::InGamingData;
    auto login = std::make_shared<Msg::C2SLoginGame>();
    // A server has to be chosen by now, since the pointer is followed without a check.
    login->SetServer(InGamingData::server->ServerId());
    login->SetUserName(InGamingData::userName);
    login->SetSid(InGamingData::sID);
    login->SetIsAgain(isAgain);
    login->SetDeviceId(Engine::Platform::DeviceName());
    return login;
}

Engine::Task<bool> ExchangeGold(int32_t gold) {
    Msg::C2SGoldExchange request;
    request.SetNum(static_cast<uint32_t>(gold));
    // Spend also gives no reply, and sends nothing, while the same exchange is still on its way;
    // the result is false then too.
    const auto reply = co_await Spend(request);
    co_return reply != nullptr;
}

void Report(std::string_view logId, std::vector<std::string> params) {
    Msg::C2SLogMsg report;
    report.SetLogId(std::string(logId));
    report.SetDeviceId(Engine::Platform::DeviceId());
    report.Params() = std::move(params);
    // Nothing waits for an answer, so the caller doesn't learn whether the report arrived.
    Send(report);
}

namespace {

// Whoever presses a button later sees whether the player has chosen himself meanwhile.
bool HasChosen(const std::string& form, int64_t since) {
    // A form that has been closed gives false; the caller then finds no button and stops there.
    const auto open = VKUIManager::GetByName(form);
    return open
           && std::ranges::any_of(open->Object().GetComponentsInChildren<ButtonDataComponent>(true),
                                  [since](const auto& button) { return button->LastAction() > since; });
}

}  // namespace

// The strings are taken by value because the coroutine goes on after its caller has returned, and
// the lambdas below refer to these copies.
Engine::FreeTask<> OpenUIAndClickButton(std::string uiFormName, std::string buttonName, int32_t waitTime,
                                        std::string nextButton) {
    const auto opening = VKUIManager::Open(uiFormName, UIScene::OutSide);
    if (!co_await opening) co_return;
    // The mark is set once the form is open. A button action later than this counts as the
    // player's own.
    int64_t actions = ButtonDataComponent::Actions();
    for (const std::string& name : {buttonName, nextButton}) {
        // Without a nextButton the second round ends here, after a single click.
        if (name.empty()) co_return;
        Engine::Completion<> pause;
        AI::Timer::WaitSecond(waitTime, [pause] { pause.Settle(); });
        const auto wait = pause.Wait();
        co_await wait;
        // Looks the button up afresh each time, since the form can close or change between two
        // waits.
        const auto find = [&uiFormName, &name] {
            const auto form = VKUIManager::GetByName(uiFormName);
            const auto node = form ? UIFormBase::FindObject(&form->Object(), name) : Engine::Ref<Engine::SceneObject>();
            return node ? node->GetComponentInChildren<Engine::Button>() : Engine::Ref<Engine::Button>();
        };
        // A form that still asks the server has it later, or listens later.
        constexpr double Patience = 10;
        const double end = Engine::Time::Real() + Patience;
        // Ends when the button has a listener, the form is gone or ten seconds have passed. After
        // the ten seconds a button without a listener is still pressed.
        const auto ready = Engine::Tasks::Until([&uiFormName, &find, end] {
            const auto button = find();
            return (button && !button->Clicked.IsEmpty()) || !VKUIManager::GetByName(uiFormName)
                   || Engine::Time::Real() > end;
        });
        co_await ready;
        // Checked after both waits, so that a tap during either of them is noticed.
        if (HasChosen(uiFormName, actions)) co_return;
        const auto button = find();
        if (!button) {
            LOG::logError(uiFormName + " has no button " + name);
            co_return;
        }
        LOG::log("执行该页面的" + name + "按钮");
        button->Invoke();
        // Moves the mark past the click just made, which would otherwise pass for the player's in
        // the second round.
        actions = ButtonDataComponent::Actions();
    }
}

}  // namespace VK_UI::VKTools

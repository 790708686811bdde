// The account: log-in and registration, the accounts of this device, the user centre, and the identity.
#include "engine/Platform/Platform.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Common/QuestionUIForm.h"
#include "game/Screens/Common/TipsFrame.h"
#include "game/Screens/Login/AuthenticateUIForm.h"
#include "game/Screens/Login/NewLoginUIForm.h"
#include "game/Screens/Login/PlayTime.h"
#include "game/Screens/Login/ShiMingRenZeng.h"
#include "game/Screens/Widgets/DropdownButtonEvent.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Messages/C2SLogin.h"
#include "game/Tables/Messages/C2SRegister.h"
#include "game/Tables/Messages/IdentityInfo.h"
#include "game/Tables/Messages/RoleServer.h"
#include "game/Tables/Messages/ServerInfoProto.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {
namespace {

// When the time to play of the one who is logged in is over.
Engine::Ref<AI::Timer> s_endOfPlay;

}  // namespace

Engine::Task<> NewLoginUIForm::SubmitLogin(Call finish) {
    if (!CheckAccountPasswordFormat(m_Username->GetText(), m_Password->GetText())) co_return;
    // Off while the request runs, so that a second click can't send another. It goes on again
    // before the reply is examined, or a failed attempt would leave it dead.
    m_UserLogin->SetInteractable(false);
    const auto login = RequestLogin(m_Username->GetText(), m_Password->GetText());
    // This takes in the identity check too, so the button may stay off until the player has proved
    // who he is.
    const LoginReply reply = co_await login;
    if (!IsAlive()) co_return;
    m_UserLogin->SetInteractable(true);
    if (!reply) co_return;
    SetShow(m_LoginWindow, false);
    finish();
    UpdateServerInfoOrUserButton();
}

// Gives null for empty input, a missing answer or a closed form. Otherwise it returns once
// CheckRealName is through. The hearers and the play timer of the previous attempt are stopped
// first, or they could act on the new account.
Engine::Task<NewLoginUIForm::LoginReply> NewLoginUIForm::RequestLogin(std::string account, std::string password) {
    StopHearing(Authenticated);
    StopHearing(TipsClosed);
    StopPlayTimer();
    if (account.empty() || password.empty()) co_return nullptr;

    Msg::C2SLogin request;
    request.SetUserName(account);
    request.SetPassWord(password);
    request.SetDeviceId(Engine::Platform::DeviceName());
    Msg::Answer<Msg::S2CLogin> reply = co_await Ask(request);
    // He has changed the account, and log-ins that were given up before are answered first.
    for (int late = 0; late < m_givenUp && IsAlive() && reply && reply->UserName() != account; ++late)
        reply = co_await Ask(request);
    // Counts requests that ended with neither an answer nor an error, as their answers may still
    // arrive. Say A's log-in was given up and B's follows: m_givenUp is 1, the first reply names
    // A, and the loop above asks once more to get B's.
    if (!reply && !reply.Error()) ++m_givenUp;
    if (!IsAlive() || !reply) co_return nullptr;

    // Must precede CheckRealName, which works out age and remaining time from the server's clock.
    if (reply->HasServerTime()) ServerTime::SetServerTime(static_cast<int64_t>(reply->ServerTime()));
    Record({account, password});
    TakeLogin(reply);
    const auto check = CheckRealName(reply);
    co_await check;
    co_return reply;
}

// Shared by log-ins with a password and with a store.
void NewLoginUIForm::TakeLogin(const LoginReply& reply) {
    // Of another account that he tried to enter with, some may have come already.
    VK_Base::Data::AccountInfo::RecreateInstance();
    mLoginResult = reply;
    Varnok::PlayerSelfDatabase::userName = reply->UserName();
    Varnok::NetDataWrapper::SetSpecial(reply->Sid());
    // If ChoosedServer() accepts this one, the flow skips the choice of a district and goes on to
    // enter.
    mNowSelectServer = reply->LastServerId();
    UpdateServerInfoOrUserButton();
}

void NewLoginUIForm::RegisterAccount(Call finish) {
    SetShow(m_LoginWindow, false);
    SetShow(m_RegisterWindow, true);
    // The button carries the finish of the waiting log-in step, so a registration leads on just as
    // a log-in does.
    AddClick(m_UserRegister, [this, finish] { return SubmitRegister(finish); });
}

Engine::Task<> NewLoginUIForm::SubmitRegister(Call finish) {
    // Copied before the first wait, since the player can edit the fields while the server answers.
    const Account account{m_RegisterUsername->GetText(), m_RegisterPassword->GetText()};
    if (!CheckAccountPasswordFormat(account.Name, account.Password)) co_return;
    m_UserRegister->SetInteractable(false);
    Msg::C2SRegister request;
    request.SetUserName(account.Name);
    request.SetPassWord(account.Password);
    request.SetDeviceId(Engine::Platform::DeviceName());
    const auto registered = co_await Ask(request);
    if (!IsAlive()) co_return;
    m_UserRegister->SetInteractable(true);
    // Whoever has gone back meanwhile logs in with another account.
    const auto isWanted = [this] { return IsAlive() && m_RegisterWindow->IsActive(); };
    if (!registered || !isWanted()) co_return;
    const auto login = RequestLogin(account.Name, account.Password);
    const LoginReply reply = co_await login;
    // Asked again, because RequestLogin can wait long for the identity check and he may have left
    // the window in that time.
    if (reply && isWanted()) finish();
}

// --- Who may play

Engine::Task<> NewLoginUIForm::CheckRealName(LoginReply reply) {
    using Identity = AuthenticateUIFormState;
    // An empty result marks a number from which no birthday can be read. Such a number doesn't
    // count as a known identity, and the player is asked for it.
    const auto birthday = [](const std::string& number) {
        return ShiMingRenZeng::GetBirthdayByIdentityCardId(number, true);
    };
    const auto& known = reply->Info();
    if (known && !birthday(known->Number()).empty()) {
        Identity::mName = known->Name();
        Identity::mIdentityNumber = known->Number();
    } else {
        LOG::log("登陆逻辑, 阻塞在实名验证过程, 直到认证成功");
        const Engine::Completion<> verified;
        // Heard before the form opens, so that its news can't be missed. The next RequestLogin
        // removes this hearer.
        Hear(Authenticated, [verified] {
            LOG::log("实名认证成功, 继续登陆逻辑");
            verified.Settle();
        });
        VKUIManager::Open<AuthenticateUIForm>(UIScene::Login);
        const auto wait = verified.Wait();
        // Whoever posts Authenticated must have filled in mIdentityNumber by then, because the age
        // below is worked out from it.
        co_await wait;
        if (!IsAlive()) co_return;
    }

    const auto now = Engine::DateTime::FromUnixSeconds(ServerTime::GetNowServerSecondTime(true));
    const PlayTime play = PlayTime::For(ShiMingRenZeng::CalculateAge(birthday(Identity::mIdentityNumber)), now);
    if (!play.Notice.empty()) TipsFrame::Show(play.Notice);
    // The log-in is not undone at once: the player reads the notice first, and closing it takes
    // him back to the log-in.
    if (!play.Allowed) Hear(TipsClosed, [this] { OnShiMingToLogin(); });
    if (play.SecondsLeft <= 0) co_return;
    // The timer is kept outside the form and its callback captures nothing of it, because the time
    // runs on in the game after the form has closed.
    s_endOfPlay = AI::Timer::WaitSecond(
        static_cast<int32_t>(play.SecondsLeft * 1000),
        [] {
            // Clears earlier hearers of this event, so that closing this notice quits the game and
            // does nothing else.
            AI::TriggerBus::ClearTrigger(TipsClosed.Name);
            AI::TriggerBus::AddTrigger(TipsClosed, [] { Engine::Platform::Quit(); });
            TipsFrame::Show(286);
        },
        true);
}

void NewLoginUIForm::StopPlayTimer() {
    // The variable is emptied before the timer stops, so a repeated call finds nothing to do.
    if (const auto timer = std::exchange(s_endOfPlay, {})) timer->Stop();
}

void NewLoginUIForm::OnShiMingToLogin() {
    // Otherwise the next start would log in by itself with the account that has just been turned
    // away.
    ForgetLast();
    ForgetLogin();
    Goto(mLoginNode, "实名后不符合条件>跳转到登录");
}

// With mLoginResult gone, IsStillWanted turns false, which also ends an entry into the game that
// is under way. EnterStep and StartGame then lead to the log-in.
void NewLoginUIForm::ForgetLogin() {
    StopPlayTimer();
    mLoginResult = nullptr;
    AuthenticateUIFormState::Forget();
    UpdateServerInfoOrUserButton();
}

// --- The accounts of this device

void NewLoginUIForm::OpenUserLoginWindow(bool show) {
    SetShow(m_UserLoginWindow, show);
    if (!show) return;
    // With a store there is no list of saved names to offer, so the player is logged out instead.
    if (GetLoginSDKType() != ELogicSDKType::eNone) return LoginOut();

    std::vector<std::string> names;
    for (const auto& [name, password] : LoadAllLoginAccount()) names.push_back(name);
    // The window can open many times. Without this, each opening would add one more hearer.
    m_Dropdown->Changed.Clear();
    m_Dropdown->ClearOptions();
    m_Dropdown->AddOptions(names);
    // Added after the options, so that filling the list can't send the player to the log-in.
    m_Dropdown->Changed.Add([this](int) { Goto(mLoginNode, "用户登录界面>点击其他用户>跳转到登录"); });

    StopHearing(OptionButtonPressed);
    Hear(OptionButtonPressed, [this, names](const DropdownButtonData& button) {
        // The index refers to the names of this filling. With two names 0 and 1 are valid, while
        // -1 and 2 are ignored.
        if (button.mIndex < 0 || button.mIndex >= static_cast<int32_t>(names.size())) return;
        ForgetAccount(names[static_cast<size_t>(button.mIndex)]);
    });

    const auto hide = [this] { SetShow(m_UserLoginWindow, false); };
    AddClick(m_UserLogin2, [this] { LoginWithSaved(); });
    AddClick(m_UserChangeAccount, [this, hide] {
        hide();
        Goto(mLoginNode, "用户界面中点击其他帐号>跳转到登录");
    });
    AddClick(m_CloseUserLoginWindow, hide);
    AddClick(m_ShutUserLoginWindow, hide);
}

// Nobody can recover a password.
Engine::FreeTask<> NewLoginUIForm::ForgetAccount(std::string name) {
    m_Dropdown->Close();  // its list lies above everything
    const auto asking = QuestionUIForm::Ask(Engine::Format(Language("Login_ForgetQuestion"), PlainText(name)));
    const bool forgets = co_await asking;
    if (!forgets || !IsAlive()) co_return;
    // Read after the question, not before it, so that changes made while it was open aren't
    // overwritten.
    Saved accounts = LoadAllLoginAccount();
    accounts.Remove(name);
    SaveAllLoginAccount(accounts);
    OpenUserLoginWindow(false);
    // Opening the window again is what refills the list from the saved accounts.
    After(0, Clock::Real, [this] { OpenUserLoginWindow(true); });
}

void NewLoginUIForm::LoginWithSaved() {
    const auto options = m_Dropdown->Options();
    // A negative index becomes a huge number through the cast, so the one comparison below catches
    // it as well as an empty list.
    const auto chosen = static_cast<size_t>(m_Dropdown->Index());
    if (chosen >= options.size()) return;
    const Saved accounts = LoadAllLoginAccount();
    const std::string* password = accounts.Find(options[chosen]);
    if (!password) return OpenUserLoginWindow(true);  // another game has forgotten it meanwhile
    mLoginResult = nullptr;
    // Must be set before the jump, because IsLogined takes name and password from Last().
    SetLast({options[chosen], *password});
    SetShow(m_UserLoginWindow, false);
    Goto(mCheckLoginedNode, "在用户选择帐号登录>跳转到检查是否登录,通过检查后登录");
}

// --- The user centre

void NewLoginUIForm::OpenUserCenter(bool show) {
    // Even when asked to show, the panel stays hidden without a log-in and a server, since the
    // lines below read both.
    SetShow(m_UserCenterPanel, show && mLoginResult && ChoosedServer());
    if (!mLoginResult || !ChoosedServer()) return;
    if (show) {
        // Null if he has no role on this server yet. Then a placeholder stands for the number and
        // a default picture for the head.
        const auto role = RoleOn(mNowSelectServer->ServerId());
        m_NameShow->SetText(mLoginResult->UserName());
        m_UserID->SetText(role ? std::to_string(role->RoleId()) : Language("空"));
        if (role)
            SetOtherHead(m_head, static_cast<int32_t>(role->HeadIcon()));
        else
            SetSprite(m_head, "CharacterPic/1_tb_yhm");
    }
    // ForgetLogin runs before the next step, so that nothing goes on with the old account. With a
    // store, its own log-out replaces next.
    const auto leave = [this](Call next) {
        OpenUserCenter(false);
        ForgetLogin();
        if (GetLoginSDKType() != ELogicSDKType::eNone)
            LoginOut();
        else
            next();
    };
    // Unlike m_LogOut, this keeps the last account remembered, so the next start may still log in
    // with it.
    AddClick(m_ChangeUser, [this, leave] { leave([this] { OpenUserLoginWindow(true); }); });
    AddClick(m_LogOut, [this, leave] {
        ForgetLast();
        leave([this] { Goto(mLoginNode, "点击用户中心>登出>跳转到登录"); });
    });
}

}  // namespace VK_UI

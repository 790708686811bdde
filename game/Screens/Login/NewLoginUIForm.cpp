/*
 * Leads the player from the title into the game. CreateLoginAI builds a flow of steps: try the
 * last account, log in, choose a server, get ready to enter. Buttons and failures jump back into
 * it through Goto. The steps share mLoginResult and mNowSelectServer, which may change while an
 * answer is awaited, so IsStillWanted compares them with what the entry began with. StartGame then
 * runs the entry itself: it connects, logs in on the chosen server, fetches the account and
 * changes the scene. If that fails it drops the connection and the form stays open for another
 * try.
 */
#include "game/Screens/Login/NewLoginUIForm.h"

#include "engine/Core/Log.h"
#include "engine/Files/Preferences.h"
#include "engine/Tween/Tween.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/Tools/PlayerSettings.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Events/LoadingNews.h"
#include "game/Basics/Net/KeptRequests.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/NetworkConnectors.h"
#include "game/Basics/Settings/SceneStateID.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Screens/Common/NoticeUIForm.h"
#include "game/Screens/Common/TipsFrame.h"
#include "game/Screens/Login/LoginSettings.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/UIRoot.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SLoginGame.h"
#include "game/Tables/Messages/C2SOpenGame.h"
#include "game/Tables/Messages/NoticeInfo.h"
#include "game/Tables/Messages/S2CGetAllServers.h"
#include "game/Tables/Messages/ServerInfoProto.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {
namespace {

using AI::ActionAINode;
using Engine::Make;
using Varnok::NetConnectorManager;

// The root of the flow takes this as its stop event. LoginSuccess posts it when the player is in.
constexpr const char* StopEvent = "STOP_ALL_LOGIN";
constexpr const char* Game = Varnok::NetworkConnectors::GENERAL;
using ParamId::LoginMusic, ParamId::BannerSeconds;

class LoginAI final : public AI::AIRootNode {
public:
    LoginAI() : AIRootNode("登陆流程AI", StopEvent) {}

protected:
    void OnStop() override { LOG::log("登陆AI全部停止"); }
};

void StopKeeping() {
    // The UI root may not exist yet, or no longer.
    if (VKUIManager::UIRootUI) VKUIManager::UIRootUI->StopKeeping();
}

// Of the player who has logged out, if there was one. The screens whose requests end here still read his account.
void EndSession() {
    StopKeeping();
    Varnok::NetworkBytesMessageManager::GiveUp();
    NetConnectorManager::ResetConnectErrorEvent(Game);
    NetConnectorManager::Disconnect(Game);
    VK_Base::Data::AccountInfo::RecreateInstance();
}

void ChangeScene(Varnok::SceneStateID state) {
    Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SceneEvent::ChangeSceneState, state);
}

}  // namespace

ENGINE_REGISTER(NewLoginUIForm, UIFormBase);

void NewLoginUIForm::OnInit(const Value&) {
    UIFormBase::OnInit({});
    // The form also opens after a log-out, when the connection and the play timer of the last
    // player may still be running. Both have to end before the new flow can start.
    EndSession();
    StopPlayTimer();
    SetUpSDK();
    PlayerSettings::LoadLanguage();
    PlayerSettings::LoadBattleSetting();
    Trellisk::SoldierAIManager::SetSoldierAlpha(PlayerSettings::mAlphaValue, PlayerSettings::mBossAlpha);
    LOG::log("打开登陆窗口");
    AI::Timer::WaitSecond(0, [] { AI::TriggerBus::PostTrigger(LoadingNews::Ended); });
    Varnok::AudioManager::MusicPlay(Engine::OrderedMap<int32_t, int32_t>{{ParamConfig::GetInt(LoginMusic), 1}});

    AddClick(m_cadpatip, [] { TipsFrame::ShowAgeTips(); });
    AddClick(m_agreeText, [this] { m_checkToggle->SetOn(!m_checkToggle->IsOn()); });
    AddClick(m_rule1, [] { LoginSettings::ShowPage(LoginSettings::Get().UserPolicy); });
    AddClick(m_rule2, [] { LoginSettings::ShowPage(LoginSettings::Get().GamePolicy); });
    AddClick(m_CloseWindow, [this] { SetShow(m_LoginWindow, false); });
    AddClick(m_CloseRegister, [this] { SetShow(m_RegisterWindow, false); });
    AddClick(m_loginButton, [this] { Goto(mLoginNode, "点击登录游戏>跳转到登录"); });
    AddClick(m_StartButton, [this] { return StartGame(); });
    // Submitting the field goes through the button, so it runs whatever the current log-in step
    // has bound there.
    m_Password->Submitted.Add([this](const std::string&) { m_UserLogin->Invoke(); });
    m_RegisterPassword->Submitted.Add([this](const std::string&) { m_UserRegister->Invoke(); });

    // Silently, because this restores a stored choice and isn't a new one.
    m_checkToggle->SetOnSilently(Engine::Preferences::Current().GetInt(Agreed) == 1);
    m_checkToggle->Changed.Add([](bool on) {
        Engine::Preferences::Current().SetInt(Agreed, on);
        // Written at once, so the agreement isn't lost if the game is killed. ShowNotices also
        // goes by it to tell a new player from an old one.
        Engine::Preferences::Current().Flush();
    });

    UpdateServerInfoOrUserButton();
    for (const auto& window : {m_District.Get(), m_LoginWindow.Get(), m_RegisterWindow.Get(), m_UserLoginWindow.Get(),
                               m_UserCenterPanel.Get()})
        SetShow(window, false);
    SetShow(m_StartButton.Get(), false);
    const bool isKnown = GetLoginSDKType() == ELogicSDKType::eNone && !Last().Name.empty();
    SetShow(m_loginButton.Get(), !isKnown);  // he is logged in by himself, or asked for his password
    // Stays false while the remembered account is being tried; IsLogined sets it when the attempt
    // is over.
    LoadCompelte = !isKnown;
    // Comes after the windows have been hidden, since the log-in step may show one of them. For
    // the stores SetUpSDK sees to this.
    if (GetLoginSDKType() == ELogicSDKType::eNone) CreateLoginAI();
    ShowNotices();
}

// They open by themselves for who has played here before, though he may have logged out. A new player sees the title;
// what is there by then is no news to him, and waits in his profile.
Engine::FreeTask<> NewLoginUIForm::ShowNotices() {
    // Read before the wait, because a new player can tick the box while the answer is on its way
    // and would then pass for an old one.
    const bool isNew = Engine::Preferences::Current().GetInt(Agreed) != 1;
    const Msg::C2SOpenGame request;
    const auto reply = co_await AskOnce(request);  // the hub's requests would wait behind one that is kept
    if (!IsAlive() || !reply) co_return;
    // Holds its own copy of the list, as the click can come long after this coroutine has ended.
    // What has been read is looked up at each opening.
    const auto open = [notices = reply->NoticeInfos()] {
        VKUIManager::Open<NoticeUIForm>(UIScene::OutSide, NoticeUIForm::NoticeData{notices, NoticeUIForm::Read()});
    };
    AddClick(m_Notice, open);
    // For an old player the first notice alone decides. If 7 has been read and the list starts
    // with 7, nothing opens, even if an unread 5 follows; if it starts with 8, the window opens.
    // The test for an empty list must come before front().
    if (isNew)
        NoticeUIForm::Remember(reply->NoticeInfos());
    else if (!reply->NoticeInfos().empty()
             && !std::ranges::count(NoticeUIForm::Read(), reply->NoticeInfos().front()->ConfigId()))
        open();
}

void NewLoginUIForm::ReleaseReferences() {
    // Taken out of the member before it is stopped, so that whatever runs during Stop no longer
    // finds a flow here.
    if (const auto flow = std::exchange(mLoginAI, {})) flow->Stop();
    mCheckLoginedNode = mLoginNode = mServerNode = {};
    UIFormBase::ReleaseReferences();
}

// --- The flow

void NewLoginUIForm::CreateLoginAI() {
    const Ref<NewLoginUIForm> self(this);
    // A step that may come too late for the form.
    const auto step = [self](const char* info, std::function<void(const Ref<ActionAINode>&)> run) {
        // The steps below capture a bare this. They may do so because self is tested here before
        // they run.
        return Make<ActionAINode>(info, [self, run](const Ref<ActionAINode>& node) {
            if (self) run(node);
        });
    };
    const auto skip = [](const Ref<ActionAINode>& node) { node->StartNext(); };

    // Built from the end backwards, as a node needs its successor. A remembered account goes from
    // check to enter, and EnterStep asks for a server if none is chosen. Otherwise the way is
    // check, login, hasServer, and from there either straight to enter or through server to enter.
    const auto enter = step("直接进入游戏", [this](const auto& node) { EnterStep(node); });
    const auto server = step("选区", [this](const auto& node) { SelectServerStep(node); });
    server->SetNextNode(Make<AI::GotoNode>(enter, "跳转到直接登陆"));

    const auto hasServer = Make<AI::BinaryChoiceNode>("登录后, 再次判断是否登陆过",
                                                      [self] { return Task<bool>::From(self->ChoosedServer()); });
    hasServer->SetLeftNode(Make<AI::GotoNode>(enter, "跳转到直接登陆"));
    hasServer->SetRightNode(server);
    // The step isn't over when Login returns, for that merely shows the window or starts the
    // store's log-in. The flow moves on when finish is called after a success.
    const auto login = step("处理登陆", [this](const auto& node) { Login([node] { node->StartNext(); }); });
    login->SetNextNode(hasServer);

    const auto check = Make<AI::BinaryChoiceNode>("是否登录过", [self] { return self->IsLogined(); });
    check->SetLeftNode(enter);
    check->SetRightNode(login);

    const auto start = Make<AI::SequenceNode>("开始");
    // This step and the next pass straight on; the first decision falls in check.
    start->AppendNode(step("加载", skip));
    start->AppendNode(step("更新", skip));
    start->AppendNode(check);
    mLoginAI = Make<LoginAI>();
    mLoginAI->SetStartNode(start);
    // Kept as targets for Goto, which the buttons and the failed steps use to come back into the
    // flow.
    mCheckLoginedNode = check;
    mLoginNode = login;
    mServerNode = server;

    AddClick(m_changeDistrict, [this] { Goto(mServerNode, "点选区跳转到选区"); });
    AddClick(m_gotoLogin, [this] { Goto(mLoginNode, "点注册界面中的登陆>跳转到登录处理"); });
    LOG::log("------------登陆流程:----------\r\n" + mLoginAI->LinkDebug(0)
             + "\r\n---------------登陆流程结束------------------");
    mLoginAI->WaitStart(this);
}

void NewLoginUIForm::Goto(const Node& node, const char* reason) {
    // The node serves this one jump and isn't linked into the flow, whose own links stay as
    // CreateLoginAI set them.
    Make<AI::GotoNode>(node, reason)->WaitStart(this);
}

Engine::Task<bool> NewLoginUIForm::IsLogined() {
    // A store account isn't tried silently. False leads to the log-in step, which calls the store.
    if (GetLoginSDKType() != ELogicSDKType::eNone) co_return false;
    const Account last = Last();
    // With no remembered account both strings are empty, and RequestLogin gives null without
    // asking the server.
    const auto login = RequestLogin(last.Name, last.Password);
    const LoginReply reply = co_await login;
    LoadCompelte = true;
    if (!reply && IsAlive()) {
        // Most often for want of a line. He needn't write it all again.
        m_Username->SetText(last.Name);
        m_Password->SetText(last.Password);
    }
    co_return reply != nullptr;
}

void NewLoginUIForm::Login(Call finish) {
    if (GetLoginSDKType() != ELogicSDKType::eNone) {
        LoginWithStore(std::move(finish));
        return;
    }
    UpdateServerInfoOrUserButton();
    SetShow(m_loginButton.Get(), true);
    SetShow(m_StartButton.Get(), false);
    SetShow(m_LoginWindow, true);
    SetShow(m_RegisterWindow, false);
    // Bound anew at each pass, because finish belongs to the node that is waiting now.
    AddClick(m_gotoRegister, [this, finish] { RegisterAccount(finish); });
    AddClick(m_UserLogin, [this, finish] { return SubmitLogin(finish); });
}

void NewLoginUIForm::SelectServerStep(const Node& node) {
    SelectServer({});
    // The step can be entered again by the district button. Without this, two hearers would each
    // start the next node.
    StopHearing(ServerConfirmed);
    Hear(ServerConfirmed, [this, node] {
        if (ChoosedServer()) return node->StartNext();
        // Confirmed without a valid choice: the step starts over and so asks again.
        node->Reset();
        node->WaitStart();
    });
}

void NewLoginUIForm::EnterStep(const Node& node) {
    if (!mLoginResult) return Goto(mLoginNode, "未登录>跳转到登录");  // he has logged out meanwhile
    if (!ChoosedServer()) {
        // After the choice this step runs a second time, now with a server, and gets past this
        // test.
        SelectServer([node] {
            node->Reset();
            node->WaitStart();
        });
        return;
    }
    AddClick(m_changeaccount, [this] {
        if (GetLoginSDKType() != ELogicSDKType::eNone)
            LoginOut();
        else
            OpenUserLoginWindow(true);
    });
    EnterGame();
}

// Prepares the title for a player who is logged in and has a server; nothing is connected until he
// presses the start button. The caller must have checked both, because their records are read here
// without a test.
void NewLoginUIForm::EnterGame() {
    LOG::log("进入游戏");
    SetShow(m_ShowSelectServer, true);
    SetShow(m_loginButton.Get(), false);
    SetShow(m_StartButton.Get(), true);
    AddClick(m_UserCenter, [this] { OpenUserCenter(true); });
    AddClick(m_CloseCenterPanel, [this] { OpenUserCenter(false); });
    for (const auto& window : {m_LoginWindow.Get(), m_RegisterWindow.Get(), m_District.Get()}) SetShow(window, false);
    m_DistrictName->SetText(std::to_string(mNowSelectServer->ShowServerId()) + Language(TextId::DistrictAndName)
                            + mNowSelectServer->ServerName());

    // The welcome comes down from the upper edge for a while.
    m_welcome->SetText(Language(TextId::WelcomeBack) + mLoginResult->UserName());
    const auto slide = [banner = m_userPanel.Get()](float y) {
        if (!banner) return;
        // Ends the slide before it, so that two of them don't pull at the banner. The new one
        // starts from wherever the banner is at that moment.
        Engine::Tweens::Kill(banner);
        Engine::Tweens::Start(banner, banner->Node().AnchoredPosition().y, y, 1, Engine::TweenClock::Real,
                              [banner](float at) { banner->Node().SetAnchoredY(at); });
    };
    slide(-50);
    // One is added for the slide itself: a value of 4 lifts the banner after 5 seconds, of which
    // it rests for 4. Zero or less means 3.
    const int32_t seconds = ParamConfig::GetInt(BannerSeconds);
    // The timer of an earlier entry would otherwise lift the new banner too soon.
    if (m_bannerTimer) m_bannerTimer->Stop();
    m_bannerTimer = After(seconds > 0 ? seconds + 1 : 3, Clock::Real, [slide] { slide(50); });
}

// --- Into the game

Engine::Task<> NewLoginUIForm::StartGame() {
    if (!mLoginResult) co_return Goto(mLoginNode, "点击开始游戏>跳转到登录");
    if (!ChoosedServer()) co_return;  // he is about to be asked for one
    if (!m_checkToggle->IsOn()) co_return ShowTips(Language("287"), 3);
    // Not awaited directly, since it may hang on the network. The loop below can give up on it
    // while it is still running, and it ends by its own tests of IsStillWanted.
    const Task<bool> entering = RequestEnterGame();
    // Whoever doesn't want this any more can start for another account at once.
    const Task<> over = Engine::Tasks::Until([this, entering] { return entering.IsDone() || !IsStillWanted(); });
    co_await over;
    // IsDone has to come first, as there is no result yet if the player gave up. After a success
    // the connection is left open for the game.
    if ((entering.IsDone() && entering.Result()) || !IsAlive()) co_return;
    // Reading the mark also clears it, so an old refusal can't count against the next attempt. It
    // is ignored if he has changed the account or server meanwhile, for it wasn't meant for the
    // new choice.
    const bool isRefused = std::exchange(m_isRefused, false) && IsStillWanted();
    // An answer that comes now would lead on while the player tries again.
    StopKeeping();
    Varnok::NetworkBytesMessageManager::GiveUp(Game);
    NetConnectorManager::Disconnect(Game);
    // After a mere failure of the line the log-in still holds, and he can press the start button
    // again.
    if (!isRefused) co_return;
    // His log-in is worth nothing any more, for instance because another device has used the account.
    mLoginResult = nullptr;
    // The check logs in anew with the remembered account. Where that isn't possible, it leads on
    // to the log-in step.
    Goto(mCheckLoginedNode, "服务器拒绝进入>跳转到检查是否登录");
}

Engine::Task<bool> NewLoginUIForm::RequestEnterGame() {
    // Must be set before the first wait, because IsStillWanted compares this record with
    // mNowSelectServer. If he picks another server midway, the two differ and the entry ends.
    VK_Base::InGamingData::server = mNowSelectServer;
    VK_Base::InGamingData::userName = Varnok::PlayerSelfDatabase::userName;
    VK_Base::InGamingData::sID = mLoginResult->Sid();

    const auto showWait = [](bool show) {
        if (VKUIManager::UIRootUI) VKUIManager::UIRootUI->ShowWaitIcon(show);
    };
    const Ref<AI::Timer> wait = After(0.5, Clock::Real, [showWait] { showWait(true); });  // mostly it's there before
    const Engine::Completion<bool> connected;
    // Both events are in place before the connection is begun, so its outcome can't slip by.
    NetConnectorManager::SetConnectedEvent(Game, [connected] { connected.Settle(true); });
    NetConnectorManager::SetConnectErrorEvent(Game, [connected](const std::string&) {
        connected.Settle(false);
        return false;
    });
    const std::string address = mNowSelectServer->Host() + ":" + mNowSelectServer->Port();
    AI::Timer::WaitSecond(
        0,
        [address] {
            NetConnectorManager::Connect(Game, {address, false});
        },
        true);
    const Task<> over = Engine::Tasks::Until([this, connected] { return connected.IsSettled() || !IsStillWanted(); });
    co_await over;
    // If the answer took less than the half second, the icon doesn't appear at all.
    wait->Stop();
    // The handler belongs to this attempt and must not take errors that come later.
    NetConnectorManager::ResetConnectErrorEvent(Game);
    const bool isWanted = IsStillWanted();
    // The order of the two tests matters. If the wait ended because he gave up, connected may not
    // be settled and has no result to read.
    if (!isWanted || !connected.Wait().Result()) {
        showWait(false);
        if (isWanted) ShowTips(Language("Login_NoConnection"));
        co_return false;
    }
    const Task<bool> entering = LoginToServer();
    co_return co_await entering;
}

// Asked once, like the whole account after it: what is asked again after an outage goes one by one, and a log-in that
// waited there for its turn would hold up those that end the outage.
Engine::Task<bool> NewLoginUIForm::LoginToServer() {
    const auto request = VKTools::CreateLoginGameMsg(false);
    const auto reply = co_await AskOnce(*request);
    // An error means that the server has answered and said no. A missing answer leaves this false,
    // and StartGame then keeps the log-in instead of renewing it.
    m_isRefused = reply.Error() != 0;
    if (!reply || !IsStillWanted()) co_return false;
    Varnok::PlayerSelfDatabase::userID = reply->RoleId();
    Varnok::PlayerSelfDatabase::heroID = static_cast<int32_t>(reply->HeroId());
    const Task<bool> entering = LoginSuccess(reply->HeroId());
    // Posted once LoginSuccess has been started, but before its result is awaited. With an
    // existing hero the account may therefore still be on its way when the hearers run.
    AI::TriggerBus::PostTrigger(GameEntered);
    co_return co_await entering;
}

// While the server answers, he may log out, or choose another account or server: each log-in has its own record of one.
bool NewLoginUIForm::IsStillWanted() const {
    return IsAlive() && mLoginResult && ChoosedServer() && mNowSelectServer == VK_Base::InGamingData::server;
}

// A hero id of 0 means that there is no hero yet: nothing is fetched and the scene for choosing
// one comes next. Otherwise the account has to arrive first, and then the lobby opens.
Engine::Task<bool> NewLoginUIForm::LoginSuccess(uint32_t heroId) {
    constexpr int32_t Patience = 20;  // seconds; the game may have to connect again meanwhile
    auto next = Varnok::SceneStateID::Choose;
    if (heroId) {
        // Requests kept from before go out ahead of the account's. If they fail, the account isn't
        // asked for and the entry fails.
        const Task<bool> reporting = Varnok::KeptRequests::SendAll(Varnok::PlayerSelfDatabase::userID);
        bool isKnown = co_await reporting;
        if (isKnown && IsStillWanted()) {
            const auto request = VKTools::CreateFlushMsg();
            const auto reply = co_await AskOnce(*request, Patience);
            // As in LoginToServer, a refusal here makes StartGame log in anew.
            m_isRefused = reply.Error() != 0;
            isKnown = reply != nullptr;
        }
        // Tested before the tip, so that an entry he has given up ends without a message.
        if (!IsStillWanted()) co_return false;
        if (!isKnown) {
            ShowTips(Language("获取角色数据失败"));
            co_return false;
        }
        next = Varnok::SceneStateID::Lobby;
    }
    Close();
    ChangeScene(next);
    // Ends the flow last, when the form is closed and the next scene has been asked for.
    AI::TriggerBus::PostTrigger(StopEvent, Ref<UIFormBase>(this));
    // Tells StartGame to leave the connection alone.
    co_return true;
}

}  // namespace VK_UI

/*
 * Runs the form that surrounds the others: it watches the connection, holds back purchase results
 * during a pause, lends out soldier cards and drives the black screen. GameEntered starts the
 * heartbeat loop; a missing reply leads to OnDisconnect, a new connection to OnReconnected, which
 * logs in again and restarts the loop. A failed attempt goes through Retry back to OnDisconnect.
 * StopKeeping ends all of this, and the coroutines notice it after their wait by an empty
 * mHeartbeatLoopTimer or a cleared mbReconnecting. The static methods reach the instance through
 * VKUIManager::UIRootUI and cope with its absence.
 */
#include "game/Screens/UIRoot.h"

#include "engine/Core/Log.h"
#include "engine/Core/Time.h"
#include "engine/Tween/Tween.h"
#include "engine/UI/Curtain.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/State/ShopState.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/Push.h"
#include "game/Basics/Net/RequestNotices.h"
#include "game/Basics/Settings/SceneStateID.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/StillScreen.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SClientLoginAfter.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SKeepAlive.h"
#include "game/Tables/Messages/C2SLoginGame.h"
#include "game/Tables/Messages/Descriptor.h"
#include "game/Tables/Messages/S2CRechargeAfter.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {
namespace {

using Varnok::NetConnectorManager;

constexpr std::string_view Game = "Game";
constexpr int32_t KeepAliveInterval = 5000, KeepAliveTimeout = 3;
// TellServer sends one of these: 3 two seconds after a repeated login, 1 one second after the app
// resumes.
constexpr uint32_t AfterReconnect = 3, AfterResume = 1;

void TellServer(uint32_t popType) {
    Msg::C2SClientLoginAfter after;
    after.SetPopType(popType);
    Send(after);
}

}  // namespace

ENGINE_REGISTER(UIRoot, UIFormBase);

void UIRoot::Awake() {
    // A second root is only logged; it still takes over the pointer.
    if (VKUIManager::UIRootUI) Engine::Log::Error("已经存在 UIROOT");
    VKUIManager::UIRootUI = this;
    UISetting::LoadLanguage();

    using Varnok::RequestNotices;
    // Looks the root up at each call instead of capturing `this`, so a call after
    // ReleaseReferences does nothing.
    RequestNotices::ShowWaitIcon = [](bool show) {
        if (VKUIManager::UIRootUI) VKUIManager::UIRootUI->ShowWaitIcon(show);
    };
    RequestNotices::ShowTips = [](std::string_view key, float seconds) {
        ShowTips(Language(std::string(key)), seconds);
    };
    RequestNotices::ShowError = [](uint32_t errorID) { VKTools::GetErrorMessageByErrorId(errorID); };
}

void UIRoot::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ShowWaitIcon(false);
    ShowConnectError(false);
    SetShow(m_Black.Get(), false);
    Hear(Varnok::DataReceived, [this] { ShowWaitIcon(false); });
    // Until the game is entered no heartbeat runs, so a slow login isn't taken for a lost
    // connection.
    Hear(GameEntered, [this] { StartCheckHeartbeatLoop(); });
    SoliderIconPreLoad();
}

void UIRoot::ReleaseReferences() {
    StopKeeping();
    SoldierIcon.clear();
    // If another root has taken the pointer in Awake, it must keep it.
    if (VKUIManager::UIRootUI == this) VKUIManager::UIRootUI = nullptr;
    UIFormBase::ReleaseReferences();
}

// --- Cards of soldiers

Engine::FreeTask<> UIRoot::SoliderIconPreLoad() {
    std::vector<int32_t> ids;  // the tables can be loaded anew meanwhile
    for (const auto& row : DataConfig::Get<SoldierConfig::Table>().values) ids.push_back(row->id);
    for (const int32_t id : ids) {
        // Each card is awaited before the next begins, so the node can go in between; the loop
        // then ends with the cards made so far.
        if (!m_SoldierIconPreLoad) co_return;
        const auto making = AddItem<CitySoldierUIItem>(m_SoldierIconPreLoad, "UIItem/CitySoldierUIItem");
        if (const Ref<CitySoldierUIItem> card = co_await making) SoldierIcon[id] = card;
    }
}

Engine::Ref<CitySoldierUIItem> UIRoot::BorrowSoldierIcon(int32_t id, const Ref<SceneObject>& parent) {
    // An id that the preload hasn't reached yet also gives null, so callers have to check the
    // result.
    const auto card = SoldierIcon.find(id);
    if (card == SoldierIcon.end() || !card->second) {
        Engine::Log::Error("英灵不存在");
        return {};
    }
    card->second->Refill(Boxed(SoldierConfig::Get(id)));
    // The card moves from its last borrower to the new parent; the map keeps its reference for the
    // next one.
    card->second->Object().SetParent(parent.Get());
    return card->second;
}

// --- The connection

void UIRoot::ShowWaitIcon(bool show) {
    SetShow(m_NetWaiting.Get(), show);
}

void UIRoot::ShowConnectError(bool show, bool waits) {
    // True only when the panel goes from hidden to shown. OnUpdate calls this on every update
    // while the connection is lost, and without the check the button would lose its handler again
    // and again.
    const bool comes = show && !m_NetConnectError->IsActiveSelf();
    SetShow(m_NetConnectError.Get(), show);
    SetShow(m_Waits, waits);
    if (!comes) return;
    // Whoever taps on while he waits doesn't mean the way out. It also comes over a black screen, where nothing counts
    // as seen.
    m_ReturnButton->Clicked.Clear();
    // For the first half second the button has no handler at all. Clearing it above also keeps the
    // handler of an earlier appearance from running a second time.
    After(0.5, Clock::Real, [this] { AddClick(m_ReturnButton, [this] { ReturnToLogin(); }); });
}

void UIRoot::ReturnToLogin() {
    // Comes before the scene change, so that no retry timer fires on the login screen.
    StopKeeping();
    Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SceneEvent::ChangeSceneState, Varnok::SceneStateID::Login);
}

// Without a connection the player goes on where he can, and isn't bothered. Where he can only wait for it, he is told.
void UIRoot::OnUpdate() {
    constexpr double Patience = 5;  // seconds; loading takes some by itself
    const double now = Engine::Time::Real();
    // Moves along as long as nothing covers the screen. If it stops at 100 because the loading
    // window comes up, the message appears once the clock is past 105.
    if (!IsCovered() && !StillScreen::Exists()) m_lastPlayable = now;
    // Touches the panel only while a retry is pending. After a refused login m_isLost is false, so
    // the final message stays.
    if (m_isLost) ShowConnectError(now > m_lastPlayable + Patience, true);
}

// --- Keeping the connection

void UIRoot::StartCheckHeartbeatLoop() {
    // The loop also restarts after a reconnection; without this two loops would ask side by side.
    if (mHeartbeatLoopTimer) mHeartbeatLoopTimer->Stop();
    mHeartbeatLoopTimer = AI::Timer::StartUpdate(
        KeepAliveInterval,
        [this](const Ref<AI::Timer>&) {
            if (!mbNowPause) OnCheckHeartbeat();
        },
        false, true);
}

// Emptying the timers and clearing mbReconnecting also cancels coroutines that still wait for a
// reply: OnCheckHeartbeat tests the timer, OnReconnected the flag.
void UIRoot::StopKeeping() {
    for (auto* timer : {&mHeartbeatLoopTimer, &mRetryTimer}) {
        if (*timer) (*timer)->Stop();
        *timer = {};
    }
    mbReconnecting = m_isLost = false;
    ShowConnectError(false);
}

Engine::FreeTask<> UIRoot::OnCheckHeartbeat() {
    const Msg::C2SKeepAlive request;
    const auto reply = co_await AskOnce(request, KeepAliveTimeout);
    if (!mHeartbeatLoopTimer) co_return;  // logged out meanwhile
    // A pause since the last finished check excuses one missing reply. The flag is cleared below,
    // so a second miss in a row reconnects.
    if (!reply && !bHavePauseResume) {
        Engine::Log::Error("获取心跳回复失败");
        OnDisconnect();
        co_return;
    }
    if (!reply) LOG::log("可能由于暂停造成心跳包, 未接收到, 忽略一次检查");
    bHavePauseResume = false;
    // Results parked during a pause can still be waiting here, as Resume isn't the only one to
    // show them.
    ShowS2CRechargeAfterMsg();
}

void UIRoot::Retry() {
    // Lets OnUpdate tell the player, if he can do nothing but wait.
    m_isLost = true;
    if (mRetryTimer) mRetryTimer->Stop();
    // The timer counts in milliseconds: a WaitTime of 3 becomes 3000.
    mRetryTimer = AI::Timer::WaitSecond(
        static_cast<int32_t>(WaitTime * 1000), [this] { OnDisconnect(); }, true);
}

// Serves the first attempt after a missed heartbeat as well as each later one from the retry
// timer.
void UIRoot::OnDisconnect() {
    Engine::Log::Error("网络断开, 开始重新连接 ...");
    ShowTips(Language("网络重连中 ..."));
    // Stopped but not emptied, since an empty pointer would mean logged out to OnCheckHeartbeat
    // and Resume.
    if (mHeartbeatLoopTimer) mHeartbeatLoopTimer->Stop();
    if (mRetryTimer) mRetryTimer->Stop();
    ShowWaitIcon(true);

    // Goes before Disconnect, so the handler of the last attempt isn't there to start a retry when
    // the old connection closes.
    NetConnectorManager::ResetConnectErrorEvent(Game);
    NetConnectorManager::Disconnect(Game);
    const auto& server = VK_Base::InGamingData::server;
    if (!server) {
        Engine::Log::Error("连接服务器数据还未设置地址");
        return;
    }
    NetConnectorManager::SetConnectedEvent(Game, [this] {
        // The error handler belongs to the attempt only; once connected, the heartbeat finds a new
        // loss.
        NetConnectorManager::ResetConnectErrorEvent(Game);
        OnReconnected();
    });
    NetConnectorManager::SetConnectErrorEvent(Game, [this](const std::string& error) {
        Engine::Log::Error(Engine::Format("重新连接网络失败: {0}, {1}秒后重试连接", error, WaitTime));
        Retry();
        return false;
    });
    NetConnectorManager::Connect(Game, {server->Host() + ":" + server->Port(), false});
}

Engine::FreeTask<> UIRoot::OnReconnected() {
    // One login at a time. The flag stays set until the reply comes or StopKeeping clears it.
    if (mbReconnecting) {
        Engine::Log::Warning("重新连接中 ...");
        co_return;
    }
    ShowTips(Language("网络连接成功"));
    LOG::log("重连成功完成");
    mbReconnecting = true;

    const auto request = VKTools::CreateLoginGameMsg(true);
    const auto reply = co_await AskOnce(*request, 3);
    // Reads the flag and clears it in one step; if it is already false, StopKeeping ran during the
    // wait and the reply no longer counts.
    if (!std::exchange(mbReconnecting, false)) co_return;  // logged out meanwhile
    if (reply.Error()) {
        // The account is in use on another device, for instance. Asking again wouldn't change that.
        Engine::Log::Error("重新进入游戏失败");
        // Has to precede ShowConnectError(true), because StopKeeping hides that panel itself.
        StopKeeping();
        NetConnectorManager::Disconnect(Game);
        ShowWaitIcon(false);
        ShowConnectError(true);
        co_return;
    }
    // No answer at all, unlike a refusal, may be a matter of time, so the whole attempt is
    // repeated.
    if (!reply) {
        Engine::Log::Error("重新进入游戏失败");
        Retry();
        co_return;
    }

    AI::Timer::WaitSecond(
        2000, [] { TellServer(AfterReconnect); }, true);
    Varnok::PlayerSelfDatabase::userID = reply->RoleId();
    Varnok::PlayerSelfDatabase::heroID = static_cast<int32_t>(reply->HeroId());
    StartCheckHeartbeatLoop();
    Msg::C2SFlush flush;
    flush.SetIsLogin(true);
    if (reply->HeroId()) Send(flush);  // else there is no account to tell of yet

    ShowWaitIcon(false);
    // Cleared before the panel is hidden, or the next OnUpdate could bring it back.
    m_isLost = false;
    ShowConnectError(false);
    // Unanswered messages go out last, when the server has accepted the login.
    Varnok::NetworkBytesMessageManager::SendAgain();
}

// --- Pause

void UIRoot::OnApplicationPause(bool paused) {
    // Set on both leaving and returning, so a heartbeat that spans either moment is excused.
    bHavePauseResume = true;
    ShowWaitIcon(false);
    LOG::log(paused ? "应用进入暂停状态" : "应用恢复运行");
    if (paused)
        mbNowPause = true;
    else
        Resume();
}

Engine::FreeTask<> UIRoot::Resume() {
    const auto settle = AI::Timer::Await(1000);
    co_await settle;
    mbNowPause = false;  // what was paid meanwhile has come with the first frames
    ShowS2CRechargeAfterMsg();
    // The timer is set from entering the game until StopKeeping, so nothing is sent while logged
    // out.
    if (mHeartbeatLoopTimer) TellServer(AfterResume);
}

// A static object, so the handler doesn't depend on a root; AppendRechrgeAfterMsg checks whether
// there is one.
static const Varnok::Push s_paid([](const std::shared_ptr<Msg::S2CRechargeAfter>& message) {
    LOG::log(Engine::Format("接收到充值处理结果 S2CRechargeAfter : {0} , item {1}", message->ConfigId(),
                            message->Items().size()));
    UIRoot::AppendRechrgeAfterMsg(message);
    // Posted at once, even when the result itself has to wait for the end of a pause.
    if (message->CardInfo()) AI::TriggerBus::PostTrigger(CardBought);
});

void UIRoot::AppendRechrgeAfterMsg(std::shared_ptr<Msg::S2CRechargeAfter> result) {
    UIRoot* const root = VKUIManager::UIRootUI;
    // Without a root there is no queue to wait in, and the result shows directly.
    if (root && root->mbNowPause)
        root->mWaitShowS2CRechargeAfterList.push_back(std::move(result));
    else
        ShowPurchase(*result);
}

Engine::FreeTask<> UIRoot::ShowS2CRechargeAfterMsg() {
    auto& waiting = mWaitShowS2CRechargeAfterList;
    while (!waiting.empty()) {
        const auto result = waiting.front();
        // Taken out before it shows and before the wait: the heartbeat and Resume can both run
        // this method, and neither may show a result twice.
        waiting.erase(waiting.begin());
        ShowPurchase(*result);
        // Three results show at 0, 2 and 4 seconds, with no wait after the last.
        if (waiting.empty()) break;
        const auto pause = AI::Timer::Await(2000);
        co_await pause;
    }
}

// --- Black screen

bool UIRoot::IsCovered() {
    const UIRoot* const root = VKUIManager::UIRootUI;
    if (!root) return false;
    const Ref<Image> black = root->m_Black.Get();
    // A mask still fading at alpha 0.6 doesn't count as covering, as the screens show through.
    return (root->m_loading && root->m_loading->IsActive()) || (black && black->IsRunning() && black->Alpha() >= 1);
}

Engine::FreeTask<> UIRoot::ShowBlackMask(bool show, float seconds) {
    const Ref<UIRoot> root = VKUIManager::UIRootUI;
    if (!root || !root->m_Black) co_return;
    // Numbers the calls, so that a delayed one can tell whether a newer one has come.
    const int call = ++root->m_maskCalls;
    if (!show) {
        const auto opening = Engine::Tasks::Delay(0);  // the form that asks may be one that only opens now
        co_await opening;
        const auto complete = Engine::Tasks::Until([] { return !Engine::Curtain::IsAnyDown(); });
        co_await complete;
        // If clearing was call 4 and another call made it 5 during the wait, the newer one decides
        // and this one ends.
        if (!root || call != root->m_maskCalls) co_return;
    }
    const Ref<Image> black = root->m_Black.Get();
    if (!show && !black->Object().IsActiveSelf()) co_return;
    if (!show && root->m_loading && root->m_loading->IsActive()) seconds = 0;  // that window goes now, and shows it all
    // Two fades at once would both write the alpha.
    Engine::Tweens::Kill(black);
    SetShow(black, true);
    const float alpha = show ? 1.0f : 0.0f;
    // A fade starts from the present alpha, so clearing a mask caught at 0.4 runs from 0.4 to 0
    // without a jump. With 0 seconds it starts at its target.
    Engine::Tweens::Start(black, seconds > 0 ? black->Alpha() : alpha, alpha, seconds, Engine::TweenClock::Real,
                          [black](float value) { black->SetAlpha(value); },
                          {.OnComplete = [black, show] { SetShow(black, show); }});
}

Engine::Task<> UIRoot::BlackOcclusion(float time, int32_t waittime) {
    const Ref<UIRoot> root = VKUIManager::UIRootUI;
    if (!root || !root->m_Black) co_return;
    const int call = ++root->m_maskCalls;
    const Ref<Image> black = root->m_Black.Get();
    const auto fade = [black, time](float from, float to, Call finish) {
        return Engine::Tweens::Start(black, from, to, time, Engine::TweenClock::Real,
                                     [black](float alpha) { black->SetAlpha(alpha); },
                                     {.OnComplete = std::move(finish)});
    };
    SetShow(black, true);
    const Engine::Tween darkening = fade(0, 1, nullptr);
    const Task<> opaque = darkening.Wait();  // ShowBlackMask may take its place, and then decides how long it stays
    co_await opaque;
    AI::Timer::WaitSecond(
        waittime,
        [=] {
            // A newer mask call during the wait takes over the screen, and this one must not
            // brighten it.
            if (call == root->m_maskCalls) fade(1, 0, [=] { SetShow(black, false); });
        },
        true);
}

}  // namespace VK_UI

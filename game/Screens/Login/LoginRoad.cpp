// The road from a log-in to the lobby for screens that only send: each answer leads to the next request. NewLoginUIForm
// awaits its answers itself.
#include "engine/Core/Log.h"
#include "engine/Files/ProtectedStorage.h"
#include "engine/Platform/Services.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/NetworkConnectors.h"
#include "game/Basics/Net/Push.h"
#include "game/Basics/Settings/SceneStateID.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Screens/Login/NewLoginUIForm.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGetAllServers.h"
#include "game/Tables/Messages/C2SGetUnlockInfo.h"
#include "game/Tables/Messages/C2SLoginGame.h"
#include "game/Tables/Messages/S2CRegisterQuick.h"
#include "game/Tables/Messages/S2CTapTapLogin.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {
namespace {

using Varnok::NetConnectorManager, Varnok::PlayerSelfDatabase, Varnok::Push;
constexpr auto Game = Varnok::NetworkConnectors::GENERAL;

// What comes here of somebody who logs in with NewLoginUIForm is an answer that it had given up. It would replace his
// session.
bool IsTooLate() {
    // A log-in result that is still kept counts as well as the open form, so the handlers that ask
    // here stay out even after the form has closed.
    return NewLoginUIFormState::mLoginResult || VKUIManager::Has<NewLoginUIForm>();
}

template <class M>
void LogMessage(const char* what, const M& message) {
    Engine::Log::Info(what + message.ToString({"Sid", "PassWord", "Info"}));
}

// Name and session id are kept globally because LoginToGame reads them only when the connection
// stands. A handler must therefore call this before its road leads there.
void KeepSession(const std::string& userName, uint32_t sid) {
    PlayerSelfDatabase::userName = userName;
    Varnok::NetDataWrapper::SetSpecial(sid);
}

// Connects to the given server and sends C2SLoginGame once the line is up. The id is captured by
// value, as the server is only a reference and its message may be gone by then. The user name and
// session id are read at the moment of sending.
void LoginToGame(const Msg::ServerInfoProto& server) {
    NetConnectorManager::SetConnectedEvent(Game, [id = server.ServerId()] {
        Msg::C2SLoginGame login;
        login.SetServer(id);
        login.SetUserName(PlayerSelfDatabase::userName);
        login.SetSid(Varnok::NetDataWrapper::GetSpecial());
        Send(login);
    });
    // The connected event above has to be set before this, or the line could come up with nobody
    // to send the log-in. The address is put together here, in the form host:port, so that the
    // timer needs nothing of the server later.
    AI::Timer::WaitMainThread(0, [address = server.Host() + ":" + server.Port()] {
        NetConnectorManager::Connect(Game, {address, false});
    });
}

// The answer to an account log-in. A last server with a host is entered directly; without one the
// list is requested, and s_servers goes on from there.
const Push s_login([](const Msg::S2CLogin& message) {
    if (IsTooLate()) return;
    LogMessage("收到账号登录: ", message);
    KeepSession(message.UserName(), message.Sid());
    const auto& last = message.LastServerId();
    if (!last || last->Host().empty()) return Send(Msg::C2SGetAllServers());
    // Closes the line on this connector before LoginToGame opens one to the last server.
    NetConnectorManager::Disconnect(Game);
    using VK_Base::InGamingData;
    InGamingData::userName = message.UserName();
    InGamingData::sID = message.Sid();
    InGamingData::server = last;
    LoginToGame(*last);
});

// Name and password come with the server's answer. They are committed to the storage before the
// road goes on, so they are kept even if a later step fails.
const Push s_quickRegistration([](const Msg::S2CRegisterQuick& message) {
    LogMessage("收到登录信息: ", message);
    auto& storage = Engine::ProtectedStorage::Current();
    storage.Set(Varnok::SystemConfig::PASSPORT, message.UserName());
    storage.Set(Varnok::SystemConfig::PASSWORD, message.PassWord());
    storage.Commit();
    KeepSession(message.UserName(), message.Sid());
    Send(Msg::C2SGetAllServers());
});

const Push s_storeLogin([](const Msg::S2CTapTapLogin& message, uint32_t error) {
    if (IsTooLate()) return;
    // This error alone shows a tip and logs the store out; other errors end the road here without
    // a word to the player.
    if (error == 147) {
        UIFormBase::ShowTips("错误码147 链接失败请重试");
        Engine::Services::Call({Engine::Service::LogIn, "TapLogin.Logout"});
    }
    // LoginInfo can be null even when there is no error, and it is read right below.
    if (error || !message.LoginInfo()) return;
    KeepSession(message.LoginInfo()->UserName(), message.LoginInfo()->Sid());
    Send(Msg::C2SGetAllServers());
});

const Push s_servers([](const Msg::S2CGetAllServers& message, uint32_t /*error*/) {
    if (IsTooLate()) return;
    VKTools::Report("get_all_servers", {PlayerSelfDatabase::userName});
    // Takes the first server of the list without asking the player. With an empty list the road
    // ends here, after the report.
    if (!message.ServerList().empty()) LoginToGame(*message.ServerList().front());
});

// Asks for the role's data and then for the unlocked functions, one after the other. The flush
// message is a local so that it lives through the wait. If the first request gets no reply, the
// second isn't sent.
Engine::FreeTask<> RefreshAfterLogin() {
    const auto flush = VKTools::CreateFlushMsg();
    const auto reply = co_await Ask(*flush);
    if (!reply) {
        Engine::Log::Error("获取角色数据失败");
        co_return;
    }
    // The unlocked functions are requested here only if the reply doesn't have IsLogin set.
    if (reply->IsLogin()) co_return;
    const auto functions = co_await Msg::Ask<Msg::C2SGetUnlockInfo>();
    if (functions) VK_Base::Data::AccountInfo::GetInstance().InitUnlockFunc(*functions);
}

const Push s_enteredGame([](const Msg::S2CLoginGame& message) {
    if (!Varnok::NetworkBytesMessageManager::HasLine()) return;  // it had come when that log-in was given up
    LogMessage("收到登录游戏: ", message);
    PlayerSelfDatabase::userID = message.RoleId();
    // Without a hero id nothing is refreshed here; the road goes on in s_newRole when a role has
    // been created. The refresh is started by a timer and not from within this handler.
    if (message.HeroId()) AI::Timer::WaitSecond(0, [] { RefreshAfterLogin(); });
});

// The scene changes only after the flush is answered, so the lobby isn't entered when the role's
// data could not be fetched. In that case the player stays where he is and the error is logged.
Engine::FreeTask<> EnterWithNewRole() {
    const auto flush = VKTools::CreateFlushMsg();
    const auto reply = co_await Ask(*flush);
    if (reply)
        Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SceneEvent::ChangeSceneState,
                                              Varnok::SceneStateID::Lobby);
    else
        Engine::Log::Error("获取角色数据失败");
}

const Push s_newRole([](const Msg::S2CCreateRole& message) {
    LogMessage("收到创建角色: ", message);
    AI::Timer::WaitSecond(0, [] { EnterWithNewRole(); });
});

const Push s_refreshed([](const Msg::S2CFlush&) {});  // what was asked for comes in messages of its own

}  // namespace
}  // namespace VK_UI

/*
 * Answers the requests that a client can make before it is in the game. Knows tells which ids
 * belong here, and Answer decodes the payload by its id, finds or adds an account and fills the
 * reply. Both ways to log in end in Enter, and both that start from a device go through ForDevice.
 * What can't be granted leaves as a thrown Refusal, so a reply that is returned is complete.
 */
#include "server/Platform.h"

#include "game/Tables/Messages/C2SLogin.h"
#include "game/Tables/Messages/C2SRegister.h"
#include "game/Tables/Messages/C2SRegisterQuick.h"
#include "game/Tables/Messages/C2STapTapLogin.h"
#include "game/Tables/Messages/ID.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetAllServers.h"
#include "game/Tables/Messages/S2CLogin.h"
#include "game/Tables/Messages/S2COpenGame.h"
#include "game/Tables/Messages/S2CRegister.h"
#include "game/Tables/Messages/S2CRegisterQuick.h"
#include "game/Tables/Messages/S2CTapTapLogin.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Notices.h"
#include "server/Player.h"

namespace Server {
namespace {

// A damaged payload throws from here, before the caller has looked up or added an account.
template <class T>
T Read(const Frame& frame) {
    T request;
    ReadRequest(request, frame.Payload);
    return request;
}

}  // namespace

// Keep this list in step with Answer: its default case serves Msg_C2SOpenGame, so an id that is
// added only here would be answered with the notices.
bool Platform::Knows(uint16_t requestId) {
    switch (Msg::ID(requestId)) {
        case Msg::ID::Msg_C2SLogin:
        case Msg::ID::Msg_C2SGetAllServers:
        case Msg::ID::Msg_C2SRegister:
        case Msg::ID::Msg_C2SRegisterQuick:
        case Msg::ID::Msg_C2STapTapLogin:
        case Msg::ID::Msg_C2SOpenGame: return true;
        default: return false;
    }
}

std::shared_ptr<Msg::Message> Platform::Answer(const Frame& frame) {
    switch (Msg::ID(frame.Id)) {
        case Msg::ID::Msg_C2SLogin: {
            const auto request = Read<Msg::C2SLogin>(frame);
            Account* account = m_accounts.Find(request.UserName());
            // An unknown name and a wrong password get the same refusal, so this answer doesn't
            // tell which of them it was.
            if (!account || !Accounts::CheckPassword(*account, request.PassWord())) throw Refusal{WrongPassword};
            return Enter(*account);
        }
        case Msg::ID::Msg_C2SGetAllServers: {
            auto reply = std::make_shared<Msg::S2CGetAllServers>();
            reply->ServerList().push_back(Server());
            return reply;
        }
        case Msg::ID::Msg_C2SRegister: {
            const auto request = Read<Msg::C2SRegister>(frame);
            Account* known = m_accounts.Find(request.UserName());
            // Whoever has lost the answer asks again.
            const bool isHis = known && Accounts::CheckPassword(*known, request.PassWord());
            // An empty name is refused like a taken one. A known name passes only with its own
            // password and then gets a new session for the same account. The check comes before
            // Add, so a refusal leaves no account behind.
            if (request.UserName().empty() || (known && !isHis)) throw Refusal{NameTaken};
            Account& account = known ? *known : m_accounts.Add(request.UserName());
            if (!known) Accounts::SetPassword(account, request.PassWord());
            auto reply = std::make_shared<Msg::S2CRegister>();
            reply->SetUserName(account.Name);
            reply->SetSid(Accounts::NewSession(account));
            return reply;
        }
        case Msg::ID::Msg_C2SRegisterQuick: {
            Account& account = ForDevice(Read<Msg::C2SRegisterQuick>(frame).DeviceId());
            // Only its hash is kept, so each time there is a new one.
            const std::string password = RandomText(16);
            Accounts::SetPassword(account, password);
            auto reply = std::make_shared<Msg::S2CRegisterQuick>();
            reply->SetUserName(account.Name);
            reply->SetPassWord(password);
            reply->SetSid(Accounts::NewSession(account));
            return reply;
        }
        case Msg::ID::Msg_C2STapTapLogin: {
            // The shop that would vouch for the player is out of reach; his device has to do.
            auto reply = std::make_shared<Msg::S2CTapTapLogin>();
            // The whole log-in reply is nested in this one, so what Enter fills in reaches both
            // kinds of log-in.
            reply->SetLoginInfo(Enter(ForDevice(Read<Msg::C2STapTapLogin>(frame).DeviceId())));
            return reply;
        }
        default: {
            auto reply = std::make_shared<Msg::S2COpenGame>();
            reply->NoticeInfos() = CurrentNotices();
            return reply;
        }
    }
}

// Compares no password; the case for Msg_C2SLogin does that before it calls. Each call makes a new
// session.
std::shared_ptr<Msg::S2CLogin> Platform::Enter(Account& account) const {
    auto reply = std::make_shared<Msg::S2CLogin>();
    reply->SetUserName(account.Name);
    reply->SetSid(Accounts::NewSession(account));
    reply->SetLastServerId(Server());
    reply->SetServerTime(WallClock());

    // Nobody checks identities here. This one belongs to no person, and is of age.
    auto identity = std::make_shared<Msg::IdentityInfo>();
    identity->SetNumber("000000199001010000");
    identity->SetName("本地玩家");
    reply->SetInfo(identity);

    // Role throws Refusal for an account that has chosen no hero yet, so HasRole is asked first.
    // Such an account still logs in, with an empty role list.
    if (Player player(account); player.HasRole()) {
        const Msg::Role& role = player.Role();
        auto known = std::make_shared<Msg::RoleServer>();
        known->SetName(role.Name());
        known->SetLevel(role.MainLevel());
        known->SetServerId(Server()->ServerId());
        known->SetRoleId(role.Id());
        known->SetHeadIcon(role.HeadIcon());
        reply->RoleList().push_back(known);
    }
    return reply;
}

// An empty id is refused, or all clients that send none would share one account. Otherwise the
// same device comes back to its account, and an unknown one gets a new account with a random name,
// which then keeps the device.
Account& Platform::ForDevice(const std::string& device) {
    if (device.empty()) throw Refusal{NotLoggedIn};
    if (Account* account = m_accounts.FindByDevice(device)) return *account;
    Account& account = m_accounts.Add("player" + RandomText(8));
    account.Device = device;
    return account;
}

// The one server there is, built anew for each reply. The host is the loopback address, so a
// client looks for the game on the machine where it runs itself; the port is the one given to the
// constructor.
std::shared_ptr<Msg::ServerInfoProto> Platform::Server() const {
    auto server = std::make_shared<Msg::ServerInfoProto>();
    server->SetServerId(1);
    server->SetServerName("Tovenkar");
    server->SetHost("127.0.0.1");
    server->SetPort(std::to_string(m_port));
    server->SetState("1");
    server->SetRecommend(1);
    server->SetShowServerId(1);
    return server;
}

}  // namespace Server

#pragma once

#include <memory>
#include <string>

#include "engine/Core/Task.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Messages/S2CLogin.h"

namespace Msg {
class C2SFlush;
class S2CGetAllServers;
}  // namespace Msg

// Who has logged in, for screens that the log-in form doesn't know.
namespace VK_UI {

// The server knows who plays, and answers his requests from now on.
inline constexpr AI::Event<> GameEntered{"NET_CONNENT_OK"};

struct NewLoginUIFormState {
    // The server's answer. The player counts as logged in while it is there.
    static inline std::shared_ptr<Msg::S2CLogin>& mLoginResult = PerSession();

    // The player's role on a server; null when he has none.
    static std::shared_ptr<Msg::RoleServer> RoleOn(uint32_t serverId);
    // The servers to choose from; null without an answer. An identity that the server doesn't know yet goes with the
    // request.
    static Engine::Task<std::shared_ptr<Msg::S2CGetAllServers>> AskForServers();
};

// The identity that the player has proved.
struct AuthenticateUIFormState {
    static inline std::string& mName = PerSession();
    static inline std::string& mIdentityNumber = PerSession();
    static inline bool& mbCheckOk = PerSession();
    static inline bool& msNeedSave = PerSession();  // the server doesn't know it yet

    static void Forget() {
        mName.clear();
        mIdentityNumber.clear();
    }
};

uint64_t OwnRole();  // the id of the role that plays; 0 for none
// The number that stands beside a player's name.
constexpr uint64_t ServerOf(uint64_t roleId) {
    return roleId / Limits::RolesPerServer;
}

// Asks the server for the account as it is after a log-in.
namespace VKTools {
std::shared_ptr<Msg::C2SFlush> CreateFlushMsg();
}

}  // namespace VK_UI

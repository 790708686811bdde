#pragma once

#include <memory>
#include <string>

#include "game/DuveDez/Msg/S2CLogin.h"
#include "game/DuveDez/VK_Base/SessionState.h"

// Who has logged in, for screens that the log-in form doesn't know.
namespace VK_UI {

struct NewLoginUIFormState {
    // The server's answer. The player counts as logged in while it is there.
    static inline std::shared_ptr<Msg::S2CLogin> mLoginResult;
    static inline const VK_Base::SessionState Session{mLoginResult};

    // The player's role on a server; null when he has none.
    static std::shared_ptr<Msg::RoleServer> RoleOn(uint32_t serverId);
};

// The identity that the player has proved.
struct AuthenticateUIFormState {
    static inline std::string mName, mIdentityNumber;
    static inline bool mbCheckOk = false;
    static inline bool msNeedSave = false;  // the server doesn't know it yet
    static inline const VK_Base::SessionState Session{mName, mIdentityNumber, mbCheckOk, msNeedSave};

    static void Forget() {
        mName.clear();
        mIdentityNumber.clear();
    }
    // As the server wants it.
    static std::shared_ptr<Msg::IdentityInfo> Identity();
};

}  // namespace VK_UI

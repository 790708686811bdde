#include "game/DuveDez/VK_UI/State/LoginState.h"

#include "game/DuveDez/Msg/IdentityInfo.h"
#include "game/DuveDez/Msg/RoleServer.h"

namespace VK_UI {

std::shared_ptr<Msg::RoleServer> NewLoginUIFormState::RoleOn(uint32_t serverId) {
    if (!mLoginResult) return nullptr;
    for (const auto& role : mLoginResult->RoleList()) {
        if (role->ServerId() == serverId) return role;
    }
    return nullptr;
}

std::shared_ptr<Msg::IdentityInfo> AuthenticateUIFormState::Identity() {
    auto identity = std::make_shared<Msg::IdentityInfo>();
    identity->SetName(mName);
    identity->SetNumber(mIdentityNumber);
    return identity;
}

}  // namespace VK_UI

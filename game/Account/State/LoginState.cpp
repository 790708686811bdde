/*
 * Answers questions about the log-in from the session state and the account's data, and builds the
 * requests that go with it. RoleOn and AskForServers read the stored log-in answer and also work
 * without one, while OwnRole looks at the account's role instead.
 */
#include "game/Account/State/LoginState.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGetAllServers.h"
#include "game/Tables/Messages/IdentityInfo.h"
#include "game/Tables/Messages/RoleServer.h"

namespace VK_UI {

// Returns the first role with that server's id. The result shares the object in the log-in answer,
// so a change to it shows there too.
std::shared_ptr<Msg::RoleServer> NewLoginUIFormState::RoleOn(uint32_t serverId) {
    if (!mLoginResult) return nullptr;
    for (const auto& role : mLoginResult->RoleList()) {
        if (role->ServerId() == serverId) return role;
    }
    return nullptr;
}

Engine::Task<std::shared_ptr<Msg::S2CGetAllServers>> NewLoginUIFormState::AskForServers() {
    Msg::C2SGetAllServers request;
    if (mLoginResult) request.SetUserName(mLoginResult->UserName());
    using Identity = AuthenticateUIFormState;
    // The identity goes along only when it is still unsaved and both name and number are filled
    // in. A half-filled one is left out, and the request goes without it.
    if (Identity::msNeedSave && !Identity::mName.empty() && !Identity::mIdentityNumber.empty()) {
        // The info object has to be there first, since the next two calls write into it.
        request.SetInfo(std::make_shared<Msg::IdentityInfo>());
        request.Info()->SetName(Identity::mName);
        request.Info()->SetNumber(Identity::mIdentityNumber);
    }
    co_return co_await Ask(request);
}

uint64_t OwnRole() {
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    return role ? role->onlyId : 0;
}

// Only builds the message; sending it is up to the caller. Builds and fate are the two parts set
// to false.
std::shared_ptr<Msg::C2SFlush> VKTools::CreateFlushMsg() {
    auto flush = std::make_shared<Msg::C2SFlush>();
    flush->SetIsLogin(true);
    flush->SetRole(true);
    flush->SetItem(true);
    flush->SetHero(true);
    flush->SetSoldier(true);
    flush->SetEquipment(true);
    flush->SetBuild(false);
    flush->SetMail(true);
    flush->SetFate(false);
    flush->SetBarrier(true);
    flush->SetDrawCard(true);
    flush->SetResourceBarrier(true);
    flush->SetTask(true);
    return flush;
}

}  // namespace VK_UI

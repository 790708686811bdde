/*
 * Looks up the player's role on a server in the log-in answer and builds the requests for the
 * server list and for a flush of account data.
 */
#include "game/DuveDez/VK_UI/State/LoginState.h"

#include "game/DuveDez/Msg/C2SFlush.h"
#include "game/DuveDez/Msg/C2SGetAllServers.h"
#include "game/DuveDez/Msg/IdentityInfo.h"
#include "game/DuveDez/Msg/RoleServer.h"
#include "game/DuveDez/Msg/S2CGetAllServers.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"

namespace VK_UI {

// Gives null before log-in as well as when no role matches.
std::shared_ptr<Msg::RoleServer> NewLoginUIFormState::RoleOn(uint32_t serverId) {
    if (!mLoginResult) return nullptr;
    for (const auto& role : mLoginResult->RoleList()) {
        if (role->ServerId() == serverId) return role;
    }
    return nullptr;
}

Engine::Task<std::shared_ptr<Msg::S2CGetAllServers>> NewLoginUIFormState::AskForServers() {
    const auto request = std::make_shared<Msg::C2SGetAllServers>();
    if (mLoginResult) request->SetUserName(mLoginResult->UserName());
    using Identity = AuthenticateUIFormState;
    // The identity goes along only while it still has to be saved and both parts are filled in. A
    // half-filled one is left out, and the list is requested without it.
    if (Identity::msNeedSave && !Identity::mName.empty() && !Identity::mIdentityNumber.empty()) {
        request->SetInfo(std::make_shared<Msg::IdentityInfo>());
        request->Info()->SetName(Identity::mName);
        request->Info()->SetNumber(Identity::mIdentityNumber);
    }
    // The request is shared, so it can outlive this function, which hands the task on without
    // waiting for it.
    return Varnok::NetworkBytesMessageManager::WaitSend<Msg::S2CGetAllServers>(
        Msg::ID::Msg_C2SGetAllServers, Msg::ID::Msg_S2CGetAllServers, request, 6);
}

// Asks for everything listed here except buildings and fate.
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

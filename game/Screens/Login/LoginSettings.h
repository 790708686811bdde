#pragma once

#include <string>

#include "engine/Core/Type.h"

namespace VK_UI {

// Addresses and keys of outside services that a log-in needs, from content/Config/Login.json. What is missing there is
// empty.
struct LoginSettings {
    std::string UserPolicy, GamePolicy;  // pages for ShowPage
    std::string StoreClientId;           // of the log-in by store account
    // The service that checks identities: its address, and what proves that the game may ask it.
    std::string IdentityService, IdentityScheme, IdentityCode;
    ENGINE_RECORD(LoginSettings, UserPolicy, GamePolicy, StoreClientId, IdentityService, IdentityScheme, IdentityCode)

    static LoginSettings& Get();
    // On the web or in the content folder; "{0}" in its address stands for the player's language, "zh" or "en".
    static void ShowPage(const std::string& address);
};

}  // namespace VK_UI

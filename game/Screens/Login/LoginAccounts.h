#pragma once

#include <string>

#include "engine/Core/OrderedMap.h"

namespace VK_UI {

// The accounts that have logged in on this device, with their passwords. They lie in the protected storage; nothing of
// them may go to a log.
class LoginAccounts {
public:
    struct Account {
        std::string Name, Password;
    };
    using Saved = Engine::OrderedMap<std::string, std::string>;  // name -> password

    // The one that logs in by itself; without a name when there is none.
    static Account Last();
    static void SetLast(const Account& account);
    static void ForgetLast();
    // After a log-in: it is the last one, and saved.
    static void Record(const Account& account);

    static Saved LoadAllLoginAccount();  // empty for a damaged list
    static void SaveAllLoginAccount(const Saved& accounts);

    // Names and passwords have 5 to 20 letters or digits, of any script. Answers the key of the text that says what is
    // wrong, or nothing.
    static std::string FindMistake(std::string_view account, std::string_view password);
    // The same, and the player is told.
    static bool CheckAccountPasswordFormat(const std::string& account, const std::string& password);
};

}  // namespace VK_UI

/*
 * Keeps the last account and the list of saved accounts in the protected storage, and checks how
 * names and passwords are formed. The last account is also held in memory, and that copy goes
 * before the stored one while the persistent folder stays the same. After a log-in, Record brings
 * both the list and the last account up to date.
 */
#include "game/Screens/Login/LoginAccounts.h"

#include "engine/Core/Json.h"
#include "engine/Core/Unicode.h"
#include "engine/Files/Folders.h"
#include "engine/Files/ProtectedStorage.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {
namespace {

constexpr std::string_view LastName = "ACCOUNT", LastPassword = "PASSWORD", All = "ALL_LIST";
constexpr size_t Shortest = 5, Longest = 20;  // in UTF-16 units, as the server counts

Engine::ProtectedStorage& Storage() {
    return Engine::ProtectedStorage::Current();
}

// Who has played in this game. Others may play beside it, and write themselves down as the last ones, too.
struct {
    // The persistent folder that Last belongs to. Under a different folder, Last() reads the
    // storage instead.
    std::filesystem::path Folder;
    LoginAccounts::Account Last;
} s_own;

// Returns the key of a text, or nothing if the input passes. The length is tested first: "ab_1"
// has 4 units and gives 109, while "abc_12" has 6 and gives 110 at the underscore.
std::string FindMistakeIn(std::string_view text) {
    const size_t length = Engine::Utf16Length(text);
    if (length < Shortest || length > Longest) return "109";
    while (!text.empty()) {
        const char32_t character = Engine::TakeCharacter(text);
        if (!Engine::IsLetter(character) && !Engine::IsDigit(character)) return "110";
    }
    return {};
}

}  // namespace

LoginAccounts::Account LoginAccounts::Last() {
    if (s_own.Folder == Engine::Files::PersistentFolder()) return s_own.Last;
    return {Storage().Get(LastName), Storage().Get(LastPassword)};
}

void LoginAccounts::SetLast(const Account& account) {
    s_own = {Engine::Files::PersistentFolder(), account};
    Storage().Set(LastName, account.Name);
    Storage().Set(LastPassword, account.Password);
    Storage().Commit();
}

void LoginAccounts::ForgetLast() {
    // Must be read before s_own is emptied, since the comparison below needs the name.
    const Account last = Last();
    // An empty account under the current folder makes Last() answer with nobody, even if the
    // storage still holds another game's account.
    s_own = {Engine::Files::PersistentFolder(), {}};
    // Another game may have stored its own account in the meantime, and that one stays.
    if (Storage().Get(LastName) != last.Name) return;
    Storage().Delete(LastName);
    Storage().Delete(LastPassword);
    Storage().Commit();
}

void LoginAccounts::Record(const Account& account) {
    // A damaged list loads as empty, so the save below then leaves just this account in it. A name
    // that is already there gets the new password.
    Saved saved = LoadAllLoginAccount();
    saved[account.Name] = account.Password;
    SaveAllLoginAccount(saved);
    SetLast(account);
}

LoginAccounts::Saved LoginAccounts::LoadAllLoginAccount() {
    const std::string text = Storage().Get(All);
    if (text.empty()) return {};
    try {
        const Engine::Json json = Engine::Json::Parse(text);
        Saved accounts;
        for (const auto& [name, password] : json.Members()) {
            const auto known = password.As<std::string>();
            // One entry that isn't a string discards the whole list, so no half-read list is
            // returned.
            if (!known) return {};
            accounts[name] = *known;
        }
        return accounts;
    } catch (const std::exception&) {
        return {};  // the next log-in writes it anew
    }
}

void LoginAccounts::SaveAllLoginAccount(const Saved& accounts) {
    Engine::JsonObject json;
    for (const auto& [name, password] : accounts) json[name] = password;
    Storage().Set(All, Engine::Json(std::move(json)).Dump());
    Storage().Commit();
}

std::string LoginAccounts::FindMistake(std::string_view account, std::string_view password) {
    if (account.empty() || password.empty()) return "108";
    // The name is checked before the password, so a mistake in the password is told only once the
    // name passes.
    const std::string mistake = FindMistakeIn(account);
    return mistake.empty() ? FindMistakeIn(password) : mistake;
}

bool LoginAccounts::CheckAccountPasswordFormat(const std::string& account, const std::string& password) {
    const std::string mistake = FindMistake(account, password);
    if (!mistake.empty()) UIFormBase::ShowTips(UIFormBase::Language(mistake));
    return mistake.empty();
}

}  // namespace VK_UI

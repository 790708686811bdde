#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <string>

#include "engine/Core/Json.h"
#include "game/Tables/Messages/Message.h"

class InventedPlayerConfig;

namespace Server {

// One player. What he has is kept as the messages that tell his client of it, by their names.
struct Account {
    std::string Name;
    uint64_t Id = 0;       // of his role, too
    std::string Password;  // salted and hashed
    std::string Device;    // of an account that was made for a device
    // Hashed: the one that plays, and behind it those that have only logged in so far.
    std::vector<std::string> Sessions;
    std::map<std::string, std::shared_ptr<Msg::Message>, std::less<>> State;
    uint64_t SeenAt = 0;                             // when he was last here
    bool IsHere = false;                             // with a connection
    const InventedPlayerConfig* Invented = nullptr;  // of those whom nobody plays
    // The last requests that changed something, and their answers, for a client that lost its connection meanwhile.
    struct Done {
        std::string Request;               // hashed
        std::vector<std::string> Answers;  // what was announced, and the reply
    };
    std::vector<Done> Recent;
    // Of sessions, since the last right one.
    int WrongGuesses = 0;  // of its sessions
};

// All players, in one file that only its owner can read. What has changed is written by SaveAside and Save, and at the
// end. Without a path they are forgotten.
class Accounts {
public:
    // Throws std::runtime_error for a file that can't be read: it must not be written over.
    explicit Accounts(std::filesystem::path path);
    ~Accounts();

    Account* Find(std::string_view name);
    Account* FindByDevice(std::string_view device);
    // Everybody, with what belongs to several of them as an account without a player.
    std::map<std::string, Account, std::less<>>& All() { return m_accounts; }
    Account& Common() { return m_accounts[""]; }
    Account& Add(std::string name);

    static void SetPassword(Account& account, std::string_view password);
    static bool CheckPassword(const Account& account, std::string_view password);
    // For whoever logs in. It ends the one that plays only when it enters the game itself.
    static uint32_t NewSession(Account& account);
    // From now on this session plays, and the one that has played until now is refused for good: two games would throw
    // each other out in turns. Whoever guesses can't lock him out, but ends all sessions before he can hope to
    // find one.
    static bool EnterSession(Account& account, uint32_t session);

    void MarkChanged() { m_changed = true; }
    // Throws std::runtime_error, and is still due then.
    void Save();
    // The same on a thread of its own, since a busy disk can take seconds. To be called again and again: one write
    // follows the other, and after one that has failed there is a pause.
    void SaveAside();

    // Told why the last progress can't be written at the end. It is tried once more after that.
    static inline std::function<void(const std::string& why)> NotSaved;

private:
    std::string Text() const;
    void EndWriting();
    void Read(const Engine::Json& json);
    void Invent();
    uint64_t FreeId() const;
    const std::filesystem::path m_path;
    bool m_changed = false;  // since the text was made that was written last, or is being written
    std::map<std::string, Account, std::less<>> m_accounts;
    std::future<void> m_write;  // under way, or over and not looked at yet
    std::chrono::steady_clock::time_point m_nextWrite;
};

// Letters and digits that nobody can guess.
std::string RandomText(size_t length);

}  // namespace Server

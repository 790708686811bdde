/*
 * Keeps the accounts in a map by name and turns them into one JSON text and back. Reading fills a
 * map of its own first, then gives out missing ids and adds the invented players. Changes set a
 * flag; SaveAside writes on another thread, Save on the calling one, and both go through
 * EndWriting, so that two writes never overlap and a failed one sets the flag again. Passwords and
 * sessions are stored as a salt followed by a hash, and Matches compares both kinds.
 */
#include "server/Accounts.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "engine/Core/Codecs.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Files/Files.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Messages/KeptReflection.h"
#include "game/Tables/Messages/MsgReflection.h"
#include "game/Tables/Messages/Role.h"
#include "server/Clock.h"
#include "server/InventedPlayers.h"
#include "server/Player.h"

namespace Server {
namespace {

// Slow on purpose, for whoever finds the file and tries passwords.
std::string SlowHash(std::string_view salt, std::string_view password) {
    std::string hash(32, '\0');
    // scrypt needs about 128 * cost * blocks bytes: 128 * 16384 * 8 is 16 MiB, well below the
    // limit of 64 MiB. Changing cost or blocks changes the hashes, and kept passwords would no
    // longer match.
    constexpr uint64_t cost = 1 << 14, blocks = 8, lanes = 1, memory = 64 << 20;
    if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                       salt.size(), cost, blocks, lanes, memory, reinterpret_cast<unsigned char*>(hash.data()),
                       hash.size())
        != 1)
        throw std::runtime_error("the password can't be hashed");
    return Engine::Hex(hash);
}

constexpr size_t SaltSize = 16;

// Salt and hash in one text.
bool Matches(const std::string& kept, std::string_view hash) {
    // A hash has 64 hex digits, so a kept text has 16 + 64 = 80 characters. The length is checked
    // first, so an empty text matches nothing and the comparison stays within its bounds.
    // CRYPTO_memcmp takes the same time wherever the texts differ.
    return kept.size() == SaltSize + hash.size()
           && CRYPTO_memcmp(kept.data() + SaltSize, hash.data(), hash.size()) == 0;
}

std::string SessionHash(std::string_view salt, uint32_t session) {
    // A fast hash will do here, unlike for passwords, because the number is drawn at random and
    // not chosen by a person.
    return Engine::Hex(Engine::HmacSha256(salt, std::to_string(session)));
}

std::string TextOf(const Engine::Json& json, std::string_view key) {
    const Engine::Json* member = json.Find(key);
    return member ? member->As<std::string>().value() : std::string();
}

// Empty in a file of a version that didn't have it yet, like the texts.
const Engine::JsonObject& PartOf(const Engine::Json& json, std::string_view key) {
    // Static, because a reference to it is returned and callers loop over it.
    static const Engine::JsonObject none;
    const Engine::Json* member = json.Find(key);
    return member ? member->Members() : none;
}

}  // namespace

std::string RandomText(size_t length) {
    // Without l, o, 0 and 1, which are easily mixed up, 32 characters remain. 32 divides the range
    // of a 32-bit number evenly, so each is equally likely and adds 5 bits: a salt of 16 has 80.
    // There is no space among them, which separates sessions in the file.
    constexpr std::string_view letters = "abcdefghijkmnpqrstuvwxyz23456789";
    std::string text;
    while (text.size() < length) text += letters[Engine::RandomSeed() % letters.size()];
    return text;
}

Accounts::Accounts(std::filesystem::path path) : m_path(std::move(path)) {
    if (!m_path.empty())
        Engine::Files::Load(m_path, [this](const std::string& content) { Read(Engine::Json::Parse(content)); });
    // Comes after reading, since Read replaces the whole map.
    Invent();
}

void Accounts::Invent() {
    for (const auto& row : DataConfig::Get<InventedPlayerDataConfig>().values) {
        // Finds the account that was read from the file, with its state, or makes a new one. Id
        // and row are set either way, because the file doesn't hold the row.
        Account& account = m_accounts["invented/" + std::to_string(row->id)];
        account.Id = static_cast<uint64_t>(row->id);
        account.Invented = row.get();
    }
}

void Accounts::Read(const Engine::Json& json) {
    // Filled apart from m_accounts, so that an exception halfway leaves those as they were.
    std::map<std::string, Account, std::less<>> accounts;
    for (const auto& [name, entry] : json.Members()) {
        Account account;
        account.Name = name;
        if (const Engine::Json* id = entry.Find("id")) account.Id = id->As<uint64_t>().value();
        account.Password = TextOf(entry, "password");
        account.Device = TextOf(entry, "device");
        const std::string sessions = TextOf(entry, "session");
        for (const auto session : Engine::Split(sessions, " ")) account.Sessions.emplace_back(session);
        if (const Engine::Json* seen = entry.Find("seen")) account.SeenAt = seen->As<uint64_t>().value();
        for (const auto& [request, answers] : PartOf(entry, "recent")) {
            Account::Done& done = account.Recent.emplace_back(request);
            const auto texts = answers.As<std::string>().value();
            for (const auto text : Engine::Split(texts, " ")) done.Answers.push_back(Engine::FromBase64(text).value());
        }
        for (const auto& [kind, state] : PartOf(entry, "state")) {
            const Msg::MessageDescriptor* type = Msg::MsgReflection::Descriptor().Find(kind);
            if (!type) type = Msg::KeptReflection::Descriptor().Find(kind);
            // The state of an unknown kind is left out of the account, and so out of the next save
            // as well.
            if (!type) continue;  // written by another version
            const std::string bytes = Engine::FromBase64(state.As<std::string>().value()).value();
            auto& message = account.State[kind] = type->Create();
            message->MergeFrom(std::span(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()));
        }
        // Smaller ids are for robots.
        if (account.Id && account.Id < Limits::RolesPerServer) account.Id += Limits::RolesPerServer;
        accounts.emplace(name, std::move(account));
    }
    // Has to come before the loop, because FreeId looks for the highest id in m_accounts. As each
    // new id is stored at once, the next call goes beyond it. The account without a name is the
    // common one and gets none.
    m_accounts = std::move(accounts);
    for (auto& [name, account] : m_accounts) {
        if (!account.Id && !name.empty()) account.Id = FreeId();
        // The id may have changed above, and the role must carry the same one.
        if (Player player(account); player.HasRole()) player.Role().SetId(account.Id);
    }
}

Accounts::~Accounts() {
    // A write that failed in the background marks the accounts as changed again, so this has to
    // come before the flag is looked at.
    EndWriting();
    if (!m_changed) return;
    try {
        Save();
    } catch (const std::exception& error) {
        Engine::Log::Exception("server");
        if (!NotSaved) return;
        NotSaved(error.what());
        // An exception must not leave a destructor, so the second try is guarded. Between the two,
        // NotSaved gives whoever is told a chance to make room.
        Engine::Guarded("server", [this] { Save(); });
    }
}

void Accounts::Save() {
    EndWriting();
    Engine::Files::Save(m_path, Text(), Engine::Files::Access::Owner);
    // Reached only when the file has been written; after an exception the save is still due.
    m_changed = false;
}

void Accounts::SaveAside() {
    // Waiting for zero seconds only asks whether the write is over, so the caller isn't held up.
    if (m_write.valid() && m_write.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    EndWriting();
    if (!m_changed || std::chrono::steady_clock::now() < m_nextWrite) return;
    // The text is made here, on the calling thread, and moves into the task with a copy of the
    // path. The writing thread never touches the accounts, which may change meanwhile.
    m_write = std::async(std::launch::async, [path = m_path, text = Text()] {
        Engine::Files::Save(path, text, Engine::Files::Access::Owner);
    });
    m_changed = false;
}

// Only what has been written counts.
void Accounts::EndWriting() {
    constexpr std::chrono::seconds pause(10);  // a full disk may have room again later
    // get() rethrows what the writing thread threw and leaves the future invalid, so one result is
    // looked at once. The pause holds back SaveAside, but not Save.
    if (!m_write.valid() || Engine::Guarded("server", [this] { m_write.get(); })) return;
    m_changed = true;
    m_nextWrite = std::chrono::steady_clock::now() + pause;
}

std::string Accounts::Text() const {
    Engine::JsonObject all;
    for (const auto& [name, account] : m_accounts) {
        // Invented players and the common account are made anew when needed, so without state
        // there is nothing to keep. A player without state is still written, for his password and
        // id.
        if (account.State.empty() && (account.Invented || name.empty())) continue;
        Engine::JsonObject entry, state, recent;
        for (const auto& [kind, message] : account.State) {
            std::vector<uint8_t> bytes;
            message->WriteTo(bytes);
            state.Add(kind, Engine::ToBase64({reinterpret_cast<const char*>(bytes.data()), bytes.size()}));
        }
        entry.Add("id", account.Id);
        entry.Add("password", account.Password);
        entry.Add("device", account.Device);
        entry.Add("session", Engine::Join(account.Sessions, " "));
        // Whoever is connected was last seen now; SeenAt would still hold an older time.
        entry.Add("seen", account.IsHere ? TimeStamp() : account.SeenAt);
        for (const Account::Done& done : account.Recent) {
            std::vector<std::string> answers;
            for (const std::string& answer : done.Answers) answers.push_back(Engine::ToBase64(answer));
            recent.Add(done.Request, Engine::Join(answers, " "));
        }
        entry.Add("recent", std::move(recent));
        entry.Add("state", std::move(state));
        all.Add(name, std::move(entry));
    }
    return Engine::Json(std::move(all)).Dump(true);
}

// The pointer stays good while other accounts are added, since a std::map doesn't move its
// entries.
Account* Accounts::Find(std::string_view name) {
    const auto found = m_accounts.find(name);
    return found == m_accounts.end() ? nullptr : &found->second;
}

// Accounts made without a device have an empty text there, so an empty question must find nobody.
Account* Accounts::FindByDevice(std::string_view device) {
    for (auto& [name, account] : m_accounts)
        if (!device.empty() && account.Device == device) return &account;
    return nullptr;
}

uint64_t Accounts::FreeId() const {
    // One more than the highest id, and at least this: ids 5 and 110'004 give 110'005. Gaps aren't
    // filled.
    constexpr uint64_t firstId = 110'001;
    uint64_t id = firstId;
    for (const auto& [name, account] : m_accounts) id = std::max(id, account.Id + 1);
    return id;
}

Account& Accounts::Add(std::string name) {
    const uint64_t id = FreeId();
    // For a name that exists this is the old account, which would keep its state but get a new id.
    // So the name has to be free.
    Account& account = m_accounts[name];
    account.Name = std::move(name);
    account.Id = id;
    return account;
}

void Accounts::SetPassword(Account& account, std::string_view password) {
    const std::string salt = RandomText(SaltSize);
    account.Password = salt + SlowHash(salt, password);
}

bool Accounts::CheckPassword(const Account& account, std::string_view password) {
    // The salt is read back from the first 16 characters. An account without a password has none
    // to match, whatever is typed.
    return Matches(account.Password, SlowHash(account.Password.substr(0, SaltSize), password));
}

uint32_t Accounts::NewSession(Account& account) {
    // Never 0. The caller gets the number itself; the account keeps only its hash.
    const uint32_t session = std::max(Engine::RandomSeed(), 1u);
    const std::string salt = RandomText(SaltSize);
    constexpr size_t most = 8;
    account.WrongGuesses = 0;
    auto& sessions = account.Sessions;
    // The first place belongs to the session that plays. The empty text holds it free and matches
    // no number.
    if (sessions.empty()) sessions.emplace_back();  // nobody plays yet
    // Drops the oldest one that waits, never the one that plays. With 9 entries, one goes and the
    // new one makes 9 again: one playing and 8 waiting.
    if (sessions.size() > most) sessions.erase(sessions.begin() + 1);
    sessions.push_back(salt + SessionHash(salt, session));
    return session;
}

bool Accounts::EnterSession(Account& account, uint32_t session) {
    constexpr int mostGuesses = 1'000'000;  // of four billion numbers
    auto& sessions = account.Sessions;
    // Each session has its own salt, so the number is hashed anew for each of them.
    const auto entering = std::ranges::find_if(sessions, [session](const std::string& one) {
        return Matches(one, SessionHash(one.substr(0, SaltSize), session));
    });
    const bool right = entering != sessions.end();
    if (right && entering != sessions.begin()) {
        // From {A, B, C}, entering C gives {C, B}: A is overwritten and refused from then on,
        // while B may still enter. Copying comes before erasing, which would invalidate the
        // iterator.
        sessions.front() = *entering;
        sessions.erase(entering);
    }
    // A million guesses at up to 9 sessions among four billion numbers find one with a chance of
    // about 0.2 %. The next wrong one ends all of them, and a new log-in is needed, which also
    // sets the count back.
    if (!right && ++account.WrongGuesses > mostGuesses) sessions.clear();
    return right;
}

}  // namespace Server

#include "game/Basics/Net/KeptRequests.h"

#include "engine/Core/Codecs.h"
#include "engine/Core/Log.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"
#include "engine/Core/Time.h"
#include "engine/Files/ProtectedStorage.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/Descriptor.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetRole.h"

namespace Varnok {
namespace {

using Engine::ProtectedStorage;
// "C2SBarrierBattleEnd:CAEQAQ==:1798521600", ...; each number of a player has one. The last part tells whose it is.
using Line = std::vector<std::string>;

struct Kind {
    const Msg::MessageDescriptor& Request;
    const Msg::MessageDescriptor& Reply;

    std::string_view Name() const { return Request.Name; }
};
std::vector<Kind>& Kinds() {
    static std::vector<Kind> kinds;
    return kinds;
}

// When the player has begun, in seconds. Each server numbers its players from the same number, and the address of one
// may change: by this they are told apart.
uint64_t& s_began = PerSession();
const PushPart s_role([](const Msg::S2CGetRole& message) { s_began = message.RoleInfo()->CreateTime(); });

std::string TextOf(const Msg::Message& request) {
    std::vector<uint8_t> bytes;
    request.WriteTo(bytes);
    return std::string(request.Descriptor().Name) + ":" + Engine::ToBase64(std::string(bytes.begin(), bytes.end()))
           + ":" + std::to_string(s_began);
}

struct KeptRequest {
    // Throws when it can't be read.
    explicit KeptRequest(std::string_view text) {
        const auto parts = Engine::Split(text, ":");
        const auto kind = std::ranges::find(Kinds(), parts[0], &Kind::Name);
        const auto bytes = parts.size() > 1 ? Engine::FromBase64(parts[1]) : std::nullopt;
        if (kind == Kinds().end() || !bytes) throw std::runtime_error("no request: " + std::string(text));
        const auto request = kind->Request.Create();
        request->MergeFrom({reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size()});
        Request = request;
        Reply = &kind->Reply;
        if (parts.size() > 2) Began = Engine::ParseOr0<uint64_t>(parts[2]);
    }
    // Older games didn't write down whose it is.
    bool IsOwn() const { return !Began || Began == s_began; }

    std::shared_ptr<const Msg::Message> Request;
    const Msg::MessageDescriptor* Reply = nullptr;
    uint64_t Began = 0;
};

std::string KeyOf(uint64_t role) {
    return "Unanswered " + std::to_string(role);
}
Line Read(uint64_t role) {
    const std::string text = ProtectedStorage::Current().Get(KeyOf(role));
    if (text.empty()) return {};
    const auto parts = Engine::Split(text, " ");
    return {parts.begin(), parts.end()};
}
void Write(uint64_t role, const Line& line) {
    ProtectedStorage& storage = ProtectedStorage::Current();
    line.empty() ? storage.Delete(KeyOf(role)) : storage.Set(KeyOf(role), Engine::Join(line, " "));
    storage.Commit();
}
void Add(uint64_t role, const std::string& text) {
    Line line = Read(role);
    line.push_back(text);
    Write(role, line);
}
void Remove(uint64_t role, const std::string& text) {
    Line line = Read(role);
    const auto found = std::ranges::find(line, text);
    if (found == line.end()) return;
    line.erase(found);
    Write(role, line);
}

}  // namespace

bool KeptRequests::Know(const Msg::MessageDescriptor& request, const Msg::MessageDescriptor& reply) {
    Kinds().push_back({request, reply});
    return true;
}

Engine::FreeTask<> KeptRequests::Guard(std::shared_ptr<const Msg::Message> request, Engine::Task<bool> hearing) {
    const uint64_t role = ThePlayer->RoleId;
    if (!role) co_return;  // nobody has logged in
    const std::string text = TextOf(*request);
    const double late = Engine::Time::Real() + 1;
    const Engine::Task<> waiting = Engine::Tasks::Until([hearing, late] {
        return hearing.IsDone() || Engine::Time::Real() >= late || !NetworkBytesMessageManager::HasLine();
    });
    co_await waiting;
    if (hearing.IsDone() && hearing.Result()) co_return;
    Add(role, text);
    const bool isHeard = co_await hearing;
    if (isHeard) Remove(role, text);
}

Engine::Task<bool> KeptRequests::SendAll(uint64_t role) {
    constexpr int32_t Patience = 20;  // seconds; the game may have to connect again meanwhile
    constexpr int Tries = 2;          // the line may break
    const double end = Engine::Time::Real() + Patience;
    const Line line = Read(role);
    for (const std::string& text : line) {
        std::optional<KeptRequest> kept;
        bool isDone = !Engine::Guarded("kept requests", [&] { kept.emplace(text); });
        for (int i = 0; i < Tries && !isDone && Engine::Time::Real() < end; ++i) {
            // Tells whose turn it is, and that he is logged in again. What the last one was late with has come by then.
            Msg::C2SFlush who;
            who.SetRole(true);
            const auto known = co_await AskOnce(who, Patience);
            if (!known) co_return known.Error() != 0;
            if (!kept->IsOwn()) break;
            // What the server has had already, it refuses. The player needn't hear of that.
            const auto asking = NetworkBytesMessageManager::Await(kept->Request, *kept->Reply,
                                                                  NetworkBytesMessageManager::TimeOut, false);
            const NetBytes answer = co_await asking;
            isDone = !answer.empty();
        }
        if (isDone) Remove(role, text);
    }
    co_return true;
}

}  // namespace Varnok

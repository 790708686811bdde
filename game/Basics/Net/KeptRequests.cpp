#include "game/Basics/Net/KeptRequests.h"

#include "engine/Core/Codecs.h"
#include "engine/Core/Text.h"
#include "engine/Core/Time.h"
#include "engine/Files/ProtectedStorage.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Tables/Messages/Descriptor.h"

namespace Varnok {
namespace {

using Engine::ProtectedStorage;
using Line = std::vector<std::string>;  // "C2SBarrierBattleEnd:CAEQAQ==", ...; each player has one

struct Kind {
    const Msg::MessageDescriptor& Request;
    const Msg::MessageDescriptor& Reply;

    std::string_view Name() const { return Request.Name; }
};
std::vector<Kind>& Kinds() {
    static std::vector<Kind> kinds;
    return kinds;
}

std::string TextOf(const Msg::Message& request) {
    std::vector<uint8_t> bytes;
    request.WriteTo(bytes);
    return std::string(request.Descriptor().Name) + ":" + Engine::ToBase64(std::string(bytes.begin(), bytes.end()));
}
void Send(std::string_view text) {
    const size_t colon = text.find(':');
    const auto kind = std::ranges::find(Kinds(), text.substr(0, colon), &Kind::Name);
    const auto bytes = kind != Kinds().end() ? Engine::FromBase64(text.substr(colon + 1)) : std::nullopt;
    if (!bytes) return;
    const auto request = kind->Request.Create();
    request->MergeFrom({reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size()});
    // What the server has had already, it refuses. The player needn't hear of that.
    NetBytesReceiveManager::AppendWaitResponse(kind->Reply.Id, std::make_shared<Engine::Completion<NetBytes>>());
    NetworkBytesMessageManager::Send(*request);
}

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

}  // namespace

bool KeptRequests::Know(const Msg::MessageDescriptor& request, const Msg::MessageDescriptor& reply) {
    Kinds().push_back({request, reply});
    return true;
}

Engine::FreeTask<> KeptRequests::AddIfLate(uint64_t role, std::shared_ptr<const Msg::Message> request,
                                           Engine::Task<> asking) {
    const double late = Engine::Time::Real() + 1;
    const Engine::Task<> waiting = Engine::Tasks::Until([asking, late] {
        return asking.IsDone() || Engine::Time::Real() >= late || !NetworkBytesMessageManager::HasLine();
    });
    co_await waiting;
    if (asking.IsDone() || !role) co_return;  // nobody has logged in
    Line line = Read(role);
    line.push_back(TextOf(*request));
    Write(role, line);
}

void KeptRequests::Remove(uint64_t role, const Msg::Message& request) {
    Line line = Read(role);
    const auto found = std::ranges::find(line, TextOf(request));
    if (found == line.end()) return;
    line.erase(found);
    Write(role, line);
}

void KeptRequests::SendAll(uint64_t role) {
    for (const std::string& text : Read(role)) Send(text);
}

void KeptRequests::Clear(uint64_t role) {
    if (!Read(role).empty()) Write(role, {});
}

}  // namespace Varnok

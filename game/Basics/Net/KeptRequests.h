#pragma once

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Tables/Config/PlayerFacts.h"

namespace Varnok {

// Requests that wait for their answer and outlive the game: it sends them again when their player next logs in. Main
// thread only.
class KeptRequests {
public:
    // Mostly the answer is there before that: it is written once it takes long, or at once without a line.
    static Engine::FreeTask<> AddIfLate(uint64_t role, std::shared_ptr<const Msg::Message> request,
                                        Engine::Task<> asking);
    static void Remove(uint64_t role, const Msg::Message& request);

    // For the log-in, before anything is asked about the account, which tells what they have brought: nobody hears of
    // their own answers. The next one tells that the server has all of them: Clear then.
    static void SendAll(uint64_t role);
    static void Clear(uint64_t role);

    static bool Know(const Msg::MessageDescriptor& request, const Msg::MessageDescriptor& reply);
};

// What can be kept is known from the program's start.
template <class Request>
inline const bool IsKeptRequest = KeptRequests::Know(Request::Descriptor(), Request::Reply::Descriptor());

}  // namespace Varnok

namespace Msg {

// For what must not get lost, as the end of a battle: asks until the server has answered, however long the line is
// lost. When the player closes the game before, the server hears of it at his next log-in.
template <class Request>
Engine::Task<Answer<typename Request::Reply>> Insist(const Request& request) {
    using Varnok::KeptRequests, Varnok::NetworkBytesMessageManager;
    const uint64_t role = Varnok::IsKeptRequest<Request> ? ThePlayer->RoleId : 0;
    const auto data = std::make_shared<const Request>(request);
    const auto asking = NetworkBytesMessageManager::WaitSend(data, NetworkBytesMessageManager::UntilAnswered, true);
    KeptRequests::AddIfLate(role, data, asking);
    const auto reply = co_await asking;
    if (reply || reply.Error()) KeptRequests::Remove(role, *data);
    co_return reply;
}

}  // namespace Msg

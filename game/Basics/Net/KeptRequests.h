#pragma once

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Tables/Config/Limits.h"

namespace Varnok {

// Requests that wait for their answer and outlive the game: it sends them again when their player next logs in. Main
// thread only.
class KeptRequests {
public:
    // Writes it down unless the server hears of it. Mostly it has by the time that it would be written: that is once it
    // takes long, or at once without a line.
    static Engine::FreeTask<> Guard(std::shared_ptr<const Msg::Message> request, Engine::Task<bool> hearing);

    // For the log-in, before anything is asked about the account, which tells what they have brought: nobody hears of
    // their own answers. They go one after the other; what gets no answer stays for the next time. False when the
    // server can't be reached.
    static Engine::Task<bool> SendAll(uint64_t role);

    static bool Know(const Msg::MessageDescriptor& request, const Msg::MessageDescriptor& reply);
};

// What can be kept is known from the program's start.
template <class Request>
inline const bool IsKeptRequest = KeptRequests::Know(Request::Descriptor(), Request::Reply::Descriptor());

// Whether the server has heard of it. A refusal counts, unless it didn't know who was asking.
template <class Reply>
Engine::Task<bool> HasHeard(Engine::Task<Msg::Answer<Reply>> asking) {
    const auto reply = co_await asking;
    co_return reply || (reply.Error() && reply.Error() != Refused::NotLoggedIn);
}

}  // namespace Varnok

namespace Msg {

// For what must not get lost, as the end of a battle: asks until the server has answered, however long the line is
// lost. When the player closes the game before, the server hears of it at his next log-in. It is a new request then:
// if it has carried out the first one, its answer has to refuse or to bear it.
template <class Request>
Engine::Task<Answer<typename Request::Reply>> Insist(const Request& request) {
    using Varnok::NetworkBytesMessageManager;
    const auto data = std::make_shared<const Request>(request);
    const auto asking = NetworkBytesMessageManager::WaitSend(data, NetworkBytesMessageManager::UntilAnswered, true);
    if (Varnok::IsKeptRequest<Request>) Varnok::KeptRequests::Guard(data, Varnok::HasHeard(asking));
    co_return co_await asking;
}

}  // namespace Msg

#pragma once

#include "engine/Core/Task.h"
#include "game/Basics/Net/NetDataUtils.h"
#include "game/Tables/Messages/Message.h"

// How the game talks to its server, from anywhere:
//
//     Msg::C2SShopBuy request;
//     request.SetId(12);
//     const auto reply = co_await Ask(request);
//     if (!IsAlive() || !reply) co_return;
//
// Without a reply the player has been told why. Main thread only.
namespace Msg {

// What came back: null when the server refused, didn't answer, or sent what can't be read.
template <class T>
class Answer : public std::shared_ptr<T> {
public:
    Answer() = default;
    explicit Answer(std::shared_ptr<T> reply, uint32_t error = 0)
        : std::shared_ptr<T>(std::move(reply)), m_error(error) {}

    // The server's reason to refuse; 0 when it didn't.
    uint32_t Error() const { return m_error; }

private:
    uint32_t m_error = 0;
};

}  // namespace Msg

namespace Varnok {

// The work behind Ask and Send. Requests for the same reply follow one another: the next one leaves when the last one
// has ended. Replies don't tell which request they answer: one that comes after its request was given up goes to the
// next one for the same reply. Only the log-in, where that could be another account's, checks for it.
class NetworkBytesMessageManager {
public:
    static constexpr int32_t TimeOut = 6;  // seconds
    // For what must not get lost: the request waits for the server as long as it takes, or until the log-out.
    static constexpr int32_t UntilAnswered = std::numeric_limits<int32_t>::max();

    static void Send(const Msg::Message& data);
    // Whether the frame says no more than that something sent in this way has arrived. Nobody has to take that.
    static bool IsReceipt(NetBytesView frame);

    // A request that needs a reconnect outlives a lost connection: it is remembered, and sent again once the player is
    // back (SendAgain). There is one such request at a time; the others wait for it. After its time-out it gets some
    // more time with the connection up; without one it waits on. Ids up to 7, the log-in, never are of this kind.
    template <class REQUEST>
    static Engine::Task<Msg::Answer<typename REQUEST::Reply>> WaitSend(std::shared_ptr<const REQUEST> data,
                                                                       int32_t waitOverSecond, bool bNeedReconnect) {
        const auto reply = std::make_shared<typename REQUEST::Reply>();
        const auto exchange = Exchange(data, reply, waitOverSecond, bNeedReconnect);
        const Outcome outcome = co_await exchange;
        co_return Msg::Answer<typename REQUEST::Reply>(outcome.Whole ? reply : nullptr, outcome.Error);
    }

    // The same for what is known by its name alone. Gives the frame of the reply, or nothing.
    static Engine::Task<NetBytes> Await(std::shared_ptr<const Msg::Message> data,
                                        const Msg::MessageDescriptor& response, int32_t waitOverSecond,
                                        bool bNeedReconnect);
    // The same, with the reply as a push.
    static Engine::FreeTask<> WaitPost(std::shared_ptr<const Msg::Message> data,
                                       const Msg::MessageDescriptor& response);

    // For the reconnect, when the player is logged in again: repeats the request that is still without an answer.
    static void SendAgain();
    // At log-out: every request ends without a reply. With a server of NetworkConnectors, only those that went there.
    static void GiveUp(std::string_view server = {});
    // Whether there is a connection to the game server, and whether a request is still without an answer.
    static bool HasLine();
    static bool IsAsking() { return !ms_Open.empty(); }
    static bool IsAsked(const Msg::Message& data);  // whether one with this content is among them

    // The request that waits across a reconnect, as it was sent; id 0 and no frame when there is none.
    struct WaitSendMsgData {
        int32_t NetID = 0;
        NetBytes Frame;
    };
    static const WaitSendMsgData& RememberedRequest() { return msWaitSendMsgData; }

private:
    class Request;
    struct Outcome {
        bool Whole = false;
        uint32_t Error = 0;
    };
    static Engine::Task<Outcome> Exchange(std::shared_ptr<const Msg::Message> data, std::shared_ptr<Msg::Message> reply,
                                          int32_t waitOverSecond, bool bNeedReconnect);
    static void SendDue();
    static void Watch();

    static std::vector<std::shared_ptr<Request>> ms_Open;  // those without an answer, oldest first
    static WaitSendMsgData msWaitSendMsgData;
};

}  // namespace Varnok

namespace Msg {

// Sends what may get lost. A reply comes as a push.
inline void Send(const Message& message) {
    Varnok::NetworkBytesMessageManager::Send(message);
}

// Sends what must arrive: again, when the connection was lost meanwhile. The reply comes as a push, before the task
// ends.
template <class Request>
Engine::FreeTask<> Post(const Request& request) {
    return Varnok::NetworkBytesMessageManager::WaitPost(std::make_shared<const Request>(request),
                                                        Request::Reply::Descriptor());
}

template <class Request>
Engine::FreeTask<> Post() {
    const Request request;
    return Post(request);
}

// Asks, and asks again when the connection was lost meanwhile. The request is copied, so it may be changed and go.
template <class Request>
auto Ask(const Request& request, int32_t seconds = Varnok::NetworkBytesMessageManager::TimeOut) {
    return Varnok::NetworkBytesMessageManager::WaitSend(std::make_shared<const Request>(request), seconds, true);
}
// The same for a request without content: Msg::Ask<Msg::C2SGetNotice>().
template <class Request>
auto Ask(int32_t seconds = Varnok::NetworkBytesMessageManager::TimeOut) {
    return Varnok::NetworkBytesMessageManager::WaitSend(std::make_shared<const Request>(), seconds, true);
}
// Asks once, whatever happens to the connection.
template <class Request>
auto AskOnce(const Request& request, int32_t seconds = Varnok::NetworkBytesMessageManager::TimeOut) {
    return Varnok::NetworkBytesMessageManager::WaitSend(std::make_shared<const Request>(request), seconds, false);
}
// A request has to have a name: GCC 12 destroys some unnamed ones twice when they stand in a co_await.
template <class Request>
void Ask(const Request&& request, int32_t seconds = 0) = delete;
template <class Request>
void AskOnce(const Request&& request, int32_t seconds = 0) = delete;
template <class Request>
void Post(const Request&& request) = delete;

}  // namespace Msg

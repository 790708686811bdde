#pragma once

#include "engine/Core/Task.h"
#include "game/DuveDez/Msg/ID.h"
#include "game/DuveDez/Msg/Message.h"
#include "game/DuveDez/Varnok/Net/NetDataUtils.h"

namespace Varnok {

// How the game talks to its server:
//     const auto request = std::make_shared<Msg::C2SShopBuy>();
//     request->SetId(12);
//     const auto wait = NetworkBytesMessageManager::WaitSend<Msg::S2CShopBuy>(66, 67, request);
//     const auto reply = co_await wait;
//     if (!*this || !reply) co_return;
//
// The reply is null when the server refuses or doesn't answer; the player has been told then. Main thread only.
//
// Requests for the same reply id follow one another: the next one leaves when the last one has ended.
class NetworkBytesMessageManager {
public:
    // What nobody waits for.
    static void Send(uint16_t netID, const std::shared_ptr<const Msg::Message>& data);
    static void Send(Msg::ID netID, const std::shared_ptr<const Msg::Message>& data) {
        Send(static_cast<uint16_t>(netID), data);
    }

    // A request that needs a reconnect outlives a lost connection: it is remembered, and sent again once the player is
    // back (SendAgain). There is one such request at a time; the others wait for it. After its time-out it gets the
    // same time once more with the connection up, and OfflineLimit without one. Ids up to 7, the log-in, never are of
    // this kind.
    template <class RESPONSE>
    static Engine::Task<std::shared_ptr<RESPONSE>> WaitSend(int32_t netID, int32_t responseID,
                                                            std::shared_ptr<const Msg::Message> data,
                                                            int32_t waitOverSecond = 6, bool bNeedReconnect = true) {
        const auto reply = std::make_shared<RESPONSE>();
        const auto exchange = Exchange(netID, responseID, data, reply, waitOverSecond, bNeedReconnect);
        const bool answered = co_await exchange;
        if (!answered) co_return nullptr;
        co_return reply;
    }
    template <class RESPONSE>
    static Engine::Task<std::shared_ptr<RESPONSE>> WaitSend(Msg::ID netID, Msg::ID responseID,
                                                            std::shared_ptr<const Msg::Message> data,
                                                            int32_t waitOverSecond = 30, bool bNeedReconnect = true) {
        return WaitSend<RESPONSE>(static_cast<int32_t>(netID), static_cast<int32_t>(responseID), std::move(data),
                                  waitOverSecond, bNeedReconnect);
    }

    // For the reconnect, when the player is logged in again: repeats the request that is still without an answer.
    static void SendAgain();
    // At log-out: every request ends without a reply.
    static void GiveUp();

    static constexpr double OfflineLimit = 60;  // seconds

    // The request that waits across a reconnect, as it was sent; id 0 and no frame when there is none.
    struct WaitSendMsgData {
        int32_t NetID = 0;
        NetBytes Frame;
    };
    static const WaitSendMsgData& RememberedRequest() { return msWaitSendMsgData; }

private:
    class Request;
    static Engine::Task<bool> Exchange(int32_t netID, int32_t responseID, std::shared_ptr<const Msg::Message> data,
                                       std::shared_ptr<Msg::Message> reply, int32_t waitOverSecond,
                                       bool bNeedReconnect);
    static void SendDue();
    static void Watch();

    static std::vector<std::shared_ptr<Request>> ms_Open;  // those without an answer, oldest first
    static WaitSendMsgData msWaitSendMsgData;
};

}  // namespace Varnok

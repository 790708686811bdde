#pragma once

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/RewardTools.h"

namespace VK_UI {

// Asks for what mustn't happen twice, such as what costs something. Whoever closes a screen that doesn't answer, opens
// it again and presses once more has meant it once: without a reply, the first request is still on its way.
//
//     const auto reply = co_await Spend(request);
template <class Request>
Engine::Task<Msg::Answer<typename Request::Reply>> Spend(
    const Request& request, int32_t seconds = Varnok::NetworkBytesMessageManager::TimeOut) {
    if (Varnok::NetworkBytesMessageManager::IsAsked(request)) co_return Msg::Answer<typename Request::Reply>();
    const auto asking = Ask(request, seconds);
    co_return co_await asking;
}
template <class Request>
void Spend(const Request&& request, int32_t seconds = 0) = delete;

// The same for what brings goods, and shows what came. The account has changed by then.
//
//     const auto reply = co_await Claim(request);
//     if (!reply || !IsAlive()) co_return;
template <class Request>
Engine::Task<Msg::Answer<typename Request::Reply>> Claim(const Request& request) {
    const auto asking = Spend(request);
    const auto reply = co_await asking;
    if (reply) VKTools::ShowRewardItems(reply->Items());
    co_return reply;
}
template <class Request>
Engine::Task<Msg::Answer<typename Request::Reply>> Claim() {
    const Request request;
    const auto claiming = Claim(request);
    co_return co_await claiming;
}
template <class Request>
void Claim(const Request&& request) = delete;  // a request has to have a name, as Ask says

}  // namespace VK_UI

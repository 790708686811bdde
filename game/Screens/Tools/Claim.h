#pragma once

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/RewardTools.h"

namespace VK_UI {

// Asks for something that brings goods, and shows what came. The account has changed by then.
//
//     const auto reply = co_await Claim(request);
//     if (!reply || !IsAlive()) co_return;
template <class Request>
Engine::Task<Msg::Answer<typename Request::Reply>> Claim(const Request& request) {
    const auto asking = Ask(request);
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

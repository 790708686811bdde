#pragma once

#include <string>

#include "game/DuveDez/Varnok/Net/NetBaseConnector.h"

namespace Varnok {

// The two servers: "Platform", which knows the accounts and answers each frame over HTTP, and "Game", the one that the
// player chose, over a WebSocket.
class NetworkConnectors {
public:
    static constexpr const char* GENERAL = "Game";
    static constexpr const char* mc_HttpKey = "Platform";

    // Says which messages go where, and connects "Platform". `firstConnected` is called when "Game" is connected for
    // the first time, unless somebody sets another handler before.
    static void Initialize(const NetworkConnected& firstConnected);
    static void Exit();

    static const std::string& HttpURL() { return ms_HttpURL; }

    static void SetHttpURL(std::string url) { ms_HttpURL = std::move(url); }

private:
    static std::string ms_HttpURL;
};

}  // namespace Varnok

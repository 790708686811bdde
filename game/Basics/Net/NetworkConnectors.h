#pragma once

#include "engine/Core/Enum.h"
#include "game/Basics/Net/NetBaseConnector.h"

namespace Varnok {

// The two servers: "Platform", which knows the accounts and answers each frame over HTTP, and "Game", the one that the
// player chose, over a WebSocket. The log-in connects "Game".
class NetworkConnectors {
public:
    static constexpr const char* GENERAL = "Game";
    static constexpr const char* mc_HttpKey = "Platform";

    ENGINE_NESTED_ENUM(LoginServerMode, int32_t, Intranet = 0, Internet, Middle, Data, MustTest)

    // Says which messages go where, and connects "Platform". `firstConnected` is called when "Game" is connected for
    // the first time, unless somebody has set another handler by then.
    static void Initialize(const NetworkConnected& firstConnected);
    static void Exit();

    static void ChangeLoginMode(LoginServerMode mode);
    static void AutoLoginServerMode();  // as the switches of the game say

    static const std::string& HttpURL() { return ms_HttpURL; }
    static const std::string& SocketURL() { return ms_SocketURL; }

    // The server that the program was started with, as "host:port": it wins over the file of servers.
    static inline std::string GivenServer;

private:
    static std::string ms_HttpURL, ms_SocketURL;
};

}  // namespace Varnok

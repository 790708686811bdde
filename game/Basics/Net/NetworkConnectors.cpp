/*
 * Decides which connector carries which message ids and builds the addresses of both servers.
 * Initialize loads the server settings, registers the connectors and ends in AutoLoginServerMode,
 * which picks a mode from the upgrade switch. ChangeLoginMode turns that into the two URLs and,
 * when HTTP is in use, connects "Platform" at once. "Game" is only registered here, and its
 * address waits in ms_SocketURL.
 */
#include "game/Basics/Net/NetworkConnectors.h"

#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemSwitch.h"

namespace Varnok {
namespace {
constexpr const char* mc_HttpPrefix = "http://";
constexpr const char* mc_HttpPostfix = "/";

std::string Address(int32_t server, int32_t port) {
    return SystemConfig::GetServerIP(server) + ":" + std::to_string(SystemConfig::GetServerPort(port));
}
}  // namespace

// Both values hold until ChangeLoginMode runs with a mode in its range.
std::string NetworkConnectors::ms_HttpURL = "http://127.0.0.1:1000/";
std::string NetworkConnectors::ms_SocketURL = "127.0.0.1:1001";

void NetworkConnectors::Initialize(const NetworkConnected& firstConnected) {
    SystemConfig::LoadServerInfo();
    // The first name that holds an id gets its messages.
    if (SystemConfig::UseHttp()) {
        // Has to be registered before GENERAL: 188 and 358, for instance, also lie between the 8
        // and 5000 given to it below.
        NetConnectorManager::RegisterConnectorElement(mc_HttpKey, NetConnectType::HttpBytes,
                                                      {0, 7, 188, 189, 358, 359});
        NetConnectorManager::RegisterConnectorElement(GENERAL, NetConnectType::WebSocketBytes, {8, 5000});
    } else {
        NetConnectorManager::RegisterConnectorElement(GENERAL, NetConnectType::WebSocketBytes, {0, 5000});
    }
    NetConnectorManager::SetConnectedEvent(GENERAL, firstConnected);
    AutoLoginServerMode();
}

void NetworkConnectors::Exit() {
    NetConnectorManager::UnregisterConnectorElement(GENERAL);
}

void NetworkConnectors::AutoLoginServerMode() {
    switch (SystemSwitch::UpgradeMode()) {
        case UpgradeMode::Data: return ChangeLoginMode(LoginServerMode::Data);
        case UpgradeMode::Middle: return ChangeLoginMode(LoginServerMode::Middle);
        case UpgradeMode::Online: return ChangeLoginMode(LoginServerMode::Internet);
        default: return ChangeLoginMode(LoginServerMode::Intranet);
    }
}

// A mode outside the range leaves both URLs as they were, but the HTTP connect at the end still
// runs with them.
void NetworkConnectors::ChangeLoginMode(LoginServerMode mode) {
    // All modes read the same servers; which ones these are was decided when their file was made.
    if (mode >= LoginServerMode::Intranet && mode <= LoginServerMode::MustTest) {
        ms_HttpURL = mc_HttpPrefix + (GivenServer.empty() ? Address(1, 1) : GivenServer) + mc_HttpPostfix;
        ms_SocketURL = GivenServer.empty() ? Address(1, 2) : GivenServer;
    }
    if (SystemConfig::UseHttp()) NetConnectorManager::Connect(mc_HttpKey, {ms_HttpURL, ms_HttpURL});
}

}  // namespace Varnok

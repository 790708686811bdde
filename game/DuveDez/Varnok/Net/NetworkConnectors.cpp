/*
 * Divides the message ids between an HTTP and a WebSocket connector, and opens the HTTP one.
 */
#include "game/DuveDez/Varnok/Net/NetworkConnectors.h"

#include "game/DuveDez/Varnok/Net/NetConnectorManager.h"

namespace Varnok {

std::string NetworkConnectors::ms_HttpURL = "http://127.0.0.1:1000/";

void NetworkConnectors::Initialize(const NetworkConnected& firstConnected) {
    // The first name that holds an id gets its messages.
    NetConnectorManager::RegisterConnectorElement(mc_HttpKey, NetConnectType::HttpBytes, {0, 7, 188, 189, 358, 359});
    // Must come second: 188, for one, also lies between 8 and 5000, and would go to this connector
    // if it were registered first.
    NetConnectorManager::RegisterConnectorElement(GENERAL, NetConnectType::WebSocketBytes, {8, 5000});
    NetConnectorManager::SetConnectedEvent(GENERAL, firstConnected);
    NetConnectorManager::Connect(mc_HttpKey, {ms_HttpURL, ms_HttpURL});
}

void NetworkConnectors::Exit() {
    NetConnectorManager::UnregisterConnectorElement(GENERAL);
}

}  // namespace Varnok

#pragma once

#include "game/Basics/Net/NetBaseConnector.h"

namespace Varnok {

// Keep the place of plain sockets among the connections: no server of the game speaks over them, so they never connect.
class NetSocketBaseConnector : public NetBaseConnector {
public:
    bool IsConnected() const override { return false; }
    void Connect(const NetArgs&) override {}
    void Disconnect() override {}
    void Send(const NetArgs&) override {}
};
class SocketTextConnector : public NetSocketBaseConnector {};
class SocketBytesConnector : public NetSocketBaseConnector {};

}  // namespace Varnok

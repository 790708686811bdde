#pragma once
// In reserve: for peers that speak neither HTTP nor WebSocket.

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace Engine {

// A plain connection over IPv4 whose calls block: for a thread of its own. Errors are thrown as std::runtime_error.
class TcpStream {
public:
    TcpStream(const std::string& host, uint16_t port);
    ~TcpStream();

    void Send(std::span<const uint8_t> data);
    // Waits until something has come, and tells how much. 0 when the connection has ended.
    size_t Receive(std::span<uint8_t> buffer);
    // Small messages leave at once instead of being gathered.
    void SetNoDelay(bool enabled);
    // From any thread; a waiting Receive returns 0.
    void Close();

private:
    struct Socket;
    std::unique_ptr<Socket> m_socket;
};

}  // namespace Engine

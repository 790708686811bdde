#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

namespace Engine {

class WebSocketLink;

// All arrive on the main thread, in order. Messages are whole, whatever their size.
struct WebSocketEvents {
    std::function<void()> Opened = {};
    std::function<void(std::string message)> Text = {};
    std::function<void(std::string message)> Binary = {};
    // The server has closed the connection, or the network has lost it (code 1006).
    std::function<void(uint16_t code, std::string reason)> Closed = {};
    // The opening failed. The reason is empty when the server refused it with a status.
    std::function<void(std::string reason)> Failed = {};
};

// The client's end of a WebSocket, for the main thread. Exactly one of Closed and Failed ends it, unless it is closed
// or destroyed first: then it calls nobody any more, and messages on their way are dropped.
class WebSocket {
public:
    // Starts opening "ws://..." or "wss://..." at once. It pings when nothing has come for the given time, and takes
    // the connection for lost when that stays unanswered as long again. Throws std::invalid_argument for an address of
    // another kind.
    WebSocket(const std::string& url, WebSocketEvents events,
              std::chrono::milliseconds pingInterval = std::chrono::seconds(10));
    ~WebSocket();
    WebSocket(const WebSocket&) = delete;
    WebSocket& operator=(const WebSocket&) = delete;

    bool IsOpen() const;
    // Dropped when the socket isn't open.
    void SendText(std::string message);
    void SendBytes(std::string message);
    // What was sent before still goes out.
    void Close(uint16_t code = 1000, std::string reason = {});

    // Of the answer that refused the opening; 0 without one.
    int RefusedStatus() const;
    const std::string& RefusedStatusText() const;

private:
    struct Listener;
    std::shared_ptr<Listener> m_listener;
    std::shared_ptr<WebSocketLink> m_link;
};

}  // namespace Engine

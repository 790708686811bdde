#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

#include "engine/Net/HttpMessage.h"

namespace Engine {

// An HTTP and WebSocket server for peers on this machine. It runs on a thread of its own and calls its handlers there,
// one after the other, so that clients can block the main thread while they wait for it.
class LoopbackServer {
public:
    using Peer = int;  // an open WebSocket; numbers aren't used again

    struct Request {
        std::string Method, Target;
        HttpHeaders Headers;
        std::string Body;
    };
    struct Handlers {
        // `answer` works once, now or later, on the server's thread. Without this handler all answers are 404.
        std::function<void(const Request& request, std::function<void(HttpResponse)> answer)> Requested = {};
        // Somebody wants to open a WebSocket. An answer refuses with its status; nothing lets them in.
        std::function<std::optional<HttpResponse>(const Request& request)> Opening = {};
        std::function<void(Peer peer, const Request& request)> Opened = {};
        std::function<void(Peer peer, std::string message, bool isText)> Received = {};
        // The peer has closed the connection, or it was lost. Not called after Close.
        std::function<void(Peer peer, uint16_t code)> Closed = {};
    };

    // Port 0 takes a free one. Throws std::runtime_error when the port isn't to be had.
    explicit LoopbackServer(Handlers handlers, uint16_t port = 0);
    // Cuts all connections. Handlers don't run any more once this returns.
    ~LoopbackServer();

    uint16_t Port() const;

    // These may be called from any thread. A peer that has gone is ignored.
    void SendBytes(Peer peer, std::string message);
    void SendText(Peer peer, std::string message);
    void Close(Peer peer, uint16_t code = 1000, std::string reason = {});
    // Runs a call on the server's thread.
    void Run(std::function<void()> call, std::chrono::milliseconds delay = {});

private:
    class Host;
    std::unique_ptr<Host> m_host;
};

}  // namespace Engine

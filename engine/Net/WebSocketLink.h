#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

#include "engine/Net/HttpMessage.h"
#include "engine/Net/Url.h"

namespace boost::asio {
class io_context;
}

namespace Engine {

// One end of a WebSocket, the client's or the server's. It lives on its network thread until the connection has ended.
class WebSocketLink {
public:
    // Called on the network thread. After Refused or Closed nothing follows.
    struct Events {
        std::function<void()> Open;
        std::function<void(std::string message, bool isText)> Message;
        // The opening failed: with the status of the server's answer, or with 0 and a reason.
        std::function<void(int status, std::string reason)> Refused;
        // The other side closed the connection, or it was lost (code 1006).
        std::function<void(uint16_t code, std::string reason)> Closed;
    };

    virtual ~WebSocketLink() = default;
    // These may be called from any thread.
    virtual void Send(std::string message, bool isText) = 0;
    // Calls no event any more. What was sent before still goes out.
    virtual void Close(uint16_t code, std::string reason) = 0;

    // With a ping interval the link pings when it has heard nothing for so long, and is lost when that stays
    // unanswered.
    static std::shared_ptr<WebSocketLink> Connect(const Url& url, std::chrono::milliseconds pingInterval,
                                                  Events events);
    // Goes on with a connection from which the opening request has been read.
    static std::shared_ptr<WebSocketLink> Accept(boost::asio::io_context& context, int socket,
                                                 const std::string& target, const HttpHeaders& headers, Events events);
};

}  // namespace Engine

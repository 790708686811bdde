/*
 * Carries the events of a network connection over to the main thread and lets the owner cut them
 * off at any moment. The constructor hands WebSocketLink four callbacks, and each posts a call
 * that looks for the Listener when its turn comes on the main thread. What IsOpen and
 * RefusedStatus read lives in that Listener and changes only in those posted calls, so it needs no
 * lock. Close lets go of the Listener first, which silences everything still on its way.
 */
#include "engine/Net/WebSocket.h"

#include "engine/Core/MainThread.h"
#include "engine/Net/WebSocketLink.h"

namespace Engine {

// The network holds it weakly: once the socket has let go of it, no event finds anybody.
struct WebSocket::Listener {
    WebSocketEvents Events;
    bool IsOpen = false;
    int RefusedStatus = 0;
    std::string RefusedStatusText;
};

WebSocket::WebSocket(const std::string& url, WebSocketEvents events, std::chrono::milliseconds pingInterval) {
    const auto address = Url::Parse(url);
    if (!address || (address->Scheme != "ws" && address->Scheme != "wss"))
        throw std::invalid_argument("not a WebSocket address: " + url);
    m_listener = std::make_shared<Listener>();
    m_listener->Events = std::move(events);

    const auto post = [listener = std::weak_ptr(m_listener)](auto call) {
        MainThread::Post([listener, call = std::move(call)]() mutable {
            // The lock keeps the Listener alive for the length of the callback, so a callback may
            // close or even destroy its own socket.
            if (const auto live = listener.lock()) call(*live);
        });
    };
    const auto notify = [](const auto& callback, auto&&... arguments) {
        if (callback) callback(std::forward<decltype(arguments)>(arguments)...);
    };
    WebSocketLink::Events network;
    network.Open = [=] {
        post([=](Listener& listener) {
            listener.IsOpen = true;
            notify(listener.Events.Opened);
        });
    };
    network.Message = [=](std::string message, bool isText) {
        post([=, message = std::move(message)](Listener& listener) mutable {
            if (isText)
                notify(listener.Events.Text, message);
            else
                notify(listener.Events.Binary, std::move(message));
        });
    };
    network.Closed = [=](uint16_t code, std::string reason) {
        post([=](Listener& listener) {
            listener.IsOpen = false;
            notify(listener.Events.Closed, code, reason);
        });
    };
    network.Refused = [=](int status, std::string reason) {
        post([=](Listener& listener) {
            // Stored before Failed is called, so that the callback can already ask for it. A
            // status of 401 goes with an empty reason; with 0 the reason itself is passed on.
            listener.RefusedStatus = status;
            if (status) listener.RefusedStatusText = reason;
            notify(listener.Events.Failed, status ? std::string() : reason);
        });
    };
    m_link = WebSocketLink::Connect(*address, pingInterval, std::move(network));
}

WebSocket::~WebSocket() {
    Close();
}

bool WebSocket::IsOpen() const {
    return m_listener && m_listener->IsOpen;
}

void WebSocket::SendText(std::string message) {
    if (IsOpen()) m_link->Send(std::move(message), true);
}

void WebSocket::SendBytes(std::string message) {
    if (IsOpen()) m_link->Send(std::move(message), false);
}

void WebSocket::Close(uint16_t code, std::string reason) {
    if (!m_listener) return;
    // This makes IsOpen false at once and turns a second Close, such as the destructor's, into a
    // no-op.
    m_listener = nullptr;
    m_link->Close(code, std::move(reason));
}

int WebSocket::RefusedStatus() const {
    return m_listener ? m_listener->RefusedStatus : 0;
}

const std::string& WebSocket::RefusedStatusText() const {
    static const std::string none;
    return m_listener ? m_listener->RefusedStatusText : none;
}

}  // namespace Engine

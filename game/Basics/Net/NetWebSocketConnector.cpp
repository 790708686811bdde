/*
 * Runs one WebSocket and turns its callbacks into the connector's events. Connect stores the
 * address and the ping interval and creates the socket; the On... methods take over from there,
 * and the subclasses decide how to send and where to queue what arrives. A loss is only reported,
 * while a reconnect event, a failed creation or a silent heartbeat starts a series in which
 * Reconnecting and the timer LimitAttempt take turns. Connect sets m_Connectable and Disconnect
 * clears it; without it no socket is created and no error reported.
 */
#include "game/Basics/Net/NetWebSocketConnector.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "engine/Net/WebSocket.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/KeyValue/NetDataReceiveManager.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetConnectorManager.h"

namespace Varnok {

NetWebSocketBaseConnector::NetWebSocketBaseConnector() = default;
NetWebSocketBaseConnector::~NetWebSocketBaseConnector() = default;

void NetWebSocketBaseConnector::Initialize() {
    m_Connectable = m_Reconnecting = m_ReconnectTrigger = false;
    EventDispatcher::AddEventListener(Events::NetworkEvent::WebSocketReconnect,
                                      {this, &NetWebSocketBaseConnector::ForceReconnect});
}

void NetWebSocketBaseConnector::Exit() {
    // The listener goes first: Disconnect may raise the end of a series, and a reconnect event
    // that follows from it must no longer arrive here.
    EventDispatcher::RemoveEventListener(Events::NetworkEvent::WebSocketReconnect,
                                         {this, &NetWebSocketBaseConnector::ForceReconnect});
    Disconnect();
}

bool NetWebSocketBaseConnector::IsConnected() const {
    return m_WebSocket && m_WebSocket->IsOpen();
}

void NetWebSocketBaseConnector::Connect(const NetArgs& args) {
    if (args.empty()) return LogManager::Error("NetWebSocket the number of connect parameters need to one or more!");
    m_Connectable = true;
    const auto host = args[0].AsOr(std::string());
    if (host.empty()) return;
    m_Url = "ws://" + host;
    // The second argument is skipped. The third is in seconds and may have a fraction: 2.5 becomes
    // 2500 ms. With fewer than three arguments it's 10000.
    m_Frequency = args.size() >= 3 ? Engine::Truncate(double(args[2].AsOr(10.0f)) * 1000) : 10000;
    if (m_WebSocket) {
        LogManager::FormatWarning("NetWebSocket( {0} ) connect not open...", host);
        m_WebSocket = nullptr;
    }
    CreateWebSocket();
}

void NetWebSocketBaseConnector::Disconnect() {
    // Cleared first, so that a late timer or error finds nothing to do. ReconnectEnd then reports
    // the end of a series if its begin was reported, and sets the count back.
    m_Connectable = false;
    ReleaseWebSocket();
    ReconnectEnd();
    m_TimeoutCount = 0;
}

void NetWebSocketBaseConnector::Send(const NetArgs& args) {
    if (args.empty()) return LogManager::Error("NetWebSocket the number of send parameters need to one or more!");
    SendMessage(args[0]);
}

void NetWebSocketBaseConnector::SendText(const std::string& message, bool heartbeat) {
    // There is no queue: without an open connection the message is dropped, and the caller isn't
    // told.
    if (message.empty() || !IsConnected()) return;
    m_WebSocket->SendText(message);
    if (heartbeat) LogManager::Info("NetWebSocket send text heartbeat finish.");
}

void NetWebSocketBaseConnector::SendBytes(const NetBytes& message, bool heartbeat) {
    if (message.empty() || !IsConnected()) return;
    m_WebSocket->SendBytes(std::string(message.begin(), message.end()));
    if (heartbeat) LogManager::Info("NetWebSocket send bytes heartbeat finish.");
}

void NetWebSocketBaseConnector::CreateWebSocket() {
    if (!m_Connectable || m_Url.empty()) return;
    // A new socket hasn't been announced yet, whatever became of the last one. Below, just one of
    // the two message handlers is set, chosen by ReceivesText, so frames of the other kind don't
    // reach OnMessage.
    m_Announced = false;
    // The socket belongs to this connector and calls nobody once it is released.
    Engine::WebSocketEvents events{
        .Opened = [this] { OnOpen(); },
        .Closed = [this](uint16_t code, const std::string& message) { OnClosed(code, message); },
        .Failed = [this](const std::string& reason) { OnError(reason); }};
    (ReceivesText() ? events.Text : events.Binary) = [this](std::string message) { OnMessage(std::move(message)); };
    try {
        m_WebSocket = std::make_unique<Engine::WebSocket>(m_Url, std::move(events),
                                                          std::chrono::milliseconds(std::max(m_Frequency, 1)));
    } catch (const std::exception& e) {
        LogManager::FormatError("Net Create WebSocket( {0} ) exception: {1}", m_Url, e.what());
        // Outside a series this starts one. Within a series m_Reconnecting is still set, so
        // Reconnecting returns at once instead of recursing, and the next attempt comes from the
        // timer.
        Reconnect();
    }
}

void NetWebSocketBaseConnector::ReleaseWebSocket() {
    HeartbeatOff();
    m_WebSocket = nullptr;
}

// ---------------------------------------------------------------------------------------------------------------------

void NetWebSocketBaseConnector::ForceReconnect() {
    LogManager::FormatInfo("NetWebSocket( {0} ) force reconnect", m_Url);
    if (!m_Connectable) return;
    ReleaseWebSocket();
    Reconnect();
}

void NetWebSocketBaseConnector::Reconnect() {
    if (!m_Connectable) return;
    Engine::Log::Error("网络开始重新连接 ...");
    ReconnectBegin();
    Reconnecting();
}

void NetWebSocketBaseConnector::ReconnectBegin() {
    if (m_ReconnectTrigger) return;
    LogManager::FormatInfo("NetWebSocket( {0} ) reconnect begin...", m_Url);
    TriggerReconnectBeginEvent();
    m_ReconnectTrigger = true;
}

void NetWebSocketBaseConnector::Reconnecting() {
    if (!m_Connectable) return;
    if (m_Reconnecting) return LogManager::FormatInfo("NetWebSocket( {0} ) already reconnecting...", m_Url);
    m_Reconnecting = true;
    LogManager::FormatInfo("NetWebSocket( {0} ) reconnecting( {1} )...", m_Url, m_ReconnectCount);
    ReleaseWebSocket();
    // Attempts leave with the count at 0, 1 and 2. The third timer finds 3, about 30 s after the
    // begin, so the series ends and the network is reported as not reachable.
    if (m_ReconnectCount < mc_ReconnectLimit) {
        ++m_ReconnectCount;
        LimitAttempt(++m_Attempt);
        CreateWebSocket();
        return;
    }
    LogManager::FormatInfo("NetWebSocket( {0} ) reconnect count to reach limit: {1}", m_Url, mc_ReconnectLimit);
    ReconnectEnd();
    CallNetworkNotReachable();
}

Engine::FreeTask<> NetWebSocketBaseConnector::LimitAttempt(int32_t attempt) {
    const auto time = Engine::Tasks::Delay(mc_ReconnectTimeout);
    co_await time;
    // m_Attempt is never set back: if a series ends and another starts within 10 s, the timer of
    // attempt 3 finds 4 and leaves the new one alone. Once a socket has opened, m_Reconnecting is
    // false.
    if (attempt != m_Attempt || !m_Reconnecting) co_return;
    LogManager::FormatInfo("NetWebSocket( {0} ) reconnect time out( {1} )", m_Url, mc_ReconnectTimeout);
    m_Reconnecting = false;
    Reconnecting();
}

void NetWebSocketBaseConnector::ReconnectEnd() {
    if (m_ReconnectTrigger) {
        m_ReconnectTrigger = false;
        TriggerReconnectEndEvent();
        LogManager::FormatInfo("NetWebSocket( {0} ) reconnect end...", m_Url);
    }
    m_Reconnecting = false;
    m_ReconnectCount = 0;
}

// ---------------------------------------------------------------------------------------------------------------------

void NetWebSocketBaseConnector::OnOpen() {
    ReconnectEnd();
    ReportConnected();
    LogManager::FormatInfo("NetWebSocket( {0} ) connect open finish.", m_Url);
}

Engine::FreeTask<> NetWebSocketBaseConnector::ReportConnected() {
    // The pointer is only compared, not followed: if the socket was replaced or closed during the
    // delay, the connected event isn't raised.
    const Engine::WebSocket* opened = m_WebSocket.get();
    const auto time = Engine::Tasks::Delay(1);
    co_await time;
    if (opened != m_WebSocket.get() || !IsConnected()) co_return;
    m_Announced = true;
    TriggerConnectedEvent();
}

void NetWebSocketBaseConnector::OnClosed(uint16_t, const std::string& message) {
    LogManager::FormatInfo("NetWebSocket( {0} ) connect closed: {1}", m_Url, message);
    m_WebSocket = nullptr;
    // Closed before anybody heard of it: whoever waits for the connection didn't get one.
    if (!m_Announced) OnError("closed at once " + message);
    TriggerDisconnectedEvent();
}

// Reports without reconnecting. During a series the failed attempt keeps m_Reconnecting set, and
// the next one starts when its 10 s are over.
void NetWebSocketBaseConnector::OnError(const std::string& reason) {
    if (!m_Connectable) return;
    std::string text = "NetWebSocket( " + m_Url + " ) connect error: " + reason;
    if (reason.empty() && m_WebSocket->RefusedStatus())
        text += Engine::Format("Code( {0} ) Message( {1} )", m_WebSocket->RefusedStatus(),
                               m_WebSocket->RefusedStatusText());
    LogManager::FormatError("Error: NetWebSocket( {0} ) error ( {1} ).", m_Url, text);
    TriggerConnectErrorEvent(text);
}

void NetWebSocketBaseConnector::OnMessage(std::string message) {
    // Any message counts as a sign of life, even an empty one, which is then only logged.
    ResetHeartbeatParameter();
    if (!message.empty()) return Receive(std::move(message));
    LogManager::FormatWarning(ReceivesText() ? "NetWebSocket( {0} ) response empty message..."
                                             : "NetWebSocket( {0} ) response empty binary data...",
                              m_Url);
}

// ---------------------------------------------------------------------------------------------------------------------

void NetWebSocketBaseConnector::HeartbeatOn() {
    HeartbeatOff();
    m_Heartbeat = Engine::Routines::Host().StartRoutine(Heartbeat());
}

void NetWebSocketBaseConnector::HeartbeatOff() {
    if (!m_Heartbeat.IsRunning()) return;
    m_Heartbeat.Stop();
    LogManager::FormatInfo("NetWebSocket( {0} ) heartbeat off", m_Url);
}

Engine::Routine NetWebSocketBaseConnector::Heartbeat() {
    m_TimeoutCount = 0;
    co_yield Engine::Wait::Frame();
    CheckHeartbeat();
    for (;;) {
        co_yield Engine::Wait::ForSeconds(mc_HeartbeatInterval);
        LogManager::FormatInfo("NetWebSocket( {0} ) send heartbeat timeoutCount( {1} )", m_Url, m_TimeoutCount);
        SendHeartbeat();
        CheckHeartbeat();
    }
}

void NetWebSocketBaseConnector::CheckHeartbeat() {
    const auto now = static_cast<float>(Engine::Time::Game());
    if (!m_Connectable || now - m_HeartbeatLastTime <= mc_HeartbeatTimeout) return;
    ++m_TimeoutCount;
    LogManager::FormatInfo("WebSocket once the heartbeat timeout: count={0} curTime={1} lastTime={2}", m_TimeoutCount,
                           now, m_HeartbeatLastTime);
    // Moving the time forward makes each count stand for another interval of silence. With the
    // last message at 100 s and checks at 104, 114.1, 124.2 and 134.3, the first passes, the
    // others find 14.1, 10.1 and 10.1 and count to 3, and the last one reconnects.
    m_HeartbeatLastTime = now;
    if (m_TimeoutCount < mc_TimeoutLimit) return;
    m_TimeoutCount = 0;
    // A new series releases the socket and with it stops the heartbeat, so HeartbeatOn has to be
    // called again for the next socket.
    Reconnect();
}

void NetWebSocketBaseConnector::ResetHeartbeatParameter() {
    m_HeartbeatLastTime = static_cast<float>(Engine::Time::Game());
    m_TimeoutCount = 0;
}

void WebSocketBytesConnector::SendHeartbeat() {
    // Without an open connection this is dropped like other messages, but CheckHeartbeat goes on
    // counting the silence.
    SendBytes(NetConnectorManager::HeartbeatBytes(), true);
}

void WebSocketBytesConnector::Receive(std::string message) {
    NetBytesReceiveManager::AddNetBytes(NetBytes(message.begin(), message.end()));
}

void WebSocketTextConnector::SendHeartbeat() {
    SendText(NetConnectorManager::HeartbeatString(), true);
}

void WebSocketTextConnector::Receive(std::string message) {
    NetDataReceiveManager::AddNetData(message);
}

}  // namespace Varnok

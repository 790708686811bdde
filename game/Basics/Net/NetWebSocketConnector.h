#pragma once

#include <memory>

#include "engine/Core/Task.h"
#include "engine/Scene/Routine.h"
#include "game/Basics/Net/NetBaseConnector.h"
#include "game/Basics/Net/NetDataUtils.h"

namespace Engine {
class WebSocket;
}

namespace Varnok {

// Keeps one WebSocket to a server. After a loss it reports and waits: to reconnect is the caller's decision, by a new
// Connect or by the event NetworkEvent::WebSocketReconnect, which starts a series of three attempts, 10 s each.
//
// Connect takes "host:port", a bool without a meaning any more, and the seconds between pings (float); the last two can
// be left out. Send takes the message.
class NetWebSocketBaseConnector : public NetBaseConnector {
public:
    NetWebSocketBaseConnector();
    ~NetWebSocketBaseConnector() override;

    void Initialize() override;
    void Exit() override;
    bool IsConnected() const override;
    void Connect(const NetArgs& args) override;
    // Reports no loss.
    void Disconnect() override;
    void Send(const NetArgs& args) override;
    void ForceReconnect();

    // Sends messages of its own every 10 s, for servers that expect them instead of pings, and reconnects after three
    // silent intervals. Nothing needs this yet.
    void HeartbeatOn();
    void HeartbeatOff();

protected:
    virtual void SendHeartbeat() = 0;
    virtual void SendMessage(const Engine::Value& message) = 0;
    // Hands a message that isn't empty to its queue.
    virtual void Receive(std::string message) = 0;
    virtual bool ReceivesText() const = 0;

    void SendText(const std::string& message, bool heartbeat);
    void SendBytes(const NetBytes& message, bool heartbeat);

private:
    static constexpr int32_t mc_ReconnectLimit = 3;
    static constexpr int32_t mc_TimeoutLimit = 3;
    static constexpr int32_t mc_ReconnectTimeout = 10000;
    static constexpr float mc_HeartbeatTimeout = 10;
    static constexpr float mc_HeartbeatInterval = 10;

    void CreateWebSocket();
    void ReleaseWebSocket();
    void Reconnect();
    void ReconnectBegin();
    void Reconnecting();
    void ReconnectEnd();
    Engine::FreeTask<> LimitAttempt(int32_t attempt);
    Engine::FreeTask<> ReportConnected();

    Engine::Routine Heartbeat();
    void CheckHeartbeat();
    void ResetHeartbeatParameter();

    void OnOpen();
    void OnClosed(uint16_t code, const std::string& message);
    void OnError(const std::string& reason);
    void OnMessage(std::string message);

    bool m_Connectable = false;       // from Connect to Disconnect
    bool m_Reconnecting = false;      // an attempt is on its way
    bool m_ReconnectTrigger = false;  // the begin of a series was reported, its end not yet
    bool m_Announced = false;         // the connected event was raised for this socket
    int32_t m_Frequency = 10000;      // milliseconds between pings
    int32_t m_ReconnectCount = 0;
    int32_t m_Attempt = 0;  // counts all attempts, so that a timer knows whether its own still runs
    int32_t m_TimeoutCount = 0;
    float m_HeartbeatLastTime = 0;
    std::string m_Url;
    std::unique_ptr<Engine::WebSocket> m_WebSocket;
    Engine::RoutineHandle m_Heartbeat;
};

// Carries the frames of the game.
class WebSocketBytesConnector : public NetWebSocketBaseConnector {
protected:
    void SendHeartbeat() override;
    void SendMessage(const Engine::Value& message) override { SendBytes(message.AsOr(NetBytes()), false); }
    void Receive(std::string message) override;
    bool ReceivesText() const override { return false; }
};

// Carries key/value messages.
class WebSocketTextConnector : public NetWebSocketBaseConnector {
protected:
    void SendHeartbeat() override;
    void SendMessage(const Engine::Value& message) override { SendText(message.AsOr(std::string()), false); }
    void Receive(std::string message) override;
    bool ReceivesText() const override { return true; }
};

}  // namespace Varnok

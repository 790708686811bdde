#pragma once

#include <string>
#include <vector>

#include "engine/Core/Value.h"
#include "game/Basics/Net/ConnectorEvent.h"

namespace Varnok {

// What a connector gets to connect or to send; each says what it expects at which place. Texts are std::string,
// messages in bytes NetBytes.
using NetArgs = std::vector<Engine::Value>;

using NetworkNotReachable = Engine::Delegate<void()>;
using NetworkConnected = Engine::Delegate<void()>;
using NetworkDisconnected = Engine::Delegate<void()>;
using NetworkReconnectBegin = Engine::Delegate<void()>;
using NetworkReconnectEnd = Engine::Delegate<void()>;
using NetworkConnectError = Engine::Delegate<bool(const std::string& message)>;

// The events that several can listen to, with the types of their listeners.
#define VARNOK_CONNECTOR_EVENTS(each)                                                   \
    each(Disconnected, NetworkDisconnected) each(ReconnectBegin, NetworkReconnectBegin) \
        each(ReconnectEnd, NetworkReconnectEnd) each(ConnectError, NetworkConnectError)

// A way to a server. NetConnectorManager makes one for each type of connection. Main thread only, listeners too.
class NetBaseConnector : public Engine::Counted {
public:
    virtual void Initialize() {}
    virtual void Exit() {}
    virtual void IgnoreError() {}
    virtual bool IsConnected() const { return true; }
    virtual void Connect(const NetArgs& args);
    virtual void Disconnect() { TriggerDisconnectedEvent(); }
    virtual void Send(const NetArgs& args);

    void RegisterNetworkNotReachable(const NetworkNotReachable& listener) { m_NotReachableFunc.Set(listener); }
    void UnregisterNetworkNotReachable() { m_NotReachableFunc.Reset(); }

    // Called once, at the next connection.
    void SetConnectedEvent(const NetworkConnected& listener) { m_ConnectedFunc.Set(listener); }
    void ResetConnectedEvent() { m_ConnectedFunc.Reset(); }

#define VARNOK_CONNECTOR_EVENT(name, type)           \
    void Reset##name##Event() {                      \
        m_##name##Func.Reset();                      \
    }                                                \
    void Set##name##Event(const type& listener) {    \
        m_##name##Func.Set(listener);                \
    }                                                \
    void Add##name##Event(const type& listener) {    \
        m_##name##Func.Add(listener);                \
    }                                                \
    void Remove##name##Event(const type& listener) { \
        m_##name##Func.Remove(listener);             \
    }
    VARNOK_CONNECTOR_EVENTS(VARNOK_CONNECTOR_EVENT)
#undef VARNOK_CONNECTOR_EVENT

protected:
    void CallNetworkNotReachable() const {
        m_NotReachableFunc.Raise();
    }
    void TriggerConnectedEvent();
    void TriggerDisconnectedEvent() const {
        m_DisconnectedFunc.Raise();
    }
    void TriggerReconnectBeginEvent() const {
        m_ReconnectBeginFunc.Raise();
    }
    void TriggerReconnectEndEvent() const {
        m_ReconnectEndFunc.Raise();
    }
    bool TriggerConnectErrorEvent(const std::string& message) const {
        return m_ConnectErrorFunc.Raise(message);
    }

private:
    ConnectorEvent<void> m_NotReachableFunc, m_ConnectedFunc, m_DisconnectedFunc, m_ReconnectBeginFunc,
        m_ReconnectEndFunc;
    ConnectorEvent<bool, const std::string&> m_ConnectErrorFunc;
};

}  // namespace Varnok

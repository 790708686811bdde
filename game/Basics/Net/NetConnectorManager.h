#pragma once

#include <map>

#include "engine/Core/Enum.h"
#include "game/Basics/Net/NetBaseConnector.h"
#include "game/Basics/Net/NetDataUtils.h"
#include "game/Basics/Net/PlaceMap.h"

namespace Varnok {

class NetSendData;

ENGINE_ENUM(NetConnectType, int32_t, Http = 0, HttpBytes, WebSocket, WebSocketBytes, Socket, SocketBytes)

// Reaches the servers. Connections have names, such as "Game"; each name says which message ids travel over it and what
// kind of connector serves it. Names of one kind share their connector, which is made when it is first needed.
//
// Nothing here throws, and nothing tells the caller whether a message got through: what can't be sent is logged and
// dropped. Main thread only.
class NetConnectorManager {
public:
    class ConnectorElement {
    public:
        ConnectorElement(std::string name, NetConnectType type, std::vector<int32_t> ids)
            : m_Type(type), m_Ids(std::move(ids)), m_Name(std::move(name)) {}
        bool InRange(int32_t netID) const;
        NetConnectType GetConnectType() const { return m_Type; }
        const std::string& GetName() const { return m_Name; }

    private:
        NetConnectType m_Type;
        std::vector<int32_t> m_Ids;  // lowest and highest of each range, both included
        std::string m_Name;
    };

    static void Initialize() {}
    static void Exit();

    // Where ranges overlap, the name that was registered first wins.
    static void RegisterConnectorElement(const std::string& key, NetConnectType connectType, std::vector<int32_t> list);
    static void UnregisterConnectorElement(std::string_view key) { ms_Elements.Remove(key); }
    // An unknown name is served by Http.
    static NetConnectType GetConnectType(std::string_view key);
    static Engine::Ref<NetBaseConnector> GetConnector(NetConnectType connectType);
    // For a server in this process: whoever serves this type from now on. None leads back to the usual one.
    static void SetConnector(NetConnectType connectType, const Engine::Ref<NetBaseConnector>& connector);
    static Engine::Ref<NetBaseConnector> GetNetConnector(std::string_view key) {
        return GetConnector(GetConnectType(key));
    }
    static bool FindConnectType(int32_t netID, NetConnectType& connectType, std::string& name);

    // A text that the HTTP connectors send along as their cookie.
    static void SetSpecial(std::string special);
    static const std::string& GetSpecial() { return ms_Special; }
    static bool ExistSpecial() { return !ms_Special.empty(); }

    // Ready keep-alive messages, built when first asked for.
    static const NetBytes& HeartbeatBytes();
    static const std::string& HeartbeatString();

    // ---- Connections by name. An empty name does nothing.
    static bool IsConnected(std::string_view key) { return !key.empty() && GetNetConnector(key)->IsConnected(); }
    static void Connect(std::string_view key, const NetArgs& args) { With(key, &NetBaseConnector::Connect, args); }
    static void Disconnect(std::string_view key) { With(key, &NetBaseConnector::Disconnect); }
    static void Send(std::string_view key, const NetArgs& args) { With(key, &NetBaseConnector::Send, args); }
    static void IgnoreConnectError(std::string_view key) { With(key, &NetBaseConnector::IgnoreError); }
    static void RegisterNetworkNotReachable(std::string_view key, const NetworkNotReachable& listener) {
        With(key, &NetBaseConnector::RegisterNetworkNotReachable, listener);
    }
    static void UnregisterNetworkNotReachable(std::string_view key) {
        With(key, &NetBaseConnector::UnregisterNetworkNotReachable);
    }
    static void ResetConnectedEvent(std::string_view key) { With(key, &NetBaseConnector::ResetConnectedEvent); }
    static void SetConnectedEvent(std::string_view key, const NetworkConnected& listener) {
        With(key, &NetBaseConnector::SetConnectedEvent, listener);
    }
#define VARNOK_CONNECTOR_EVENT(name, type)                                         \
    static void Reset##name##Event(std::string_view key) {                         \
        With(key, &NetBaseConnector::Reset##name##Event);                          \
    }                                                                              \
    static void Set##name##Event(std::string_view key, const type& listener) {     \
        if (listener) With(key, &NetBaseConnector::Set##name##Event, listener);    \
    }                                                                              \
    static void Add##name##Event(std::string_view key, const type& listener) {     \
        if (listener) With(key, &NetBaseConnector::Add##name##Event, listener);    \
    }                                                                              \
    static void Remove##name##Event(std::string_view key, const type& listener) {  \
        if (listener) With(key, &NetBaseConnector::Remove##name##Event, listener); \
    }
    VARNOK_CONNECTOR_EVENTS(VARNOK_CONNECTOR_EVENT)
#undef VARNOK_CONNECTOR_EVENT

    // ---- Messages. Each goes to the connection that serves its id.
    static void Send(int32_t netID, const NetBytes& bytes);
    // The label names the message in the log. The message gets its id here, so it can be sent only once.
    static void Send(std::string_view label, int32_t netID, NetSendData& data);
    static void Send(std::string_view label, int32_t netID, const std::string& json);

    // A connector, by the name of a connection or by its type.
    class Target {
    public:
        template <class T>
        requires std::convertible_to<const T&, std::string_view> Target(const T& key) : m_key(key), m_byName(true) {}
        Target(NetConnectType type) : m_type(type) {}
        bool IsNone() const { return m_byName && m_key.empty(); }
        bool IsName() const { return m_byName; }
        std::string Name() const { return m_byName ? std::string(m_key) : Engine::ToText(m_type); }
        Engine::Ref<NetBaseConnector> Connector() const {
            return m_byName ? GetNetConnector(m_key) : GetConnector(m_type);
        }

    private:
        std::string_view m_key;
        NetConnectType m_type = NetConnectType::Http;
        bool m_byName = false;
    };
    // The address is the id of the message (int32_t), or a text that HTTP appends to the server's address.
    static void SendBytes(const Target& target, const Engine::Value& address, const NetBytes& data);
    static void SendText(const Target& target, std::string_view label, const Engine::Value& address,
                         const std::string& json);
    static void HttpSend(std::string_view label, const NetArgs& args);
    static void HttpSend(std::string_view label, const std::string& message, const std::string& json);
    static void HttpSend(const std::string& message, const NetBytes& bytes);

private:
    template <class R, class... P, class... A>
    static void With(std::string_view key, R (NetBaseConnector::*method)(P...), const A&... arguments) {
        if (!key.empty()) (*GetNetConnector(key).*method)(arguments...);
    }
    static const ConnectorElement* FindElement(int32_t netID);

    static std::string ms_Special;
    static std::map<NetConnectType, Engine::Ref<NetBaseConnector>> ms_Connectors;
    static PlaceMap<ConnectorElement> ms_Elements;
};

}  // namespace Varnok

/*
 * Finds the connector for a message and sends through it. Two tables do the work: ms_Elements
 * leads from a name or a message id to a connector type, and ms_Connectors from the type to the
 * one connector that serves it. Messages sent by id, and HTTP messages with an address, end in
 * SendBytes or SendText, which check the connection, write the log and pass data and address on.
 * Names must be registered before messages with ids in their ranges can be sent.
 */
#include "game/Basics/Net/NetConnectorManager.h"

#include "engine/Platform/Platform.h"
#include "game/Basics/Net/KeyValue/NetSendData.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/NetHttpConnector.h"
#include "game/Basics/Net/NetProtocolManager.h"
#include "game/Basics/Net/NetSocketConnector.h"
#include "game/Basics/Net/NetWebSocketConnector.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/C2SKeepAlive.h"
#include "game/Tables/Messages/ID.h"

namespace Varnok {
namespace {

// Never returns null: a value outside the enum is logged and gets the HTTP text connector, so
// callers can use the result unchecked.
Engine::Ref<NetBaseConnector> Create(NetConnectType type) {
    switch (type) {
        case NetConnectType::Http: return Engine::Make<HttpTextConnector>();
        case NetConnectType::HttpBytes: return Engine::Make<HttpBytesConnector>();
        case NetConnectType::WebSocket: return Engine::Make<WebSocketTextConnector>();
        case NetConnectType::WebSocketBytes: return Engine::Make<WebSocketBytesConnector>();
        case NetConnectType::Socket: return Engine::Make<SocketTextConnector>();
        case NetConnectType::SocketBytes: return Engine::Make<SocketBytesConnector>();
    }
    LogManager::Error("NetConnectorManager unknown connector type: " + Engine::ToText(type));
    return Engine::Make<HttpTextConnector>();
}

// Only numeric ids can be filtered; a text address for HTTP is never looked up.
bool IsFiltered(const Engine::Value& address) {
    return address.Is<int32_t>() && NetProtocolManager::IgnoreProtocolLog(address.As<int32_t>());
}

}  // namespace

std::string NetConnectorManager::ms_Special;
std::map<NetConnectType, Engine::Ref<NetBaseConnector>> NetConnectorManager::ms_Connectors;
PlaceMap<NetConnectorManager::ConnectorElement> NetConnectorManager::ms_Elements;

bool NetConnectorManager::ConnectorElement::InRange(int32_t netID) const {
    // The numbers are read in pairs. With 100, 199, 300, 300 the id 150 falls into the first range
    // and 300 into the second, while 250 is in neither. A last number without a partner is
    // ignored.
    for (size_t i = 0; i + 1 < m_Ids.size(); i += 2)
        if (m_Ids[i] <= netID && netID <= m_Ids[i + 1]) return true;
    return false;
}

void NetConnectorManager::Exit() {
    // The table is emptied before the first connector ends, so the loop runs over a map that a
    // connector's Exit can't change by asking for another one.
    for (const auto& [type, connector] : std::exchange(ms_Connectors, {})) connector->Exit();
    ms_Elements.Clear();
}

void NetConnectorManager::RegisterConnectorElement(const std::string& key, NetConnectType connectType,
                                                   std::vector<int32_t> list) {
    // An empty key is passed over silently; a key that is refused as repeated is logged.
    if (!key.empty() && !ms_Elements.Add(key, {key, connectType, std::move(list)}))
        LogManager::Error("NetConnectorManager repeated registration connector element key: " + key);
}

NetConnectType NetConnectorManager::GetConnectType(std::string_view key) {
    if (const ConnectorElement* element = ms_Elements.Find(key)) return element->GetConnectType();
    LogManager::Error("NetConnectorManager no registration connector type key: "
                      + (key.empty() ? "Null" : std::string(key)));
    return NetConnectType::Http;
}

Engine::Ref<NetBaseConnector> NetConnectorManager::GetConnector(NetConnectType connectType) {
    if (const auto found = ms_Connectors.find(connectType); found != ms_Connectors.end()) return found->second;
    const auto connector = Create(connectType);
    // Stored before it is initialized: if Initialize asks for the same type, it finds this
    // connector instead of making a second one.
    ms_Connectors.emplace(connectType, connector);
    connector->Initialize();
    return connector;
}

// The old connector is ended here, but the new one is not initialized; whoever passes it in has to
// do that. With none the place stays empty, and the next GetConnector makes the usual one.
void NetConnectorManager::SetConnector(NetConnectType connectType, const Engine::Ref<NetBaseConnector>& connector) {
    if (const auto old = ms_Connectors.extract(connectType)) old.mapped()->Exit();
    if (connector) ms_Connectors.emplace(connectType, connector);
}

const NetConnectorManager::ConnectorElement* NetConnectorManager::FindElement(int32_t netID) {
    return ms_Elements.FindIf([&](auto&, const ConnectorElement& element) { return element.InRange(netID); });
}

// When no range holds the id, the type is set to Http and the name to empty. Http is also a
// genuine answer, so the caller has to look at the return value.
bool NetConnectorManager::FindConnectType(int32_t netID, NetConnectType& connectType, std::string& name) {
    const ConnectorElement* element = FindElement(netID);
    connectType = element ? element->GetConnectType() : NetConnectType::Http;
    name = element ? element->GetName() : std::string();
    return element;
}

void NetConnectorManager::SetSpecial(std::string special) {
    ms_Special = std::move(special);
    // It proves who the player is, so the log doesn't get it.
    LogManager::Info("NetSpecial: " + std::to_string(ms_Special.size()) + " characters");
}

// Encoded once, with the role id of that moment, and kept as long as the process runs. The player
// must therefore be known before the first call.
const NetBytes& NetConnectorManager::HeartbeatBytes() {
    static const NetBytes bytes = [] {
        const Msg::C2SKeepAlive message;
        return NetDataWrapper::Encode(static_cast<uint16_t>(Msg::ID::Msg_C2SKeepAlive), ThePlayer->RoleId, &message);
    }();
    return bytes;
}

const std::string& NetConnectorManager::HeartbeatString() {
    // What is kept is the finished text with its id inside, so it can be sent again and again
    // through the overload for JSON, while a NetSendData serves only once.
    static const std::string text = [] {
        NetSendData data({"Heart", "Beat", "UniqueID", Engine::Platform::DeviceId()});
        data.AddNetID(static_cast<int32_t>(NetHeartbeatProtocol::SendJson));
        return data.Json();
    }();
    return text;
}

// ---------------------------------------------------------------------------------------------------------------------

void NetConnectorManager::Send(int32_t netID, const NetBytes& bytes) {
    if (bytes.empty()) return LogManager::Error("NetConnectorManager send null data: " + std::to_string(netID));
    if (const ConnectorElement* element = FindElement(netID)) return SendBytes(element->GetName(), netID, bytes);
    LogManager::Error("NetConnectorManager send data is outside the range of registration: " + std::to_string(netID));
}

void NetConnectorManager::Send(std::string_view label, int32_t netID, NetSendData& data) {
    // The id has to be in the data before Json() writes it out, or the text would lack it.
    data.AddNetID(netID);
    Send(label, netID, data.Json());
}

void NetConnectorManager::Send(std::string_view label, int32_t netID, const std::string& json) {
    if (const ConnectorElement* element = FindElement(netID)) return SendText(element->GetName(), label, netID, json);
    LogManager::Error("NetConnectorManager send data is outside the range of registration: " + std::to_string(netID));
}

void NetConnectorManager::SendBytes(const Target& target, const Engine::Value& address, const NetBytes& data) {
    if (target.IsNone()) return;
    const auto connector = target.Connector();
    // Nothing is queued for later: a message for a connection that is down is logged and lost.
    if (!connector->IsConnected())
        return LogManager::FormatWarning("Offline( {0} ) SendBytes( {1} ) =>> {2}", target.Name(), address.Text(),
                                         data.size());
    if (!IsFiltered(address)) {
        const char* format = "Network( {0} ) SendBytes( {1} ) =>> {2}";
        // The game's own messages are too many for the normal log.
        if (target.IsName() && address.Is<int32_t>())
            LogManager::FormatDebug(format, target.Name(), address.Text(), data.size());
        else
            LogManager::FormatInfo(format, target.Name(), address.Text(), data.size());
    }
    // Data first, address second, in SendText too: connectors read their arguments by place.
    connector->Send({data, address});
}

void NetConnectorManager::SendText(const Target& target, std::string_view label, const Engine::Value& address,
                                   const std::string& json) {
    if (target.IsNone()) return;
    const auto connector = target.Connector();
    // Asked once, so that the log line and the decision to send can't contradict each other.
    const bool connected = connector->IsConnected();
    // The filter silences only messages that go out. One that is lost offline is logged even if
    // its id is filtered.
    if (!connected || !IsFiltered(address)) {
        // A receipt is worth money to whoever reads it first.
        const bool isSecret = address.Is<int32_t>() && address.As<int32_t>() == int32_t(NetProtocol::Purchase);
        const std::string shown = isSecret ? std::to_string(json.size()) + " characters" : json;
        // With a numeric id the line reads like ( Game ) SendText( Shot = 9001 ) =>> and then the
        // message. A text address comes last instead, after the message.
        const std::string line =
            address.Is<int32_t>()
                ? Engine::Format("( {0} ) SendText( {1} = {2} ) =>> {3}", target.Name(), label, address.Text(), shown)
                : Engine::Format("( {0} ) SendText( {1} ) =>> {2} {3}", target.Name(), label, shown, address.Text());
        if (connected)
            LogManager::Info("Network" + line);
        else
            LogManager::Warning("Offline" + line);
    }
    if (connected) connector->Send({json, address});
}

// The arguments go to the connector as they are, without the connection check and the log line of
// SendText. The label appears only in the error for an empty list.
void NetConnectorManager::HttpSend(std::string_view label, const NetArgs& args) {
    if (args.empty()) return LogManager::Error("NetConnectorManager http send null data: " + std::string(label));
    GetConnector(NetConnectType::Http)->Send(args);
}

void NetConnectorManager::HttpSend(std::string_view label, const std::string& message, const std::string& json) {
    if (message.empty())
        return LogManager::Error("NetConnectorManager http send data is null message: " + std::string(label));
    // The type is the target here, not a name, so no registration is needed. The message serves as
    // the address.
    SendText(NetConnectType::Http, label, message, json);
}

void NetConnectorManager::HttpSend(const std::string& message, const NetBytes& bytes) {
    if (message.empty()) return LogManager::Error("NetConnectorManager http send data is null message!");
    // Since the address is a text, the line goes to the normal log and is never filtered.
    SendBytes(NetConnectType::HttpBytes, message, bytes);
}

}  // namespace Varnok

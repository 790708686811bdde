/*
 * Takes in messages as text or bytes, parks them in two queues and offers them to the receivers
 * when the Handle methods run. Text is parsed on the calling thread, so only messages with a
 * readable id get into the queue. What no receiver takes is logged as unknown and dropped.
 */
#include "game/Basics/Net/KeyValue/NetDataReceiveManager.h"

#include "engine/Core/Class.h"
#include "game/Basics/Net/KeyValue/NetProtocol.h"

namespace Varnok {

ENGINE_REGISTER(NetDataReceiveManager, Engine::Component);

void NetDataReceiveManager::AddNetData(std::string_view netJson) {
    if (netJson.empty()) return LogManager::Error("NetDataReceiveManager add net null string!");
    if (!Checked()) return;
    // Each message has its own try, so a bad one costs only itself: when the second of three in an
    // array lacks its id, the first and the third still arrive.
    const auto add = [](auto&& message) {
        try {
            AddNetData(NetReceiveData(std::forward<decltype(message)>(message)));
        } catch (const std::exception& e) {
            LogManager::FormatError("NetDataReceiveManager drops a message: {0}", e.what());
        }
    };
    // Parsing covers the whole text before anything is added, so a text that fails here has queued
    // nothing.
    try {
        Engine::Json json = Engine::Json::Parse(netJson);
        if (!json.IsArray()) return add(std::move(json));
        for (Engine::Json& message : json.Elements()) add(std::move(message));
    } catch (const Engine::ParseError& e) {
        LogManager::FormatError("NetDataReceiveManager drops a text: {0}", e.what());
    }
}

void NetDataReceiveManager::AddNetData(NetReceiveData netData) {
    const auto instance = Checked();
    // Answers to keep-alive messages, id 10000, end here: they take no room in the queue and no
    // receiver is asked about them.
    if (instance && netData.NetID() != static_cast<int32_t>(NetHeartbeatProtocol::ReceiveJson))
        instance->m_NetDatas.Add(std::move(netData));
}

void NetDataReceiveManager::AddNetBytes(NetBytes netBytes) {
    if (netBytes.empty()) return LogManager::Error("NetDataReceiveManager add net null bytes!");
    if (const auto instance = Checked()) instance->m_NetBytes.Add(std::move(netBytes));
}

void NetDataReceiveManager::Exit() {
    ClearNetMessage();
    ClearReceivers();
}

void NetDataReceiveManager::ClearNetMessage() {
    m_NetDatas.Clear();
    m_NetBytes.Clear();
}

void NetDataReceiveManager::HandleNetDatas() {
    HandleAll(m_NetDatas, [this](const NetReceiveData& data) {
        if (!Offer(data)) LogManager::FormatWarning("NetUnknown( {0} ) <<= {1}", data.NetID(), data.Json());
    });
}

void NetDataReceiveManager::HandleNetBytes() {
    // Receivers get a view that doesn't own the bytes, so they must copy what they want to keep.
    HandleAll(m_NetBytes, [this](const NetBytes& bytes) {
        if (!Offer<NetBytesView>(bytes)) LogManager::FormatWarning("NetUnknown <<= Bytes( {0} )", bytes.size());
    });
}

}  // namespace Varnok

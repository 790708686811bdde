#pragma once

#include <span>

#include "engine/Core/Json.h"
#include "engine/Core/Value.h"
#include "game/Basics/Net/KeyValue/NetProtocol.h"

namespace Varnok {

// A key/value message to a server: one JSON object, to be sent once.
//     NetSendData data({"PlayerID", 7, "Targets", NetSendData::List(ids)});
//     NetConnectorManager::Send("Shot", 9001, data);
// Numbers, truth values and texts keep their kind; vectors and everything else go as text. An empty key or value (none)
// leaves its pair out.
class NetSendData {
public:
    // Keys and values in turn. An Engine::JsonObject::Member can stand where a key would. Throws std::invalid_argument
    // for a repeated key and for anything else without a partner.
    explicit NetSendData(const std::vector<Engine::Value>& args = {});
    // A list as a value.
    template <class T>
    static NetSendData List(const std::vector<T>& elements) {
        Engine::Json::Array array;
        for (const T& element : elements)
            if (auto json = ToJson(element)) array.push_back(std::move(*json));
        NetSendData data;
        data.m_Json = std::move(array);
        return data;
    }
    template <class T>
    static NetSendData Array(const std::vector<T>& elements) {
        return List(elements);
    }

    void AddNetID(int32_t id) { AddID("ID", "net", id); }
    void AddReceiveID(int32_t id) { AddID("ReceiveID", "receive", id); }

    std::string Json() const { return m_Json.Dump(); }
    const Engine::Json& Jtoken() const { return m_Json; }
    std::string ToString() const { return Json(); }
    void Log() const;

private:
    static std::optional<Engine::Json> ToJson(const Engine::Value& value);
    void Add(std::string key, const Engine::Value& value);
    void AddMember(std::string key, Engine::Json value);
    void AddID(const char* key, const char* kind, int32_t id);

    Engine::Json m_Json;
};

}  // namespace Varnok

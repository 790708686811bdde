#pragma once

#include "engine/Core/Serial.h"

namespace Varnok {

// A key/value message from a server: a JSON object with its id under "ID". The constructors throw for a text that isn't
// JSON, and when there is no id.
class NetReceiveData {
public:
    explicit NetReceiveData(Engine::Json jToken);
    template <class T>
    requires std::convertible_to<const T&, std::string_view>
    explicit NetReceiveData(const T& json) : NetReceiveData(Engine::Json::Parse(json)) {}
    NetReceiveData(int32_t netID, std::string json)
        : m_NetID(netID), m_Json(Engine::Json::Parse(json)), m_Src(std::move(json)) {}

    int32_t NetID() const { return m_NetID; }
    const std::string& Json() const { return m_Src; }
    const Engine::Json& Jtoken() const { return m_Json; }
    const std::string& ToString() const { return m_Src; }
    // Null when there is no such member.
    const Engine::Json* operator[](std::string_view paramKey) const { return m_Json.Find(paramKey); }

    // Throws std::out_of_range when there is no such member, std::invalid_argument when it isn't a T.
    template <class T>
    T Get(std::string_view paramKey) const {
        T value{};
        if (!TryGet(paramKey, value)) throw std::out_of_range("the message has no member " + std::string(paramKey));
        return value;
    }
    template <class T>
    bool TryGet(std::string_view paramKey, T& paramValue) const {
        paramValue = T{};
        const Engine::Json* member = m_Json.Find(paramKey);
        if (member) Read(*member, Engine::TypeOf<T>(), &paramValue);
        return member;
    }
    // Travels in thousandths.
    float GetFloat(std::string_view paramKey) const { return Get<float>(paramKey) * 0.001f; }

    void Log(std::string_view name) const;

private:
    static void Read(const Engine::Json& member, const Engine::Type& type, void* to);

    int32_t m_NetID;
    Engine::Json m_Json;
    std::string m_Src;
};

}  // namespace Varnok

/*
 * Builds an outgoing message as one JSON object. Values go through ToJson, which picks their JSON
 * form by the type they hold, and AddMember then refuses a key that is already there, so no member
 * is overwritten.
 */
#include "game/Basics/Net/KeyValue/NetSendData.h"

#include "engine/Core/Format.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

NetSendData::NetSendData(const std::vector<Engine::Value>& args) : m_Json(Engine::JsonObject()) {
    for (size_t i = 0; i < args.size(); ++i) {
        // A string with anything behind it is a key and uses up both: "a", 1, "b", 2 gives two
        // members. A string in the last place has no value and ends in the exception below.
        if (args[i].Is<std::string>() && i + 1 < args.size()) {
            Add(args[i].As<std::string>(), args[i + 1]);
            ++i;
        } else if (const auto* member = args[i].TryGet<Engine::JsonObject::Member>()) {
            AddMember(member->first, member->second);
        } else {
            throw std::invalid_argument("a key/value message takes keys and values in turn, not " + args[i].Text());
        }
    }
}

std::optional<Engine::Json> NetSendData::ToJson(const Engine::Value& value) {
    if (value.IsNone()) return {};
    // A message as a value is nested as JSON, not as a text.
    if (const auto* data = value.TryGet<NetSendData>()) return data->m_Json;
    if (const auto* truth = value.TryGet<bool>()) return *truth;
    if (const auto* number = value.TryGet<float>()) return *number;
    if (const auto* number = value.TryGet<double>()) return *number;
    // Vectors travel as text with two decimals: 1.5 and 2 become "(1.50, 2.00)", so finer
    // differences are lost.
    if (const auto* v = value.TryGet<Engine::Vector2>()) return Engine::Format("({0:F2}, {1:F2})", v->x, v->y);
    if (const auto* v = value.TryGet<Engine::Vector3>())
        return Engine::Format("({0:F2}, {1:F2}, {2:F2})", v->x, v->y, v->z);
    const Engine::Type& type = *value.HeldType();
    if (type.Kind == Engine::TypeKind::Integer) return type.GetInteger(value.Data());
    // The cast keeps large unsigned numbers positive: without it the highest uint64 would be
    // written as -1.
    if (type.Kind == Engine::TypeKind::Unsigned) return static_cast<uint64_t>(type.GetInteger(value.Data()));
    return value.Text();
}

void NetSendData::Add(std::string key, const Engine::Value& value) {
    // An empty key is skipped silently, and so is a value of none: its member is left out, not
    // written as null.
    if (key.empty()) return;
    if (auto json = ToJson(value)) AddMember(std::move(key), std::move(*json));
}

void NetSendData::AddMember(std::string key, Engine::Json value) {
    // The key is copied, not moved, since the exception still needs it.
    if (!m_Json.Members().Add(key, std::move(value)))
        throw std::invalid_argument("the key/value message has a member " + key + " already");
}

// Only an object can take members. Any other JSON stays as it is and the id is merely logged,
// while a second id under the same key throws in AddMember.
void NetSendData::AddID(const char* key, const char* kind, int32_t id) {
    if (m_Json.IsObject()) return AddMember(key, id);
    LogManager::FormatError("NetSendData add {0} id( {1} ) failure: the message holds no JSON object", kind, id);
}

void NetSendData::Log() const {
    LogManager::Info("Net =>> " + Json());
}

}  // namespace Varnok

/*
 * Makes a message from parsed JSON and reads its members into typed values, with
 * std::invalid_argument for what doesn't fit.
 */
#include "game/Basics/Net/KeyValue/NetReceiveData.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

NetReceiveData::NetReceiveData(Engine::Json jToken) : m_Json(std::move(jToken)) {
    const Engine::Json* id = m_Json.Find("ID");
    // A missing id and one that is no int32 end in the same exception.
    const auto number = id ? id->As<int32_t>() : std::nullopt;
    if (!number) throw std::invalid_argument("a key/value message without an id");
    m_NetID = *number;
    // Written anew from the JSON, so spacing may differ from the text that arrived.
    m_Src = m_Json.Dump();
}

void NetReceiveData::Read(const Engine::Json& member, const Engine::Type& type, void* to) {
    std::vector<std::string> problems;
    Engine::ReadJson(member, type, to, Engine::Reading::Into(problems));
    // Only the first problem is reported.
    if (!problems.empty()) throw std::invalid_argument(problems.front());
}

void NetReceiveData::Log(std::string_view name) const {
    LogManager::FormatInfo("Net( {0} = {1} ) <<= {2}", name.empty() ? "Null" : name, m_NetID, m_Src);
}

}  // namespace Varnok

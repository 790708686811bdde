/*
 * Hands each message to the handler registered for its id, with one table for JSON and another for
 * bytes. Initialize has to run first, since it fills the tables through RegisterCallback; Exit
 * empties them. The result is false when there is no handler, when it declines or when it throws.
 */
#include "game/Basics/Net/KeyValue/NetDataReceiver.h"

#include "game/Basics/Net/KeyValue/NetProtocol.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/NetProtocolManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

void NetDataBaseReceiver::Exit() {
    m_Names.clear();
    m_JsonFuncs.clear();
    m_ByteFuncs.clear();
}

bool NetDataBaseReceiver::TryResponse(const NetReceiveData& netData) {
    const int32_t netID = netData.NetID();
    const auto found = m_JsonFuncs.find(netID);
    if (found == m_JsonFuncs.end()) return false;
    // A copy, because the handler may call Exit, which clears m_Names, and then throw: the log
    // below still needs the name.
    const std::string name = m_Names[netID];
    if (!NetProtocolManager::IgnoreProtocolLog(netID)) netData.Log(name);
    try {
        const ResponseNetReceiveData handler = found->second;  // it may end this receiver
        return handler(netData);
    } catch (const std::exception& e) {
        LogManager::FormatExcept(e, "NetDataReceiver response net( {0} = {1} ) data( {2} ) exception!", name, netID,
                                 netData.Json());
        return false;
    }
}

bool NetDataBaseReceiver::TryResponse(NetBytesView netBytes) {
    // The id takes four bytes, so a message of three can't be read and counts as not taken.
    if (netBytes.size() < sizeof(int32_t)) return false;
    const auto netID = NetDataWrapper::Read<int32_t>(netBytes, 0);
    const auto found = m_ByteFuncs.find(netID);
    if (found == m_ByteFuncs.end()) return false;
    if (!NetProtocolManager::IgnoreProtocolLog(netID))
        LogManager::FormatInfo("NetBytes( {0} ) <<= length( {1} )", netID, netBytes.size());
    try {
        // Copied out of the table, since a handler that calls Exit would otherwise destroy itself
        // while it runs.
        const ResponseNetBytes handler = found->second;
        // The view still includes the id, so the handler's own data starts at byte 4.
        return handler(netBytes);
    } catch (const std::exception& e) {
        LogManager::FormatExcept(e, "NetDataReceiver response net( {0} ) bytes data length( {1} ) exception!", netID,
                                 netBytes.size());
        return false;
    }
}

void NetDataBaseReceiver::AddJsonCallback(std::string_view name, int32_t netID, ResponseNetReceiveData callback) {
    // Neither table replaces an entry, so after a repeated id the name in the log still belongs to
    // the handler that stays.
    m_Names.try_emplace(netID, name);
    if (!m_JsonFuncs.try_emplace(netID, std::move(callback)).second)
        LogManager::FormatError("NetDataReceiver repeat to add the json callback netID( {0} )", netID);
}

// The name isn't stored: messages in bytes are logged by id and length alone.
void NetDataBaseReceiver::AddByteCallback(std::string_view, int32_t netID, ResponseNetBytes callback) {
    if (!m_ByteFuncs.try_emplace(netID, std::move(callback)).second)
        LogManager::FormatError("NetDataReceiver repeat to add the byte callback netID( {0} )", netID);
}

// These handlers do nothing but answer true, so that keep-alive answers count as taken: id 10000
// as JSON and 27 as bytes.
void CommonNetDataReceiver::RegisterCallback() {
    AddJsonCallback("心跳", static_cast<int32_t>(NetHeartbeatProtocol::ReceiveJson),
                    [](const NetReceiveData&) { return true; });
    AddByteCallback("心跳", static_cast<int32_t>(NetHeartbeatProtocol::ReceiveBytes),
                    [](NetBytesView) { return true; });
}

}  // namespace Varnok

/*
 * Passes a frame to the handler registered for its message id. RegisterCallback fills the table
 * when the receiver is initialized, TryResponse looks the handler up through Find, and Exit
 * empties the table.
 */
#include "game/Basics/Net/NetBytesReceiver.h"

#include "engine/Core/Log.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/NetProtocolManager.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Tables/Messages/ID.h"

namespace Varnok {

// False means that the frame was not taken: its id can't be decoded, no handler knows it, or the
// handler refused or threw. A receipt counts as taken even without a handler.
bool NetBytesBaseReceiver::TryResponse(NetBytesView netBytes) {
    uint16_t netID = 0;
    if (!NetDataWrapper::DecodeNetID(netBytes, netID)) return false;
    const ResponseNetBytes handler = Find(netID);  // it may end this receiver
    if (!handler) {
        if (NetworkBytesMessageManager::IsReceipt(netBytes)) return true;
        Engine::Log::Warning(Engine::Format("未处理消息: {0} - {1}", netID, static_cast<Msg::ID>(netID)));
        return false;
    }
    LogBytes(netID, netBytes);
    try {
        return handler(netBytes);
    } catch (const std::exception& e) {
        LogManager::FormatExcept(e, "NetBytesReceiver response net( {0} ) bytes data length( {1} ) exception!", netID,
                                 netBytes.size());
        return false;
    }
}

// Virtual, because a receiver may get its handlers from elsewhere: MessageReceiver registers none
// and overrides this instead.
ResponseNetBytes NetBytesBaseReceiver::Find(uint16_t netID) const {
    const auto found = m_ByteFuncs.find(netID);
    return found == m_ByteFuncs.end() ? nullptr : found->second;
}

void NetBytesBaseReceiver::AddByteCallback(uint16_t netID, ResponseNetBytes callback) {
    if (m_ByteFuncs.contains(netID))
        LogManager::FormatError("NetBytesReceiver repeat to add the byte callback netID( {0} ), now replace", netID);
    m_ByteFuncs[netID] = std::move(callback);
}

void NetBytesBaseReceiver::LogBytes(uint16_t netID, NetBytesView netBytes) {
    if (!NetProtocolManager::IgnoreProtocolLog(netID))
        LogManager::FormatDebug("NetBytes( {0} ) <<= length( {1} )", netID, netBytes.size());
}

void CommonNetBytesReceiver::RegisterCallback() {
    // Answering true is all that is needed: without this handler the receiver would log each such
    // answer as unhandled.
    AddByteCallback(static_cast<uint16_t>(Msg::ID::Msg_S2CKeepAlive), [](NetBytesView) { return true; });
}

}  // namespace Varnok

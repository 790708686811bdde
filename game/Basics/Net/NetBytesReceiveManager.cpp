/*
 * Collects frames from any thread in a queue and hands them out when Update runs. Each frame goes
 * to the request waiting for its id, if OwnReply accepts it, and otherwise to the receivers; what
 * nobody takes ends as a warning.
 */
#include "game/Basics/Net/NetBytesReceiveManager.h"

#include "engine/Core/Class.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/OwnReply.h"
#include "game/Basics/Net/ServerNews.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Messages/ID.h"

namespace Varnok {

ENGINE_REGISTER(NetBytesReceiveManager, Engine::Component);

void NetBytesReceiveManager::AddNetBytes(NetBytes netBytes) {
    if (netBytes.empty()) return LogManager::Error("NetBytesReceiveManager add net null bytes!");
    const auto instance = Checked();
    if (!instance) return;
    // Frames of one or two bytes are dropped here, so Handle gets none shorter than three.
    if (netBytes.size() < 3)
        return LogManager::Error("NetInvalidData <<= BytesLength( " + std::to_string(netBytes.size()) + " )");
    instance->m_NetBytes.Add(std::move(netBytes));
}

bool NetBytesReceiveManager::AppendWaitResponse(int32_t responseMsg, const NetWaiter& waitTask) {
    const auto instance = Checked();
    if (!instance) return false;
    // The new waiter is in place before the old one is settled, so whatever the old one sets off
    // finds the list up to date. For an id without a waiter the exchange yields null.
    const NetWaiter replaced = std::exchange(instance->mWaitResponseList[responseMsg], waitTask);
    if (replaced) replaced->Settle(NetBytes());
    return true;
}

// The waiter is compared as well as the id, so a request that was replaced and gives up late can't
// remove its successor.
void NetBytesReceiveManager::RemoveWaitResponse(int32_t responseMsg, const NetWaiter& waitTask) {
    const auto instance = Instance();
    if (!instance) return;
    const auto found = instance->mWaitResponseList.find(responseMsg);
    if (found != instance->mWaitResponseList.end() && found->second == waitTask)
        instance->mWaitResponseList.erase(found);
}

void NetBytesReceiveManager::Exit() {
    ClearNetMessage();
    ClearReceivers();
    mWaitResponseList.clear();
}

void NetBytesReceiveManager::HandleNetBytes() {
    HandleAll(m_NetBytes, [this](NetBytes& netBytes) { Handle(netBytes); });
}

void NetBytesReceiveManager::Handle(NetBytes& netBytes) {
    uint16_t netID = 0;
    NetDataWrapper::DecodeNetID(netBytes, netID);
    LogManager::FormatDebug("---> Receive msg : {0}", netID);
    AI::TriggerBus::PostTrigger(DataReceived);
    // A keep-alive answer shows only that the connection lives, so it posts DataReceived but not
    // ServerTold.
    if (netID != static_cast<uint16_t>(Msg::ID::Msg_S2CKeepAlive)) AI::TriggerBus::PostTrigger(ServerTold);

    // Taken out first: whoever goes on now may ask again and wait for the same id.
    if (mWaitResponseList.contains(netID) && OwnReply::Is(netBytes))
        mWaitResponseList.extract(netID).mapped()->Settle(std::move(netBytes));
    else if (!Offer<NetBytesView>(netBytes))
        LogManager::FormatWarning("NetUnknown <<= Bytes( {0} <=> {1} )", netID, netBytes.size());
}

}  // namespace Varnok

#pragma once

#include <unordered_map>

#include "engine/Core/Task.h"
#include "game/Basics/Net/NetBytesReceiver.h"
#include "game/Basics/Net/NetReceiveManager.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Varnok {

// A request that waits for its answer. It is settled once: with the whole frame, or with nothing.
using NetWaiter = std::shared_ptr<Engine::Completion<NetBytes>>;

// From any server: the connection lives.
inline constexpr AI::Event<> DataReceived{"NET_RECEIVE_DATA"};

// Where all frames of the game's servers arrive. A frame goes to the request that waits for its id; when none does, or
// the frame tells of somebody else (OwnReply), to the receivers.
class NetBytesReceiveManager : public NetReceiveManager<NetBytesReceiveManager, INetBytesReceiver> {
public:
    // From any thread.
    static void AddNetBytes(NetBytes netBytes);

    // One request waits for an id; an earlier one ends with nothing.
    static bool AppendWaitResponse(int32_t responseMsg, const NetWaiter& waitTask);
    // Does nothing when another request waits for the id by now.
    static void RemoveWaitResponse(int32_t responseMsg, const NetWaiter& waitTask);

    void Update() override { HandleNetBytes(); }

    void Exit();
    void ClearNetMessage() { m_NetBytes.Clear(); }
    void HandleNetBytes();

private:
    void Handle(NetBytes& netBytes);

    ThreadQueue<NetBytes> m_NetBytes;
    std::unordered_map<int32_t, NetWaiter> mWaitResponseList;
};

}  // namespace Varnok

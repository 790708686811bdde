#pragma once

#include "game/Basics/Net/KeyValue/NetDataReceiver.h"
#include "game/Basics/Net/NetReceiveManager.h"

namespace Varnok {

// Where key/value messages arrive. The start-up makes none, since no server of the game sends such messages yet.
class NetDataReceiveManager : public NetReceiveManager<NetDataReceiveManager, INetDataReceiver> {
public:
    // These may be called from any thread. A text holds one message or an array of them; what can't be read is logged
    // and dropped, and the rest of an array arrives.
    static void AddNetData(std::string_view netJson);
    static void AddNetData(NetReceiveData netData);
    // Messages in bytes begin with their id.
    static void AddNetBytes(NetBytes netBytes);

    void Update() override { HandleNetDatas(); }

    void Exit();
    void ClearNetMessage();
    void HandleNetDatas();
    void HandleNetBytes();  // to be called by whoever feeds the queue of bytes

private:
    ThreadQueue<NetReceiveData> m_NetDatas;
    ThreadQueue<NetBytes> m_NetBytes;
};

}  // namespace Varnok

#pragma once

#include <functional>
#include <unordered_map>

#include "game/Basics/Net/NetDataUtils.h"

namespace Varnok {

// Takes a frame from the server and answers whether it did. The frame is gone after the call.
using ResponseNetBytes = std::function<bool(NetBytesView bytes)>;

// Takes the frames that no request waits for; see NetBytesReceiveManager.
class INetBytesReceiver {
public:
    virtual ~INetBytesReceiver() = default;
    virtual void Initialize() = 0;
    virtual void Exit() = 0;
    virtual bool TryResponse(NetBytesView netBytes) = 0;
};

// A receiver with a handler for each message id that it knows:
//     void RegisterCallback() override {
//         AddByteCallback(27, [this](NetBytesView bytes) { return HandleKeepAlive(bytes); });
class NetBytesBaseReceiver : public INetBytesReceiver {
public:
    void Initialize() override { RegisterCallback(); }
    void Exit() override { m_ByteFuncs.clear(); }
    // A handler that fails has not taken the frame.
    bool TryResponse(NetBytesView netBytes) override;

protected:
    virtual void RegisterCallback() = 0;
    // Replaces an earlier handler of that id, and reports it.
    void AddByteCallback(uint16_t netID, ResponseNetBytes callback);
    // Empty when there is none.
    virtual ResponseNetBytes Find(uint16_t netID) const;

private:
    static void LogBytes(uint16_t netID, NetBytesView netBytes);
    std::unordered_map<uint16_t, ResponseNetBytes> m_ByteFuncs;
};

// Takes the answers to keep-alive messages that nobody waits for.
class CommonNetBytesReceiver : public NetBytesBaseReceiver {
protected:
    void RegisterCallback() override;
};

}  // namespace Varnok

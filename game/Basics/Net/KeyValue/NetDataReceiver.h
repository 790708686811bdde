#pragma once

#include <functional>
#include <string>
#include <unordered_map>

#include "game/Basics/Net/KeyValue/NetReceiveData.h"
#include "game/Basics/Net/NetBytesReceiver.h"

namespace Varnok {

// Takes a key/value message and answers whether it did.
using ResponseNetReceiveData = std::function<bool(const NetReceiveData& netData)>;

// Takes key/value messages; see NetDataReceiveManager.
class INetDataReceiver {
public:
    virtual ~INetDataReceiver() = default;
    virtual void Initialize() = 0;
    virtual void Exit() = 0;
    virtual bool TryResponse(const NetReceiveData& netData) = 0;
    virtual bool TryResponse(NetBytesView netBytes) = 0;
};

// A receiver with a handler for each message id that it knows.
class NetDataBaseReceiver : public INetDataReceiver {
public:
    void Initialize() override { RegisterCallback(); }
    void Exit() override;
    // A handler that fails has not taken the message.
    bool TryResponse(const NetReceiveData& netData) override;
    // These messages begin with their id as an int32.
    bool TryResponse(NetBytesView netBytes) override;

protected:
    virtual void RegisterCallback() = 0;
    // The name is for the log. An id keeps its first handler.
    void AddJsonCallback(std::string_view name, int32_t netID, ResponseNetReceiveData callback);
    void AddByteCallback(std::string_view name, int32_t netID, ResponseNetBytes callback);

private:
    std::unordered_map<int32_t, std::string> m_Names;
    std::unordered_map<int32_t, ResponseNetReceiveData> m_JsonFuncs;
    std::unordered_map<int32_t, ResponseNetBytes> m_ByteFuncs;
};

// Takes the answers to keep-alive messages.
class CommonNetDataReceiver : public NetDataBaseReceiver {
protected:
    void RegisterCallback() override;
};

}  // namespace Varnok

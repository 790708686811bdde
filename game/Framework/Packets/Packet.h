#pragma once

#include <functional>

#include "engine/Core/InterfaceRef.h"
#include "engine/Core/Task.h"
#include "game/Framework/Data/NiceData.h"
#include "game/Framework/Packets/ClusterPackets.h"

// Messages between actors of this process and of a server cluster. The game opens no such connection.
namespace Logic {

class Packet;
using PacketRef = std::shared_ptr<Packet>;

// Something that carries packets. Main thread.
class iNet {
public:
    virtual bool SendPacket(const PacketRef& msgPacket) = 0;
    virtual PacketRef CreatePacket(uint8_t packetID) = 0;  // null, and an error in the log, for an unknown number
    virtual Engine::Task<bool> Connect(std::string ip, int32_t port, int32_t safeCode) = 0;
    virtual void Active() {}  // the peer has shown life
    virtual void OnDisconnect() {}

protected:
    ~iNet() = default;
};
using NetRef = Engine::InterfaceRef<iNet>;

// One message: a number that tells the receiver what to make of it, and a payload.
class Packet {
public:
    explicit Packet(uint8_t id = 0) : mID(id) {}
    virtual ~Packet() = default;
    uint8_t mID;

    virtual bool Read(DataBuffer& /*stream*/) { return true; }
    virtual bool Write(DataBuffer& /*stream*/) const { return true; }
    virtual void Execute(const NetRef& /*net*/) {}
};

// The numbers that every connection knows.
namespace PacketId {
inline constexpr uint8_t Response = 2;
inline constexpr uint8_t HeartBeat = 10;
inline constexpr uint8_t ActorMessage = 20;
}  // namespace PacketId

class HeartBeatPacket final : public Packet {
public:
    HeartBeatPacket() : Packet(PacketId::HeartBeat) {}
    void Execute(const NetRef& net) override { net->Active(); }
};

// A message of the catalogue. Its fields are the entries of its payload:
//     BasePacket packet("CS_RequestLogin");
//     packet.Set("mToken", token);
//     packet.Get<std::string>("mToken")
class BasePacket : public Packet {
public:
    // Throws std::invalid_argument for a name that the catalogue doesn't have.
    explicit BasePacket(std::string_view msgName, uint8_t id = 0);
    // Around a payload that has come.
    BasePacket(std::string_view msgName, std::shared_ptr<NiceData> payload);

    std::shared_ptr<NiceData> mMsgData;
    // For packets that connections create: what to do with one, and for requests, the reply. No reply sends nothing.
    std::function<void(const NetRef& net, BasePacket& packet)> mProcessFunction;
    std::function<std::shared_ptr<NiceData>(const NetRef& net, BasePacket& packet)> mRequestFunction;

    const std::string& MsgName() const { return m_type->Name; }
    int32_t GetMsgNameIndex() const { return m_type->NameIndex; }

    // Throws Engine::ValueTypeError when the payload lacks a number or holds another type. Texts, buffers and records
    // that are missing are empty.
    template <class T>
    T Get(const std::string& key) const {
        Engine::Value value;
        mMsgData->getData(key, value);
        if constexpr (requires { typename T::element_type; })
            return value.AsOr<T>(nullptr);
        else if constexpr (std::is_same_v<T, std::string>)
            return value.IsNone() ? std::string() : value.As<T>();
        else
            return value.As<T>();
    }
    // Throws std::logic_error for a field that the message doesn't have, and for a value of another type.
    void Set(const std::string& key, const Engine::Value& value);
    // Lists of numbers, and of the payloads of other messages.
    std::vector<Engine::Value> GetList(const std::string& key) const;
    void SetList(const std::string& key, const std::vector<Engine::Value>& list);

    void InitData();
    // The fields of another payload; what it lacks keeps its default.
    void Full(const NiceData& scrData);
    // Without passwords and codes.
    std::string dump(const std::string& info) const;

    bool Read(DataBuffer& stream) override { return mMsgData->restore(stream); }
    bool Write(DataBuffer& stream) const override { return mMsgData->serialize(stream); }
    void Execute(const NetRef& net) override;

private:
    const PacketType* m_type;
};

// The answer to a request.
class ResponsePacket final : public Packet {
public:
    explicit ResponsePacket(uint32_t requestID = 0, std::shared_ptr<NiceData> reply = std::make_shared<NiceData>())
        : Packet(PacketId::Response), mRequestID(requestID), mResponseData(std::move(reply)) {}
    uint32_t mRequestID;
    std::shared_ptr<NiceData> mResponseData;  // null when it was damaged

    bool Read(DataBuffer& stream) override;
    bool Write(DataBuffer& stream) const override;
    void Execute(const NetRef& net) override;
};

// Requests that wait for their answers.
namespace Requests {

// Sends the packet under a number of its own. Null when no answer comes within the time, in real milliseconds.
Engine::Task<std::shared_ptr<NiceData>> Send(std::shared_ptr<BasePacket> request, NetRef net, int32_t overMilSecond);
// False, and a warning in the log, when nobody waits for it any more.
bool Answer(uint32_t requestID, const std::shared_ptr<NiceData>& reply);

}  // namespace Requests
}  // namespace Logic

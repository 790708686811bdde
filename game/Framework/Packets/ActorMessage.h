#pragma once
// In reserve: for actors that ask each other, also across a server cluster.

#include <functional>

#include "game/Framework/Actors/Actor.h"
#include "game/Framework/Packets/Packet.h"

ENGINE_ENUM(BROADCAST_MODE, uint8_t, eBroadcastNone = 0, eBroadcastAll = 1, eBroadcastByType = 2,
            eBroadcastRandOneByType = 3)

namespace Logic {

ENGINE_ENUM(ActorMsgType, uint8_t, eActorMsg_Notify = 0, eActorMsg_Reqeust = 1, eActorMsg_response = 2)

// Actors send each other messages of the catalogue, within this process or over the connection of their manager.
//
//     Task<Reply> Bank::On(std::shared_ptr<BasePacket> message, UnitID sender);
//     MessageHandlers::Register("SQL_LoadNoSQLData", Answers(&Bank::On));
//     const auto answer = ActorMessage::Await(*actor, bankID, BasePacket("SQL_LoadNoSQLData"), 10000);
using Reply = std::shared_ptr<NiceData>;

// A method that answers a message: of an actor, or of one of its components.
struct MessageHandler {
    std::function<Engine::Counted*(const Actor& actor)> Target;  // null when the actor has none
    std::function<Engine::Task<Reply>(Engine::Counted& target, std::shared_ptr<BasePacket> message, UnitID sender)>
        Call;
};
template <class T>
MessageHandler Answers(Engine::Task<Reply> (T::*method)(std::shared_ptr<BasePacket>, UnitID)) {
    MessageHandler handler;
    handler.Target = [](const Actor& actor) -> Engine::Counted* {
        if constexpr (std::is_base_of_v<Actor, T>)
            return const_cast<T*>(dynamic_cast<const T*>(&actor));
        else
            return actor.GetComponent<T>().Get();
    };
    handler.Call = [method](Engine::Counted& target, std::shared_ptr<BasePacket> message, UnitID sender) {
        return (dynamic_cast<T&>(target).*method)(std::move(message), sender);
    };
    return handler;
}

// Which methods answer which messages. The first one that the receiver has is called.
class MessageHandlers {
public:
    static void Register(std::string_view msgName, MessageHandler handler);
    static void Clear();

private:
    friend class ActorMessage;
    static std::unordered_map<int32_t, std::vector<MessageHandler>>& All();
};

class ActorMessage {
public:
    // One way.
    static bool SendMsg(const Actor& sender, UnitID targetID, const BasePacket& msg,
                        BROADCAST_MODE mode = BROADCAST_MODE::eBroadcastNone);
    // Null when no answer came in time, in real milliseconds. A receiver that can't answer says why under "ERROR".
    static Engine::Task<Reply> Await(const Actor& sender, UnitID targetID, const BasePacket& msg, int32_t milSecond,
                                     BROADCAST_MODE mode = BROADCAST_MODE::eBroadcastNone);
    // Hands a message that has come to its receiver, and its answer back.
    static Engine::FreeTask<> Deliver(std::shared_ptr<NiceData> payload, NetRef net);
};

// An actor message as connections create it.
class C_TransferActorPacket final : public BasePacket {
public:
    C_TransferActorPacket() : BasePacket("CSC_TransferActorPacket", PacketId::ActorMessage) {}
    void Execute(const NetRef& net) override { ActorMessage::Deliver(mMsgData, net); }
};

// The way to an actor of this process: messages arrive within the call.
class LocalActorNet final : public Engine::Counted, public iNet {
public:
    bool SendPacket(const PacketRef& msgPacket) override;
    PacketRef CreatePacket(uint8_t /*packetID*/) override { return nullptr; }
    Engine::Task<bool> Connect(std::string, int32_t, int32_t) override { return Engine::Task<bool>::From(true); }
};

}  // namespace Logic

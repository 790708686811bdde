/*
 * Carries messages between actors and brings the answers back. A message is packed into a
 * CSC_TransferActorPacket and goes either straight to Deliver, when the target lives in this
 * process, or over a connection. Deliver unpacks it, finds the actor and lets Ask choose who
 * handles it: first the registered handlers, then the actor's behaviour tree. The reply to a
 * request returns as another transfer packet with the same mRequestID, which Requests uses to wake
 * the waiting caller.
 */
#include "game/Framework/Packets/ActorMessage.h"

#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/BehaviourTree/ActorAIComponent.h"
#include "game/Framework/Data/DataBuffer.h"
#include "game/Framework/Data/StaticDefine.h"
#include "game/Framework/LOG.h"

namespace Logic {
namespace {

// mRequestID keeps its default of 0 here; Requests::Send sets it for a request, and Deliver for a
// response.
std::shared_ptr<BasePacket> MakeMessage(ActorMsgType type, uint64_t sender, uint64_t target,
                                        const std::shared_ptr<DataBuffer>& content) {
    auto packet = std::make_shared<BasePacket>("CSC_TransferActorPacket", PacketId::ActorMessage);
    packet->Set("mMsgType", static_cast<uint8_t>(type));
    packet->Set("mSenderID", sender);
    packet->Set("mTargetID", target);
    packet->Set("mPacketData", content);
    return packet;
}

std::shared_ptr<BasePacket> MakeMessage(ActorMsgType type, const Actor& sender, UnitID target, const BasePacket& msg,
                                        BROADCAST_MODE mode) {
    auto content = std::make_shared<DataBuffer>();
    // Deliver reads this header back in the same order: an int32 that it ignores, the number of
    // the message's name, then the record. The content of a response has no header, just the
    // record.
    content->write(int32_t(0));
    content->write(msg.GetMsgNameIndex());
    msg.Write(*content);
    auto packet = MakeMessage(type, sender.mID.value(), target.value(), content);
    packet->Set("mbBroadcast", static_cast<uint8_t>(mode));
    return packet;
}

Reply ErrorReply(const std::string& problem) {
    LOG::logError(problem);
    auto reply = std::make_shared<NiceData>();
    reply->set("ERROR", problem);
    return reply;
}

// Null as well when there is no manager, as after MainRoot::OnDestroy, so a late message finds
// nobody.
Engine::Ref<Actor> FindActor(uint64_t id) {
    return ActorManager::Instance ? ActorManager::Instance->FindActor(id) : Engine::Ref<Actor>();
}

// An actor of this process is reached directly, without the connection. The fallback may be null,
// so callers test the result or pass it to Requests::Send, which does.
NetRef WayTo(uint64_t target, const NetRef& otherwise) {
    return FindActor(target) ? NetRef(Engine::Make<LocalActorNet>()) : otherwise;
}

}  // namespace

std::unordered_map<int32_t, std::vector<MessageHandler>>& MessageHandlers::All() {
    static std::unordered_map<int32_t, std::vector<MessageHandler>> handlers;
    return handlers;
}
// Handlers of one message stay in the order of registration, which decides who is tried first. The
// key is the same number as PacketType::NameIndex, so Deliver can search by the index it has read.
void MessageHandlers::Register(std::string_view msgName, MessageHandler handler) {
    All()[StaticDefine::StringID(msgName)].push_back(std::move(handler));
}
void MessageHandlers::Clear() {
    All().clear();
}

// Returns true whatever becomes of the packet, so a caller of SendMsg can't tell from it whether
// an actor took the message.
bool LocalActorNet::SendPacket(const PacketRef& msgPacket) {
    if (const auto message = std::dynamic_pointer_cast<BasePacket>(msgPacket))
        ActorMessage::Deliver(message->mMsgData, this);
    return true;
}

bool ActorMessage::SendMsg(const Actor& sender, UnitID targetID, const BasePacket& msg, BROADCAST_MODE mode) {
    const NetRef net = WayTo(targetID, sender.GetMgr().Net);
    return net && net->SendPacket(MakeMessage(ActorMsgType::eActorMsg_Notify, sender, targetID, msg, mode));
}

Engine::Task<Reply> ActorMessage::Await(const Actor& sender, UnitID targetID, const BasePacket& msg, int32_t milSecond,
                                        BROADCAST_MODE mode) {
    return Requests::Send(MakeMessage(ActorMsgType::eActorMsg_Reqeust, sender, targetID, msg, mode),
                          WayTo(targetID, sender.GetMgr().Net), milSecond);
}

namespace {

// The answer of the actor. To a notice there is none.
Engine::Task<Reply> Ask(Engine::Ref<Actor> actor, int32_t msgIndex, std::shared_ptr<NiceData> data, UnitID sender,
                        const std::vector<MessageHandler>* handlers, bool isNotice) {
    if (handlers) {
        const auto& types = PacketType::All();
        const auto type =
            std::find_if(types.begin(), types.end(), [&](const auto& t) { return t.NameIndex == msgIndex; });
        // Iterates over a copy, since handlers may be registered or cleared while this coroutine
        // waits. The first handler with a target ends the search, even if its reply is null.
        for (const MessageHandler& handler : std::vector(*handlers)) {
            const Engine::Ref<Engine::Counted> target = handler.Target(*actor);
            // A number that isn't in the catalogue has no type to build a BasePacket from, so such
            // a message goes on to the behaviour tree.
            if (!target || type == types.end()) continue;
            const auto answer = handler.Call(*target, std::make_shared<BasePacket>(type->Name, data), sender);
            const Reply reply = co_await answer;
            // A notice may end with null. A request may not, because Deliver serialises its reply
            // without a test.
            co_return reply || isNotice ? reply : ErrorReply("处理返回null");
        }
    }
    if (isNotice) {
        const auto told = AI::ActorAIComponent::OnNotify(actor, msgIndex, data, sender);
        const bool handled = co_await told;
        if (!handled) LOG::logError("No exist process notify fun : " + std::to_string(msgIndex));
        co_return nullptr;
    }
    const auto answer = AI::ActorAIComponent::OnRequest(actor, msgIndex, data, sender);
    const Reply reply = co_await answer;
    co_return reply ? reply : ErrorReply("No exist process request fun : " + std::to_string(msgIndex));
}

}  // namespace

Engine::FreeTask<> ActorMessage::Deliver(std::shared_ptr<NiceData> payload, NetRef net) {
    const BasePacket packet("CSC_TransferActorPacket", payload);
    const auto type = static_cast<ActorMsgType>(packet.Get<uint8_t>("mMsgType"));
    const auto targetID = packet.Get<uint64_t>("mTargetID");
    const auto senderID = packet.Get<uint64_t>("mSenderID");
    const auto requestID = packet.Get<int32_t>("mRequestID");
    const auto content = packet.Get<std::shared_ptr<DataBuffer>>("mPacketData");
    if (!content || type > ActorMsgType::eActorMsg_response) {
        LOG::logError("未处理消息类型 : " + Engine::ToText(type));
        co_return;
    }
    // Within one process this is the buffer the sender has just written, with its position still
    // at the end.
    content->seek(0);
    const auto data = std::make_shared<NiceData>();
    if (type == ActorMsgType::eActorMsg_response) {
        // A record that can't be restored is passed on as null, which ends the wait now instead of
        // at the time limit.
        Requests::Answer(static_cast<uint32_t>(requestID), data->restore(*content) ? data : nullptr);
        co_return;
    }

    int32_t reserved = 0;
    int32_t msgIndex = 0;
    // The reads follow the order of writing and stop at the first failure. That failure is
    // answered further down, once the actor is known.
    const bool isWhole = content->read(reserved) && content->read(msgIndex) && data->restore(*content);
    Engine::Ref<Actor> actor = FindActor(targetID);
    if (!actor) {
        // A request to an unknown actor is logged but not answered: the asker gets null when its
        // time is up.
        if (type == ActorMsgType::eActorMsg_Reqeust)
            LOG::logError(
                Engine::Format("No found target actor {0}, when exe msg {1}", UnitID(targetID).dump(), msgIndex));
        co_return;
    }
    // A message may name another actor that stands in for the receiver.
    if (const uint64_t clone =
            data->Contains(StaticDefine::CloneIDKey) ? uint64_t(data->get(StaticDefine::CloneIDKey)) : 0) {
        // If the named actor isn't found, the message stays with the one it was addressed to.
        if (const auto found = FindActor(clone))
            actor = found;
        else
            LOG::logError("No found clone Actor " + UnitID(clone).dump());
    }

    Reply reply;
    if (isWhole) {
        const auto handlers = MessageHandlers::All().find(msgIndex);
        // An exception becomes a reply with "ERROR", so the asker learns of it without waiting for
        // its time limit.
        try {
            const auto answer = Ask(actor, msgIndex, data, UnitID(senderID),
                                    handlers == MessageHandlers::All().end() ? nullptr : &handlers->second,
                                    type == ActorMsgType::eActorMsg_Notify);
            reply = co_await answer;
        } catch (...) {
            reply = ErrorReply("exception : " + LOG::ErrorText());
        }
    } else {
        reply = ErrorReply("restor msg data fail");
    }
    // Must come before the reply is used: for a notice it may be null. For a request, Ask or one
    // of the error branches has supplied one.
    if (type == ActorMsgType::eActorMsg_Notify) co_return;

    auto answer = std::make_shared<DataBuffer>();
    reply->serialize(*answer);
    // Sender and target change places, while mRequestID goes back unchanged. If actor 5 sent
    // request 7 to actor 9, the response goes from 9 to 5 and still carries 7.
    const auto response = MakeMessage(ActorMsgType::eActorMsg_response, targetID, senderID, answer);
    response->Set("mRequestID", requestID);
    const NetRef back = WayTo(senderID, net);
    if (back) back->SendPacket(response);
}

}  // namespace Logic

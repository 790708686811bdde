/*
 * Registers two message handlers through which other actors look into a receiver's behaviour tree
 * and trigger it. Both take the ActorAIComponent of the receiver as their target, so an actor
 * without one is passed over. One replies with the nodes that run now; the other posts an event to
 * the TriggerBus if its name was allowed at registration.
 */
#include "game/Framework/Packets/AIMessages.h"

#include "game/Framework/BehaviourTree/ActorAIComponent.h"
#include "game/Framework/BehaviourTree/NewAINode.h"
#include "game/Framework/Packets/ActorMessage.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Logic {
namespace {

Reply NowAIData(const AI::ActorAIComponent& ai) {
    std::vector<std::string> running;
    const auto tree = ai.mBTAI;
    // Without a tree, or with a first node of another class, the list stays empty and a response
    // is still returned.
    if (const auto first = tree ? Engine::Cast<Trellisk::BehaviourTree::NewAINode>(tree->primeNode()) : nullptr)
        first->GetRunData(running);
    std::vector<Engine::Value> actions;
    for (const std::string& node : running) {
        BasePacket action("GC_NotifyClientDoAction");
        action.Set("mEventName", node);
        actions.emplace_back(action.mMsgData);
    }
    BasePacket response("GC_ResponseNowAIData");
    response.SetList("mAIDataList", actions);
    response.dump("回复的当前运行数据");
    return response.mMsgData;
}

}  // namespace

void RegisterAIMessages(std::set<std::string> allowedTriggers) {
    MessageHandler handler;
    handler.Target = [](const Actor& actor) -> Engine::Counted* {
        return actor.GetComponent<AI::ActorAIComponent>().Get();
    };
    handler.Call = [](Engine::Counted& target, const std::shared_ptr<BasePacket>&, UnitID) {
        return Engine::Task<Reply>::From(NowAIData(dynamic_cast<AI::ActorAIComponent&>(target)));
    };
    MessageHandlers::Register("CG_GetNowAIData", handler);

    // Target stays as set above. Register took its own copy of the handler, so a new Call doesn't
    // change the first registration.
    handler.Call = [allowed = std::move(allowedTriggers)](Engine::Counted&, const std::shared_ptr<BasePacket>& message,
                                                          UnitID sender) {
        const auto name = message->Get<std::string>("mEventName");
        if (allowed.contains(name))
            AI::TriggerBus::PostEvent(name, message->mMsgData);
        else
            LOG::logError(sender.dump() + " may not post the trigger " + name);
        // An empty record rather than null, because Ask turns a null reply to a request into an
        // error. A refused name gets the same reply.
        return Engine::Task<Reply>::From(std::make_shared<NiceData>());
    };
    MessageHandlers::Register("CG_OperateResult", handler);
}

}  // namespace Logic

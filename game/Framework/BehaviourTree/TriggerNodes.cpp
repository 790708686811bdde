/*
 * Nodes that run functions by name and wait for events in between. StartDo runs the first function
 * or puts the node on the TriggerBus; Trigger then checks an event and calls OnAccepted when it
 * passes. As checks and actions can take time, a node may have been reset before an answer comes.
 */
#include "game/Framework/BehaviourTree/TriggerNodes.h"

namespace Trellisk::BehaviourTree {

ENGINE_REGISTER(NewTriggerNode, NewAINode);
ENGINE_REGISTER(ActionAndWaitTrggerNode, NewTriggerNode);
ENGINE_REGISTER(CheckTriggerActionNode, NewTriggerNode);

void NewTriggerNode::WaitForTrigger() {
    // Without a name there is no event to wait for, so the node finishes at once.
    if (mTriggerName.empty())
        Finish(true);
    else
        AI::TriggerBus::AppendTrigger(this);
}

Engine::Task<bool> NewTriggerNode::Trigger(std::shared_ptr<NiceData> d) {
    if (!Runing()) co_return false;
    bool accepted = false;
    // The node may end and start again during the check. Runing() would then hold once more, but
    // the answer belongs to the earlier run.
    const int32_t run = mRunIndex;
    try {
        const Engine::Task<bool> check = mCheckFunction.RunFunction(Owner(), mCheckFunctionName, mBlackboard, d, this);
        accepted = co_await check;
    } catch (...) {
        LogError("Trigger 异常: " + LOG::ErrorText());
    }
    // Several events may be checked at a time; the first that passes is taken.
    if (!accepted || !IsAlive() || !Runing() || mRunIndex != run || !AI::TriggerBus::RemoveTrigger(this))
        co_return false;
    OnAccepted();
    co_return true;
}

void NewTriggerNode::Reset(NewAINode* parent) {
    NewAINode::Reset(parent);
    AI::TriggerBus::RemoveTrigger(this);
}

// Made when it is first asked for.
static NewAINode::Board NodeData(NewAINode& node) {
    if (!node.mNodeData) node.mNodeData = Engine::Make<Blackboard>();
    return node.mNodeData;
}

NewAINode::Board ActionAndWaitTrggerNode::GetNodeBlackboard() {
    return NodeData(*this);
}

void ActionAndWaitTrggerNode::StartDo(NewAINode*) {
    if (mActionFunctionName.empty()) return WaitForTrigger();
    Await(mActionFun, mActionFunctionName, nullptr, [this](bool result) {
        // With mNoTrigger set, the answer leads neither to waiting nor to Finish here.
        if (mNoTrigger) return;
        if (result)
            WaitForTrigger();
        else
            Finish(true);
    });
}

NewAINode::Board CheckTriggerActionNode::GetNodeBlackboard() {
    return NodeData(*this);
}

void CheckTriggerActionNode::StartDo(NewAINode*) {
    if (mbWaitTriggerWithoutCheckFun && mCheckFunctionName.empty() && !mTriggerName.empty()) return WaitForTrigger();
    // Checks once before any event, with empty data; if that passes, the trigger is not needed.
    Await(mCheckFunction, mCheckFunctionName, std::make_shared<NiceData>(), [this](bool passed) {
        if (passed)
            OnAccepted();
        else
            WaitForTrigger();
    });
}

void CheckTriggerActionNode::OnAccepted() {
    Await(mActionFun, mActionFunctionName, nullptr, [this](bool result) {
        if (!result)
            Return(true);
        else if (mbActionFinishNode)
            Finish(true);
    });
}

}  // namespace Trellisk::BehaviourTree

/*
 * Ends nodes some time after their start: one kind by a timer, the other when a nested tree
 * reports its end. Both callbacks reach the node through an Engine::Ref that they test first, and
 * the handle of what is pending stays in the node so that OnStop() can cancel it.
 */
#include "game/Framework/BehaviourTree/WaitNodes.h"

namespace Trellisk::BehaviourTree {

ENGINE_REGISTER(WaitTimeNode, NewAINode);
ENGINE_REGISTER(WaitKeyTimeNode, WaitTimeNode);
ENGINE_REGISTER(NewDataChildAI, NewAINode);

void WaitTimeNode::WaitFor(int32_t milliseconds) {
    if (milliseconds <= 0) return Finish(true);
    // A node keeps one timer, so a new wait replaces the one before, and the old one can't end the
    // node early.
    AITIME::AITimer::Stop(mWaitTimer);
    mWaitTimer = AITIME::AITimer::WaitSecond(milliseconds, [self = Engine::Ref<WaitTimeNode>(this)] {
        if (self) self->Finish(true);
    });
}

void WaitTimeNode::Reset(NewAINode* parent) {
    NewAINode::Reset(parent);
    AITIME::AITimer::Stop(mWaitTimer);
}

void NewDataChildAI::StartDo(NewAINode*) {
    // A start while a tree is still held is ignored, so a second one never runs beside it.
    if (mNowAI) return;
    const std::string name = mBlackboard->Item(aiResDataKey).String();
    if (name.empty()) return EndAction(true);
    const auto ended = [self = Engine::Ref<NewDataChildAI>(this)](const Engine::Ref<AI::ActorAIComponent>& ai,
                                                                  bool succeeded) {
        if (ai) ai->Destory();
        // It may belong to an earlier run.
        if (self && self->mNowAI == ai) self->EndAction(self->AlwaysSucceed || succeeded);
    };
    mNowAI =
        AI::ActorAIComponent::RunAI(mBlackboard->Owner, name, mData, ended, mBlackboard->Item("EXT_INFO").String());
    if (mNowAI)
        mNowAI->mParentAI = mBlackboard->mAIComponent;
    else
        Return(false);
}

void NewDataChildAI::EndAction(bool result) {
    // Cleared before the branch is taken, because StartDo() does nothing while it is set and a
    // loop back to this node couldn't run the tree again.
    mNowAI = nullptr;
    TakeBranch(result);
}

void NewDataChildAI::OnStop() {
    // Emptied before Stop(): should stopping call `ended`, its comparison with mNowAI fails and
    // the stopped node takes no branch.
    if (const auto running = std::exchange(mNowAI, nullptr)) {
        running->Stop();
        running->Destory();
    }
}

}  // namespace Trellisk::BehaviourTree

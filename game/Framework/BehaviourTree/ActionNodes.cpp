/*
 * Runs named actions of an actor as tree nodes, once or repeatedly, and turns their answers into a
 * branch or an end. Await hands each answer to a callback. A loop node that has started is
 * registered with MainManager or a timer, and Leave undoes that. mbFinish lets only the first
 * Finish of a run count, until the next StartDo clears it.
 */
#include "game/Framework/BehaviourTree/ActionNodes.h"

#include "engine/Core/Random.h"
#include "engine/Core/Time.h"
#include "engine/Files/Preferences.h"

namespace Trellisk::BehaviourTree {

ENGINE_REGISTER(ActorActionNode, NewAINode);
ENGINE_REGISTER(NewJudgeNode, ActorActionNode);
ENGINE_REGISTER(CheckLocalDataNode, NewAINode);
ENGINE_REGISTER(WaitActionNode, ActorActionNode);
ENGINE_REGISTER(AIEndNode, ActorActionNode);
ENGINE_REGISTER(FastLoopActionNode, NewAINode);
ENGINE_REGISTER(NewLoopActionNode, NewAINode);

using AITIME::AITimer;

void ActorActionNode::StartDo(NewAINode*) {
    Await(mRunFunction, funName, nullptr, [this](bool result) { EndAction(result); });
}

void CheckLocalDataNode::StartDo(NewAINode*) {
    TakeBranch(Engine::Preferences::Current().GetText(dataKey) == dataValue);
}

void LoopNode::Reset(NewAINode* parent) {
    NewAINode::Reset(parent);
    // A registration from the last run must not call the node after its reset.
    Leave();
}

// ---- In every frame

void FastLoopActionNode::StartDo(NewAINode*) {
    mbFinish = false;
    if (mbLateRun)
        Logic::MainManager::Instance->AppendLateUpdate(this);
    else
        Logic::MainManager::Instance->Append(this);
}

void FastLoopActionNode::Process() {
    if (mbFinish || !Runing()) return Leave();
    // At time scale 0 the node stays registered but makes no call, so it goes on by itself once
    // time runs again.
    if (Engine::Time::Scale() <= 0) return;
    Await(
        mLoopFunction, mLoopActionName, nullptr,
        [this](bool goesOn) {
            // An answer of false from a found action ends the loop as a success. For an empty name
            // RunFunction answers true without finding anything; the node then fails here instead
            // of looping for ever.
            if (!goesOn || !mLoopFunction.IsFound()) Finish(mLoopFunction.IsFound());
        },
        [this](bool) { Finish(false); });
}

void FastLoopActionNode::Finish(bool result) {
    if (std::exchange(mbFinish, true)) return;
    Leave();
    NewAINode::Finish(result);
}

void FastLoopActionNode::Leave() {
    // Leaves both lists without looking at mbLateRun, as removing an absent entry does nothing.
    Logic::MainManager::Instance->Remove(this);
    Logic::MainManager::Instance->RemoveLateUpdate(this);
}

// ---- Again and again

void NewLoopActionNode::StartDo(NewAINode*) {
    mbFinish = false;
    // The answer of the first action is ignored. The loop action then runs once right away, before
    // any interval, and an answer of false already ends the node without StartLoop.
    Await(mBeginFunction, mLoopBeforeActionName, nullptr, [this](bool) {
        Await(mLoopFunction, mLoopActionName, nullptr, [this](bool goesOn) {
            // One without an action would go on for ever.
            if (goesOn && mLoopFunction.IsFound())
                StartLoop();
            else
                Finish(mLoopFunction.IsFound());
        });
    });
}

void NewLoopActionNode::StartLoop() {
    Leave();
    // With mLoopOnceMilSecond 500 and mLoopOverMaxMilSecond 2000 the node ends after 500 to 1999
    // ms; with a maximum of 0, after 500 ms.
    if (mLoopOverMilSecond > 0) {
        // The interval is the time to the end, too; mLoopOverMilSecond only switches it on.
        const int32_t wait = mLoopOverMaxMilSecond > 0
                                 ? Engine::SharedRandom().Int(mLoopOnceMilSecond, mLoopOverMaxMilSecond)
                                 : mLoopOnceMilSecond;
        mWaitFinishTimer = AITimer::WaitSecond(wait, [self = Engine::Ref<NewLoopActionNode>(this)] {
            if (self) self->Finish(true);
        });
    }
    if (mLoopOnceMilSecond < 21)
        Logic::MainManager::Instance->Append(this);
    else
        mUpdateTimer = AITimer::StartUpdate(mLoopOnceMilSecond, [self = Engine::Ref<NewLoopActionNode>(this)](auto&) {
            if (self) self->CallOnce();
        });
}

void NewLoopActionNode::Process() {
    if (mbFinish || !Runing())
        Leave();
    else if (Engine::Time::Scale() > 0)
        CallOnce();
}

void NewLoopActionNode::CallOnce() {
    if (mbFinish || !Runing()) return Leave();
    Await(
        mLoopFunction, mLoopActionName, nullptr,
        [this](bool goesOn) {
            if (!goesOn) Finish(true);
        },
        [this](bool) { Finish(false); });
}

void NewLoopActionNode::Finish(bool result) {
    if (std::exchange(mbFinish, true)) return;
    Leave();
    // A node that no longer runs gets no end action and reports no result.
    if (!Runing()) return;
    // Serves success and failure alike, so the end action delays the result but cannot change it.
    const auto end = [this, result](bool) { NewAINode::Finish(result); };
    Await(mEndFunction, mLoopEndActionName, nullptr, end, end);
}

void NewLoopActionNode::Leave() {
    Logic::MainManager::Instance->Remove(this);
    AITimer::Stop(mUpdateTimer);
    AITimer::Stop(mWaitFinishTimer);
}

}  // namespace Trellisk::BehaviourTree

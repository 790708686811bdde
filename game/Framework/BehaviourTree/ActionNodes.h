#pragma once

#include "game/Framework/BehaviourTree/AIRunFunction.h"
#include "game/Framework/BehaviourTree/NewAINode.h"

// Nodes around one action of the actor, named by `funName`.
namespace Trellisk::BehaviourTree {

// Goes on with its child when the action answers true, else fails.
class ActorActionNode : public NewAINode {
public:
    std::string funName;
    ENGINE_RECORD_OF(ActorActionNode, NewAINode, funName)
    int32_t maxOutConnections() const override { return 1; }
    std::vector<std::string> ActionNames() const override { return {funName}; }
    std::string Info() const override { return funName; }

protected:
    void StartDo(NewAINode* parent) override;
    virtual void EndAction(bool result) { TakeBranch(result); }

private:
    AIRunFunction mRunFunction;
};

// A condition: goes on with the first child when it is true, with the second when it is false. Without that child it
// returns the answer.
class NewJudgeNode : public ActorActionNode {
public:
    int32_t maxOutConnections() const override { return 2; }
    bool IsJudgeNode() const override { return true; }
};

// The same with a text in the player's preferences, which must be equal to `dataValue`.
class CheckLocalDataNode : public NewAINode {
public:
    std::string dataKey;
    std::string dataValue;
    ENGINE_RECORD_OF(CheckLocalDataNode, NewAINode, dataKey, dataValue)
    int32_t maxOutConnections() const override { return 2; }

protected:
    void StartDo(NewAINode* parent) override;
};

// Runs the action, and then waits until somebody ends the node.
class WaitActionNode : public ActorActionNode {
protected:
    void EndAction(bool /*result*/) override {}
};

// The common end of several branches: runs an action, and returns to the node that started it.
class AIEndNode : public ActorActionNode {
public:
    int32_t maxInConnections() const override { return -1; }
    int32_t maxOutConnections() const override { return 0; }

protected:
    bool CheckCanRun() const override { return nodeState != NodeStates::Running; }  // for one branch after the other
};

// What runs an action again and again until it answers false.
class LoopNode : public NewAINode, public Logic::IProcess {
public:
    std::string mLoopActionName;
    ENGINE_RECORD_OF(LoopNode, NewAINode, mLoopActionName)
    int32_t maxOutConnections() const override { return 1; }
    std::string Info() const override { return mLoopActionName; }
    void Reset(NewAINode* parent) override;

protected:
    void NotifyParent() override {}
    void OnStop() override { Leave(); }
    virtual void Leave() = 0;  // no more calls

    AIRunFunction mLoopFunction;
    bool mbFinish = false;
};

// In every frame, in the late pass on wish. Then it has succeeded.
class FastLoopActionNode : public LoopNode, public Logic::ILateUpdate {
public:
    bool mbLateRun = false;
    ENGINE_RECORD_OF(FastLoopActionNode, LoopNode, mbLateRun)
    std::vector<std::string> ActionNames() const override { return {mLoopActionName}; }

    void Process() override;
    void LateUpdate() override { Process(); }
    void Finish(bool result) override;

protected:
    void StartDo(NewAINode* parent) override;
    void Leave() override;
};

// In every frame, or every `mLoopOnceMilSecond` ms from 21 ms on. With `mLoopOverMilSecond` above 0 it ends by itself:
// after mLoopOnceMilSecond ms, or after a random time from there to below mLoopOverMaxMilSecond.
class NewLoopActionNode : public LoopNode {
public:
    std::string mLoopBeforeActionName;  // once at the start
    std::string mLoopEndActionName;     // once at the end
    int32_t mLoopOnceMilSecond = 0;
    int32_t mLoopOverMilSecond = 0;
    int32_t mLoopOverMaxMilSecond = 0;
    ENGINE_RECORD_OF(NewLoopActionNode, LoopNode, mLoopBeforeActionName, mLoopEndActionName, mLoopOnceMilSecond,
                     mLoopOverMilSecond, mLoopOverMaxMilSecond)
    std::vector<std::string> ActionNames() const override {
        return {mLoopActionName, mLoopBeforeActionName, mLoopEndActionName};
    }

    void Process() override;
    void Finish(bool result) override;

protected:
    void StartDo(NewAINode* parent) override;
    void Leave() override;

private:
    void StartLoop();
    void CallOnce();
    Engine::Ref<AITIME::AITimer> mUpdateTimer;
    Engine::Ref<AITIME::AITimer> mWaitFinishTimer;
    AIRunFunction mBeginFunction;
    AIRunFunction mEndFunction;
};

}  // namespace Trellisk::BehaviourTree

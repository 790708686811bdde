#pragma once

#include "game/Framework/BehaviourTree/ActorAIComponent.h"
#include "game/Framework/BehaviourTree/NewAINode.h"

// Nodes that wait for a time, or for another tree.
namespace Trellisk::BehaviourTree {

// Waits some milliseconds of game time.
class WaitTimeNode : public NewAINode {
public:
    int32_t MilSecond = 0;
    ENGINE_RECORD_OF(WaitTimeNode, NewAINode, MilSecond)
    int32_t maxOutConnections() const override { return 1; }
    void Reset(NewAINode* parent) override;

protected:
    void StartDo(NewAINode* /*parent*/) override { WaitFor(MilSecond); }
    void OnStop() override { AITIME::AITimer::Stop(mWaitTimer); }
    void WaitFor(int32_t milliseconds);

private:
    Engine::Ref<AITIME::AITimer> mWaitTimer;
};

// The same, with the time from an entry of the blackboard.
class WaitKeyTimeNode : public WaitTimeNode {
public:
    std::string MilSecondKey;
    ENGINE_RECORD_OF(WaitKeyTimeNode, NewAINode, MilSecondKey)

protected:
    void StartDo(NewAINode* /*parent*/) override { WaitFor(mBlackboard->Item(MilSecondKey).Int()); }
};

// Runs the tree whose name stands in an entry of the blackboard, for the same actor, and ends with it. Without a name
// it succeeds at once.
class NewDataChildAI : public NewAINode {
public:
    std::string aiResDataKey;
    bool AlwaysSucceed = false;
    ENGINE_RECORD_OF(NewDataChildAI, NewAINode, aiResDataKey, AlwaysSucceed)
    int32_t maxOutConnections() const override { return 1; }
    std::string Info() const override { return " 运行子AI: " + aiResDataKey; }

protected:
    void StartDo(NewAINode* parent) override;
    void OnStop() override;

private:
    void EndAction(bool result);
    Engine::Ref<AI::ActorAIComponent> mNowAI;
};

}  // namespace Trellisk::BehaviourTree

#pragma once

#include "game/Framework/BehaviourTree/AIRunFunction.h"
#include "game/Framework/BehaviourTree/NewAINode.h"
#include "game/Framework/Triggers/TriggerBus.h"

// Nodes that wait for events of the trigger bus.
namespace Trellisk::BehaviourTree {

// Waits for the trigger `mTriggerName`, and goes on when the check `mCheckFunctionName` accepts it; without a check,
// the first one counts. Without a trigger name it goes on at once.
class NewTriggerNode : public NewAINode, public AI::ITrigger {
public:
    std::string mCheckFunctionName;
    std::string mTriggerName;
    ENGINE_RECORD_OF(NewTriggerNode, NewAINode, mCheckFunctionName, mTriggerName)
    std::vector<std::string> ActionNames() const override { return {mCheckFunctionName}; }
    int32_t maxOutConnections() const override { return 1; }
    std::string Info() const override { return mTriggerName; }

    std::string GetTriggerName() const override { return mTriggerName; }
    Engine::Task<bool> Trigger(std::shared_ptr<NiceData> d) override;
    void Reset(NewAINode* parent) override;

protected:
    void StartDo(NewAINode* /*parent*/) override { WaitForTrigger(); }
    void NotifyParent() override {}
    void OnStop() override { AI::TriggerBus::RemoveTrigger(this); }
    virtual void OnAccepted() { Finish(true); }
    void WaitForTrigger();

    AIRunFunction mCheckFunction;
};

// Runs the action `mActionFunctionName` first. When it answers true, the node waits for its trigger; false ends it,
// with success. With `mNoTrigger` the action itself ends the node.
class ActionAndWaitTrggerNode : public NewTriggerNode {
public:
    std::string mActionFunctionName;
    bool mNoTrigger = false;
    ENGINE_RECORD_OF(ActionAndWaitTrggerNode, NewTriggerNode, mActionFunctionName, mNoTrigger)
    std::vector<std::string> ActionNames() const override { return {mCheckFunctionName, mActionFunctionName}; }
    Board GetNodeBlackboard() override;

protected:
    void StartDo(NewAINode* parent) override;

private:
    AIRunFunction mActionFun;
};

// Checks first. As long as the check fails it waits for the trigger, and checks again at each one. Then it runs the
// action: false ends the node with success, and its child isn't started; true goes on with `mbActionFinishNode`, else
// the action itself ends the node.
class CheckTriggerActionNode : public NewTriggerNode {
public:
    std::string mActionFunctionName;
    bool mbActionFinishNode = false;
    bool mbWaitTriggerWithoutCheckFun = false;  // without a check, it waits for the trigger first
    ENGINE_RECORD_OF(CheckTriggerActionNode, NewTriggerNode, mActionFunctionName, mbActionFinishNode,
                     mbWaitTriggerWithoutCheckFun)
    std::vector<std::string> ActionNames() const override { return {mCheckFunctionName, mActionFunctionName}; }
    Board GetNodeBlackboard() override;

protected:
    void StartDo(NewAINode* parent) override;
    void OnAccepted() override;

private:
    AIRunFunction mActionFun;
};

}  // namespace Trellisk::BehaviourTree

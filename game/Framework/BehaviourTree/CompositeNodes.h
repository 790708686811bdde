#pragma once

#include <deque>

#include "game/Framework/BehaviourTree/NewAINode.h"

// Nodes with several children, and nodes that several branches share.
namespace Trellisk::BehaviourTree {

// One child after the other; fails with the first that fails. After a stop without a reset it goes on where it was.
class NewSequencerNode : public NewAINode {
public:
    void Reset(NewAINode* parent) override;
    std::string LinkDebug(int32_t depth) const override;

protected:
    void StartDo(NewAINode* /*parent*/) override { StartNode(); }
    void OnNodeReturn(NewAINode& child) override;

private:
    void StartNode();
    size_t mCurrentNode = 0;
};

// All children at once; ends when all have, and succeeds when all did.
class NewConcurrentNode : public NewAINode {
public:
    std::string LinkDebug(int32_t depth) const override;

protected:
    void StartDo(NewAINode* parent) override;
    void OnNodeReturn(NewAINode& child) override;
    bool AllEnded() const;
};

// All children at once until the first one begins - for triggers: comes - which stops the others and decides. With
// `mbNeedNodeReturn` it is the first to succeed.
class NewSwitchNode : public NewConcurrentNode {
public:
    bool mbNeedNodeReturn = false;
    ENGINE_RECORD_OF(NewSwitchNode, NewAINode, mbNeedNodeReturn)

protected:
    void OnChildSucceed(NewAINode& child) override;
    void OnNodeReturn(NewAINode& child) override;

private:
    void StopOthers(const NewAINode& child);
};

// A gate before one child that several branches share: it serves one after the other, each with a run of its own, and
// each gets its own result. There must be no jump below it.
class NewSyncNode : public NewAINode {
public:
    int32_t maxInConnections() const override { return -1; }
    int32_t maxOutConnections() const override { return 1; }
    NewAINode* ParentNode() const override { return m_served; }
    void WaitStart(const AI::AIDataRef& aiData, const Agent& agent, const Board& blackboard,
                   NewAINode* parent) override;
    void Stop(NewAINode* parent) override;
    void Reset(NewAINode* parent) override;
    std::string LinkDebug(int32_t depth) const override;

protected:
    bool CheckCanRun() const override { return true; }
    void StartDo(NewAINode* parent) override;
    void OnNodeReturn(NewAINode& child) override;
    void Return(bool success) override;
    // Somebody comes while another one is served.
    virtual void OnBusy(NewAINode& caller) { m_waiting.push_back(&caller); }

private:
    void ServeNext();
    void End(bool success);
    std::vector<NewAINode*> m_coming;  // their start delay isn't over yet
    std::deque<NewAINode*> m_waiting;
    bool m_busy = false;
    NewAINode* m_served = nullptr;  // null for the tree itself, too
};

// The same, but who comes while another one is served has succeeded at once.
class NewCheckSyncNode : public NewSyncNode {
protected:
    void OnBusy(NewAINode& caller) override;
};

// Starts its child anew, which lies further up in the tree: a loop. The child reports to its own parent.
class NewGotoNode : public NewAINode {
public:
    int32_t maxInConnections() const override { return -1; }
    int32_t maxOutConnections() const override { return 1; }
    bool IsGotoNode() const override { return true; }
    void WaitStart(const AI::AIDataRef& aiData, const Agent& agent, const Board& blackboard,
                   NewAINode* parent) override;
    // These don't go on to the child, or they would run around the loop.
    void Stop(NewAINode* parent) override;
    void Reset(NewAINode* parent) override;
    void Finish(bool /*result*/) override { Log(" finish, no thing! "); }
    void Return(bool /*success*/) override { Log(" Return, no thing! "); }
    std::string LinkDebug(int32_t depth) const override;

protected:
    void StartDo(NewAINode* parent) override;
    void NotifyParent() override {}
    void OnNodeReturn(NewAINode& child) override;
};

}  // namespace Trellisk::BehaviourTree

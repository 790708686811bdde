#pragma once

#include "engine/Core/Task.h"
#include "game/Framework/BehaviourTree/BehaviourTree.h"
#include "game/Framework/Timers/AITimer.h"

namespace Trellisk::BehaviourTree {

class AIRunFunction;

// The nodes of which all trees are built. Nothing asks them frame by frame: a node is started once by its parent, works
// as long as it likes - awaits an action, a trigger, a timer, a child - and reports once to the node that started it.
//
//     Resting -> WaitStart -> Running -> (StartOnTime -> StartDo) -> Finish or Return -> Success or Failure
//
// Stop and Reset lead back to Resting. Whatever comes late, for a node that has been stopped, started anew or destroyed
// meanwhile, changes nothing. The first child continues the node: Finish(true) starts it, and the node then ends as the
// child does.
class NewAINode : public BTNodeBase, public AITIME::IWaitStart {
public:
    using Agent = Engine::Ref<Engine::Component>;
    using Board = Engine::Ref<Blackboard>;

    int32_t mWaitDoMilTime = 0;  // from the start to the work; up to 20 ms mean the next pass of the start list
    ENGINE_RECORD(NewAINode, mWaitDoMilTime)

    // Given at the start.
    AI::AIDataRef mData;
    Agent mAgent;
    Board mBlackboard;
    NewAINode* mParentNode = nullptr;  // that started it; none for the first node
    // Counts the starts of the whole tree, and tells the runs of a node apart; 0 while its start is still due.
    int32_t mRunIndex = 0;

    bool IsStoped() const { return !mBlackboard || mBlackboard->mbStoped; }
    bool Runing() const { return nodeState == NodeStates::Running && !IsStoped(); }
    bool IsFinish() const { return nodeState != NodeStates::Running && nodeState != NodeStates::Resting; }
    bool Succeed() const { return nodeState == NodeStates::Success; }
    Engine::Ref<Logic::Actor> Owner() const { return mBlackboard ? mBlackboard->Owner : Engine::Ref<Logic::Actor>(); }
    NewAINode* Child(size_t index) const;
    NewAINode* NextNode() const { return Child(0); }
    std::string DebugName() const;
    std::string nodeName() const override;
    NewAINode* AsAINode() override { return this; }

    // --- For parents and owners
    void StartAI(const AI::AIDataRef& aiData, const Agent& agent, const Board& blackboard, NewAINode* parent) {
        WaitStart(aiData, agent, blackboard, parent);
    }
    virtual void WaitStart(const AI::AIDataRef& aiData, const Agent& agent, const Board& blackboard, NewAINode* parent);
    virtual void Stop(NewAINode* parent);   // with everything below
    virtual void Reset(NewAINode* parent);  // with everything below
    void ResetNode(bool /*recursively*/ = true) override {}
    void StartOnTime() override;

    // --- For actions, which get their node
    virtual void Finish(bool result);  // goes on with the next node if it succeeded
    void TryFinish(bool result) {
        if (Runing()) Finish(result);
    }
    virtual void Return(bool success);  // reports to the parent
    // The parameters of the action; none for nodes without any.
    virtual Board GetNodeBlackboard() { return mNodeData; }

    // To whom it reports. A node entered by a jump reports to its parent in the tree.
    virtual NewAINode* ParentNode() const;
    bool IsChildNode(const NewAINode& node) const;  // below this one, not through jumps
    bool ExistNodeByParent(const NewAINode& node) const;

    virtual std::vector<std::string> ActionNames() const { return {}; }  // that it may call
    virtual std::string Info() const { return {}; }
    virtual std::string LinkDebug(int32_t depth) const;  // the state of the tree from here on, as text
    // The nodes that run, by their names.
    void GetRunData(std::vector<std::string>& running) const;
    void Log(const std::string& text, bool error = false) const;
    void LogError(const std::string& text) const;

protected:
    // The node's work.
    virtual void StartDo(NewAINode* /*parent*/) {}
    virtual void OnStop() {}  // it ends, in whatever way: releases timers, triggers and processes
    virtual void OnNodeReturn(NewAINode& child) { Return(child.Succeed()); }
    virtual void OnChildSucceed(NewAINode& /*child*/) {}  // a child has begun, or goes on with its next node
    virtual void NotifyParent();
    virtual bool CheckCanRun() const { return nodeState == NodeStates::Resting; }
    virtual void OnRootFinish() {}

    void StartChild(ConnectionBase& connection);
    void TakeBranch(bool result);  // the first child for true, the second for false; returns without that child
    // For the overrides of derived nodes, which can't reach each other's.
    static void Report(NewAINode& parent, NewAINode& child) { parent.OnNodeReturn(child); }
    static void Notify(NewAINode& parent, NewAINode& child) { parent.OnChildSucceed(child); }

    // Calls a named action of the actor, and `then` with its answer, unless this run of the node is over by then. An
    // action that fails is logged, and ends the node with `failed`, or with Return(false).
    using Answered = std::function<void(bool)>;
    void Await(AIRunFunction& function, const std::string& name, const std::shared_ptr<NiceData>& data, Answered then,
               Answered failed = {});
    void CancelStart() { AITIME::AITimer::Stop(mStartTimer); }
    std::string Indent(int32_t depth) const { return std::string(static_cast<size_t>(depth) * 4, ' '); }
    // One line for the node and the dumps of its numbered children.
    std::string DumpWithChildren(int32_t depth, const std::string& line) const;

    Engine::Ref<AITIME::AITimer> mStartTimer;

private:
    static Engine::FreeTask<> AwaitLate(Engine::Ref<NewAINode> node, Engine::Task<bool> answer, int32_t run,
                                        Answered then, Answered failed);
    void TakeAnswer(const Engine::Task<bool>& answer, int32_t run, const Answered& then, const Answered& failed);
};

}  // namespace Trellisk::BehaviourTree

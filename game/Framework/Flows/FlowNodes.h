#pragma once

#include <optional>

#include "game/Framework/Actors/IAIData.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Framework/Triggers/TriggerBus.h"

// Flows that code puts together, such as that of the log-in:
//
//     auto flow = Make<AI::AIRootNode>("log-in");
//     auto steps = Make<AI::SequenceNode>("steps");
//     steps->AppendNode(Make<AI::ActionAINode>("connect", [form](auto& node) { form->Connect(node); }));
//     flow->SetStartNode(steps);
//     flow->WaitStart(form);
//
// A step ends itself, at once or later, with StartNext or Return. Starts and reports come in the next frame, in the
// order of asking; what comes late, for a node that was stopped or started anew, changes nothing. Callbacks that hold
// their form keep it in memory as long as the flow is held.
namespace AI {

ENGINE_ENUM(EAIState, int32_t, eAI_Ready = 0, eAI_Started = 1, eAI_Finish = 2, eAI_Pause = 3, eAI_Reset = 4,
            eAI_Disable = 5, eAI_Stop = 6)

class BaseAINode : public Engine::Counted {
public:
    using Node = Engine::Ref<BaseAINode>;
    using NodeList = std::vector<Node>;

    void WaitStart(const AIDataRef& data);
    void WaitStart();  // with the data of its parent
    // Goes on with the next node; without one, it has succeeded.
    virtual void StartNext();
    virtual void Return();
    void Return(bool bSucceed) {
        mbSucceed = bSucceed;
        Return();
    }
    // With what follows and what is below. Only a node that was reset can start again.
    virtual void Stop();
    virtual void Reset();

    EAIState State() const { return mState; }
    bool IsStop() const { return mState == EAIState::eAI_Stop; }
    bool IsFinish() const { return mState == EAIState::eAI_Finish; }
    bool IsSucceed() const { return mbSucceed; }
    bool IsFail() const { return !mbSucceed; }
    const AIDataRef& Data() const { return mData; }
    Node Parent() const { return mParentNode.Lock(); }
    void SetParent(BaseAINode* node) { mParentNode = node; }
    Node GetRootNode();
    virtual Node GetNextNode() const { return {}; }

    const std::string& Info() const { return mInfo; }
    void SetInfo(std::string info) { mInfo = std::move(info); }
    std::string BaseInfo() const;
    virtual std::string LinkDebug(int32_t space) const;  // the flow from here on, a line for each node
    void Log(const std::string& info) const;

protected:
    explicit BaseAINode(std::string info = {}) : mDebugCode(++msDebugCode), mInfo(std::move(info)) {}

    virtual void Start() {}
    virtual void OnStop() {}
    virtual void OnRootFinish() {}
    virtual void OnNodeReturn(const Node& node) { Return(node->IsSucceed()); }
    // For the overrides of other nodes.
    static void Report(const Node& parent, const Node& node) { parent->OnNodeReturn(node); }

    void Adopt(const Node& child) {
        if (child) child->SetParent(this);
    }
    // Calls `then` with the answer, unless the node has ended meanwhile. An error is logged and ends it as a failure.
    template <class T>
    void Await(const Engine::Task<T>& answer, std::function<void(const T&)> then) {
        AwaitAnswer<T>(this, answer, m_run, std::move(then));
    }
    std::string DumpLine(int32_t space) const;
    static std::string DumpBranch(int32_t space, const std::string& name, const Node& node);
    static std::string DumpList(int32_t space, const NodeList& nodes);

    bool mbSucceed = true;
    EAIState mState = EAIState::eAI_Ready;
    AIDataRef mData;

private:
    template <class T>
    static Engine::FreeTask<> AwaitAnswer(Engine::Ref<BaseAINode> node, Engine::Task<T> answer, int32_t run,
                                          std::function<void(const T&)> then) {
        std::optional<T> result;
        try {
            result.emplace(co_await answer);
        } catch (...) {
            node->Log("exception : " + LOG::ErrorText());
        }
        if (node->m_run != run || node->mState != EAIState::eAI_Started) co_return;
        if (result)
            then(*result);
        else
            node->Return(false);
    }

    static inline int32_t msDebugCode = 0;
    Engine::Weak<BaseAINode> mParentNode;
    const int32_t mDebugCode;
    std::string mInfo;
    int32_t m_run = 0;  // resets so far: starts, answers and reports from before one are void
};

// A step that its owner ends.
class AINode : public BaseAINode {
public:
    explicit AINode(std::string info = {}) : BaseAINode(std::move(info)) {}
    void SetNextNode(const Node& node) {
        mNext = node;
        Adopt(node);
    }
    Node GetNextNode() const override { return mNext; }

private:
    Node mNext;
};

// Calls a function, which ends the node.
class ActionAINode : public AINode {
public:
    using Dothing = std::function<void(const Engine::Ref<ActionAINode>& node)>;
    explicit ActionAINode(std::string info, Dothing runFun = {})
        : AINode(std::move(info)), mDoFunction(std::move(runFun)) {}
    Dothing mDoFunction;
    void Stop() override { mState = EAIState::eAI_Stop; }

protected:
    void Start() override {
        if (mDoFunction) mDoFunction(this);
    }
};

// Goes on when its function answers true, else fails.
class ConditionAINode : public AINode {
public:
    using CheckFunction = std::function<Engine::Task<bool>()>;
    explicit ConditionAINode(CheckFunction checkFunction = {}) : mCheckFunction(std::move(checkFunction)) {}
    CheckFunction mCheckFunction;

protected:
    void Start() override;
};

// Waits for a trigger that its check accepts. Fails after `waitMilSecond`, if that is above 0.
class TriggerNode : public AINode, public ITrigger {
public:
    using AsyncCheckEvent = std::function<Engine::Task<bool>(const std::shared_ptr<NiceData>& eventData)>;
    using CheckEventFunction = std::function<bool(const std::shared_ptr<NiceData>& eventData)>;
    explicit TriggerNode(std::string triggerName, CheckEventFunction checkFun = {}, int32_t waitMilSecond = 0)
        : AINode(triggerName),
          mCheckEventFunction(std::move(checkFun)),
          mWaitMilSecond(waitMilSecond),
          mTriggerName(std::move(triggerName)) {}
    CheckEventFunction mCheckEventFunction;
    AsyncCheckEvent mAsyncCheckEventFunction;  // asked when the other one isn't set

    std::string GetTriggerName() const override { return mTriggerName; }
    Engine::Task<bool> Trigger(std::shared_ptr<NiceData> data) override;
    void Return() override;
    void Stop() override;
    void Reset() override;

protected:
    void Start() override;

private:
    void Leave();
    const int32_t mWaitMilSecond;
    const std::string mTriggerName;
    Engine::Ref<Timer> mTimer;
};

// Goes on with a node elsewhere in the flow, which reports to its own parent. One without a parent moves a running
// flow.
class GotoNode : public BaseAINode {
public:
    explicit GotoNode(const Node& goNode, std::string info = "跳转") : BaseAINode(std::move(info)), mNextNode(goNode) {}
    std::string LinkDebug(int32_t space) const override;

protected:
    void Start() override;

private:
    const Engine::Weak<BaseAINode> mNextNode;
};

// Any number of children.
class ListNode : public BaseAINode {
public:
    void AppendNode(const Node& node) {
        mNodeList.push_back(node);
        Adopt(node);
    }
    void Stop() override;
    void Reset() override;
    std::string LinkDebug(int32_t space) const override { return DumpLine(space) + DumpList(space, mNodeList); }

protected:
    using BaseAINode::BaseAINode;
    NodeList mNodeList;
};

// One child after the other; fails with the first that fails.
class SequenceNode : public ListNode {
public:
    explicit SequenceNode(std::string info = {}) : ListNode(std::move(info)) {}
    void AppendNext(const Node& nextNode, int32_t index);  // before the child there; at the end from the last one on

protected:
    void Start() override { StartNode(0); }
    void OnNodeReturn(const Node& node) override;

private:
    void StartNode(size_t index);
};

// Two children, left and right.
class PairNode : public BaseAINode {
public:
    void SetLeftNode(const Node& node) {
        mLeftNode = node;
        Adopt(node);
    }
    void SetRightNode(const Node& node) {
        mRightNode = node;
        Adopt(node);
    }
    void Stop() override;
    void Reset() override;
    std::string LinkDebug(int32_t space) const override;

protected:
    using BaseAINode::BaseAINode;
    Node mLeftNode;
    Node mRightNode;
};

// The left child when the function answers true, else the right one. A missing side succeeds.
class BinaryChoiceNode : public PairNode {
public:
    using SelectLeft = std::function<Engine::Task<bool>()>;
    explicit BinaryChoiceNode(std::string info, SelectLeft selectLeft = {})
        : PairNode(std::move(info)), mSelectLeftFunction(std::move(selectLeft)) {}
    SelectLeft mSelectLeftFunction;

protected:
    void Start() override;
};

// Both children at once; succeeds when both do.
class ConcurrentNode : public PairNode {
public:
    explicit ConcurrentNode(std::string info) : PairNode(std::move(info)) {}
    void Stop() override;

protected:
    void Start() override;
    void OnNodeReturn(const Node& node) override;
};

// Runs a node, and waits for a trigger too.
class WaitEventNode : public ConcurrentNode {
public:
    WaitEventNode(std::string info, const std::string& triggerName, TriggerNode::CheckEventFunction checkFun,
                  const Node& runNode, int32_t overMilSecond = 0);
};
// The same with an action, which may post the trigger itself.
class RunAndWaitEventNode : public ConcurrentNode {
public:
    RunAndWaitEventNode(const std::string& triggerName, ActionAINode::Dothing firstRunFun,
                        TriggerNode::CheckEventFunction checkFun, int32_t overMilSecond = 0);
};

// The child that the function picks; none fails.
class AsyncSwitchNode : public ListNode {
public:
    using AsyncSelectNode = std::function<Engine::Task<Node>(const NodeList& nodes)>;
    AsyncSelectNode mAsyncSelectFunction;
    const NodeList& GetNodeList() const { return mNodeList; }

protected:
    void Start() override;
};
class SwitchNode : public AsyncSwitchNode {
public:
    using SelectNode = std::function<Node(const NodeList& nodes)>;
    SelectNode mSelectFunction;

protected:
    void Start() override;
};

// The child that the function picks for a trigger; as long as it picks none, the node waits on.
class TriggerSwitchNode : public TriggerNode {
public:
    using CheckSelectNode = std::function<Node(const std::string& eventName, const std::shared_ptr<NiceData>& eventData,
                                               const NodeList& nodes)>;
    TriggerSwitchNode(std::string triggerName, int32_t overMilSecond);
    CheckSelectNode mTriggerSelectFunction;
    void AppendNode(const Node& node) {
        mNodeList.push_back(node);
        Adopt(node);
    }
    void StartNext() override {}  // the picked child ends it
    void Stop() override;
    void Reset() override;
    std::string LinkDebug(int32_t space) const override { return DumpLine(space) + DumpList(space, mNodeList); }

private:
    NodeList mNodeList;
};

}  // namespace AI

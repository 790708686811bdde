/*
 * Moves control through a behaviour tree by calls between parent and child. WaitStart stores what
 * the parent hands down and queues the node, and StartOnTime later does the work; the result goes
 * back up through Return, whose parent takes it in OnNodeReturn. A node with a next node stays
 * Running while that one works, so a running branch is a chain of Running nodes. The blackboard is
 * shared by the whole tree: its stop flag silences the nodes, and its counter numbers the runs, by
 * which late answers are told apart.
 */
#include "game/Framework/BehaviourTree/NewAINode.h"

#include "engine/Core/Date.h"
#include "game/Framework/BehaviourTree/ActorAIComponent.h"
#include "game/Framework/BehaviourTree/AIRunFunction.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Trellisk::BehaviourTree {

ENGINE_REGISTER(NewAINode, BTNodeBase);

using Engine::ToText;

NewAINode* NewAINode::Child(size_t index) const {
    // Null both past the last connection and for a target that isn't a NewAINode, so callers need
    // one test only.
    return index < outConnections.size() ? outConnections[index]->targetNode->AsAINode() : nullptr;
}

// ---- Start

void NewAINode::WaitStart(const AI::AIDataRef& aiData, const Agent& agent, const Board& blackboard, NewAINode* parent) {
    if (!blackboard || blackboard->mbStoped) return;
    if (!CheckCanRun()) {
        // Set even for a refused start, because Log takes the object's name from it.
        mBlackboard = blackboard;
        Log(Engine::Format(" [{0}] 错误: 当前状态{1} 不可执行, 可能需要 NodeStates.Resting", blackboard->ObjectName(),
                           nodeState),
            true);
        return;
    }
    mAgent = agent;
    mBlackboard = blackboard;
    mData = aiData;
    mParentNode = parent;
    // Zero marks the start as still due; StartOnTime does its work only while it finds this value.
    mRunIndex = 0;
    nodeState = NodeStates::Running;
    CancelStart();
    // Both delays add up: 15 of its own and 10 from the blackboard make 25, which takes a timer,
    // while 15 alone waits for the start list.
    const int32_t delay = mWaitDoMilTime + (blackboard->useGlobleWaitTime ? blackboard->globleWaitTime : 0);
    if (delay < 21)
        AITIME::AITimer::AppendWaitStart(this);
    else
        mStartTimer = AITIME::AITimer::WaitSecond(delay, [self = Engine::Ref<NewAINode>(this)] {
            if (self) self->StartOnTime();
        });
}

void NewAINode::StartOnTime() {
    // It may have been stopped meanwhile, or stopped and started again, and then stands in the start list twice.
    if (!Runing() || mRunIndex) return;
    // Keeps the node in memory, as the parent or the work itself may drop the tree during these
    // calls.
    const Engine::Ref<NewAINode> keep = this;
    try {
        // The parent hears of the start before the work begins, and may stop this node in answer,
        // as a switch does with the others; hence the second test of Runing.
        NotifyParent();
        if (!Runing()) return;
        mRunIndex = ++mBlackboard->mNowRunNodeIndex;
        StartDo(mParentNode);
    } catch (...) {
        Log("Start exception, fail return\r\n" + LOG::ErrorText(), true);
        // If StartDo had already reported before it threw, the state is no longer Running and this
        // call only logs.
        Return(false);
    }
}

void NewAINode::StartChild(ConnectionBase& connection) {
    connection.connectionState = NodeStates::Running;
    connection.targetNode->AsAINode()->WaitStart(mData, mAgent, mBlackboard, this);
}

// With a single child, a false result finds nothing at index 1 and is returned as false; the first
// child isn't started instead.
void NewAINode::TakeBranch(bool result) {
    const size_t branch = result ? 0 : 1;
    if (Child(branch))
        StartChild(*outConnections[branch]);
    else
        Return(result);
}

void NewAINode::NotifyParent() {
    if (NewAINode* parent = ParentNode()) parent->OnChildSucceed(*this);
}

// ---- End

void NewAINode::Finish(bool result) {
    // A second result, or one after the tree was stopped, is dropped silently; one for a resting
    // node is logged.
    if (IsFinish() || IsStoped()) return;
    if (nodeState == NodeStates::Resting) return Log("*** Finish when nodeState != Runing");
    const Engine::Ref<NewAINode> keep = this;
    if (!result) return Return(false);
    if (NewAINode* parent = ParentNode()) parent->OnChildSucceed(*this);
    if (outConnections.empty()) return Return(true);
    // The node doesn't report yet. It stays Running, and the child's result comes back through
    // OnNodeReturn.
    StartChild(*outConnections.front());
}

void NewAINode::Return(bool success) {
    // Lets one result through for each run, since the state leaves Running just below.
    if (nodeState != NodeStates::Running)
        return Log(Engine::Format("X No start, now {0}!=NodeStates.Running  can not Return", nodeState));
    const Engine::Ref<NewAINode> keep = this;
    for (ConnectionBase* connection : inConnections) connection->connectionState = NodeStates::Resting;
    // Must be set before the parent is called, which reads the result from the child with Succeed.
    nodeState = success ? NodeStates::Success : NodeStates::Failure;
    OnStop();
    if (NewAINode* parent = ParentNode()) {
        // A parent that has ended or been stopped meanwhile takes no more results.
        if (parent->nodeState != NodeStates::Running) return;
        mData = nullptr;
        parent->OnNodeReturn(*this);
        return;
    }
    // Reached only without a parent, so the callback of the tree is called by its first node
    // alone.
    OnRootFinish();
    if (!mBlackboard) return;
    // Taken first: the callback may start the tree again, with a callback of its own.
    const auto finish = std::exchange(mBlackboard->mFinishAction, nullptr);
    if (finish) finish(mBlackboard->mAIComponent, success);
}

void NewAINode::Stop(NewAINode*) {
    for (ConnectionBase* connection : inConnections) connection->connectionState = NodeStates::Resting;
    // Resting comes before OnStop, so that a Return called while things are released is refused.
    nodeState = NodeStates::Resting;
    OnStop();
    CancelStart();
    for (size_t i = 0; i < outConnections.size(); ++i)
        if (NewAINode* child = Child(i)) child->Stop(this);
}

// Sets states only, without OnStop or CancelStart. A start that is still due then finds the node
// not Running and does nothing.
void NewAINode::Reset(NewAINode*) {
    nodeState = NodeStates::Resting;
    for (size_t i = 0; i < outConnections.size(); ++i) {
        outConnections[i]->connectionState = NodeStates::Resting;
        if (NewAINode* child = Child(i)) child->Reset(this);
    }
}

// ---- Places in the tree

NewAINode* NewAINode::ParentNode() const {
    // Example: node 3 lies below node 2 and is started by a jump from node 7. It reports to 2,
    // whose connection comes from no jump. If only jumps lead here, the jump that started it is
    // kept.
    if (!mParentNode || !mParentNode->IsGotoNode()) return mParentNode;
    for (const ConnectionBase* connection : inConnections)
        if (!connection->sourceNode->IsGotoNode()) return connection->sourceNode->AsAINode();
    return mParentNode;
}

// Looks at the direct children first, then goes deeper. A jump node itself counts as below, what
// it points to does not.
bool NewAINode::IsChildNode(const NewAINode& node) const {
    for (const auto& connection : outConnections)
        if (connection->targetNode == &node) return true;
    // Jumps aren't followed, or a loop would never end.
    for (size_t i = 0; i < outConnections.size(); ++i)
        if (const NewAINode* child = Child(i); child && !child->IsGotoNode() && child->IsChildNode(node)) return true;
    return false;
}

// The same question upwards, over all incoming connections, as a shared node has several parents.
// A jump that leads directly here is found, but the search doesn't go on above it.
bool NewAINode::ExistNodeByParent(const NewAINode& node) const {
    return std::any_of(inConnections.begin(), inConnections.end(), [&](const ConnectionBase* connection) {
        const auto* source = connection->sourceNode->AsAINode();
        return source == &node
               || (source && source != this && !source->IsGotoNode() && source->ExistNodeByParent(node));
    });
}

// ---- Actions

void NewAINode::Await(AIRunFunction& function, const std::string& name, const std::shared_ptr<NiceData>& data,
                      Answered then, Answered failed) {
    const Engine::Ref<NewAINode> keep = this;
    // Taken before the call, as the action may end this run and start another one before it gives
    // its answer.
    const int32_t run = mRunIndex;
    const Engine::Task<bool> answer = function.RunFunction(mBlackboard->Owner, name, mBlackboard, data, this);
    // An answer that is ready is handled at once, so `then` may run before Await returns.
    if (answer.IsDone())
        TakeAnswer(answer, run, then, failed);
    else
        AwaitLate(this, answer, run, std::move(then), std::move(failed));
}

// Static, with its parameters by value: they live in the coroutine and hold the node while the
// answer is awaited.
Engine::FreeTask<> NewAINode::AwaitLate(Engine::Ref<NewAINode> node, Engine::Task<bool> answer, int32_t run,
                                        Answered then, Answered failed) {
    try {
        co_await answer;
    } catch (...) {
        // Seen when it is taken.
    }
    node->TakeAnswer(answer, run, then, failed);
}

void NewAINode::TakeAnswer(const Engine::Task<bool>& answer, int32_t run, const Answered& then,
                           const Answered& failed) {
    bool result = false;
    bool ended = false;
    try {
        // Throws again what the action threw, so early and late answers share the same error
        // handling.
        result = answer.Result();
    } catch (...) {
        ended = true;
        // Logged before the test of the run, so the failure of an outdated action still shows in
        // the log.
        LogError("action exception : " + LOG::ErrorText());
    }
    // The run number tells a late answer to an earlier run from one to this run.
    if (!IsAlive() || !Runing() || mRunIndex != run) return;
    if (!ended)
        then(result);
    else if (failed)
        failed(false);
    else
        Return(false);
}

// ---- Texts for the log

std::string NewAINode::DebugName() const {
    return std::to_string(ID) + "-" + ClassName();
}
std::string NewAINode::nodeName() const {
    return "<color=#bf7fff>" + DebugName() + "</color>";
}

void NewAINode::Log(const std::string& text, bool error) const {
    const std::string line =
        Engine::Format("{0} Process: {1} > {2}-{3} : {4}", mBlackboard.Get() ? mBlackboard->ObjectName() : "None",
                       AI::TriggerBus::mProcessCount, ID, ClassName(), text);
    if (error)
        LOG::logError(line);
    else
        LOG::log(line);
}
void NewAINode::LogError(const std::string& text) const {
    LOG::logError(nodeName() + " : " + Info() + " -> " + text);
}

void NewAINode::GetRunData(std::vector<std::string>& running) const {
    // The search by name also ends loops: a node reached again through a jump is already in the
    // list.
    if (nodeState != NodeStates::Running || std::find(running.begin(), running.end(), DebugName()) != running.end())
        return;
    running.push_back(DebugName());
    for (size_t i = 0; i < outConnections.size(); ++i)
        if (const NewAINode* child = Child(i)) child->GetRunData(running);
}

std::string NewAINode::LinkDebug(int32_t depth) const {
    std::string text = Indent(depth) + DebugName() + Engine::Format("@@{0}@@ > {1}\r\n", nodeState, Info());
    for (size_t i = 0; i < outConnections.size(); ++i)
        if (const NewAINode* child = Child(i)) text += child->LinkDebug(depth + 1);
    return text;
}

// `line` brings its own line break. At depth 1 the node is indented by 4, the numbers by 8 and the
// children by 12 spaces; a connection without a usable child still shows its number.
std::string NewAINode::DumpWithChildren(int32_t depth, const std::string& line) const {
    std::string text = Indent(depth) + DebugName() + line;
    for (size_t i = 0; i < outConnections.size(); ++i) {
        text += Indent(depth) + "    <" + std::to_string(i + 1) + "> :\r\n";
        if (const NewAINode* child = Child(i)) text += child->LinkDebug(depth + 2);
    }
    return text;
}

}  // namespace Trellisk::BehaviourTree

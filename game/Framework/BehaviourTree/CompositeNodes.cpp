/*
 * Nodes that decide in which order their children run and what their ends mean for the parent.
 * Children are started with StartChild, report back through OnNodeReturn, and the node passes its
 * own result up with Return. Sequencer, concurrent and switch nodes have one parent at a time in
 * view; a sync node serves several callers in turn and so keeps queues of them. A goto node points
 * back up the tree, so its Stop, Reset and LinkDebug must not follow its connection.
 */
#include "game/Framework/BehaviourTree/CompositeNodes.h"

namespace Trellisk::BehaviourTree {

ENGINE_REGISTER(NewSequencerNode, NewAINode);
ENGINE_REGISTER(NewConcurrentNode, NewAINode);
ENGINE_REGISTER(NewSwitchNode, NewConcurrentNode);
ENGINE_REGISTER(NewSyncNode, NewAINode);
ENGINE_REGISTER(NewCheckSyncNode, NewSyncNode);
ENGINE_REGISTER(NewGotoNode, NewAINode);

// ---- One after the other

void NewSequencerNode::StartNode() {
    for (const auto& connection : outConnections) connection->connectionState = NodeStates::Resting;
    // The end of the list means that every child has succeeded. A node without children succeeds
    // at once.
    if (mCurrentNode >= outConnections.size())
        Return(true);
    else
        StartChild(*outConnections[mCurrentNode]);
}

// With three children that answer success, success, failure, mCurrentNode goes 0, 1, 2 and the
// node fails. A child that reports when this node no longer runs is logged and otherwise ignored,
// so it can't push the sequence on.
void NewSequencerNode::OnNodeReturn(NewAINode& child) {
    if (!Runing()) return Log(Engine::Format("{0}节点返回时{1}, 不是 Runing", child.DebugName(), nodeState), true);
    if (!child.Succeed()) return Return(false);
    ++mCurrentNode;
    StartNode();
}

void NewSequencerNode::Reset(NewAINode* parent) {
    // Without this a new start would go on where the last one ended, for instance at the child
    // that failed.
    mCurrentNode = 0;
    NewAINode::Reset(parent);
}

std::string NewSequencerNode::LinkDebug(int32_t depth) const {
    return DumpWithChildren(depth, Engine::Format("@@{0}@@ > {1}\r\n", nodeState, Info()));
}

// ---- All at once

void NewConcurrentNode::StartDo(NewAINode*) {
    // Without children nobody would call OnNodeReturn, and the node would never end.
    if (outConnections.empty()) return Return(true);
    for (const auto& connection : outConnections) StartChild(*connection);
}

// Resting counts as not ended: when the first child ends before its siblings have started, the
// node must still wait for them.
bool NewConcurrentNode::AllEnded() const {
    return std::all_of(outConnections.begin(), outConnections.end(), [](const auto& connection) {
        const NodeStates state = connection->targetNode->nodeState;
        return state != NodeStates::Running && state != NodeStates::Resting;
    });
}

void NewConcurrentNode::OnNodeReturn(NewAINode&) {
    if (!AllEnded()) return;
    // One failure makes the whole fail, but the answer waits for the last child: success, failure,
    // success gives false after the third.
    Return(std::all_of(outConnections.begin(), outConnections.end(), [](const auto& connection) {
        return connection->targetNode->nodeState == NodeStates::Success;
    }));
}

std::string NewConcurrentNode::LinkDebug(int32_t depth) const {
    return DumpWithChildren(depth, " " + Info() + "\r\n");
}

void NewSwitchNode::StopOthers(const NewAINode& child) {
    for (size_t i = 0; i < outConnections.size(); ++i) {
        if (Child(i) == &child) continue;
        outConnections[i]->connectionState = NodeStates::Failure;
        Child(i)->Stop(this);
    }
}

void NewSwitchNode::OnChildSucceed(NewAINode& child) {
    if (!mbNeedNodeReturn) StopOthers(child);
}

// Without mbNeedNodeReturn the first child to return decides, even by failing. With it a failure
// is waited out: failure, then success gives true, and false comes when all have ended without a
// success.
void NewSwitchNode::OnNodeReturn(NewAINode& child) {
    if (!mbNeedNodeReturn || child.Succeed()) {
        StopOthers(child);
        Return(child.Succeed());
    } else if (AllEnded()) {
        Return(false);
    }
}

// ---- Gates

void NewSyncNode::WaitStart(const AI::AIDataRef& aiData, const Agent& agent, const Board& blackboard,
                            NewAINode* parent) {
    // Queued before the start is passed on, because StartDo takes its callers from this queue and
    // not from its parameter. A null caller stands for the root.
    m_coming.push_back(parent);
    NewAINode::WaitStart(aiData, agent, blackboard, parent);
}

void NewSyncNode::StartDo(NewAINode*) {
    // Several may have come since the last start.
    for (NewAINode* caller : std::exchange(m_coming, {})) {
        // A caller that comes while another is served is not queued here; OnBusy decides about it.
        if (m_busy) {
            if (caller) OnBusy(*caller);
        } else {
            m_waiting.push_back(caller);
            ServeNext();
        }
    }
}

// Serves one caller at a time, the earliest first. m_busy is needed beside m_served because a root
// is served with m_served null. The child is stopped and reset so that it runs from its beginning
// for each caller.
void NewSyncNode::ServeNext() {
    if (m_waiting.empty()) return;
    m_busy = true;
    m_served = m_waiting.front();
    m_waiting.pop_front();
    if (NewAINode* child = NextNode()) {
        child->Stop(this);
        child->Reset(this);
    }
    nodeState = NodeStates::Running;
    Finish(true);
}

void NewSyncNode::Return(bool success) {
    End(success);
}
void NewSyncNode::OnNodeReturn(NewAINode& child) {
    End(child.Succeed());
}

void NewSyncNode::End(bool success) {
    // Busy without a served caller means that this node is the root, and the base class ends the
    // tree.
    const bool isRoot = std::exchange(m_busy, false) && !m_served;
    if (isRoot) return NewAINode::Return(success);
    nodeState = success ? NodeStates::Success : NodeStates::Failure;
    // m_served is cleared before the report, since the caller may start this node again from
    // within it. It may also bring down the tree, hence the test that follows.
    if (NewAINode* caller = std::exchange(m_served, nullptr)) NewAINode::Report(*caller, *this);
    if (!IsAlive()) return;
    if (!m_coming.empty()) nodeState = NodeStates::Running;  // their start is under way
    // Already busy if a new start was served during the report.
    if (!m_busy) ServeNext();
}

// A caller that is still in a queue is just taken out, and the run for another one goes on. If the
// served caller stops, its run is ended and the next one gets its turn.
void NewSyncNode::Stop(NewAINode* parent) {
    std::erase(m_coming, parent);
    std::erase(m_waiting, parent);
    if (parent != m_served) return;
    m_served = nullptr;
    m_busy = false;
    OnStop();
    // The pending start is shared by those in m_coming, so it is cancelled only when none of them
    // is left.
    if (m_coming.empty()) CancelStart();
    if (!outConnections.empty()) outConnections.front()->connectionState = NodeStates::Resting;
    if (NewAINode* child = NextNode()) child->Stop(this);
    ServeNext();
}

void NewSyncNode::Reset(NewAINode* parent) {
    // While one caller is served, a reset by another must not disturb its run.
    if (parent != m_served && m_served) return;
    m_served = nullptr;
    m_busy = false;
    NewAINode::Reset(parent);
    ServeNext();
}

std::string NewSyncNode::LinkDebug(int32_t depth) const {
    return DumpWithChildren(depth, " " + Info() + "\r\n");
}

// Instead of waiting, the caller hears of success at once. This node can't be reported for that,
// since its own state belongs to the run under way, so a separate node that has succeeded is
// passed in its place.
void NewCheckSyncNode::OnBusy(NewAINode& caller) {
    static const auto succeeded = [] {
        auto node = Engine::Make<NewAINode>();
        node->nodeState = NodeStates::Success;
        return node;
    }();
    NewAINode::Report(caller, *succeeded);
}

// ---- Jumps

void NewGotoNode::WaitStart(const AI::AIDataRef& aiData, const Agent& agent, const Board& blackboard,
                            NewAINode* parent) {
    if (!blackboard || blackboard->mbStoped) return;
    nodeState = NodeStates::Resting;  // it never ends by itself, and may be started again while it runs
    NewAINode::WaitStart(aiData, agent, blackboard, parent);
}

void NewGotoNode::StartDo(NewAINode*) {
    NewAINode* target = NextNode();
    if (!target) {
        Log("无子节点", true);
        return NewAINode::Return(false);
    }
    // Everything from the target down to this node begins anew.
    target->Stop(this);
    target->Reset(this);
    // Set after the target's Stop and Reset, which can come down to this node and put it back to
    // Resting.
    nodeState = NodeStates::Running;
    StartChild(*outConnections.front());
}

void NewGotoNode::OnNodeReturn(NewAINode&) {
    Log("跳转全部执行完成, 控制不允许执行Goto : OnNodeReturn ", true);
}

// Does not stop the target: that lies above this node, and its own Stop may have led here, so
// passing the call on would go round in a circle. Reset keeps to this node for the same reason.
void NewGotoNode::Stop(NewAINode*) {
    CancelStart();
    for (ConnectionBase* connection : inConnections) connection->connectionState = NodeStates::Resting;
    nodeState = NodeStates::Resting;
    OnStop();
}

void NewGotoNode::Reset(NewAINode*) {
    nodeState = NodeStates::Resting;
}

std::string NewGotoNode::LinkDebug(int32_t depth) const {
    // Names the target without printing what is below it, because that would lead back here
    // without end.
    const NewAINode* target = NextNode();
    return Engine::Format("{0}    *** Go to loop --> {1} @@{2}@@ > {3}\r\n", Indent(depth),
                          target ? target->DebugName() : "", nodeState, Info());
}

}  // namespace Trellisk::BehaviourTree

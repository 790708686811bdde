/*
 * Runs flows as trees of nodes that start and report to their parents through timer callbacks
 * instead of direct calls. WaitStart leads to Start; a node ends by Return, which leads to
 * OnNodeReturn of its parent, and the parent then starts another child, waits on or ends itself.
 * Starts and reports compare the state and the run number with those at the time of asking, so a
 * Stop or Reset in between makes them void. Only a ready node starts, so one that has run needs
 * Reset first.
 */
#include "game/Framework/Flows/FlowNodes.h"

#include "game/Framework/Flows/AIRootNode.h"

namespace AI {

// ---- What all nodes share

void BaseAINode::WaitStart(const AIDataRef& data) {
    // Lasts only for a node without a parent; any other takes its parent's data when it starts.
    mData = data;
    WaitStart();
}

void BaseAINode::WaitStart() {
    // The callback holds the node and remembers its run. After WaitStart, Reset, WaitStart, the
    // first callback carries run 0 while the node is at 1, so only the second starts it.
    Timer::WaitSecond(0, [self = Node(this), run = m_run] {
        if (self->mState != EAIState::eAI_Ready || self->m_run != run) return;
        if (const Node parent = self->Parent()) self->mData = parent->mData;
        // Set before Start, which may end the node at once: Return ignores a node that isn't
        // started.
        self->mState = EAIState::eAI_Started;
        try {
            self->Start();
        } catch (...) {
            self->Log("exception : " + LOG::ErrorText());
            self->Return(false);
        }
    });
}

void BaseAINode::StartNext() {
    if (const Node next = GetNextNode()) {
        // The next node may have run before, and Reset must precede WaitStart, which remembers the
        // new run number. This node stays started meanwhile; the result of the next one comes back
        // through OnNodeReturn and becomes its own.
        next->Reset();
        next->WaitStart();
    } else {
        Return(true);
    }
}

void BaseAINode::Return() {
    // Makes a second Return harmless, as when a timeout and an answer both end the node.
    if (mState != EAIState::eAI_Started) return;
    mState = EAIState::eAI_Finish;
    OnStop();
    const Node parent = Parent();
    if (!parent) return OnRootFinish();
    if (parent->mState != EAIState::eAI_Started) return;
    // Remembers the run of the parent, so a report from before its reset can't move the new run
    // on.
    Timer::WaitSecond(0, [self = Node(this), parent, run = parent->m_run] {
        if (parent->mState != EAIState::eAI_Started || parent->m_run != run) return;
        self->mData = nullptr;
        parent->OnNodeReturn(self);
    });
}

// Unlike Return, this tells the parent nothing.
void BaseAINode::Stop() {
    mState = EAIState::eAI_Stop;
    OnStop();
    if (const Node next = GetNextNode()) next->Stop();
}

void BaseAINode::Reset() {
    mState = EAIState::eAI_Ready;
    mbSucceed = true;
    // Voids the starts, reports and awaited answers that are still under way.
    ++m_run;
    if (const Node next = GetNextNode()) next->Reset();
}

BaseAINode::Node BaseAINode::GetRootNode() {
    Node root = this;
    while (const Node parent = root->Parent()) root = parent;
    return root;
}

void BaseAINode::Log(const std::string& info) const {
    LOG::log(BaseInfo() + " : " + info);
}
std::string BaseAINode::BaseInfo() const {
    return Engine::Format("{0}-{1} [{2}] : [{3}]", mDebugCode, Engine::ShortName(typeid(*this)), mInfo, mState);
}

static std::string Indent(int32_t space) {
    return std::string(static_cast<size_t>(space) * 4, ' ');
}
std::string BaseAINode::DumpLine(int32_t space) const {
    return Indent(space) + std::to_string(mDebugCode) + "-" + Engine::ShortName(typeid(*this)) + " " + mInfo + "\r\n";
}
// The name brings its own closing bracket. At space 0 the second child of a list gets the heading
// "<2> :" indented by 4, and its own line is indented by 8.
std::string BaseAINode::DumpBranch(int32_t space, const std::string& name, const Node& node) {
    return node ? Indent(space) + "    <" + name + "\r\n" + node->LinkDebug(space + 2) : std::string();
}
std::string BaseAINode::DumpList(int32_t space, const NodeList& nodes) {
    std::string text;
    for (size_t i = 0; i < nodes.size(); ++i) text += DumpBranch(space, std::to_string(i + 1) + "> :", nodes[i]);
    return text;
}
std::string BaseAINode::LinkDebug(int32_t space) const {
    const Node next = GetNextNode();
    return DumpLine(space) + (next ? next->LinkDebug(space + 1) : std::string());
}

// ---- Steps

void ConditionAINode::Start() {
    const auto check = mCheckFunction ? mCheckFunction() : Engine::Task<bool>::From(true);
    Await<bool>(check, [this](const bool& result) {
        // The next node isn't reset here, so it must be ready already; Reset of this node sees to
        // that, as it passes down the chain.
        if (result && GetNextNode())
            GetNextNode()->WaitStart();
        else
            Return(result);
    });
}

void TriggerNode::Start() {
    // A timeout calls Return without a result, so failure is set beforehand; an accepted event
    // turns it into success.
    mbSucceed = false;
    TriggerBus::AppendTrigger(this);
    if (mWaitMilSecond < 1) return;
    Log(Engine::Format("Append wait event : {0}", mWaitMilSecond));
    mTimer = Timer::WaitSecond(mWaitMilSecond, [self = Engine::Ref<TriggerNode>(this)] { self->Return(); });
}

Engine::Task<bool> TriggerNode::Trigger(std::shared_ptr<NiceData> data) {
    bool accepted = true;
    if (mCheckEventFunction) {
        // This check goes before the asynchronous one; with neither set, the first event is
        // accepted. A refused event leaves the node listening and its timer running.
        accepted = mCheckEventFunction(data);
    } else if (mAsyncCheckEventFunction) {
        const Engine::Task<bool> check = mAsyncCheckEventFunction(data);
        accepted = co_await check;
    }
    if (!accepted) co_return false;
    // Comes before StartNext, so that neither another event nor the timeout can end the node while
    // the next one runs.
    Leave();
    // The check may have stopped or reset this node, as that of StopTrigger does; then the event
    // counts as taken, but nothing goes on.
    if (mState == EAIState::eAI_Started) {
        mbSucceed = true;
        StartNext();
    }
    co_return true;
}

void TriggerNode::Leave() {
    TriggerBus::RemoveTrigger(this);
    // Emptied before the timer is stopped, so Leave can run repeatedly, as it does when Trigger
    // and then Return call it.
    if (const auto timer = std::exchange(mTimer, nullptr)) timer->Stop();
}
void TriggerNode::Return() {
    Leave();
    AINode::Return();
}
void TriggerNode::Stop() {
    Leave();
    AINode::Stop();
}
void TriggerNode::Reset() {
    AINode::Reset();
    Leave();
}

void GotoNode::Start() {
    const Node target = mNextNode.Lock();
    // The target is held weakly; when it is gone, the jump counts as a success.
    if (!target) return Return(true);
    target->Reset();
    target->WaitStart();
}

// Prints just one line for the target, since following a jump back to an earlier node would never
// end.
std::string GotoNode::LinkDebug(int32_t space) const {
    const Node target = mNextNode.Lock();
    return DumpLine(space) + (target ? Indent(space) + "    Goto --> " + target->BaseInfo() + "\r\n" : std::string());
}

// ---- Nodes with children

static void StopAll(const BaseAINode::NodeList& nodes) {
    for (const auto& node : nodes) node->Stop();
}
static void ResetAll(const BaseAINode::NodeList& nodes) {
    for (const auto& node : nodes) node->Reset();
}

void ListNode::Stop() {
    mState = EAIState::eAI_Stop;
    StopAll(mNodeList);
}
void ListNode::Reset() {
    BaseAINode::Reset();
    ResetAll(mNodeList);
}

void SequenceNode::AppendNext(const Node& nextNode, int32_t index) {
    const auto place = static_cast<size_t>(std::max(index, 0));
    // With three children, index 1 inserts before the second one, while 2 or more appends.
    mNodeList.insert(place + 1 < mNodeList.size() ? mNodeList.begin() + index : mNodeList.end(), nextNode);
    Adopt(nextNode);
}

void SequenceNode::StartNode(size_t index) {
    // Also ends an empty sequence with success at once.
    if (index >= mNodeList.size()) return Return(true);
    // After a jump back it has run before.
    if (mNodeList[index]->State() != EAIState::eAI_Ready) mNodeList[index]->Reset();
    mNodeList[index]->WaitStart();
}

void SequenceNode::OnNodeReturn(const Node& node) {
    if (node->IsFail()) return Return(false);
    // The place is looked up, not counted, so after a jump the sequence goes on behind the child
    // that was jumped to.
    const auto place = std::find(mNodeList.begin(), mNodeList.end(), node);
    StartNode(static_cast<size_t>(place - mNodeList.begin()) + 1);
}

void PairNode::Stop() {
    mState = EAIState::eAI_Stop;
    if (mLeftNode) mLeftNode->Stop();
    if (mRightNode) mRightNode->Stop();
}
void PairNode::Reset() {
    BaseAINode::Reset();
    if (mLeftNode) mLeftNode->Reset();
    if (mRightNode) mRightNode->Reset();
}
std::string PairNode::LinkDebug(int32_t space) const {
    return DumpLine(space) + DumpBranch(space, "Left> : ", mLeftNode) + DumpBranch(space, "Right> : ", mRightNode);
}

void BinaryChoiceNode::Start() {
    const auto condition = mSelectLeftFunction ? mSelectLeftFunction() : Engine::Task<bool>::From(true);
    // The result of the chosen child becomes that of this node, by the default OnNodeReturn.
    Await<bool>(condition, [this](const bool& left) {
        const Node& chosen = left ? mLeftNode : mRightNode;
        if (chosen)
            chosen->WaitStart();
        else
            Return(true);
    });
}

void ConcurrentNode::Start() {
    // Asked first, so a trigger on the left listens before the right child runs and perhaps posts
    // it.
    if (mLeftNode) mLeftNode->WaitStart();
    if (mRightNode) mRightNode->WaitStart();
    // Without children no report would ever come to end the node.
    if (!mLeftNode && !mRightNode) Return(true);
}

void ConcurrentNode::OnNodeReturn(const Node& node) {
    if (node != mLeftNode && node != mRightNode)
        throw std::logic_error("code error, " + node->BaseInfo() + " is not " + BaseInfo() + " child node");
    // A failed child doesn't stop the other. When both finish in the same frame, the first report
    // already ends this node, and the second finds it no longer started and is dropped.
    if ((mLeftNode && !mLeftNode->IsFinish()) || (mRightNode && !mRightNode->IsFinish())) return;
    Return((!mLeftNode || mLeftNode->IsSucceed()) && (!mRightNode || mRightNode->IsSucceed()));
}

void ConcurrentNode::Stop() {
    PairNode::Stop();
    // PairNode::Stop leaves this call out.
    OnStop();
}

WaitEventNode::WaitEventNode(std::string info, const std::string& triggerName, TriggerNode::CheckEventFunction checkFun,
                             const Node& runNode, int32_t overMilSecond)
    : ConcurrentNode(std::move(info)) {
    SetLeftNode(Engine::Make<TriggerNode>(triggerName, std::move(checkFun), overMilSecond));
    SetRightNode(runNode);
}

RunAndWaitEventNode::RunAndWaitEventNode(const std::string& triggerName, ActionAINode::Dothing firstRunFun,
                                         TriggerNode::CheckEventFunction checkFun, int32_t overMilSecond)
    : ConcurrentNode(triggerName) {
    SetLeftNode(Engine::Make<TriggerNode>(triggerName, std::move(checkFun), overMilSecond));
    SetRightNode(Engine::Make<ActionAINode>(triggerName, std::move(firstRunFun)));
}

void AsyncSwitchNode::Start() {
    if (!mAsyncSelectFunction) return Return(false);
    const auto selected = mAsyncSelectFunction(mNodeList);
    Await<Node>(selected, [this](const Node& node) {
        if (node)
            node->WaitStart();
        else
            Return(false);
    });
}

void SwitchNode::Start() {
    // Replaces the Start of AsyncSwitchNode, so mAsyncSelectFunction isn't asked here.
    const Node node = mSelectFunction ? mSelectFunction(GetNodeList()) : Node();
    if (node)
        node->WaitStart();
    else
        Return(false);
}

TriggerSwitchNode::TriggerSwitchNode(std::string triggerName, int32_t overMilSecond)
    : TriggerNode(std::move(triggerName), {}, overMilSecond) {
    // Answering true makes Trigger stop listening and call StartNext, which does nothing in this
    // class; the node stays started until the picked child reports.
    mCheckEventFunction = [this](const std::shared_ptr<NiceData>& data) {
        const Node node = mTriggerSelectFunction(GetTriggerName(), data, mNodeList);
        if (node) node->WaitStart();
        return static_cast<bool>(node);
    };
}
void TriggerSwitchNode::Stop() {
    TriggerNode::Stop();
    StopAll(mNodeList);
}
void TriggerSwitchNode::Reset() {
    ResetAll(mNodeList);
    TriggerNode::Reset();
}

// ---- The root

namespace {

// Keeps the flow in memory as long as it runs.
class StopTrigger final : public TriggerNode {
public:
    explicit StopTrigger(const std::string& stopEventName) : TriggerNode(stopEventName, {}, ADayAndMore) {
        mCheckEventFunction = [this](auto&) {
            // A reference of its own, because Stop removes this trigger, and OnRemove clears
            // m_root.
            const Node root = m_root;
            root->Stop();
            // Resets the start node only; the root stays stopped and so refuses another start.
            root->Reset();
            return true;
        };
    }
    // Breaks the ring of references between the root and this child, so the flow can be freed.
    void OnRemove() override { m_root = nullptr; }

protected:
    void Start() override {
        m_root = Parent();
        TriggerNode::Start();
    }

private:
    static constexpr int32_t ADayAndMore = 99990000;
    Node m_root;
};

}  // namespace

AIRootNode::AIRootNode(std::string info, const std::string& stopEventName) : ConcurrentNode(std::move(info)) {
    SetLeftNode(Engine::Make<StopTrigger>(stopEventName));
}

// Leaves out the base Reset, so the state of the root and the stop trigger remain untouched.
void AIRootNode::Reset() {
    if (mRightNode) mRightNode->Reset();
}

// Doesn't call Return, so the root stays started after its start node ends, and the stop event can
// still reach it.
void AIRootNode::OnNodeReturn(const Node&) {
    LOG::log("AI [" + Info() + "] 全部结束");
}

}  // namespace AI

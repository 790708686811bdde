/*
 * Holds the nodes of a graph, joins them, numbers them and runs the graph as a whole. A source
 * node owns its outgoing connections, and the target keeps plain pointers to them, so both ends
 * have to be changed together. Changes to the structure end in UpdateNodeIDsInGraph, which keeps
 * the node list sorted by ID, and lookups by ID rely on that. StartGraph enters a graph in a
 * common list of methods called in each frame; pausing, stopping or releasing it takes it out
 * again.
 */
#include "game/Framework/BehaviourTree/NodeGraph.h"

#include "engine/Core/MainThread.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/SceneObject.h"
#include "game/Framework/BehaviourTree/NewAINode.h"

namespace Trellisk {

ENGINE_REGISTER(NodeBase);
ENGINE_REGISTER(NodeGraphContainer, Engine::Component);

// ---- Connections

NodeStates ConnectionBase::Execute(const Engine::Ref<Engine::Component>& agent,
                                   const Engine::Ref<Blackboard>& blackboard) {
    // A disabled connection leaves its target alone and keeps its own last state.
    if (isDisabled) return NodeStates::Resting;
    return connectionState = targetNode->Execute(agent, blackboard);
}

void ConnectionBase::ResetConnection(bool recursively) {
    connectionState = NodeStates::Resting;
    if (recursively) targetNode->ResetNode(true);
}

void ConnectionBase::SetDisabled(bool disabled) {
    isDisabled = disabled;
    // Disabling also clears the state left by the last run; enabling again starts nothing by
    // itself.
    if (disabled) ResetConnection();
}

// ---- Nodes

const Engine::ClassInfo& NodeBase::Class() const {
    // Looked up once and then kept; CopyNodes fills it in beforehand and spares its copies the
    // lookup.
    if (!m_class) m_class = Engine::Classes::Of(*this);
    if (!m_class) throw std::logic_error("a node class isn't registered: " + Engine::ShortName(typeid(*this)));
    return *m_class;
}
const std::string& NodeBase::ClassName() const {
    return Class().Name();
}

NodeStates NodeBase::Execute(const Engine::Ref<Engine::Component>& agent, const Engine::Ref<Blackboard>& blackboard) {
    // The mark is set only while the node executes, so it is met here when the node is reached
    // again from below itself. The call then gives Error and leaves nodeState as it was.
    if (isChecked)
        return Error("Infinite Loop Detected. Node ID: " + std::to_string(ID)
                     + "  will not execute to prevent stack overflow.");
    const Engine::Ref<NodeBase> keep = this;
    isChecked = true;
    try {
        nodeState = OnExecute(agent, blackboard);
    } catch (...) {
        // Without this, a node that threw once would be taken for a loop at the next call, and
        // ResetNode would pass it by.
        isChecked = false;
        throw;
    }
    isChecked = false;
    return nodeState;
}

void NodeBase::ResetNode(bool recursively) {
    // The way down ends at a resting node, so running nodes below one aren't reached from here.
    if (nodeState == NodeStates::Resting || isChecked) return;
    // OnReset still sees the state in which the node ended; Resting follows after it.
    OnReset();
    nodeState = NodeStates::Resting;
    isChecked = true;
    for (const auto& connection : outConnections) connection->ResetConnection(recursively);
    isChecked = false;
}

// Logs and hands back Error, so that a caller can return it in one statement; nodeState isn't
// touched.
NodeStates NodeBase::Error(const std::string& text) const {
    Engine::Log::Error("<b>Graph Error:</b> '" + text + "' On node '" + nodeName() + "' ID " + std::to_string(ID)
                       + " | On graph '" + (graph ? graph->graphName : std::string()) + "'");
    return NodeStates::Error;
}

// Numbers depth first and returns the last number given. A root with the children A and B, and C
// below A, gives root 1, A 2, C 3, B 4. The marks stay set, so a shared node keeps its first
// number and loops end; the caller has to clear them afterwards.
int32_t NodeBase::AssignIDToGraph(int32_t last) {
    if (isChecked) return last;
    isChecked = true;
    ID = ++last;
    for (const auto& connection : outConnections) last = connection->targetNode->AssignIDToGraph(last);
    return last;
}

// Destroys the outgoing connections, to which their targets hold plain pointers. The targets must
// have let go of them before, as in RemoveNode, or be detached along with this node, as in
// ClearGraph.
void NodeBase::Detach() {
    inConnections.clear();
    outConnections.clear();
    graph = nullptr;
    MarkDestroyed();
}

// ---- Calls in every frame

namespace {

// The methods called in each frame, and the place of the pass through them. The place is a member,
// not a local, so that RemoveMethod can correct it during a pass.
struct Updates {
    std::vector<UpdateDriver::Method> Methods;
    size_t Next = 0;

    Updates() {
        Engine::Frame::Join(Engine::FramePhase::Animate, [this] {
            // The size is read anew each time, so a method added during the pass is still called
            // in it.
            for (Next = 0; Next < Methods.size();) {
                // A copy, since the call may add or remove methods and so move the elements of the
                // list.
                const auto method = Methods[Next++];
                Engine::Guarded("graph", method);
            }
        });
    }
};
Updates& TheUpdates() {
    // Created at the first use and not deleted, so graphs released late at the end of the program
    // still find the list.
    static auto* updates = new Updates;
    return *updates;
}

}  // namespace

void UpdateDriver::AddMethod(const Method& method) {
    TheUpdates().Methods.push_back(method);
}

void UpdateDriver::RemoveMethod(const Method& method) {
    auto& [methods, next] = TheUpdates();
    const auto place = std::find(methods.begin(), methods.end(), method);
    if (place == methods.end()) return;
    // Example: the method at index 2 is being called and Next is 3. If it removes itself, the one
    // at 3 moves to 2, and Next has to become 2 or that one would be left out in this frame.
    if (static_cast<size_t>(place - methods.begin()) < next) --next;
    methods.erase(place);
}

// ---- The graph

const Engine::ClassInfo& NodeGraphContainer::baseNodeType() const {
    return *Engine::Classes::Find(typeid(NodeBase));
}

void NodeGraphContainer::SetPrimeNode(const Engine::Ref<NodeBase>& node) {
    // Null is accepted and leaves the graph without a start node; a refused node leaves the former
    // one in place.
    if (node && !node->allowAsPrime())
        Engine::Log::Info("Node '" + node->nodeName() + "' can't be set as Start");
    else
        m_primeNode = node;
}

Engine::Ref<NodeBase> NodeGraphContainer::FetchNodeByID(int32_t id) const {
    // IDs begin with 1. An ID of 0 or below becomes a huge index and so gives null, without a test
    // of its own.
    const auto index = static_cast<size_t>(id) - 1;
    return index < m_allNodes.size() ? m_allNodes[index] : Engine::Ref<NodeBase>();
}

Engine::Ref<NodeBase> NodeGraphContainer::AddNewNode(const Engine::ClassInfo& type) {
    if (!type.IsA(baseNodeType()) || !type.CanCreate()) {
        Engine::Log::Info(type.FullName() + " can't be assigned to " + graphName + " graph");
        return {};
    }
    const auto node = Engine::Cast<NodeBase>(type.Create());
    node->graph = this;
    m_allNodes.push_back(node);
    // The first node becomes the start node by itself, if its type allows that.
    if (!m_primeNode) SetPrimeNode(node);
    UpdateNodeIDsInGraph();
    return node;
}

void NodeGraphContainer::RemoveNode(const Engine::Ref<NodeBase>& node) {
    // The argument may refer to an element of m_allNodes, which the erase below moves or removes.
    const Engine::Ref<NodeBase> keep = node;
    while (!keep->outConnections.empty()) RemoveConnection(keep->outConnections.back().get());
    while (!keep->inConnections.empty()) RemoveConnection(keep->inConnections.back());
    std::erase(m_allNodes, keep);
    keep->Detach();
    // The remaining node with the lowest ID takes over, without the question of allowAsPrime.
    if (m_primeNode == keep) m_primeNode = m_allNodes.empty() ? Engine::Ref<NodeBase>() : m_allNodes.front();
    UpdateNodeIDsInGraph();
}

// Returns null when it refuses. The reason goes to `problem` if the caller gave one, and to the
// log otherwise.
ConnectionBase* NodeGraphContainer::ConnectNode(NodeBase& source, NodeBase& target, std::string* problem) {
    const auto refuse = [&](const char* text) -> ConnectionBase* {
        if (problem)
            *problem = text;
        else
            Engine::Log::Warning(text);
        return nullptr;
    };
    // Jumps don't count: a node has one parent, and any number of nodes that jump to it.
    const auto parents = std::count_if(target.inConnections.begin(), target.inConnections.end(),
                                       [](const ConnectionBase* c) { return !c->sourceNode->IsGotoNode(); });
    const int32_t mostOut = source.maxOutConnections();
    const int32_t mostIn = target.maxInConnections();
    if (&source == &target) return refuse("Node can't connect to itself");
    if (mostOut != -1 && static_cast<int32_t>(source.outConnections.size()) >= mostOut)
        return refuse("Source node can have no more out connections.");
    // Being the start node uses up the only place of a target that takes one parent. A jump may
    // still lead to it, as jumps are exempt from this limit.
    if (!source.IsGotoNode() && mostIn != -1 && (parents >= mostIn || (mostIn == 1 && m_primeNode == &target)))
        return refuse("Target node can have no more connections");
    // One connection at most from the same source to the same target, for jumps too.
    if (std::any_of(target.inConnections.begin(), target.inConnections.end(),
                    [&](const ConnectionBase* c) { return c->sourceNode == &source; }))
        return refuse("Already connected target node");
    ConnectionBase* connection = Connect(source, target);
    UpdateNodeIDsInGraph();
    return connection;
}

// Checks nothing and numbers nothing; ConnectNode does both. The plain pointer stays valid when
// the vector grows, as the connection itself lies on the heap.
ConnectionBase* NodeGraphContainer::Connect(NodeBase& source, NodeBase& target) {
    source.outConnections.push_back(std::make_unique<ConnectionBase>(&source, &target));
    target.inConnections.push_back(source.outConnections.back().get());
    return target.inConnections.back();
}

void NodeGraphContainer::RemoveConnection(ConnectionBase* connection) {
    // Has to come before the connection is taken apart, as it may go on to the target node.
    if (isRunning) connection->ResetConnection();
    // The target lets go first: the next statement destroys the connection, and the pointer must
    // not be used after it.
    std::erase(connection->targetNode->inConnections, connection);
    std::erase_if(connection->sourceNode->outConnections, [&](const auto& own) { return own.get() == connection; });
    UpdateNodeIDsInGraph();
}

void NodeGraphContainer::UpdateNodeIDsInGraph() {
    // The start node comes first and gets ID 1, then follow the other nodes without arrivals, each
    // with what lies below it. If the start node is met again there, its mark keeps it from a
    // second number.
    int32_t last = m_primeNode ? m_primeNode->AssignIDToGraph(0) : 0;
    for (const auto& node : m_allNodes)
        if (node->inConnections.empty()) last = node->AssignIDToGraph(last);
    std::stable_sort(m_allNodes.begin(), m_allNodes.end(), [](const auto& a, const auto& b) { return a->ID < b->ID; });
    // Clears the marks of the numbering, which Execute would otherwise take for a loop.
    for (const auto& node : m_allNodes) node->isChecked = false;
}

void NodeGraphContainer::CopyNodes(const NodeGraphContainer& original) {
    // This graph is emptied first, so the original has to be another one.
    ClearGraph();
    graphName = original.graphName;
    const auto& nodes = original.m_allNodes;
    m_allNodes.reserve(nodes.size());
    for (const auto& node : nodes) {
        const Engine::ClassInfo& type = node->Class();
        const auto copy = Engine::Cast<NodeBase>(type.Create());
        copy->m_class = &type;
        copy->graph = this;
        // Kept equal, so a node has the same ID in the log as in the original, and copyOf finds it
        // quickly.
        copy->ID = node->ID;
        if (const Engine::FieldTable* fields = type.Fields()) {
            void* to = type.Address(*copy);
            const void* from = type.Address(*node);
            // Goes by the registered fields alone; members outside the table keep the values that
            // the new node was created with.
            for (const Engine::Field& field : fields->All()) field.ValueType().Assign(field.In(to), field.In(from));
        }
        if (node->mNodeData) {
            // Each copy gets a blackboard of its own for its parameters, so that values set in one
            // don't show in the other.
            copy->mNodeData = Engine::Make<Blackboard>();
            copy->mNodeData->CopyFrom(*node->mNodeData);
        }
        m_allNodes.push_back(copy);
        if (node == original.m_primeNode) m_primeNode = copy;
    }
    const auto copyOf = [&](const NodeBase* node) -> NodeBase& {
        // The ID usually gives the place directly: ID 4 lies at index 3. If the list doesn't
        // agree, a search finds it. The index serves both lists, as the copies were added in the
        // same order.
        size_t index = static_cast<size_t>(node->ID) - 1;
        if (index >= nodes.size() || nodes[index] != node)
            index = static_cast<size_t>(std::find(nodes.begin(), nodes.end(), node) - nodes.begin());
        return *m_allNodes[index];
    };
    // A pass of its own, because a connection may lead to a node that comes later in the list.
    for (const auto& node : nodes) {
        NodeBase& copy = copyOf(node.Get());
        copy.outConnections.reserve(node->outConnections.size());
        for (const auto& connection : node->outConnections)
            copy.outConnections.push_back(std::make_unique<ConnectionBase>(&copy, &copyOf(connection->targetNode)));
    }
    // The order of arrivals counts too: a node reports to the first one that is no jump.
    for (const auto& node : nodes) {
        NodeBase& copy = copyOf(node.Get());
        for (const ConnectionBase* connection : node->inConnections) {
            // The connection is found by its place at the source: the third one leaving node 2
            // becomes outConnections[2] of its copy. This needs the outgoing connections of all
            // copies, so it can't be part of the pass above.
            const auto& own = connection->sourceNode->outConnections;
            const auto place =
                std::find_if(own.begin(), own.end(), [&](const auto& c) { return c.get() == connection; });
            copy.inConnections.push_back(
                copyOf(connection->sourceNode).outConnections[static_cast<size_t>(place - own.begin())].get());
        }
    }
}

void NodeGraphContainer::ClearGraph() {
    m_primeNode = nullptr;
    if (m_allNodes.empty()) return;
    // All nodes are detached in one go, so no pointer to a connection is used between them while
    // they disappear.
    for (const auto& node : m_allNodes) node->Detach();
    // Some of them may be further up the call stack, so they stay in memory until the next frame.
    Engine::MainThread::Post([nodes = std::move(m_allNodes)] {});
    m_allNodes.clear();
}

void NodeGraphContainer::ReleaseReferences() {
    // First of all, so that no further frame calls a graph that has lost its nodes.
    UpdateDriver::RemoveMethod(UpdateMethod());
    ClearGraph();
    agent = nullptr;
    blackboard = nullptr;
    // Dropped without a call, unlike in StopGraph.
    FinishCallback = nullptr;
    Component::ReleaseReferences();
}

void NodeGraphContainer::StartGraph(const Engine::Ref<Engine::Component>& newAgent,
                                    const Engine::Ref<Blackboard>& newBlackboard, Engine::Action<> callback) {
    // The refusals come before anything is stored, so a refused start leaves the graph as it was
    // and its callback isn't called.
    if (isRunning) return Engine::Log::Warning("Graph allready Active");
    if (!m_primeNode) return Engine::Log::Warning("You tried to Start a Graph that has no Start Node.");
    if (!newAgent) return Engine::Log::Warning("You've tried to start a graph with null Agent.");
    agent = newAgent;
    blackboard = newBlackboard;
    if (!blackboard) {
        Engine::Log::Info("Graph started with null blackboard. Looking for blackboard on agent '" + agent->Name()
                          + "'");
        blackboard = agent->Object().GetComponent<Blackboard>();
    }
    FinishCallback = std::move(callback);
    // After a pause the nodes have had their OnInit already, so the flag is read here, before it
    // is cleared below.
    if (!isPaused)
        for (const auto& node : m_allNodes) node->OnInit();
    isRunning = true;
    isPaused = false;
    UpdateNodeIDsInGraph();
    OnGraphStarted();
    // OnGraphStarted may already have stopped the graph; adding it then would have a stopped graph
    // called in each frame.
    if (isRunning) UpdateDriver::AddMethod(UpdateMethod());
}

void NodeGraphContainer::StopGraph() {
    UpdateDriver::RemoveMethod(UpdateMethod());
    isRunning = isPaused = false;
    // Not recursive, since the loop visits all nodes anyway.
    for (const auto& node : m_allNodes) node->ResetNode(false);
    OnGraphStoped();
    // Taken out before the call, so it runs once, and may start the graph again with a new
    // callback.
    if (const auto callback = std::exchange(FinishCallback, nullptr)) callback();
}

// The nodes keep their states and the callback isn't called. StartGraph continues from here, with
// the agent, blackboard and callback it is given then.
void NodeGraphContainer::PauseGraph() {
    UpdateDriver::RemoveMethod(UpdateMethod());
    isRunning = false;
    isPaused = true;
    OnGraphPaused();
}

void NodeGraphContainer::SendEvent(const std::string& name) {
    // Without a name or an agent, as before the first start, the event is dropped silently.
    if (!name.empty() && agent) agent->Object().SendMessage("OnCustomEvent", name);
}

}  // namespace Trellisk

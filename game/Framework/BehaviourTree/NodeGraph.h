#pragma once

#include <memory>
#include <vector>

#include "engine/Core/Class.h"
#include "engine/Core/Task.h"
#include "game/Framework/BehaviourTree/Blackboard.h"

namespace Trellisk {

ENGINE_ENUM(NodeStates, int32_t, Failure = 0, Success = 1, Running = 2, Resting = 3, Error = 4)

namespace BehaviourTree {
class NewAINode;
}

class NodeBase;
class NodeGraphContainer;

// Leads from a node to one of its children.
struct ConnectionBase {
    ConnectionBase(NodeBase* source, NodeBase* target) : sourceNode(source), targetNode(target) {}
    NodeStates Execute(const Engine::Ref<Engine::Component>& agent, const Engine::Ref<Blackboard>& blackboard);
    void ResetConnection(bool recursively = true);
    void SetDisabled(bool disabled);

    NodeBase* const sourceNode;
    NodeBase* const targetNode;
    bool isDisabled = false;
    NodeStates connectionState = NodeStates::Resting;
};

// A node of a graph. Its container owns it; when that ends, the node loses its connections and references to it test
// false, so that late calls find nothing to do.
//
// Fields that trees set are named in ENGINE_RECORD, and the class registers itself: docs/trees.md.
class NodeBase : public Engine::Counted {
public:
    // In order; those of a node are its children.
    std::vector<ConnectionBase*> inConnections;
    std::vector<std::unique_ptr<ConnectionBase>> outConnections;
    NodeGraphContainer* graph = nullptr;
    int32_t ID = 0;  // from 1, depth first from the start node
    NodeStates nodeState = NodeStates::Resting;
    // Parameters of the node's own action; most nodes have none.
    Engine::Ref<Blackboard> mNodeData;

    virtual std::string nodeName() const { return ClassName(); }
    virtual int32_t maxInConnections() const { return -1; }  // -1: any number
    virtual int32_t maxOutConnections() const { return -1; }
    virtual bool allowAsPrime() const { return true; }
    virtual bool IsGotoNode() const { return false; }
    virtual BehaviourTree::NewAINode* AsAINode() { return nullptr; }  // null for nodes of other kinds
    virtual bool IsJudgeNode() const { return false; }
    const std::string& ClassName() const;  // without namespace
    const Engine::ClassInfo& Class() const;

    // Graphs that are run frame by frame ask their nodes for a state again and again.
    NodeStates Execute(const Engine::Ref<Engine::Component>& agent, const Engine::Ref<Blackboard>& blackboard);
    virtual NodeStates OnExecute(const Engine::Ref<Engine::Component>&, const Engine::Ref<Blackboard>&) {
        return nodeState;
    }
    virtual void OnInit() {}
    virtual void ResetNode(bool recursively = true);
    virtual void OnReset() {}

protected:
    NodeStates Error(const std::string& text) const;

private:
    friend class NodeGraphContainer;
    friend struct ConnectionBase;
    void Detach();
    int32_t AssignIDToGraph(int32_t last);

    mutable const Engine::ClassInfo* m_class = nullptr;
    bool isChecked = false;  // within a call that goes through the graph
};

// Calls in every frame, for graphs and tasks. A call that was added is removed by an equal delegate.
class UpdateDriver {
public:
    using Method = Engine::Delegate<void()>;
    static void AddMethod(const Method& method);
    static void RemoveMethod(const Method& method);
};

// Nodes with a start node, and what they work on.
class NodeGraphContainer : public Engine::Component {
public:
    std::string graphName;
    Engine::Ref<Engine::Component> agent;
    Engine::Ref<Blackboard> blackboard;
    bool isRunning = false;
    bool isPaused = false;
    Engine::Action<> FinishCallback;

    const Engine::Ref<NodeBase>& primeNode() const { return m_primeNode; }
    void SetPrimeNode(const Engine::Ref<NodeBase>& node);
    const std::vector<Engine::Ref<NodeBase>>& allNodes() const { return m_allNodes; }
    Engine::Ref<NodeBase> FetchNodeByID(int32_t id) const;

    // The first node becomes the start node. Null for a class that is no node of this kind of graph.
    Engine::Ref<NodeBase> AddNewNode(const Engine::ClassInfo& type);
    void RemoveNode(const Engine::Ref<NodeBase>& node);
    // Null when the rules of the nodes forbid it, with the reason in the log or in `problem`.
    ConnectionBase* ConnectNode(NodeBase& source, NodeBase& target, std::string* problem = nullptr);
    void RemoveConnection(ConnectionBase* connection);
    void UpdateNodeIDsInGraph();
    // Own copies of all nodes, fields and connections of the other graph.
    void CopyNodes(const NodeGraphContainer& original);
    void ClearGraph();

    // Frame by frame, until it is stopped. Trees of NewAINode run by themselves and don't need this.
    void StartGraph(const Engine::Ref<Engine::Component>& agent, const Engine::Ref<Blackboard>& blackboard,
                    Engine::Action<> callback = {});
    void StopGraph();
    void PauseGraph();
    void SendEvent(const std::string& name);

    void ReleaseReferences() override;

protected:
    virtual const Engine::ClassInfo& baseNodeType() const;
    virtual void OnGraphStarted() {}
    virtual void OnGraphUpdate() {}
    virtual void OnGraphStoped() {}
    virtual void OnGraphPaused() {}

private:
    ConnectionBase* Connect(NodeBase& source, NodeBase& target);
    UpdateDriver::Method UpdateMethod() { return {this, &NodeGraphContainer::OnGraphUpdate}; }
    Engine::Ref<NodeBase> m_primeNode;
    std::vector<Engine::Ref<NodeBase>> m_allNodes;  // by ID
};

}  // namespace Trellisk

#pragma once

#include "game/Framework/BehaviourTree/NodeGraph.h"

namespace Trellisk::BehaviourTree {

// A node of a behaviour tree: one parent, any number of children.
class BTNodeBase : public NodeBase {
public:
    int32_t maxInConnections() const override { return 1; }
};

// Wraps one child; derived classes decorate what it answers.
class BTDecoratorNode : public BTNodeBase {
public:
    int32_t maxOutConnections() const override { return 1; }
    ConnectionBase* decoratedConnection() const {
        return outConnections.empty() ? nullptr : outConnections.front().get();
    }
    NodeStates OnExecute(const Engine::Ref<Engine::Component>& agent,
                         const Engine::Ref<Blackboard>& blackboard) override {
        return decoratedConnection() ? decoratedConnection()->Execute(agent, blackboard) : NodeStates::Failure;
    }
};

// Holds the nodes of one tree.
class BTContainer : public NodeGraphContainer {
public:
    bool runForever = true;    // of a tree that runs frame by frame
    float updateInterval = 0;  // in seconds
    ENGINE_RECORD(BTContainer, runForever, updateInterval)

    NodeStates rootState() const { return m_rootState; }

    void StartAI(const AI::AIDataRef& aiData, const Engine::Ref<Engine::Component>& treeAgent,
                 const Engine::Ref<Blackboard>& treeBlackboard);
    void Stop();
    void ResetNode();
    void Tick();

protected:
    const Engine::ClassInfo& baseNodeType() const override;
    void OnGraphStarted() override;
    void OnGraphUpdate() override;

private:
    float m_intervalCounter = 0;
    NodeStates m_rootState = NodeStates::Resting;
};

// Marks the root object of a tree. Beside it stand the tree's BTContainer and its Blackboard.
class BehaviourTreeOwner : public Engine::Component {
public:
    int32_t mActorType = 0;
    int64_t mActorID = 0;
    ENGINE_RECORD(BehaviourTreeOwner, mActorType, mActorID)

    Engine::Ref<BTContainer> BT;

    // Trees run as copies, and by themselves.
    void Start() override;
    void AddRequired(Engine::SceneObject& object) override;
    void Tick() const;
    void Pause() const;
};

}  // namespace Trellisk::BehaviourTree

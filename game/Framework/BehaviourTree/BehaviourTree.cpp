/*
 * Hands the control of a tree to its root node. StartAI, Stop and ResetNode pass the call on with
 * a null parent, which marks the root, and do nothing when the root is no NewAINode. Apart from
 * that there is a path by frames, in which OnGraphUpdate lets Tick look at the root's state at
 * intervals.
 */
#include "game/Framework/BehaviourTree/BehaviourTree.h"

#include "engine/Core/Time.h"
#include "engine/Scene/SceneObject.h"
#include "game/Framework/BehaviourTree/NewAINode.h"

namespace Trellisk::BehaviourTree {

ENGINE_REGISTER(BTNodeBase, NodeBase);
ENGINE_REGISTER(BTDecoratorNode, BTNodeBase);
ENGINE_REGISTER(BTContainer, NodeGraphContainer);
ENGINE_REGISTER(BehaviourTreeOwner, Engine::Component);

const Engine::ClassInfo& BTContainer::baseNodeType() const {
    return *Engine::Classes::Find(typeid(BTNodeBase));
}

void BTContainer::StartAI(const AI::AIDataRef& aiData, const Engine::Ref<Engine::Component>& treeAgent,
                          const Engine::Ref<Blackboard>& treeBlackboard) {
    if (const auto node = Engine::Cast<NewAINode>(primeNode()))
        node->StartAI(aiData, treeAgent, treeBlackboard, nullptr);
}
void BTContainer::Stop() {
    if (const auto node = Engine::Cast<NewAINode>(primeNode())) node->Stop(nullptr);
}
void BTContainer::ResetNode() {
    if (const auto node = Engine::Cast<NewAINode>(primeNode())) node->Reset(nullptr);
}

void BTContainer::Tick() {
    if (!primeNode()) return;
    if (m_rootState != NodeStates::Running) primeNode()->ResetNode();
    m_rootState = primeNode()->nodeState;
}

void BTContainer::OnGraphStarted() {
    // Starts full, so that the first update ticks without waiting for an interval.
    m_intervalCounter = updateInterval;
    m_rootState = primeNode()->nodeState;
}

void BTContainer::OnGraphUpdate() {
    // With an interval of 0.5 and frames of 0.2 the counter goes 0.5 (tick), 0.2, 0.4, 0.6 (tick):
    // the excess is dropped, not carried over. An interval of 0 ticks in every update.
    if (m_intervalCounter >= updateInterval) {
        m_intervalCounter = 0;
        Tick();
        if (!runForever && m_rootState != NodeStates::Running) StopGraph();
    }
    m_intervalCounter += Engine::Time::Delta();
}

void BehaviourTreeOwner::Start() {
    Object().SetActive(false);
}

void BehaviourTreeOwner::AddRequired(Engine::SceneObject& object) {
    BT = object.GetOrAddComponent<BTContainer>();
    object.GetOrAddComponent<Blackboard>();
}

void BehaviourTreeOwner::Tick() const {
    if (!BT) return Engine::Log::Warning("There is no Behaviour Tree assigned");
    // A running graph is ticked by OnGraphUpdate; a tick by hand would come on top of it.
    if (BT->isRunning)
        return Engine::Log::Warning(
            "Behaviour Tree is already Running. You can't manualy Tick a Behaviour that is running");
    BT->Tick();
}

void BehaviourTreeOwner::Pause() const {
    if (!BT) return Engine::Log::Warning("There is no Behaviour Tree assigned");
    BT->PauseGraph();
}

}  // namespace Trellisk::BehaviourTree

#pragma once
// In reserve: for scenes that hold the agents of StateAgents.h.

#include "engine/Core/OrderedMap.h"
#include "game/Rules/Agents/SceneCrowd.h"
#include "game/Rules/Agents/StateAgents.h"

namespace Varnok {

// Owns the agents of one kind, which are known by the unique ids of their units, and lets them go on in each frame. T
// is the deriving class. An agent may let others join or leave while it is its turn.
template <class T, class A>
class EntityStateController : public SingletonBehaviour<T> {
public:
    using Agent = std::shared_ptr<A>;

    // False for an id that is taken.
    bool RegisterAgent(const EntityStateAgent::Parameter& parameter) {
        if (m_Agents.contains(parameter.uniqueID)) {
            LogManager::FormatError("EntityStateController repeat to register agent: {0}", parameter.uniqueID);
            return false;
        }
        const auto agent = std::make_shared<A>();
        agent->influence = parameter.influence;
        agent->uniqueID = parameter.uniqueID;
        agent->classifyID = parameter.classifyID;
        agent->entity = parameter.entity;
        m_Agents.Add(parameter.uniqueID, agent);
        agent->Initialize();
        LogManager::FormatDebug("EntityStateController register agent: {0}", parameter.uniqueID);
        return true;
    }
    void UnregisterAgent(int32_t uniqueID) {
        const Agent agent = FindAgent(uniqueID);
        if (!agent) return;
        agent->Exit();
        m_Agents.Remove(uniqueID);
        LogManager::FormatDebug("EntityStateController unregister agent: {0}", uniqueID);
    }
    // Null when there is none.
    Agent FindAgent(int32_t uniqueID) const {
        const Agent* found = m_Agents.Find(uniqueID);
        return found ? *found : nullptr;
    }
    Engine::Entity FindEntity(int32_t uniqueID) const {
        const Agent agent = FindAgent(uniqueID);
        return agent ? agent->entity : Engine::Entity();
    }
    template <class F>
    void ForEach(F&& action) const {
        std::vector<Agent> agents;
        for (const auto& [id, agent] : m_Agents) agents.push_back(agent);
        for (const Agent& agent : agents)
            if (FindAgent(agent->uniqueID) == agent) action(*agent);
    }
    // Without their Exit.
    void Clear() { m_Agents.clear(); }

    void Update() override {
        if (EntityWorldManager::Initialized() && !GamePause::Pause()) ForEach([](A& agent) { agent.Update(); });
    }
    void OnDestroy() override {
        Clear();
        SingletonBehaviour<T>::OnDestroy();
    }

private:
    Engine::OrderedMap<int32_t, Agent> m_Agents;
};

// The same for agents that are a crowd of their own.
template <class T, class A>
class OrcaStateController : public SceneCrowd<T, EntityOrca, A> {
public:
    // Before this nobody may join.
    void Initialize() { m_Enabled = true; }
    void Exit() {
        m_Enabled = false;
        this->Clear();
    }

    void ChangeTarget(int32_t uniqueID, const TargetElement& target) {
        if (const auto agent = this->FindAgent(uniqueID)) agent->target = target;
    }
    void ChangePositionZ(int32_t uniqueID, float z) {
        if (const auto agent = this->FindAgent(uniqueID)) agent->position.z = z;
    }
    void ChangeState(int32_t uniqueID, int32_t stateID) {
        if (const auto agent = this->FindAgent(uniqueID)) agent->ChangeState(stateID);
    }
    void RevertState(int32_t uniqueID, int32_t stateID) {
        if (const auto agent = this->FindAgent(uniqueID)) agent->RevertState(stateID);
    }

private:
    bool Accepts() const override { return m_Enabled; }
    void Joined(A& agent, const AgentParameter& parameter) override {
        agent.influence = parameter.influence;
        agent.classifyID = parameter.classifyID;
        agent.Initialize();
    }
    void Tick(A& agent) override { agent.Update(); }

    bool m_Enabled = false;
};

class OrcaSimpleStateController final : public OrcaStateController<OrcaSimpleStateController, OrcaStateAgent> {
public:
    ENGINE_RECORD(OrcaSimpleStateController, m_Axis)
};

}  // namespace Varnok

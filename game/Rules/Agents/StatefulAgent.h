#pragma once
// In reserve: for the minds in SoldierStateAgentB.h and UnitStateAgents.h.

#include "game/Basics/States/AgentStateMachine.h"
#include "game/Basics/Timers/TimeRegulator.h"
#include "game/Rules/Agents/StateAgents.h"
#include "game/Rules/Managers/SoldierAgent.h"

namespace Varnok {

// An agent that is in one of the states of its kind, AgentState<I, Agent*>, and begins with Idle. Agent is the deriving
// class, Base one of those in StateAgents.h.
template <class Base, class I, class Agent>
class StatefulAgent : public Base {
public:
    void Initialize() override {
        m_Machine = Engine::Make<AgentStateMachine<I, Agent*>>(static_cast<Agent*>(this));
        m_Machine->ChangeState(I::Idle);
    }
    void Update() override {
        if (m_Machine) m_Machine->Tick();
    }
    void Exit() override { m_Machine = {}; }
    void ChangeState(int32_t id) override { ChangeState(static_cast<I>(id)); }
    void ChangeState(I id) {
        if (!m_Machine) return;
        m_Machine->ChangeState(id);
        LogManager::Debug(Name() + " change state: " + Engine::ToText(id));
    }
    bool IsCurrentState(I id) const { return m_Machine && m_Machine->IsCurrentState(id); }
    void RevertState(int32_t id) override {
        if (!m_Machine) return;
        m_Machine->RevertState(static_cast<I>(id));
        LogManager::Debug(Name() + " revert state: " + Engine::ToText(static_cast<I>(id)));
    }

protected:
    virtual std::string Name() const = 0;  // in the log

private:
    Engine::Ref<AgentStateMachine<I, Agent*>> m_Machine;
};

// What the minds of soldiers share.
template <class Base, class Agent>
class StatefulSoldier : public StatefulAgent<Base, SoldierStateID, Agent> {
public:
    struct DistanceParameter {
        float generalDist = 12, guardDist = 8, followDist = 5, attackDist = 8;
        float massRadius = 2;
    };

    void AutoGuard() { this->ChangeState(SoldierStateID::Guard); }

    bool IsMaster() const { return m_Mode == DutyMode::Master; }
    virtual void SetDutyMode(DutyMode mode) {
        m_Mode = mode;
        LogManager::Debug(Name() + " set duty mode.");
    }
    DutyMode GetDutyMode() const { return m_Mode; }

    // In the plane
    bool IsArrivedFollowPosition() const {
        const Engine::Vector2 way = Engine::Vector2(this->GetPosition()) - Engine::Vector2(m_FollowPos);
        return glm::dot(way, way) <= 1;
    }

    float m_FollowSpeedFix = 5, m_FollowRadius = 3;
    Engine::Vector3 m_FollowPos;
    DistanceParameter m_DistParam;
    // When it may follow, guard and attack again.
    TimeRegulator m_FollowRegulator{0.01f}, m_GuardRegulator{5.0f}, m_AttackRegulator{2.0f};

protected:
    std::string Name() const override {
        return Engine::Format("Soldier( {0}-{1}-{2} )", m_Mode, this->uniqueID, this->entity.Index);
    }

private:
    DutyMode m_Mode = DutyMode::Slave;
};

}  // namespace Varnok

#pragma once
// In reserve: for units that think in states (Rules/Agents/StatefulAgent.h).

#include "game/Basics/States/StateMachineCore.h"

namespace Varnok {

template <class I, class Agent, class S>
class AgentStateMachineBase : public StateMachineCore<I, S> {
protected:
    explicit AgentStateMachineBase(Agent agent) : m_Agent(std::move(agent)) {}
    ~AgentStateMachineBase() override = default;

    const Agent m_Agent;
};

// The states of one agent, such as a unit, which is handed to each call:
//     m_StateMachine = Engine::Make<AgentStateMachine<SoldierStateID, SoldierStateAgent*>>(this);
// Dropping the machine doesn't leave the current state.
template <class I, class Agent, class... T>
class AgentStateMachine : public AgentStateMachineBase<I, Agent, AgentState<I, Agent, T...>> {
public:
    explicit AgentStateMachine(Agent agent) : AgentStateMachine::AgentStateMachineBase(std::move(agent)) {}

    void ChangeState(I id, T... arguments) { this->Change(id, this->m_Agent, arguments...); }
    // Back to the previous state, when `id` is current.
    void RevertState(I id, T... arguments) { this->Revert(id, this->m_Agent, arguments...); }
    // Once a frame for every unit.
    void Tick(T... arguments) {
        if (this->m_Current) this->m_Current->Tick(this->m_Agent, std::move(arguments)...);
    }

protected:
    ~AgentStateMachine() override = default;
    std::string Title() const override { return FamilyName("AgentStateMachine", "I", sizeof...(T)); }
};

// For states that take a list of any values.
template <class I, class Agent>
class AgentParamStateMachine : public AgentStateMachineBase<I, Agent, AgentParamState<I, Agent>> {
public:
    explicit AgentParamStateMachine(Agent agent) : AgentParamStateMachine::AgentStateMachineBase(std::move(agent)) {}

    void ChangeState(I id, ArgumentList args = {}) { this->Change(id, this->m_Agent, args); }
    void RevertState(I id, ArgumentList args = {}) { this->Revert(id, this->m_Agent, args); }
    void Tick(ArgumentList args = {}) {
        if (this->m_Current) this->m_Current->Tick(this->m_Agent, args);
    }

protected:
    ~AgentParamStateMachine() override = default;
    std::string Title() const override { return "AgentParamStateMachine<I>"; }
};

}  // namespace Varnok

#pragma once

#include <cstdint>

#include "engine/Core/Ref.h"
#include "game/Basics/Events/ArgumentList.h"

// States are objects that live for the whole run: each is registered once in its StateFactory and serves all machines
// of its kind. They keep nothing about one machine; what differs comes with the arguments.
//
// I is an enumeration of state ids. All other types are written as they are passed: Unit* for an object, int for a
// number.
namespace Varnok {

template <class I>
class StateIdentify : public Engine::Counted {
public:
    explicit StateIdentify(I id) : m_ID(id) {}
    I ID() const { return m_ID; }
    int32_t CompareTo(const StateIdentify* other) const {
        if (!other || m_ID < other->m_ID) return -1;
        return other->m_ID < m_ID ? 1 : 0;
    }
    bool Equals(const StateIdentify* other) const { return other && m_ID == other->m_ID; }

    virtual void Initialize() {}  // when it is registered
    virtual void Release() {}     // when it is unregistered

private:
    const I m_ID;
};

// Of a StateMachine. The state that is left gets the arguments of the change.
template <class I, class... T>
class State : public StateIdentify<I> {
public:
    using StateIdentify<I>::StateIdentify;
    virtual void Enter(T... arguments) = 0;
    virtual void Exit(T... arguments) = 0;
    virtual void Update(T... arguments) = 0;
    virtual void FixedUpdate(T... arguments) = 0;
};

template <class I>
class State<I> : public StateIdentify<I> {
public:
    using StateIdentify<I>::StateIdentify;
    virtual void Enter() {}
    virtual void Exit() {}
    virtual void Update() {}
    virtual void FixedUpdate() {}

    // Whether the work that Exit began has ended. Until then the state stays current and is updated.
    virtual bool ExitFinish() { return true; }
    // Whether memory shall be cleared before this state is entered.
    virtual bool NeedClearGC() { return false; }
};

// Takes a list of any values.
template <class I>
class ParamState : public State<I, ArgumentList> {
public:
    using State<I, ArgumentList>::State;
};

// Of an AgentStateMachine.
template <class I, class Agent, class... T>
class AgentState : public StateIdentify<I> {
public:
    using StateIdentify<I>::StateIdentify;
    virtual void Enter(Agent agent, T... arguments) = 0;
    virtual void Exit(Agent agent, T... arguments) = 0;
    virtual void Tick(Agent agent, T... arguments) = 0;
};

template <class I, class Agent>
class AgentParamState : public AgentState<I, Agent, ArgumentList> {
public:
    using AgentState<I, Agent, ArgumentList>::AgentState;
};

}  // namespace Varnok

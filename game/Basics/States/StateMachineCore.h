#pragma once

#include "game/Basics/Events/FamilyName.h"
#include "game/Basics/States/State.h"
#include "game/Basics/States/StateFactory.h"

namespace Varnok {

// What all machines over state ids share: which state is current, and how it changes. Main thread only.
//
// Machines are held by reference: make them with Engine::Make. A state may ask for another change while it is entered
// or left, which then happens within the first, and may even drop the machine.
template <class I, class S>
class StateMachineCore : public Engine::Counted {
public:
    // Empty before the first state.
    const Engine::Ref<S>& GetCurrentState() const { return m_Current; }
    // The one that the last change left. A revert makes it current and keeps it as the previous one.
    const Engine::Ref<S>& GetPreviousState() const { return m_Previous; }
    I GetCurrentStateID() const { return m_Current ? m_Current->ID() : I(); }
    bool IsCurrentState(I id) const { return m_Current && m_Current->ID() == id; }

protected:
    ~StateMachineCore() override = default;
    // In messages: "StateMachine<I, T1>".
    virtual std::string Title() const = 0;

    // Nothing happens when the state is current already, or not registered.
    template <class... A>
    void Change(I id, const A&... arguments) {
        if (IsCurrentState(id)) return;
        const Engine::Ref<S> state = StateFactory<I, S>::Instance().GetState(id);
        if (!state) return;
        const Engine::Ref<const StateMachineCore> keep(this);
        if (const Engine::Ref<S> old = m_Current) {
            m_Previous = old;
            old->Exit(arguments...);
        }
        m_Current = state;
        state->Enter(arguments...);
        LogChange();
    }
    // Only from the state with this id, and once after each change.
    template <class... A>
    void Revert(I id, const A&... arguments) {
        if (!m_Previous || !IsCurrentState(id) || m_Previous == m_Current) return;
        const Engine::Ref<const StateMachineCore> keep(this);
        const Engine::Ref<S> old = m_Current, state = m_Previous;
        if (LogManager::IsShown(LogManager::LogLevel::DEBUG))
            LogManager::Debug(Title() + " revert state: " + Engine::ToText(state->ID()));
        old->Exit(arguments...);
        m_Current = state;
        state->Enter(arguments...);
    }
    void LogChange(std::string_view before = {}) const {
        if (!LogManager::IsShown(LogManager::LogLevel::DEBUG)) return;
        LogManager::FormatDebug(std::string(before) + Title() + " change state: {0}->{1}",
                                m_Previous ? Engine::ToText(m_Previous->ID()) : "Null", GetCurrentStateID());
    }

    Engine::Ref<S> m_Previous, m_Current;
};

}  // namespace Varnok

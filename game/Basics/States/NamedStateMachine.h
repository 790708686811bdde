#pragma once

#include "engine/Core/OrderedMap.h"
#include "engine/Core/Ref.h"

// States that are known by name, and machines that belong to one owner. The owner's type T is written as it is passed:
// Fish* for an object.
namespace Varnok {

class NamedState : public Engine::Counted {
public:
    explicit NamedState(std::string name) : m_Name(std::move(name)) {}
    const std::string& Name() const { return m_Name; }
    virtual void Initialize() {}  // when it is registered
    virtual void Release() {}     // when it is unregistered

private:
    const std::string m_Name;
};

template <class S>
class NamedStates {
public:
    // The first one of a name stays.
    void RegisterState(const Engine::Ref<S>& state) {
        if (state && m_States.Add(state->Name(), state)) state->Initialize();
    }
    // Releases all.
    void Clear() {
        for (const auto& [name, state] : std::exchange(m_States, {})) state->Release();
    }

protected:
    Engine::OrderedMap<std::string, Engine::Ref<S>> m_States;
};

// Held by reference, like the other machines: a state may drop its machine.
template <class T, class S>
class NamedStateMachine : public Engine::Counted {
public:
    void Affiliation(T owner) { m_Owner = std::move(owner); }
    void SetGlobalState(Engine::Ref<S> state) { m_Global = std::move(state); }
    const Engine::Ref<S>& GetGlobalState() const { return m_Global; }
    const Engine::Ref<S>& GetPreviousState() const { return m_Previous; }
    const Engine::Ref<S>& GetCurrentState() const { return m_Current; }
    std::string GetCurrentStateName() const { return NameOf(m_Current); }
    bool IsCurrentState(std::string_view stateName) const { return m_Current && m_Current->Name() == stateName; }

protected:
    explicit NamedStateMachine(T owner) : m_Owner(std::move(owner)) {}
    ~NamedStateMachine() override = default;

    static std::string NameOf(const Engine::Ref<S>& state) { return state ? state->Name() : "Null"; }
    // The state comes by value: it may be the previous one, which the current one replaces.
    template <class... A>
    void Change(Engine::Ref<S> state, const A&... arguments) {
        if (const Engine::Ref<S> old = m_Current) {
            m_Previous = old;
            old->Exit(m_Owner);
        }
        m_Current = state;
        state->Enter(m_Owner, arguments...);
    }

    T m_Owner;
    Engine::Ref<S> m_Global, m_Previous, m_Current;
};

}  // namespace Varnok

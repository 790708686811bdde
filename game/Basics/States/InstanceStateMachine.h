#pragma once

#include "game/Basics/Containers/Singleton.h"
#include "game/Basics/Events/ArgumentList.h"
#include "game/Basics/States/NamedStateMachine.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

template <class T>
class InstanceState : public NamedState {
public:
    using NamedState::NamedState;
    virtual void Enter(T /*owner*/, ArgumentList /*args*/) {}
    virtual void Revert(T /*owner*/) {}  // instead of Enter, when a machine goes back to this state
    virtual void Exit(T /*owner*/) {}
};

// In which every machine begins, without entering it.
template <class T>
class InstanceDefaultState : public InstanceState<T> {
public:
    InstanceDefaultState() : InstanceState<T>("Default") {}
};

template <class T>
class InstanceStateFactory : public Singleton<InstanceStateFactory<T>>, public NamedStates<InstanceState<T>> {
    using S = InstanceState<T>;

public:
    // A state without a name is ignored.
    void RegisterState(const Engine::Ref<S>& state) {
        if (state && !state->Name().empty()) NamedStates<S>::RegisterState(state);
    }
    // Releases and drops the one that has the name of this one.
    void UnregisterState(const Engine::Ref<S>& state) {
        const Engine::Ref<S>* found = state ? this->m_States.Find(state->Name()) : nullptr;
        if (!found) return;
        const Engine::Ref<S> removed = *found;
        this->m_States.Remove(removed->Name());
        removed->Release();
    }
    // None, and an error in the log, when there is none of that name. The default state isn't among them.
    Engine::Ref<S> GetState(const std::string& stateName) const {
        if (const Engine::Ref<S>* found = this->m_States.Find(stateName)) return *found;
        LogManager::Error("The state of the unregistered: " + stateName);
        return {};
    }
    const Engine::Ref<S>& GetDefaultState() const { return m_Default; }

private:
    const Engine::Ref<S> m_Default = Engine::Make<InstanceDefaultState<T>>();
};

template <class T>
class InstanceStateMachine : public NamedStateMachine<T, InstanceState<T>> {
    using S = InstanceState<T>;

public:
    explicit InstanceStateMachine(T owner = T()) : InstanceStateMachine::NamedStateMachine(std::move(owner)) {
        this->m_Current = InstanceStateFactory<T>::Instance().GetDefaultState();
    }

    void ChangeState(const std::string& stateName, ArgumentList args = {}) {
        if (stateName.empty() || this->IsCurrentState(stateName)) return;
        const Engine::Ref<S> state = InstanceStateFactory<T>::Instance().GetState(stateName);
        if (!state) return;
        const Engine::Ref<const InstanceStateMachine> keep(this);
        this->Change(state, args);
        if (LogManager::IsShown(LogManager::LogLevel::DEBUG))
            LogManager::FormatDebug("{0} ChangeInstanceState: {1}->{2}", OwnerText(), this->NameOf(this->m_Previous),
                                    this->GetCurrentStateName());
    }
    // Once after each change.
    void RevertState() {
        const Engine::Ref<S> old = this->m_Current, state = this->m_Previous;
        if (!state || this->IsCurrentState(state->Name())) return;
        const Engine::Ref<const InstanceStateMachine> keep(this);
        if (LogManager::IsShown(LogManager::LogLevel::DEBUG))
            LogManager::FormatDebug("{0} RevertInstanceState: {1}", OwnerText(), state->Name());
        old->Exit(this->m_Owner);
        this->m_Current = state;
        state->Revert(this->m_Owner);
    }

protected:
    ~InstanceStateMachine() override = default;

private:
    // An object without a text is named by its class.
    std::string OwnerText() const {
        if constexpr (Engine::HasText<T>)
            return Engine::ToText(this->m_Owner);
        else if constexpr (requires { *this->m_Owner; })
            return this->m_Owner ? Engine::ShortName(typeid(*this->m_Owner)) : "Null";
        else
            return Engine::ShortName(typeid(T));
    }
};

}  // namespace Varnok

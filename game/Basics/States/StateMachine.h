#pragma once

#include "game/Basics/States/ExitPoll.h"
#include "game/Basics/States/MemoryClearing.h"
#include "game/Basics/States/StateMachineCore.h"

namespace Varnok {

// Adds a global state: it is updated before the current one, and never entered or left.
template <class I, class S, class... T>
class StateMachineBase : public StateMachineCore<I, S> {
public:
    void SetGlobalState(Engine::Ref<S> state) { m_Global = std::move(state); }
    const Engine::Ref<S>& GetGlobalState() const { return m_Global; }

    void Update(T... arguments) {
        const Engine::Ref<const StateMachineBase> keep(this);
        if (const Engine::Ref<S> state = m_Global) state->Update(arguments...);
        if (const Engine::Ref<S> state = this->m_Current) state->Update(arguments...);
    }
    void FixedUpdate(T... arguments) {
        const Engine::Ref<const StateMachineBase> keep(this);
        if (const Engine::Ref<S> state = m_Global) state->FixedUpdate(arguments...);
        if (const Engine::Ref<S> state = this->m_Current) state->FixedUpdate(arguments...);
    }

protected:
    ~StateMachineBase() override = default;

private:
    Engine::Ref<S> m_Global;
};

// Changes within the call; the arguments go to the states.
template <class I, class... T>
class StateMachine : public StateMachineBase<I, State<I, T...>, T...> {
public:
    void ChangeState(I id, T... arguments) { this->Change(id, arguments...); }
    // Back to the previous state, when `id` is current.
    void RevertState(I id, T... arguments) { this->Revert(id, arguments...); }

protected:
    ~StateMachine() override = default;
    std::string Title() const override { return FamilyName("StateMachine", "I", sizeof...(T)); }
};

// Without arguments, a change may take time: the old state can go on working after its exit, and memory can be cleared
// before the new one. Until the new state is entered, the old one stays current. Of several requests meanwhile the last
// one counts, also when it asks for the old state again.
template <class I>
class StateMachine<I> : public StateMachineBase<I, State<I>> {
public:
    void ChangeState(I id) {
        if (!m_Next && this->IsCurrentState(id)) return;
        const Engine::Ref<State<I>> state = StateFactory<I, State<I>>::Instance().GetState(id);
        if (!state) return;
        const bool changing = static_cast<bool>(m_Next);
        m_Next = state;
        if (!changing) ChangeStateS();
    }
    // Back to the previous state, when `id` is current; at once.
    void RevertState(I id) { this->Revert(id); }

protected:
    ~StateMachine() override = default;
    std::string Title() const override { return "StateMachine<I>"; }

private:
    // An error ends the change, and the next request begins a new one.
    struct Changing {
        explicit Changing(Engine::Ref<State<I>>& next) : Next(next) {}
        ~Changing() {
            if (!Done) Next = nullptr;
        }
        Engine::Ref<State<I>>& Next;
        bool Done = false;
    };
    Engine::FreeTask<> ChangeStateS() {
        Changing changing(m_Next);
        const Engine::Ref<State<I>> old = this->m_Current;
        bool waited = false;
        if (old) {
            this->m_Previous = old;
            old->Exit();
            waited = !old->ExitFinish();
        }
        if (waited) {
            const std::function<bool()> hasFinished = [old] { return old->ExitFinish(); };
            const Engine::Task<> finished = ExitPoll::Wait(*old, hasFinished);
            co_await finished;
        }
        if (m_Next->NeedClearGC()) {
            const Engine::Task<> cleared = ms_Memory.Clear();
            co_await cleared;
        }
        const Engine::Ref<State<I>> state = std::exchange(m_Next, nullptr);
        changing.Done = true;
        if (waited) ExitPoll::LogEnd(*old, *state);
        this->m_Current = state;
        state->Enter();
        this->LogChange(waited ? "Wait exist finish: " : "");
    }

    static inline MemoryClearing ms_Memory;
    Engine::Ref<State<I>> m_Next;  // while a change is under way
};

// For states that take a list of any values.
template <class I>
class ParamStateMachine : public StateMachineBase<I, ParamState<I>, ArgumentList> {
public:
    void ChangeState(I id, ArgumentList args) { this->Change(id, args); }
    void RevertState(I id, ArgumentList args) { this->Revert(id, args); }

protected:
    ~ParamStateMachine() override = default;
    std::string Title() const override { return "ParamStateMachine<I>"; }
};

}  // namespace Varnok

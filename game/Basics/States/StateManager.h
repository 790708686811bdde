#pragma once
// In reserve: for states that are called by number, without a machine.

#include "game/Basics/Events/ArgumentList.h"
#include "game/Basics/Events/FamilyName.h"
#include "game/Basics/States/State.h"
#include "game/Basics/States/StateFactory.h"

namespace Varnok {

// Calls registered states by id, without a machine: it neither knows nor changes what is current. An id without a state
// is an error in the log.
template <class I, class... T>
class StateManagerOf {
    using S = State<I, T...>;

public:
    static void Enter(I id, T... arguments) { Run("enter", &S::Enter, id, arguments...); }
    static void Exit(I id, T... arguments) { Run("exit", &S::Exit, id, arguments...); }
    static void Update(I id, T... arguments) { Run("update", &S::Update, id, arguments...); }
    static void FixedUpdate(I id, T... arguments) { Run("fixed update", &S::FixedUpdate, id, arguments...); }

private:
    static void Run(const char* verb, void (S::*phase)(T...), I id, T&... arguments) {
        if (const Engine::Ref<S> found = StateFactory<I, S>::Instance().GetState(id))
            return ((*found).*phase)(std::move(arguments)...);
        LogManager::Error(FamilyName("StateManager", "I", sizeof...(T)) + " " + verb
                          + " an unregistered state: " + Engine::ToText(id));
    }
};

// The same for states that take a list of values, here up to 8.
template <class I>
class ParamStateManager {
    using S = ParamState<I>;

public:
    static void Enter(I id, ArgumentList args = {}) { Run("enter", &S::Enter, id, args); }
    static void Exit(I id, ArgumentList args = {}) { Run("exit", &S::Exit, id, args); }
    static void Update(I id, ArgumentList args = {}) { Run("update", &S::Update, id, args); }
    static void FixedUpdate(I id, ArgumentList args = {}) { Run("fixed update", &S::FixedUpdate, id, args); }

private:
    static void Run(const std::string& verb, void (S::*phase)(ArgumentList), I id, ArgumentList args) {
        const Engine::Ref<S> found = StateFactory<I, S>::Instance().GetState(id);
        if (!found)
            return LogManager::Error("ParamStateManager<I> " + verb + " an unregistered state: " + Engine::ToText(id));
        if (CheckCount(args, "ParamState<I> " + verb)) ((*found).*phase)(args);
    }
};

}  // namespace Varnok

#pragma once
// In reserve: for jobs that data calls by name.

#include "game/Basics/Behaviors/TBehavior.h"

namespace Varnok {

// Something that is done by name: registered once, then run from anywhere.
class BehaviorBase : public TBehaviorBase<std::string> {
public:
    explicit BehaviorBase(std::string name);
    const std::string& Name() const { return ID(); }
};

template <class... T>
class Behavior : public BehaviorBase {
public:
    using BehaviorBase::BehaviorBase;
    virtual void Trigger(T... arguments) = 0;
};

// Takes up to 8 values of any kind.
class BehaviorLua : public BehaviorBase {
public:
    using BehaviorBase::BehaviorBase;
    virtual void Trigger(ArgumentList args) = 0;
};

// The behaviours of one class, by name: BehaviorFactory<Behavior<int>>::Instance().
template <class B>
using BehaviorFactory = TBehaviorFactory<std::string, B>;

// None, and an error in the log, when there is none of that name.
template <class B>
Engine::Ref<B> FindBehavior(const char* runner, const std::string& name) {
    if (name.empty()) {
        LogManager::Error(std::string(runner) + " trigger a null name behavior!");
        return {};
    }
    const Engine::Ref<B> found = BehaviorFactory<B>::Instance().GetBehavior(name);
    if (!found) LogManager::Error(std::string(runner) + " trigger an unregistered behavior: " + name);
    return found;
}

template <class... T>
class BehaviorManager {
public:
    // The behaviour that was run, or none.
    static Engine::Ref<Behavior<T...>> Trigger(const std::string& name, T... arguments) {
        const auto found = FindBehavior<Behavior<T...>>("BehaviorManager", name);
        if (found) found->Trigger(std::move(arguments)...);
        return found;
    }
};

class BehaviorLuaManager {
public:
    // With more than 8 values it is found but not run.
    static Engine::Ref<BehaviorLua> Trigger(const std::string& name, ArgumentList args = {});
};

}  // namespace Varnok

#pragma once

#include <map>
#include <span>
#include <string>

#include "engine/Core/Ref.h"
#include "engine/Core/Value.h"

namespace Varnok {

// Something that is done by name: registered once, then run from anywhere.
class BehaviorBase : public Engine::Counted {
public:
    explicit BehaviorBase(std::string name);
    const std::string& Name() const { return m_Name; }
    virtual void Initialize() {}  // when it is registered
    virtual void Exit() {}        // when it is unregistered

private:
    std::string m_Name;
};

template <class... A>
class Behavior : public BehaviorBase {
public:
    using BehaviorBase::BehaviorBase;
    virtual void Trigger(A... arguments) = 0;
};

// Takes up to 8 values of any kind; it may change its copies.
class BehaviorLua : public BehaviorBase {
public:
    using BehaviorBase::BehaviorBase;
    virtual void Trigger(std::span<Engine::Value> args) = 0;
};

// The behaviours of one class, by name. Main thread only.
template <class B>
class BehaviorFactory {
public:
    static BehaviorFactory& Instance() {
        static BehaviorFactory factory;
        return factory;
    }
    Engine::Ref<B> GetBehavior(const std::string& name) const {
        const auto found = m_Behaviors.find(name);
        return found == m_Behaviors.end() ? Engine::Ref<B>() : found->second;
    }
    // The first one of a name stays.
    void RegisterBehavior(const Engine::Ref<B>& behavior) {
        if (behavior && m_Behaviors.try_emplace(behavior->Name(), behavior).second) behavior->Initialize();
    }
    void UnregisterBehavior(const Engine::Ref<B>& behavior) {
        if (behavior && m_Behaviors.erase(behavior->Name())) behavior->Exit();
    }
    void Clear() { m_Behaviors.clear(); }

private:
    std::map<std::string, Engine::Ref<B>> m_Behaviors;
};

class BehaviorManager {
public:
    // The behaviour that was run; none, and an error in the log, when there is none of that name.
    static Engine::Ref<Behavior<>> Trigger(const std::string& name);
};

class BehaviorLuaManager {
public:
    // With more than 8 values it is found but not run.
    static Engine::Ref<BehaviorLua> Trigger(const std::string& name, std::span<const Engine::Value> args = {});
};

}  // namespace Varnok

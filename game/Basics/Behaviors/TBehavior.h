#pragma once
// In reserve: for jobs that data chooses by number, such as what a boss does.

#include "engine/Core/OrderedMap.h"
#include "engine/Core/Ref.h"
#include "game/Basics/Containers/Singleton.h"
#include "game/Basics/Events/ArgumentList.h"
#include "game/Basics/Events/FamilyName.h"
#include "game/Framework/Log/LogManager.h"

// Behaviours do one job for whoever knows their id. I is an enumeration of ids; all other types are written as they are
// passed: BossElement* for an object, int for a number.
namespace Varnok {

template <class I>
class TBehaviorBase : public Engine::Counted {
public:
    explicit TBehaviorBase(I id) : m_ID(std::move(id)) {}
    const I& ID() const { return m_ID; }
    virtual void Initialize() {}  // when it is registered
    virtual void Exit() {}        // when it is unregistered

private:
    const I m_ID;
};

template <class I, class... T>
class TBehavior : public TBehaviorBase<I> {
public:
    using TBehaviorBase<I>::TBehaviorBase;
    virtual void Begin(T... arguments) = 0;
    virtual void End(T... arguments) = 0;
    virtual void Tick(T... arguments) = 0;
};

// Takes up to 8 values of any kind.
template <class I>
class TBehaviorLua : public TBehavior<I, ArgumentList> {
public:
    using TBehavior<I, ArgumentList>::TBehavior;
};

// The behaviours of one class, by id: TBehaviorFactory<BossID, TBehavior<BossID, BossElement*>>::Instance(). Main
// thread only.
template <class I, class B>
class TBehaviorFactory : public Singleton<TBehaviorFactory<I, B>> {
public:
    Engine::Ref<B> GetBehavior(const I& id) const {
        const Engine::Ref<B>* found = m_Behaviors.Find(id);
        return found ? *found : Engine::Ref<B>();
    }
    // The first one of an id stays.
    void RegisterBehavior(const Engine::Ref<B>& behavior) {
        if (behavior && m_Behaviors.Add(behavior->ID(), behavior)) behavior->Initialize();
    }
    // Ends and drops the one that has the id of this one.
    void UnregisterBehavior(const Engine::Ref<B>& behavior) {
        const Engine::Ref<B> removed = behavior ? GetBehavior(behavior->ID()) : Engine::Ref<B>();
        if (!removed) return;
        m_Behaviors.Remove(removed->ID());
        removed->Exit();
    }
    // Drops all without ending them.
    void Clear() { m_Behaviors.clear(); }

private:
    Engine::OrderedMap<I, Engine::Ref<B>> m_Behaviors;
};

// Runs behaviours by id. An id without one is an error in the log.
template <class I, class... T>
class TBehaviorManager {
    using B = TBehavior<I, T...>;

public:
    static void Begin(I id, T... arguments) { Run("begin", &B::Begin, id, arguments...); }
    static void End(I id, T... arguments) { Run("end", &B::End, id, arguments...); }
    static void Tick(I id, T... arguments) { Run("tick", &B::Tick, id, arguments...); }

private:
    static void Run(const char* verb, void (B::*phase)(T...), I id, T&... arguments) {
        if (const Engine::Ref<B> found = TBehaviorFactory<I, B>::Instance().GetBehavior(id))
            return ((*found).*phase)(std::move(arguments)...);
        LogManager::Error(FamilyName("TBehaviorManager", "I", sizeof...(T)) + " " + verb
                          + " an unregistered behavior: " + Engine::ToText(id));
    }
};

template <class I>
class TBehaviorLuaManager {
    using B = TBehaviorLua<I>;

public:
    static void Begin(I id, ArgumentList args = {}) { Run("begin", &B::Begin, id, args); }
    static void End(I id, ArgumentList args = {}) { Run("end", &B::End, id, args); }
    static void Tick(I id, ArgumentList args = {}) { Run("tick", &B::Tick, id, args); }

private:
    static void Run(const std::string& verb, void (B::*phase)(ArgumentList), I id, ArgumentList args) {
        const Engine::Ref<B> found = TBehaviorFactory<I, B>::Instance().GetBehavior(id);
        if (!found)
            return LogManager::Error("TBehaviorLuaManager<I> " + verb
                                     + " an unregistered behavior: " + Engine::ToText(id));
        if (CheckCount(args, "TBehaviorLua<I> " + verb)) ((*found).*phase)(args);
    }
};

}  // namespace Varnok

#pragma once
// In reserve: for tasks that wait for an event (Tasks.h).

#include "engine/Core/Class.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Scene/Component.h"

namespace Trellisk {

// Passes notices that reach its scene object on to tasks that listen: each one's registered method of the same name is
// called. Graphs send "OnCustomEvent" with the name of an event.
class AgentUtilities : public Engine::Component {
public:
    using Listener = Engine::Ref<Engine::Counted>;
    void Listen(const Listener& listener, const std::string& message) { m_listeners[listener].Add(message); }
    void Forget(const Listener& listener) { m_listeners.Remove(listener); }
    void Forget(const Listener& listener, const std::string& message);
    void Send(const std::string& message, const Engine::Value& argument = {});
    void OnCustomEvent(std::string name) { Send("OnCustomEvent", name); }
    void ReleaseReferences() override { m_listeners.clear(); }

private:
    Engine::OrderedMap<Listener, Engine::OrderedSet<std::string>> m_listeners;
};

// Events named by the values of enumerations, for components with a registered method of that name, and for callbacks.
// Components are called by priority, the highest first.
class EventHandler {
public:
    using Function = Engine::Delegate<void(const Engine::Value& message)>;
    using Receiver = Engine::Ref<Engine::Component>;

    static bool logEvents;

    template <class Enum>
    static void Subscribe(const Receiver& component, Enum event, int32_t invokePriority = 0,
                          bool unsubscribeWhenReceive = false) {
        Add(event, Engine::ToText(event), {component, {}, invokePriority, unsubscribeWhenReceive});
    }
    template <class Enum>
    static void SubscribeFunction(const Function& function, Enum event) {
        Add(event, Engine::ToText(event), {{}, function, 0, false});
    }
    static void Unsubscribe(const Receiver& component);
    static void Unsubscribe(const Receiver& component, const Engine::Value& event);
    // Every callback, of every event.
    static void UnsubscribeFunction(const Function& function);
    // False when nobody has ever subscribed to the event.
    template <class Enum>
    static bool Dispatch(Enum event, const Engine::Value& message = {}) {
        return Send(event, Engine::ToText(event), message);
    }

private:
    struct SubscribedMember {
        Receiver subscribedComponent;
        Function subscribedFunction;
        int32_t invokePriority;
        bool unsubscribeWhenReceive;
    };
    static std::unordered_map<Engine::Value, std::vector<SubscribedMember>>& Members();
    static void Add(const Engine::Value& event, const std::string& name, SubscribedMember member);
    static bool Send(const Engine::Value& event, const std::string& name, const Engine::Value& message);
};

}  // namespace Trellisk

/*
 * Calls registered methods by name, so that senders and receivers need not know each other's
 * types. AgentUtilities does this for the listeners of one scene object, EventHandler for a single
 * table of subscribers shared by the whole program. In both, components are reached through Call,
 * which looks the method up by the name of the message or event. A called method may subscribe,
 * unsubscribe or destroy others, so the sending loops check again before they call.
 */
#include "game/Framework/BehaviourTree/AgentUtilities.h"

#include "engine/Scene/SceneObject.h"

namespace Trellisk {

ENGINE_REGISTER(AgentUtilities, Engine::Component).Method("OnCustomEvent", &AgentUtilities::OnCustomEvent);

namespace {

const Engine::MethodInfo* FindMethod(const Engine::Counted& object, const std::string& name) {
    const Engine::ClassInfo* type = Engine::Classes::Of(object);
    return type ? type->FindMethod(name) : nullptr;
}

// With the message if the method wants one. Whatever is wrong is logged.
void Call(Engine::Counted& object, const std::string& name, const Engine::Value& message) {
    // A listener without such a method is passed over silently. EventHandler::Add has already
    // refused components that lack it; Listen makes no such check.
    const Engine::MethodInfo* method = FindMethod(object, name);
    if (!method) return;
    const Engine::Value arguments[] = {message};
    Engine::Guarded(name, [&] {
        if (method->Parameters.size() > 1) throw Engine::ValueTypeError("it should have one parameter at most");
        // The span is as long as the parameter list: a method without parameters gets no
        // arguments, and the message is dropped.
        method->Call(object, std::span(arguments, method->Parameters.size()));
    });
}

}  // namespace

void AgentUtilities::Forget(const Listener& listener, const std::string& message) {
    auto* messages = m_listeners.Find(listener);
    // The listener goes with its last message, so no entry with an empty set stays behind.
    if (messages && messages->Remove(message) && messages->empty()) m_listeners.Remove(listener);
}

void AgentUtilities::Send(const std::string& message, const Engine::Value& argument) {
    for (const Listener& listener : m_listeners.Keys()) {
        // Looked up anew for each listener, because a method called earlier in this loop may have
        // called Forget.
        const auto* messages = m_listeners.Find(listener);
        if (listener && messages && messages->contains(message)) Call(*listener, message, argument);
    }
}

bool EventHandler::logEvents = false;

// Made at first use and never deleted, so that it can be used during static initialisation and no
// subscriber is released at program exit.
std::unordered_map<Engine::Value, std::vector<EventHandler::SubscribedMember>>& EventHandler::Members() {
    static auto* members = new std::unordered_map<Engine::Value, std::vector<SubscribedMember>>;
    return *members;
}

void EventHandler::Add(const Engine::Value& event, const std::string& name, SubscribedMember member) {
    if (member.subscribedComponent && !FindMethod(*member.subscribedComponent, name))
        return Engine::Log::Error("EventHandler: No Method with name '" + name + "' exists on '"
                                  + Engine::ShortName(typeid(*member.subscribedComponent)) + "' Subscribed Type");
    auto& list = Members()[event];
    const bool known = std::any_of(list.begin(), list.end(), [&](const SubscribedMember& other) {
        // The same component or callback counts once per event. Subscribing again with another
        // priority changes nothing; the first entry stays as it is.
        return other.subscribedComponent.Get() == member.subscribedComponent.Get()
               && other.subscribedFunction == member.subscribedFunction;
    });
    if (logEvents) Engine::Log::Info((known ? "allready subscribed to " : "@@@ subscribed to ") + name);
    if (known) return;
    const bool sorted = static_cast<bool>(member.subscribedComponent);
    list.push_back(std::move(member));
    // Stable, so equal priorities keep the order of subscription: 5, 0 and a new 5 become 5, new
    // 5, 0.
    if (sorted)
        std::stable_sort(list.begin(), list.end(),
                         [](const auto& a, const auto& b) { return a.invokePriority > b.invokePriority; });
}

void EventHandler::Unsubscribe(const Receiver& component) {
    // The test for null matters: callbacks have an empty component too, and a null argument would
    // otherwise match them.
    for (auto& [event, list] : Members())
        std::erase_if(list, [&](const auto& member) { return component && member.subscribedComponent == component; });
}
void EventHandler::Unsubscribe(const Receiver& component, const Engine::Value& event) {
    const auto found = Members().find(event);
    // The list stays in the table even when it becomes empty, so a later Send still finds the
    // event and returns true.
    if (found != Members().end())
        std::erase_if(found->second, [&](const auto& m) { return component && m.subscribedComponent == component; });
}
void EventHandler::UnsubscribeFunction(const Function& function) {
    if (!function) return;
    for (auto& [event, list] : Members())
        std::erase_if(list, [](const auto& member) { return static_cast<bool>(member.subscribedFunction); });
}

bool EventHandler::Send(const Engine::Value& event, const std::string& name, const Engine::Value& message) {
    if (logEvents) Engine::Log::Info(">>> Event " + name + " Dispatched.");
    const auto found = Members().find(event);
    if (found == Members().end()) {
        Engine::Log::Warning("EventHandler: Event '" + name + "' was not received by anyone!");
        return false;
    }
    std::erase_if(found->second, [](const auto& m) { return !m.subscribedFunction && !m.subscribedComponent; });
    // Goes through a copy, since the calls may change the list.
    for (const SubscribedMember& member : std::vector(found->second)) {
        if (member.subscribedFunction) {
            Engine::Guarded(name, [&] { member.subscribedFunction(message); });
            continue;
        }
        // Taken out before the call, so that the method can subscribe again without being turned
        // away as already known.
        if (member.unsubscribeWhenReceive) Unsubscribe(member.subscribedComponent, event);
        if (!member.subscribedComponent) continue;  // destroyed by an earlier one
        member.subscribedComponent->SetEnabled(true);
        member.subscribedComponent->Object().SetActive(true);
        Call(*member.subscribedComponent, name, message);
    }
    return true;
}

}  // namespace Trellisk

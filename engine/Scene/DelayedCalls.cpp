/*
 * Keeps calls of registered methods in one queue, sorted by the game time at which they are due.
 * Add looks up the method by name at once, so an unknown name is logged there and queues nothing.
 * The frame loop calls RunDue after the update hooks; it takes entries from the front until the
 * next one lies in the future.
 */
#include "engine/Scene/DelayedCalls.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"

namespace Engine {
namespace {

struct Call {
    Ref<Component> Target;
    const MethodInfo* Method;
    double Interval;
};
// By due time; equal times in the order of asking.
std::multimap<double, Call> s_calls;

}  // namespace

void DelayedCalls::Add(Component& component, std::string_view method, double delay, double interval) {
    const ClassInfo* type = Classes::Of(component);
    const MethodInfo* found = type ? type->FindMethod(method) : nullptr;
    if (!found) {
        Log::Error("no method " + std::string(method) + " to call on " + component.Name());
        return;
    }
    s_calls.emplace(Time::Game() + delay, Call{&component, found, interval});
}

void DelayedCalls::Cancel(const Component& component, std::string_view method) {
    std::erase_if(s_calls, [&](const auto& entry) {
        return entry.second.Target == &component && (method.empty() || entry.second.Method->Name == method);
    });
}

// An empty name is compared as it stands here, while Cancel takes it for all methods. A single
// call that is just running no longer counts, since it has left the queue.
bool DelayedCalls::Contains(const Component& component, std::string_view method) {
    return std::any_of(s_calls.begin(), s_calls.end(), [&](const auto& entry) {
        return entry.second.Target == &component && entry.second.Method->Name == method;
    });
}

void DelayedCalls::RunDue() {
    const double now = Time::Game();
    while (!s_calls.empty() && s_calls.begin()->first <= now) {
        auto entry = s_calls.extract(s_calls.begin());
        const Call call = entry.mapped();
        if (!call.Target) continue;  // its calls end with a component
        // The next time counts from the due time, not from now. With an interval of 0.5, a call
        // due at 10.0 and a frame at 11.2, this loop makes the calls for 10.0, 10.5 and 11.0 and
        // leaves the one for 11.5.
        if (call.Interval > 0) {
            // Back in the queue before the call, which may cancel it.
            entry.key() += call.Interval;
            s_calls.insert(std::move(entry));
        }
        Guarded(call.Method->Name, [&] { call.Method->Call(*call.Target.Get(), {}); });
    }
}

void DelayedCalls::Clear() {
    s_calls.clear();
}

}  // namespace Engine

#pragma once

#include "engine/Core/Task.h"
#include "game/Basics/Events/ListenerList.h"

namespace Varnok {

// The listeners of one callback.
class CallbackRouter : public ListenerList {
public:
    explicit CallbackRouter(int32_t id) : ListenerList("Callback", id) {}
};

// Calls that are addressed by a number of the caller's choice, 1 or more, and always run at once. Listeners and
// arguments follow the rules of events; otherwise the two have nothing in common. Main thread only.
class CallbackDispatcher {
public:
    using EventTick = Engine::Action<>;

    static void Initialize();
    static void Exit();
    static void Clear() { Routers().clear(); }
    static void Tick();
    static void RegisterTick(EventTick tickFunc) { ms_Tick = std::move(tickFunc); }
    static void UnregisterTick() { ms_Tick = nullptr; }

    // A listener with other parameters than those that the id has already is ignored.
    static void AddListener(int32_t id, const Listener& listener);
    static void RemoveListener(int32_t id, const Listener& listener);
    template <class... A>
    static void Trigger(int32_t id, const A&... arguments) {
        const auto found = Routers().find(id);
        if (found != Routers().end()) found->second.Trigger(arguments...);
    }

private:
    // One for each id that has listeners.
    static std::unordered_map<int32_t, CallbackRouter>& Routers();
    static EventTick ms_Tick;
};

}  // namespace Varnok

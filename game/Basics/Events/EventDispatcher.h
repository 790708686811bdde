#pragma once

#include "engine/Core/Task.h"
#include "game/Basics/Events/EventController.h"
#include "game/Basics/Events/Events.h"

namespace Varnok {

// How the parts of the game tell each other what happens, without knowing each other. Main thread only.
//
//     EventDispatcher::AddEventListener(Events::SceneEvent::ChangeSceneState, {this, &GameManager::OnChange});
//     EventDispatcher::TriggerEvent(Events::SceneEvent::ChangeSceneState, SceneStateID::Lobby);
//     EventDispatcher::RemoveEventListener(Events::SceneEvent::ChangeSceneState, {this, &GameManager::OnChange});
//
// An event is declared with what it carries, and compiles only with that. A name that comes from data stands as a text;
// then all its listeners take the same types, and the arguments must have exactly these (see Arguments.h). Where a
// number has another type than the listeners want, name it: TriggerEvent<float>(name, 1). What is refused is logged.
//
// Before Initialize everything is ignored. Nobody removes the listeners of a destroyed object but the object itself.
class EventDispatcher {
public:
    using EventTick = Engine::Action<>;

    static void Initialize();
    static void Exit();
    static void Clear();
    // Delivers what was sent, then calls the tick function. Once per frame.
    static void Tick();
    static void RegisterTick(EventTick tickFunc) { ms_EventTick = std::move(tickFunc); }
    static void UnregisterTick() { ms_EventTick = nullptr; }

    static int32_t GetCurrentMaxEventID() { return ms_Controller ? ms_Controller->CurrentMaxEventID() : -1; }
    static int32_t GetEventID(std::string_view eventName) {
        return ms_Controller ? ms_Controller->GetEventID(eventName) : -1;
    }
    static std::string GetEventName(int32_t eventID) {
        return ms_Controller ? ms_Controller->GetEventName(eventID) : std::string();
    }
    static bool IsValidEventID(int32_t eventID) { return ms_Controller && ms_Controller->IsValidEventID(eventID); }
    static bool DefineEvent(int32_t eventID, std::string_view eventName) {
        return ms_Controller && ms_Controller->DefineEvent(eventID, eventName);
    }

    template <class... T>
    static void AddEventListener(const Event<T...>& event, const std::type_identity_t<ListenerOf<T...>>& listener) {
        AddEventListener(event.Name, listener);
    }
    template <class... T>
    static void RemoveEventListener(const Event<T...>& event, const std::type_identity_t<ListenerOf<T...>>& listener) {
        RemoveEventListener(event.Name, listener);
    }
    template <class... T>
    static void TriggerEvent(const Event<T...>& event, const std::type_identity_t<T>&... arguments) {
        TriggerEvent<T...>(EventKey(event.Name), arguments...);
    }
    template <class... T>
    static void SendEvent(const Event<T...>& event, const std::type_identity_t<T>&... arguments) {
        SendEvent<T...>(EventKey(event.Name), arguments...);
    }

    static void AddEventListener(EventKey event, const Listener& listener) {
        if (ms_Controller) ms_Controller->AddEventListener(event, listener);
    }
    static void RemoveEventListener(EventKey event, const Listener& listener) {
        if (ms_Controller) ms_Controller->RemoveEventListener(event, listener);
    }
    static void RemoveEventListener(int32_t luaGroupID) {
        if (ms_Controller) ms_Controller->RemoveEventListener(luaGroupID);
    }

    // The listeners run within the call.
    template <class... A>
    static void TriggerEvent(EventKey event, const A&... arguments) {
        if (ms_Controller) ms_Controller->TriggerEvent(event, arguments...);
    }
    // They run in the next tick; what a listener sends during a tick waits for the one after it.
    template <class... A>
    static void SendEvent(EventKey event, const A&... arguments) {
        if (ms_Controller) ms_Controller->SendEvent(event, arguments...);
    }
    // They run so many ticks later than with SendEvent.
    template <class... A>
    static void SendDelayEvent(EventKey event, int32_t delayFrame, const A&... arguments) {
        if (ms_Controller) ms_Controller->SendDelayEvent(event, delayFrame, arguments...);
    }

private:
    static EventTick ms_EventTick;
    static EventController* ms_Controller;  // from the first Initialize on; never destroyed, for late destructors
};

}  // namespace Varnok

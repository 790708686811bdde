#pragma once

#include "game/Basics/Events/EventParameter.h"

namespace Varnok {

// Gives event names their ids, keeps the listeners of each, and queues what is sent. The game talks to the one
// controller of the EventDispatcher.
//
// A name is defined by its first listener, or by DefineEvent; sending and triggering never define one.
class EventController {
public:
    explicit EventController(int32_t maxEventCount) : m_MaxEventCount(maxEventCount) {}

    int32_t CurrentMaxEventID() const { return m_CurrentMaxEventID; }  // -1 without any event
    bool IsValidEventID(int32_t eventID) const { return eventID >= 0 && eventID < m_MaxEventCount; }
    int32_t GetEventID(std::string_view eventName) const;  // -1 when not defined
    std::string GetEventName(int32_t eventID) const;       // empty when not defined
    bool DefineEvent(int32_t eventID, std::string_view eventName);

    // What can't be added is logged.
    void AddEventListener(EventKey event, const Listener& listener);
    void RemoveEventListener(EventKey event, const Listener& listener);
    // Forgets the names of events that nobody listens to, until somebody does again.
    void RemoveEventListener(int32_t luaGroupID);

    template <class... A>
    void TriggerEvent(EventKey event, const A&... arguments) {
        if (const EventRouter* router = FindRouter(event).get()) router->Trigger(arguments...);
    }
    template <class... A>
    void SendEvent(EventKey event, const A&... arguments) {
        SendDelayEvent(event, 0, arguments...);
    }
    template <class... A>
    void SendDelayEvent(EventKey event, int32_t delayFrame, const A&... arguments) {
        if (const auto& router = FindRouter(event))
            m_EventBuffer.push_back(std::make_shared<EventParameter<Arguments::Kept<A>...>>(
                router, delayFrame, static_cast<Arguments::Kept<A>>(arguments)...));
    }

    // Delivers what was sent before this tick, in the order of sending, as far as its delay has passed.
    void Tick();
    // Back to the start, with the same number of ids. What was sent is dropped.
    void Clear();

private:
    using RouterReference = std::shared_ptr<EventRouter>;
    struct TextHash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    template <class T>
    using ByName = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

    const RouterReference& FindRouter(const EventKey& event) const;
    const RouterReference& AtSlot(int32_t eventID) const;
    RouterReference DefineOnFirstUse(std::string_view eventName);
    // Logs what is wrong with an add or remove by id.
    const RouterReference& RequireRouter(int32_t eventID, const Listener& listener) const;

    int32_t m_CurrentMaxEventID = -1;
    int32_t m_MaxEventCount;
    std::vector<std::shared_ptr<EventParameterBase>> m_TriggerEvents;  // delivered by the tick that runs
    std::vector<std::shared_ptr<EventParameterBase>> m_EventBuffer;    // waiting for the next one
    std::vector<RouterReference> m_Routers;                            // by id; empty before the first definition
    ByName<RouterReference> m_RouterMap;  // what can be reached by name: events that had listeners lately
    ByName<int32_t> m_NameBuffer;         // every defined name
};

}  // namespace Varnok

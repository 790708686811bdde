/*
 * Maps event names to ids and ids to routers, and delivers sent events tick by tick. The slots in
 * m_Routers own every defined event until Clear, while m_RouterMap holds just the names that can
 * be reached at the moment; m_NameBuffer remembers all ids, so a name that was dropped comes back
 * with its old one. Triggering goes straight to the router, whereas sending fills m_EventBuffer,
 * which Tick swaps out and works through.
 */
#include "game/Basics/Events/EventController.h"

#include "engine/Core/Log.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

// Stands for "not found" in the lookups that return a reference, which must outlive the call.
const std::shared_ptr<EventRouter> NoRouter;

// For whoever wonders why his listener is never called.
void ExplainRefusal(std::string_view eventName, const std::string& reason) {
    Engine::Log::Error(Engine::Format("A listener of \"{0}\" is refused: {1}.", eventName, reason));
}

}  // namespace

int32_t EventController::GetEventID(std::string_view eventName) const {
    const auto found = m_NameBuffer.find(eventName);
    return found == m_NameBuffer.end() ? -1 : found->second;
}

std::string EventController::GetEventName(int32_t eventID) const {
    const auto& router = AtSlot(eventID);
    return router ? router->Name() : std::string();
}

bool EventController::DefineEvent(int32_t eventID, std::string_view eventName) {
    if (!IsValidEventID(eventID) || eventName.empty()) {
        LogManager::FormatError("Event id {0} out of max count {1}, or event name is null!", eventID, m_MaxEventCount);
        return false;
    }
    // Both must be new: a second name for a taken id is refused, and so is a second id for a known
    // name.
    if (AtSlot(eventID) || GetEventID(eventName) >= 0) {
        LogManager::FormatError("Repeat define event id={0} name={1}", eventID, eventName);
        return false;
    }
    // Makes all slots at the first definition; later calls change nothing, so references to slots
    // stay valid until Clear.
    m_Routers.resize(m_MaxEventCount);
    m_Routers[eventID] = std::make_shared<EventRouter>(eventID, std::string(eventName));
    m_RouterMap.emplace(eventName, m_Routers[eventID]);
    m_NameBuffer.emplace(eventName, eventID);
    // Ids may be defined out of order: after DefineEvent(7, ...) on an empty controller, the next
    // name defined by its first listener gets 8.
    m_CurrentMaxEventID = std::max(m_CurrentMaxEventID, eventID);
    LogManager::FormatInfo("Define event finished: {0} --> {1}", eventID, eventName);
    return true;
}

void EventController::AddEventListener(EventKey event, const Listener& listener) {
    if (!event.IsName()) {
        if (const auto& router = RequireRouter(event.Id(), listener)) router->AddListener(listener);
        return;
    }
    if (!listener || event.Name().empty()) return;
    const auto router = DefineOnFirstUse(event.Name());
    if (!router)
        ExplainRefusal(event.Name(), "all " + std::to_string(m_MaxEventCount) + " event ids are taken");
    else if (!router->CheckListener(listener))
        ExplainRefusal(event.Name(),
                       "it takes " + listener.AsList().Types.Text() + ", the others take " + router->TypesText());
    else
        router->AddListener(listener);
}

void EventController::RemoveEventListener(EventKey event, const Listener& listener) {
    if (!event.IsName()) {
        if (const auto& router = RequireRouter(event.Id(), listener)) router->RemoveListener(listener);
        return;
    }
    const auto found = m_RouterMap.find(event.Name());
    if (!listener || found == m_RouterMap.end() || !found->second->CheckListener(listener)) return;
    found->second->RemoveListener(listener);
    // Only the way by name goes; the slot keeps the router, so its id still works.
    if (!found->second->ExistListener()) m_RouterMap.erase(found);
}

void EventController::RemoveEventListener(int32_t) {
    std::erase_if(m_RouterMap, [](const auto& entry) { return !entry.second->ExistListener(); });
}

void EventController::Tick() {
    // The list is emptied at the end of a tick, so entries here mean that one is still running.
    if (!m_TriggerEvents.empty()) return;  // called by a listener
    m_TriggerEvents.swap(m_EventBuffer);
    // A listener may clear the list, and send more into the buffer.
    for (size_t i = 0; i < m_TriggerEvents.size(); ++i) {
        // The copy keeps the event alive if its own listener calls Clear.
        const auto event = m_TriggerEvents[i];
        if (event->IsDelay()) {
            event->CostDelay();
            // A delay of 2 drops to 1 and 0 in the first two ticks, and the third delivers the
            // event.
            m_EventBuffer.push_back(event);
        } else {
            event->TriggerEvent();
        }
    }
    m_TriggerEvents.clear();
}

void EventController::Clear() {
    m_TriggerEvents.clear();
    m_EventBuffer.clear();
    m_NameBuffer.clear();
    m_RouterMap.clear();
    m_Routers.clear();
    m_CurrentMaxEventID = -1;
}

const EventController::RouterReference& EventController::FindRouter(const EventKey& event) const {
    if (!event.IsName()) return AtSlot(event.Id());
    const auto found = m_RouterMap.find(event.Name());
    return found == m_RouterMap.end() ? NoRouter : found->second;
}

const EventController::RouterReference& EventController::AtSlot(int32_t eventID) const {
    // The size check also covers the time before the first definition, when there are no slots.
    return eventID >= 0 && static_cast<size_t>(eventID) < m_Routers.size() ? m_Routers[eventID] : NoRouter;
}

EventController::RouterReference EventController::DefineOnFirstUse(std::string_view eventName) {
    if (const auto& known = FindRouter(eventName)) return known;
    const int32_t id = GetEventID(eventName);
    // The name was defined but has been dropped from the map; the same router is entered again.
    if (id >= 0) return m_RouterMap.emplace(eventName, m_Routers[id]).first->second;
    const int32_t next = m_CurrentMaxEventID + 1;
    // With 3 ids and 2 as the highest, next is 3 and the result is null.
    return next < m_MaxEventCount && DefineEvent(next, eventName) ? m_Routers[next] : nullptr;
}

const EventController::RouterReference& EventController::RequireRouter(int32_t eventID,
                                                                       const Listener& listener) const {
    if (!IsValidEventID(eventID) || !listener) {
        LogManager::FormatError("Invalid event id {0}, or listener is null!", eventID);
        return NoRouter;
    }
    const auto& router = AtSlot(eventID);
    if (!router) LogManager::Error("Event definition does not exist: id = " + std::to_string(eventID));
    return router;
}

}  // namespace Varnok

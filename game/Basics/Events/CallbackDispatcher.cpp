/*
 * Keeps one listener list per callback number. The first listener for a number creates its entry
 * in the map, and removing the last one erases it, so a trigger for an unheard number finds
 * nothing.
 */
#include "game/Basics/Events/CallbackDispatcher.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

CallbackDispatcher::EventTick CallbackDispatcher::ms_Tick;

std::unordered_map<int32_t, CallbackRouter>& CallbackDispatcher::Routers() {
    static auto* routers = new std::unordered_map<int32_t, CallbackRouter>();  // stays, for late destructors
    return *routers;
}

void CallbackDispatcher::Initialize() {
    LogManager::Info("-----Callback Dispatcher Initialize-----");
}

void CallbackDispatcher::Exit() {
    UnregisterTick();
    Clear();
}

void CallbackDispatcher::Tick() {
    // Running a copy keeps the called function alive while it registers another or unregisters
    // itself.
    if (const EventTick tick = ms_Tick) tick();  // the function may replace itself
}

void CallbackDispatcher::AddListener(int32_t id, const Listener& listener) {
    if (id < 1 || !listener) return;
    // The first id is the key, the second goes to the router's constructor; an entry that exists
    // is left as it is.
    const auto [entry, added] = Routers().try_emplace(id, id);
    if (added) LogManager::Info("Define callback finished: " + std::to_string(id));
    if (entry->second.CheckListener(listener)) entry->second.AddListener(listener);
}

void CallbackDispatcher::RemoveListener(int32_t id, const Listener& listener) {
    const auto found = Routers().find(id);
    if (!listener || found == Routers().end() || !found->second.CheckListener(listener)) return;
    found->second.RemoveListener(listener);
    // A later listener of this id starts a fresh list.
    if (!found->second.ExistListener()) Routers().erase(found);
}

}  // namespace Varnok

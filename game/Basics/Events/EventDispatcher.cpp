/*
 * Owns the one EventController and drives it. The first Initialize creates it with the configured
 * number of ids; Exit only empties it, so a later Initialize goes on with the same object. Each
 * Tick delivers sent events before the registered function runs.
 */
#include "game/Basics/Events/EventDispatcher.h"

#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

EventDispatcher::EventTick EventDispatcher::ms_EventTick;
EventController* EventDispatcher::ms_Controller = nullptr;

void EventDispatcher::Initialize() {
    LogManager::Info("-----Event Dispatcher Initialize-----");
    if (!ms_Controller) ms_Controller = new EventController(SystemConfig::Setting().MaxEventCount);
}

void EventDispatcher::Exit() {
    UnregisterTick();
    Clear();
}

void EventDispatcher::Clear() {
    if (ms_Controller) ms_Controller->Clear();
}

void EventDispatcher::Tick() {
    if (ms_Controller) ms_Controller->Tick();
    // The function may replace itself.
    if (const EventTick tick = ms_EventTick) tick();
}

}  // namespace Varnok

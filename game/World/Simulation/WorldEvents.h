#pragma once

#include "engine/Core/Delegate.h"
#include "game/Framework/Triggers/TriggerBus.h"

// What parts above the world do when it comes and goes. Each joins once, from its own start-up.
namespace Varnok::WorldEvents {

// The world is there, and no battle runs in it yet.
inline Engine::Listeners<void()>& Created() {
    static Engine::Listeners<void()> listeners;
    return listeners;
}
// The battle ends; the world is still there, if there was one. Timers that belong to its entities stop.
inline Engine::Listeners<void()>& Leaving() {
    static Engine::Listeners<void()> listeners;
    return listeners;
}

// It has gone, at the end of that frame: for those who needn't know it.
inline constexpr AI::Event<> Cleared{"WORLD_CLEAR"};

}  // namespace Varnok::WorldEvents

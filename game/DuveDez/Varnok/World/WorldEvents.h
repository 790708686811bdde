#pragma once

#include "engine/Core/Delegate.h"

// What parts above the world do when it comes and goes. Each joins once, from its own start-up.
namespace Varnok::WorldEvents {

// The world is there, and no battle runs in it yet: global entities are made.
inline Engine::Listeners<void()>& Created() {
    static Engine::Listeners<void()> listeners;
    return listeners;
}
// The battle ends; the world is still there, if there was one. Life timers stop, and "WORLD_CLEAR" goes to the trigger
// bus.
inline Engine::Listeners<void()>& Leaving() {
    static Engine::Listeners<void()> listeners;
    return listeners;
}

}  // namespace Varnok::WorldEvents

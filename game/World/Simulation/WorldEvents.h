#pragma once

#include "engine/Core/Delegate.h"

// What parts above the world do when it comes and goes. Each joins once, from its own start-up.
namespace Varnok::WorldEvents {

// The world is there, and no battle runs in it yet.
inline Engine::Listeners<void()>& Created() {
    static Engine::Listeners<void()> listeners;
    return listeners;
}
// The battle ends; the world is still there, if there was one. Timers that belong to its entities stop. The trigger
// "WORLD_CLEAR" tells those who needn't know the world, and later.
inline Engine::Listeners<void()>& Leaving() {
    static Engine::Listeners<void()> listeners;
    return listeners;
}

}  // namespace Varnok::WorldEvents

#pragma once

#include "engine/Ecs/World.h"

// The battle world as the facades reach it, which they do several hundred times a frame. Everybody else asks
// EntityWorldManager.
namespace Varnok::Detail {

inline constinit Engine::World* s_world = nullptr;
Engine::World& MakeWorld();

// Made when there is none.
inline Engine::World& CurrentWorld() {
    return s_world ? *s_world : MakeWorld();
}

}  // namespace Varnok::Detail

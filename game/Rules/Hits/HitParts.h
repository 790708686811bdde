#pragma once

#include "engine/Ecs/Entity.h"

// A part of a large monster that can be hit by itself; the monster suffers for it.
struct HitPartComponent {
    Engine::Entity mOwner;
};

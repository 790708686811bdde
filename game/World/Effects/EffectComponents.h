#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"

// What marks the entities of effects.
namespace Varnok {

struct EffectTag {};

// It is new on its Parent, and is to follow it.
struct InitEffectParentTag {
    Engine::Vector3 mOffset{};  // grows with the parent
};
// It follows, without turning or growing along, and goes when the other one is gone.
struct OriginEffectScaleComponent {
    Engine::Entity mOriginParent{};
    Engine::Vector3 mOffset{};
};

// It ends when it has flown that far. Depth doesn't count.
struct EffectDistanceComponent {
    float limitDist = 0, moveDist = 0;
    Engine::Vector3 lastPosition{};
};

}  // namespace Varnok

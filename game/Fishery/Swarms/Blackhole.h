#pragma once

#include "engine/Core/Math.h"

namespace Varnok {

// Draws an entity to a place; whoever opens a black hole gives it to those that fall in. Its system is in SwarmGroup.
struct BlackholeTag {};
struct BlackholeComponent {
    float attractionFactor = 0;                     // at the centre, and in each frame
    float attractionRadius = 1;                     // further out, it pushes away
    float attractionMax = 0, attractionMaxSqr = 0;  // of the velocity; the second one says when
    float attractionLineSpeed = 1, attractionTurnSpeed = 1;
    Engine::Vector3 velocity{}, centre{};
};

}  // namespace Varnok

#pragma once

#include "engine/Core/Math.h"

namespace VK_Battle {

// A point of the view, from (0, 0) at its lower left to (1, 1). Zero without a camera.
Engine::Vector3 InView(Engine::Vector2 share);
// Any point of its border: something comes into view there.
Engine::Vector3 AtEdgeOfView();

}  // namespace VK_Battle

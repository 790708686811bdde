#pragma once

#include "engine/Core/Math.h"

// Places on the ground that the camera shows. Without one they are all at zero.
namespace VK_Battle {

// A point of it, from (0, 0) at the lower left to (1, 1).
Engine::Vector3 InView(Engine::Vector2 point);
// Any point of its border: something comes into view there.
Engine::Vector3 AtEdgeOfView();

}  // namespace VK_Battle

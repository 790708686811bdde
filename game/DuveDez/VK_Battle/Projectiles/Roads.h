#pragma once

#include "engine/Core/Math.h"

namespace VK_Battle {

// Where something can come into view: any point of its border. Zero without a camera.
Engine::Vector3 AtEdgeOfView();

}  // namespace VK_Battle

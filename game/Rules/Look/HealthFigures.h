#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/Basics/Events/Hook.h"
#include "game/World/Damage/HealthComponents.h"

namespace Varnok {

// Starts the number that a borrowed effect shows; it knows itself when it is over.
inline Hook<const Engine::Ref<Engine::SceneObject>&, HealthAdjustType, int32_t> StartHealthFigure{"StartHealthFigure"};

}  // namespace Varnok

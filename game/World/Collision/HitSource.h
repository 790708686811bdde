#pragma once

#include "engine/Core/Enum.h"

namespace Varnok {

// What is behind the hits that the player is told of.
ENGINE_ENUM(HitSourceMode, int32_t, None = 0, Bullet = 1, Item = 2, Special = 3, Boss = 4)

// How the valid hits of an attack are shared out.
ENGINE_ENUM(OnceMode, int32_t, Average = 0, First = 1, Only = 2)

}  // namespace Varnok

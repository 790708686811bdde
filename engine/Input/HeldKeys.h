#pragma once

#include "engine/Core/Math.h"

namespace Engine {

// The keys that steer. The window fills it, and so do tests.
struct HeldKeys {
    static inline Vector2 Direction{0, 0};  // where the arrows point, or W, A, S and D: up to 1 long
};

}  // namespace Engine

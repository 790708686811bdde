#pragma once

#include "engine/Core/Math.h"

namespace Varnok {

// The colour that a unit is held at, for good.
struct LockColorComponent {
    Engine::Vector4 lockColor{1, 1, 1, 1};
};
// How transparent a soldier is, with its bar.
struct SyncAlphaTag {
    float alpha = 1;
};

}  // namespace Varnok

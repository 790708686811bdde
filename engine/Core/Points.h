#pragma once

#include "engine/Core/Numbers.h"

namespace Engine {

// Whole points of a sum with percents in it, which lies a hair beside the true one: 60% more than 10 are 15.999999, and
// 3% more than 33 are 33.99, so they stay 33.
inline int32_t Points(float value) {
    constexpr float Little = 0.005f;
    return Truncate(value + Little);
}

}  // namespace Engine

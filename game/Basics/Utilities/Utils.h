#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/Core/Math.h"
#include "engine/Core/Numbers.h"

namespace Varnok::Utils {

// Equal but for a millionth of the larger one. Nothing but 0 itself equals 0.
inline bool IsEqual(float a, float b) {
    constexpr float least = 8 * std::numeric_limits<float>::denorm_min();
    return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), least);
}
inline bool IsZero(float value) {
    return IsEqual(value, 0);
}
// 1 in place of 0.
inline float ZeroDivisor(float divisor) {
    return IsZero(divisor) ? 1 : divisor;
}

inline float LengthSqr(Engine::Vector3 v) {
    return glm::dot(v, v);
}

}  // namespace Varnok::Utils

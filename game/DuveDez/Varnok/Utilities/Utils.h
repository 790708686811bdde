#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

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

}  // namespace Varnok::Utils

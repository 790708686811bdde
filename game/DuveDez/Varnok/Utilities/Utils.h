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

// Whether a direction leads to the left of where somebody looks, seen from above.
inline bool IsLeft(Engine::Vector3 face, Engine::Vector3 direction) {
    direction = Engine::Normalize(direction);
    return face.z * direction.x - face.x * direction.z < 0;
}

}  // namespace Varnok::Utils

// Samples that were taken every `sampleRate` seconds.
namespace Varnok::EcsUtils {

// The last one before a time.
inline int32_t CalculateFrameIndex(float currentTime, float sampleRate) {
    return Engine::Truncate(currentTime / sampleRate);
}
// How far the time lies on the way from there to the next one, from 0 to 1.
inline float CalculateTimeOffset(int32_t frameIndex, float currentTime, float sampleRate) {
    return 1 / sampleRate * (currentTime - static_cast<float>(frameIndex) * sampleRate);
}

}  // namespace Varnok::EcsUtils

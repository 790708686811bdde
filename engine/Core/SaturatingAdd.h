#pragma once

#include <concepts>
#include <limits>
#include <type_traits>

namespace Engine {

// A sum that stays at the greatest or least number where it would go beyond, for numbers that come from outside.
template <std::integral T>
constexpr T SaturatingAdd(T a, std::type_identity_t<T> b) {
    T sum;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    return b < 0 ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}

}  // namespace Engine

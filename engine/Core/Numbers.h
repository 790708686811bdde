#pragma once

#include <bit>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <string_view>

#include "engine/Core/Enum.h"

namespace Engine {

// Toward zero; what doesn't fit becomes the nearest number that does, and not-a-number becomes 0. An endless duration
// has to be recognised before it gets here.
template <std::integral T = int32_t>
constexpr T Truncate(double value) {
    using Limits = std::numeric_limits<T>;
    if (value != value) return 0;
    // Compared with the powers of two beyond the range, which a double holds exactly.
    constexpr double beyond = static_cast<double>(uint64_t(1) << (Limits::digits - 1)) * 2;
    if (value >= beyond) return Limits::max();
    if (std::is_signed_v<T> ? value < -beyond : value <= -1) return Limits::min();
    return static_cast<T>(value);
}

// To the nearest whole number, halves to the even one: 0.5 and -0.5 give 0, 1.5 and 2.5 give 2.
inline double RoundEven(double value) {
    return std::nearbyint(value);
}
inline float RoundEven(float value) {
    return std::nearbyint(value);
}
// The same with some decimals; -2.25 with one decimal gives -2.2.
double RoundEven(double value, int decimals);
template <std::integral T>
T RoundEven(double value) {
    return Truncate<T>(RoundEven(value));
}

// The whole text must be one number that fits in T; blanks around it and a sign are allowed. Truth values read True and
// False in any case. 64-bit numbers are exact.
template <class T>
requires std::is_arithmetic_v<T> std::optional<T> Parse(std::string_view text);

// A member by name or by number.
template <class E>
requires std::is_enum_v<E> std::optional<E> Parse(std::string_view text) {
    if constexpr (NamedEnum<E>) {
        if (const auto value = EnumNamesOf(E()).Value(text)) return static_cast<E>(*value);
    }
    if (const auto number = Parse<std::underlying_type_t<E>>(text)) return static_cast<E>(*number);
    return std::nullopt;
}

// The lenient form: 0 or false for what can't be read.
template <class T>
T ParseOr0(std::string_view text) {
    return Parse<T>(text).value_or(T());
}

// 32-bit sums and products that wrap around, for hashes and generators.
constexpr int32_t WrapAdd(int32_t a, int32_t b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) + static_cast<uint32_t>(b));
}
constexpr int32_t WrapMultiply(int32_t a, int32_t b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) * static_cast<uint32_t>(b));
}

}  // namespace Engine

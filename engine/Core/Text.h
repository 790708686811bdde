#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"

namespace Engine {

// Values as text, the same on every machine: "." as the decimal point, no grouping, True and False, an enumeration by
// the name of its member (or its number when it has none), a vector as (x,y,z). Floating-point numbers get the shortest
// text that reads back; from 1E+15 up and below 1E-05 they are written with an exponent.
std::string ToText(double value);
std::string ToText(float value);
std::string ToText(std::string_view value);
std::string ToText(Vector2 value);
std::string ToText(Vector3 value);
std::string ToText(Vector4 value);
std::string ToText(Vector2Int value);
std::string ToText(Vector3Int value);
std::string ToText(Quaternion value);     // (x,y,z,w)
std::string ToText(const Colour& value);  // (r,g,b,a)
std::string ToText(const Rect& value);    // (x,y,width,height)

namespace Detail {
std::string SignedText(int64_t value);
std::string UnsignedText(uint64_t value);
std::string CharacterText(char32_t character);
}  // namespace Detail

template <std::integral T>
std::string ToText(T value) {
    if constexpr (std::same_as<T, bool>)
        return value ? "True" : "False";
    else if constexpr (std::same_as<T, char>)
        return std::string(1, value);
    else if constexpr (std::same_as<T, char16_t> || std::same_as<T, char32_t> || std::same_as<T, wchar_t>)
        return Detail::CharacterText(static_cast<char32_t>(value));
    else if constexpr (std::is_signed_v<T>)
        return Detail::SignedText(value);
    else
        return Detail::UnsignedText(value);
}

template <class E>
requires std::is_enum_v<E> std::string ToText(E value) {
    if constexpr (NamedEnum<E>) {
        const std::string_view name = EnumNamesOf(value).Name(static_cast<int64_t>(value));
        if (!name.empty()) return std::string(name);
    }
    // Widened, so that an enumeration over bytes prints as a number too.
    using Number = std::underlying_type_t<E>;
    if constexpr (std::is_signed_v<Number>)
        return Detail::SignedText(static_cast<Number>(value));
    else
        return Detail::UnsignedText(static_cast<Number>(value));
}

template <class T>
concept HasText = requires(const T& value) {
    { ToText(value) } -> std::convertible_to<std::string>;
};

// Without the blanks, tabs and line ends around it.
std::string_view Trim(std::string_view text);
// At least one part; neighbouring separators give empty parts.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator);
// An empty `from` replaces nothing.
std::string Replace(std::string_view text, std::string_view from, std::string_view to);

template <class Range>
std::string Join(const Range& range, std::string_view separator) {
    std::string text;
    bool first = true;
    for (const auto& element : range) {
        if (!std::exchange(first, false)) text += separator;
        text += ToText(element);
    }
    return text;
}

}  // namespace Engine

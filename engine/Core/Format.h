#pragma once

#include <array>
#include <concepts>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "engine/Core/Text.h"

namespace Engine {

// Thrown for a pattern that can't be read and for an index without an argument.
class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// One value to be formatted. Refers to the caller's texts, so it lives no longer than the call.
class FormatArgument {
public:
    // Bytes is the width of the original number, which shows in hexadecimal: -1 is ffff as a 16-bit number.
    struct Signed {
        int64_t Value;
        int Bytes;
    };
    struct Unsigned {
        uint64_t Value;
    };
    struct Named {
        std::string_view Name;  // empty for a number without a name
        Signed Number;
    };
    using Content =
        std::variant<std::monostate, bool, Signed, Unsigned, float, double, Named, std::string_view, std::string>;

    FormatArgument() = default;  // prints as nothing
    FormatArgument(std::nullptr_t) {}
    FormatArgument(const char* text) {
        if (text) m_content = std::string_view(text);
    }
    FormatArgument(std::string_view text) : m_content(text) {}
    FormatArgument(const std::string& text) : m_content(std::string_view(text)) {}
    template <class T>
    requires HasText<T> &&(!std::convertible_to<const T&, std::string_view>)FormatArgument(const T& value)
        : m_content(Take(value)) {}

    const Content& Get() const { return m_content; }

private:
    template <class T>
    static Content Take(const T& value) {
        if constexpr (std::same_as<T, bool> || std::same_as<T, float> || std::same_as<T, double>)
            return value;
        else if constexpr (std::is_enum_v<T>) {
            std::string_view name;
            if constexpr (NamedEnum<T>) name = EnumNamesOf(value).Name(static_cast<int64_t>(value));
            return Named{name, {static_cast<int64_t>(value), sizeof(T)}};
        } else if constexpr (std::same_as<T, char> || std::same_as<T, char16_t> || std::same_as<T, char32_t>)
            return ToText(value);
        else if constexpr (std::signed_integral<T>)
            return Signed{value, sizeof(T)};
        else if constexpr (std::unsigned_integral<T>)
            return Unsigned{value};
        else
            return std::string(ToText(value));
    }

    Content m_content;
};

// Fills a pattern that may come from data: Format("{0:D2}:{1:D2}", 3, 7) is "03:07"; {{ and }} stand for braces.
// Numbers take D and X (x) with a least number of digits, F with a number of decimals, G with a greatest number of
// digits, or a picture of digits such as 00, 0.0, #.# and 0%. Halves are rounded away from zero, judged on the digits
// that ToText prints.
template <class... A>
std::string Format(std::string_view pattern, const A&... arguments);
std::string FormatArguments(std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... A>
std::string Format(std::string_view pattern, const A&... arguments) {
    const std::array<FormatArgument, sizeof...(A)> list{FormatArgument(arguments)...};
    return FormatArguments(pattern, list);
}

}  // namespace Engine

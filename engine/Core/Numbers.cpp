/*
 * Rounds to a given number of decimals, and turns trimmed text into a bool or number only if the
 * whole text is valid and fits the type.
 */
#include "engine/Core/Numbers.h"

#include <charconv>

#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"

namespace Engine {

double RoundEven(double value, int decimals) {
    // Infinity and not-a-number fail the comparison below and come back unchanged.
    const double scale = std::pow(10.0, decimals), scaled = value * scale;
    // Numbers too large to have such decimals are whole already.
    return std::abs(scaled) < 0x1p52 ? RoundEven(scaled) / scale : value;
}

template <class T>
requires std::is_arithmetic_v<T> std::optional<T> Parse(std::string_view text) {
    text = Trim(text);
    if constexpr (std::same_as<T, bool>) {
        if (EqualsIgnoringCase(text, "True")) return true;
        if (EqualsIgnoringCase(text, "False")) return false;
        return std::nullopt;
    } else {
        // from_chars knows only the minus.
        if (text.starts_with('+')) {
            text.remove_prefix(1);
            // Without this, "+-5" would be read as -5.
            if (text.starts_with('-')) return std::nullopt;
        }
        // from_chars takes no minus for unsigned types, so the signed parser decides: "-0" gives 0
        // and "-5" nothing.
        if (std::is_unsigned_v<T> && text.starts_with('-')) {
            const auto zero = Parse<int64_t>(text);
            return zero == 0 ? std::optional<T>(0) : std::nullopt;
        }
        T value{};
        const char* end = text.data() + text.size();
        const auto [stop, error] = std::from_chars(text.data(), end, value);
        // Text left over, as in "12x", is refused like a number out of range, such as 300 for an
        // unsigned char. Empty text fails as well.
        if (error != std::errc() || stop != end) return std::nullopt;
        return value;
    }
}

// The template's body is in this source file, so other files can link only against the types
// instantiated here.
template std::optional<bool> Parse(std::string_view);
template std::optional<signed char> Parse(std::string_view);
template std::optional<unsigned char> Parse(std::string_view);
template std::optional<short> Parse(std::string_view);
template std::optional<unsigned short> Parse(std::string_view);
template std::optional<int> Parse(std::string_view);
template std::optional<unsigned> Parse(std::string_view);
template std::optional<long> Parse(std::string_view);
template std::optional<unsigned long> Parse(std::string_view);
template std::optional<long long> Parse(std::string_view);
template std::optional<unsigned long long> Parse(std::string_view);
template std::optional<float> Parse(std::string_view);
template std::optional<double> Parse(std::string_view);

}  // namespace Engine

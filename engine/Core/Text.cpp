/*
 * Turns numbers, vectors, colours and characters into text, and trims, splits and replaces in
 * text. A floating-point number goes through FloatText and Decimal::Shortest to Decimal::Text,
 * which picks plain or exponent form and takes the plain one from Whole and Fraction. Between them
 * a Decimal stands for 0.Digits times ten to the power of Point, with no digits meaning zero.
 * Compound values pass through TupleText, which calls ToText for each component.
 */
#include "engine/Core/Text.h"

#include <charconv>

#include "engine/Core/Decimal.h"
#include "engine/Core/Unicode.h"

namespace Engine {
namespace {
// Works on T itself, since the shortest digits depend on the type: widened to double, 0.1f would
// need many more than one digit.
template <class T>
Decimal ShortestDigits(T value) {
    char buffer[40];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific).ptr;
    std::string_view text(buffer, end);  // such as -1.25e-07
    Decimal decimal;
    if ((decimal.Negative = text.starts_with('-'))) text.remove_prefix(1);
    const size_t e = text.find('e');
    for (const char c : text.substr(0, e))
        if (c != '.') decimal.Digits += c;
    std::string_view exponent = text.substr(e + 1);
    // from_chars accepts a minus but no plus.
    if (exponent.starts_with('+')) exponent.remove_prefix(1);
    std::from_chars(exponent.data(), exponent.data() + exponent.size(), decimal.Point);
    // The point moves from behind the first digit to before it: -1.25e-07 gives the digits 125 and
    // Point -6.
    ++decimal.Point;
    // Also drops the sign, so that -0 prints as 0.
    if (decimal.Digits == "0") return {};
    return decimal;
}

template <class T>
std::string FloatText(T value) {
    // These have no digits or exponent for ShortestDigits to take apart.
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    return Decimal::Shortest(value).Text();
}

template <class... T>
std::string TupleText(T... values) {
    std::string text = "(";
    ((text += ToText(values), text += ','), ...);
    // Overwrites the comma after the last value.
    text.back() = ')';
    return text;
}
}  // namespace

Decimal Decimal::Shortest(double value) {
    return ShortestDigits(value);
}
Decimal Decimal::Shortest(float value) {
    return ShortestDigits(value);
}

// Keeps `count` significant digits, halves going away from zero. It rounds the decimal digits, not
// the binary value: 1.005 to three digits gives 1.01.
void Decimal::RoundToDigits(int count) {
    if (count >= static_cast<int>(Digits.size())) return;
    const bool up = count >= 0 && Digits[count] >= '5';
    Digits.resize(std::max(count, 0));
    // Nines that would carry are dropped, as trailing zeros aren't stored: 1996 cut to 199 becomes
    // 2. If all were nines, a 1 moves up one place: 9.99 to two digits is 10.
    if (up) {
        while (!Digits.empty() && Digits.back() == '9') Digits.pop_back();
        if (Digits.empty()) {
            Digits = "1";
            ++Point;
        } else {
            ++Digits.back();
        }
    }
    while (!Digits.empty() && Digits.back() == '0') Digits.pop_back();
    // Clears the sign and Point too, so -0.4 rounded to no digits is a plain zero.
    if (Digits.empty()) *this = {};
}

std::string Decimal::Whole() const {
    if (Point <= 0) return {};
    std::string whole = Digits.substr(0, Point);
    // Zeros fill the places up to the point: the digits 12 with Point 4 give 1200.
    whole.resize(Digits.empty() ? 0 : Point, '0');
    return whole;
}

std::string Decimal::Fraction() const {
    if (Point >= static_cast<int>(Digits.size())) return {};
    // A negative Point counts the zeros before the first digit: 125 with Point -2 gives 00125.
    return Point >= 0 ? Digits.substr(Point) : std::string(-Point, '0') + Digits;
}

std::string Decimal::Text() const {
    if (Digits.empty()) return "0";
    std::string text = Negative ? "-" : "";
    // Point is one more than the exponent, so 1E+15 has Point 16, while 0.00001 has -4 and stays
    // plain.
    if (Point > 15 || Point < -4) {
        const int exponent = Point - 1;
        text += Digits[0];
        if (Digits.size() > 1) text += '.' + Digits.substr(1);
        text += exponent < 0 ? "E-" : "E+";
        if (std::abs(exponent) < 10) text += '0';
        return text + std::to_string(std::abs(exponent));
    }
    const std::string whole = Whole(), fraction = Fraction();
    text += whole.empty() ? "0" : whole;
    if (!fraction.empty()) text += '.' + fraction;
    return text;
}

std::string ToText(double value) {
    return FloatText(value);
}
std::string ToText(float value) {
    return FloatText(value);
}
std::string ToText(std::string_view value) {
    return std::string(value);
}
std::string ToText(Vector2 value) {
    return TupleText(value.x, value.y);
}
std::string ToText(Vector3 value) {
    return TupleText(value.x, value.y, value.z);
}
std::string ToText(Vector4 value) {
    return TupleText(value.x, value.y, value.z, value.w);
}
std::string ToText(Vector2Int value) {
    return TupleText(value.x, value.y);
}
std::string ToText(Vector3Int value) {
    return TupleText(value.x, value.y, value.z);
}
std::string ToText(Quaternion value) {
    return TupleText(value.x, value.y, value.z, value.w);
}
std::string ToText(const Colour& value) {
    return TupleText(value.r, value.g, value.b, value.a);
}
std::string ToText(const Rect& value) {
    return TupleText(value.x, value.y, value.width, value.height);
}

std::string Detail::SignedText(int64_t value) {
    return std::to_string(value);
}
std::string Detail::UnsignedText(uint64_t value) {
    return std::to_string(value);
}
std::string Detail::CharacterText(char32_t character) {
    std::string text;
    AppendUtf8(text, character);
    return text;
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const size_t start = text.find_first_not_of(blanks);
    if (start == text.npos) return {};
    return text.substr(start, text.find_last_not_of(blanks) - start + 1);
}

// The parts point into `text` and last no longer than its characters. An empty separator gives the
// whole text as one part.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> parts;
    if (!separator.empty()) {
        for (size_t at; (at = text.find(separator)) != text.npos; text.remove_prefix(at + separator.size()))
            parts.push_back(text.substr(0, at));
    }
    parts.push_back(text);
    return parts;
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
    // An empty `from` would be found at 0 forever.
    if (from.empty()) return std::string(text);
    std::string result;
    // Goes on behind each match, so what `to` brings in isn't searched again.
    for (size_t at; (at = text.find(from)) != text.npos; text.remove_prefix(at + from.size())) {
        result += text.substr(0, at);
        result += to;
    }
    return result += text;
}

}  // namespace Engine

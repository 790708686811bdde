/*
 * Fills the fields of a pattern with arguments and turns numbers into text by the rules after the
 * colon. FormatArguments finds the fields and lets a Writer visit the content of the argument.
 * Whole numbers in D and X are written straight from their integer; the other formats go through a
 * Decimal, which is rounded on its decimal digits. What can't be read ends in a FormatError that
 * quotes the pattern or the number format.
 */
#include "engine/Core/Format.h"

#include <charconv>

#include "engine/Core/Decimal.h"

namespace Engine {
namespace {

[[noreturn]] void Fail(std::string_view message, std::string_view pattern) {
    throw FormatError(std::string(message) + ": " + std::string(pattern));
}

// Adds zeros on the left and never shortens: "7" with a least of 2 becomes "07", while "123"
// stays.
std::string Padded(std::string digits, int least) {
    if (static_cast<int>(digits.size()) < least) digits.insert(0, least - digits.size(), '0');
    return digits;
}

// The number after the letter of a pattern such as D2; `none` when there is none.
int Precision(std::string_view spec, int none) {
    if (spec.size() == 1) return none;
    int precision = 0;
    const char* end = spec.data() + spec.size();
    const auto [stop, error] = std::from_chars(spec.data() + 1, end, precision);
    // The number has to fill the rest of the spec and lie between 0 and 99, so "D2x", "D-1" and
    // "D100" are refused.
    if (error != std::errc() || stop != end || precision < 0 || precision > 99) Fail("unknown number format", spec);
    return precision;
}

// Rounding comes first, as it may carry into the whole part. The fraction is then filled up on the
// right: 2.5 with two decimals has the fraction "5", which becomes "50" and gives "2.50".
std::string FixedText(Decimal number, int decimals) {
    number.RoundToDecimals(decimals);
    std::string text = (number.Negative ? "-" : "") + Padded(number.Whole(), 1);
    if (decimals > 0) {
        std::string fraction = number.Fraction();
        fraction.resize(decimals, '0');
        text += '.' + fraction;
    }
    return text;
}

// A picture of the digits, such as "0.0#" or "0%", with other characters around it.
std::string PictureText(Decimal number, std::string_view picture) {
    const size_t start = picture.find_first_of("0#.");
    if (start == picture.npos) Fail("unknown number format", picture);
    size_t end = picture.find_first_not_of("0#.", start);
    if (end == picture.npos) end = picture.size();
    const std::string_view before = picture.substr(0, start), after = picture.substr(end);
    // The digits must form one unbroken run, so "0 0" is refused, and so are a comma or semicolon
    // on either side.
    if (after.find_first_of("0#.,;") != after.npos || before.find_first_of(",;") != before.npos)
        Fail("unknown number format", picture);
    const std::string_view digits = picture.substr(start, end - start);
    const size_t point = digits.find('.');
    const std::string_view whole = digits.substr(0, point);
    const std::string_view fraction = point == digits.npos ? std::string_view() : digits.substr(point + 1);
    if (fraction.find('.') != fraction.npos) Fail("unknown number format", picture);

    // A 0 asks for its digit and for all between it and the point.
    const size_t firstNeeded = whole.find('0'), lastNeeded = fraction.rfind('0');
    // For "#00.0#" the first 0 of the whole part is at 1 of 3, so at least two digits are written;
    // the last 0 of the fraction is at 0, so at least one decimal is.
    const int leastWhole = firstNeeded == whole.npos ? 0 : static_cast<int>(whole.size() - firstNeeded);
    const size_t leastFraction = lastNeeded == fraction.npos ? 0 : lastNeeded + 1;

    // Moving the point two places multiplies by 100, before rounding: 0.256 in "0%" becomes 25.6
    // and prints as "26%". Zero has no digits to move the point over.
    if (picture.find('%') != picture.npos && !number.Digits.empty()) number.Point += 2;
    number.RoundToDecimals(static_cast<int>(fraction.size()));
    std::string decimals = number.Fraction();
    if (decimals.size() < leastFraction) decimals.resize(leastFraction, '0');
    // The sign goes ahead of the text before the digits, not directly in front of them.
    std::string text = number.Negative ? "-" : "";
    text += before;
    text += Padded(number.Whole(), leastWhole);
    if (!decimals.empty()) text += '.' + decimals;
    return text += after;
}

// The spec must not be empty, as its first character is read unchecked; both callers deal with an
// empty one beforehand.
std::string DecimalText(Decimal number, std::string_view spec) {
    switch (spec[0]) {
        case 'F':
        case 'f': return FixedText(std::move(number), Precision(spec, 2));
        case 'G':
        case 'g':
            // Both G and G0 give 0 here, which means no rounding.
            if (const int digits = Precision(spec, 0)) number.RoundToDigits(digits);
            return number.Text();
        default: return PictureText(std::move(number), spec);
    }
}

template <class T>
std::string FloatText(T value, std::string_view spec) {
    // Infinities and NaN have no digits to arrange, so their spec is ignored, even one that would
    // otherwise be refused.
    if (spec.empty() || !std::isfinite(value)) return ToText(value);
    return DecimalText(Decimal::Shortest(value), spec);
}

// `bits` is the number as it lies in memory, which is what hexadecimal shows.
std::string WholeText(bool negative, uint64_t magnitude, uint64_t bits, std::string_view spec) {
    std::string digits = std::to_string(magnitude);
    const char letter = spec.empty() ? 'D' : spec[0];
    if (letter == 'D' || letter == 'd')
        return (negative ? "-" : "") + Padded(std::move(digits), spec.empty() ? 1 : Precision(spec, 1));
    if (letter == 'X' || letter == 'x') {
        // Sixteen digits are enough for 64 bits. to_chars writes no terminating zero, so the text
        // ends at the pointer it returns.
        char buffer[16];
        std::string text(buffer, std::to_chars(buffer, buffer + sizeof buffer, bits, 16).ptr);
        if (letter == 'X')
            std::transform(text.begin(), text.end(), text.begin(), [](char c) { return c >= 'a' ? c - 32 : c; });
        return Padded(std::move(text), Precision(spec, 1));
    }
    Decimal number;
    if (magnitude != 0) {
        number.Negative = negative;
        // Point is the number of digits before the decimal point, so it is taken before the
        // trailing zeros go: 1500 becomes the digits "15" with Point 4.
        number.Point = static_cast<int>(digits.size());
        digits.erase(digits.find_last_not_of('0') + 1);
        number.Digits = std::move(digits);
    }
    return DecimalText(std::move(number), spec);
}

// The visitor for the content of one argument. Texts and truth values ignore Spec.
struct Writer {
    std::string_view Spec;

    std::string operator()(std::monostate) const { return {}; }
    std::string operator()(bool value) const { return ToText(value); }
    std::string operator()(FormatArgument::Signed number) const {
        const auto bits = static_cast<uint64_t>(number.Value);
        // Keeps the bits of the original width, so that a negative 16-bit number doesn't show the
        // sign bits of its widened form. Eight bytes are a case apart because shifting a 64-bit
        // number by 64 is undefined.
        const uint64_t mask = number.Bytes < 8 ? (uint64_t(1) << number.Bytes * 8) - 1 : ~uint64_t(0);
        // Negating as unsigned also works for the lowest int64_t, whose magnitude doesn't fit in
        // the signed type.
        return WholeText(number.Value < 0, number.Value < 0 ? 0 - bits : bits, bits & mask, Spec);
    }
    std::string operator()(FormatArgument::Unsigned number) const {
        return WholeText(false, number.Value, number.Value, Spec);
    }
    std::string operator()(float value) const { return FloatText(value, Spec); }
    std::string operator()(double value) const { return FloatText(value, Spec); }
    std::string operator()(const FormatArgument::Named& value) const {
        // A spec asks for the number even where there is a name.
        return value.Name.empty() || !Spec.empty() ? (*this)(value.Number) : std::string(value.Name);
    }
    std::string operator()(std::string_view text) const { return std::string(text); }
    std::string operator()(const std::string& text) const { return text; }
};

}  // namespace

std::string FormatArguments(std::string_view pattern, std::span<const FormatArgument> arguments) {
    std::string text;
    for (size_t i = 0; i < pattern.size(); ++i) {
        const char c = pattern[i];
        if (c != '{' && c != '}') {
            text += c;
        } else if (i + 1 < pattern.size() && pattern[i + 1] == c) {
            text += c;
            ++i;
        } else {
            // A closing brace that gets here has no partner, so it fails in the same way as an
            // opening one without an end.
            const size_t end = c == '{' ? pattern.find('}', i) : pattern.npos;
            if (end == pattern.npos) Fail("a brace stands alone in the pattern", pattern);
            const std::string_view field = pattern.substr(i + 1, end - i - 1);
            const size_t colon = std::min(field.find(':'), field.size());
            size_t index = 0;
            const char* indexEnd = field.data() + colon;
            const auto [stop, error] = std::from_chars(field.data(), indexEnd, index);
            // The index must reach up to the colon or the end of the field, which refuses "{}",
            // "{-1}" and "{0 }". Arguments that no field names are ignored.
            if (error != std::errc() || stop != indexEnd) Fail("no index in the braces of the pattern", pattern);
            if (index >= arguments.size()) Fail("too few arguments for the pattern", pattern);
            // Without a colon, `colon` is the length of the field, and the min keeps substr within
            // it, which gives an empty spec.
            text += std::visit(Writer{field.substr(std::min(colon + 1, field.size()))}, arguments[index].Get());
            i = end;
        }
    }
    return text;
}

}  // namespace Engine

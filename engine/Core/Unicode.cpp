/*
 * Walks, converts and compares text held as UTF-8, with positions counted in UTF-16 units where a
 * function's name says so. The loops over characters go through TakeFrom, which removes one
 * character from the front of a view and turns broken input into U+FFFD, and run until the view is
 * empty. Case mapping comes from the C library, digits from Boost's tables, letters from both
 * together, and GB18030 from iconv.
 */
#include "engine/Core/Unicode.h"

#include <iconv.h>

#include <bit>
#include <boost/locale/utf.hpp>
#include <boost/spirit/home/support/char_encoding/unicode/query.hpp>
#include <cerrno>
#include <clocale>
#include <cwctype>
#include <memory>
#include <stdexcept>

namespace Engine {
namespace {
namespace utf = boost::locale::utf;
namespace ucd = boost::spirit::ucd;

constexpr char32_t Replacement = 0xFFFD;

// The text must not be empty, because a failed decode still removes a unit.
template <class Unit>
char32_t TakeFrom(std::basic_string_view<Unit>& text) {
    auto at = text.begin();
    const utf::code_point character = utf::utf_traits<Unit>::decode(at, text.end());
    const bool good = character != utf::illegal && character != utf::incomplete;
    // After a failure only one unit goes, even if decode read further, so a good character right
    // behind a broken one survives. It also means that a three-byte character cut off after two
    // bytes gives two replacements.
    text.remove_prefix(good ? static_cast<size_t>(at - text.begin()) : 1);
    return good ? character : Replacement;
}

size_t Units(char32_t character) {
    return character > 0xFFFF ? 2 : 1;
}

locale_t UnicodeLocale() {
    // Made once and kept; with a locale of its own, the result doesn't depend on what setlocale
    // has chosen for the process.
    static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    if (!locale) throw std::runtime_error("this system has no character tables");
    return locale;
}

std::string Convert(std::string_view text, const char* from, const char* to, std::string_view bad) {
    const std::unique_ptr<void, int (*)(iconv_t)> converter(iconv_open(to, from), iconv_close);
    if (converter.get() == reinterpret_cast<void*>(-1)) {
        throw std::runtime_error(std::string("this system can't convert ") + from + " to " + to);
    }
    std::string result;
    char buffer[1024];
    char* input = const_cast<char*>(text.data());
    size_t left = text.size();
    while (left > 0) {
        char* output = buffer;
        size_t space = sizeof buffer;
        const size_t status = iconv(converter.get(), &input, &left, &output, &space);
        result.append(buffer, output);
        // E2BIG only means that the buffer is full, and the next round goes on from where input
        // stands. Any other failure costs one input byte and puts bad in its place, so the loop
        // can't get stuck on it.
        if (status == static_cast<size_t>(-1) && errno != E2BIG) {
            result += bad;
            ++input, --left;
        }
    }
    return result;
}
}  // namespace

char32_t TakeCharacter(std::string_view& text) {
    return TakeFrom(text);
}

void AppendUtf8(std::string& text, char32_t character) {
    utf::utf_traits<char>::encode(utf::is_valid_codepoint(character) ? character : Replacement,
                                  std::back_inserter(text));
}

size_t Utf16Length(std::string_view text) {
    size_t units = 0;
    while (!text.empty()) units += Units(TakeCharacter(text));
    return units;
}

size_t Utf16ToByte(std::string_view text, size_t unit) {
    std::string_view rest = text;
    while (!rest.empty()) {
        const std::string_view before = rest;
        const size_t units = Units(TakeCharacter(rest));
        // A unit in the second half of a pair gives the start of its character. With an ASCII
        // letter, a four-byte character and another letter, units 1 and 2 both give byte 1, and
        // unit 3 gives byte 5.
        if (unit < units) return text.size() - before.size();
        unit -= units;
    }
    return text.size();
}

std::string_view Utf16Substring(std::string_view text, size_t start, size_t length) {
    text.remove_prefix(Utf16ToByte(text, start));
    // A pair split by the start is kept whole, one split by the end is left out.
    return text.substr(0, Utf16ToByte(text, length));
}

size_t Utf16Find(std::string_view text, std::string_view part) {
    const size_t at = text.find(part);
    return at == text.npos ? at : Utf16Length(text.substr(0, at));
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    while (!text.empty()) utf::utf_traits<char16_t>::encode(TakeCharacter(text), std::back_inserter(units));
    return units;
}

std::string FromUtf16(std::u16string_view text) {
    std::string result;
    while (!text.empty()) AppendUtf8(result, TakeFrom(text));
    return result;
}

std::string ToAscii(std::string_view text) {
    std::string ascii;
    while (!text.empty()) {
        const char32_t character = TakeCharacter(text);
        // A character outside ASCII gives as many question marks as it has UTF-16 units, so
        // positions by unit still fit.
        if (character < 0x80)
            ascii += static_cast<char>(character);
        else
            ascii.append(Units(character), '?');
    }
    return ascii;
}

std::string DecodeText(std::string_view bytes) {
    if (bytes.starts_with("\xEF\xBB\xBF")) return std::string(bytes.substr(3));
    const bool lowFirst = bytes.starts_with(Utf16Mark);
    if (!lowFirst && !bytes.starts_with("\xFE\xFF")) return std::string(bytes);
    std::u16string units;
    // Starts behind the two bytes of the mark; an odd byte at the end is dropped.
    for (size_t i = 2; i + 1 < bytes.size(); i += 2) {
        const auto first = static_cast<uint8_t>(bytes[i]), second = static_cast<uint8_t>(bytes[i + 1]);
        units += static_cast<char16_t>(lowFirst ? first | second << 8 : first << 8 | second);
    }
    return FromUtf16(units);
}

std::string EncodeUtf16(std::string_view text) {
    std::string bytes;
    for (const char16_t unit : ToUtf16(text)) {
        bytes += static_cast<char>(unit & 0xFF);
        bytes += static_cast<char>(unit >> 8);
    }
    return bytes;
}

bool IsLetter(char32_t character) {
    // The C library also counts digits and marks, and Boost's older table calls a letter whatever it doesn't know:
    // together they are right but for some marks of rare scripts.
    return iswalpha_l(character, UnicodeLocale()) && character <= 0x10FFFF
           && ucd::get_major_category(character) == ucd::properties::letter;
}

bool IsDigit(char32_t character) {
    // The range is tested first because Unicode, and the table with it, ends at U+10FFFF.
    return character <= 0x10FFFF && ucd::is_decimal_number(character);
}

char32_t ToLower(char32_t character) {
    return towlower_l(character, UnicodeLocale());
}

char32_t ToUpper(char32_t character) {
    return towupper_l(character, UnicodeLocale());
}

std::string ToLower(std::string_view text) {
    std::string lower;
    while (!text.empty()) AppendUtf8(lower, ToLower(TakeCharacter(text)));
    return lower;
}

std::string ToUpper(std::string_view text) {
    std::string upper;
    while (!text.empty()) AppendUtf8(upper, ToUpper(TakeCharacter(text)));
    return upper;
}

namespace {
// On success text is left at what follows the match, which EqualsIgnoringCase needs to tell an
// equal text from a longer one. On failure it may be partly used up, so FindIgnoringCase hands in
// a copy.
bool TakeIgnoringCase(std::string_view& text, std::string_view part) {
    while (!part.empty()) {
        if (text.empty() || ToLower(TakeCharacter(text)) != ToLower(TakeCharacter(part))) return false;
    }
    return true;
}
}  // namespace

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return TakeIgnoringCase(a, b) && a.empty();
}

size_t FindIgnoringCase(std::string_view text, std::string_view part) {
    // The result counts bytes, not UTF-16 units, and an empty part matches at 0. The test for an
    // empty rest has to come before the next TakeCharacter.
    for (std::string_view rest = text;; TakeCharacter(rest)) {
        std::string_view candidate = rest;
        if (TakeIgnoringCase(candidate, part)) return text.size() - rest.size();
        if (rest.empty()) return text.npos;
    }
}

std::string FromGb18030(std::string_view bytes) {
    return Convert(bytes, "GB18030", "UTF-8", "\xEF\xBF\xBD");
}

std::string ToGb18030(std::string_view text) {
    // Broken UTF-8 is mended first, so that one character gives one replacement.
    return Convert(FromUtf16(ToUtf16(text)), "UTF-8", "GB18030", "?");
}

}  // namespace Engine

#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Texts are UTF-8. Some rules count in UTF-16 units, where a character beyond U+FFFF takes two. Broken UTF-8 never
// fails: each bad byte reads as U+FFFD.
namespace Engine {

// Takes the first character off a text that isn't empty.
char32_t TakeCharacter(std::string_view& text);
void AppendUtf8(std::string& text, char32_t character);

size_t Utf16Length(std::string_view text);
// The byte at which the unit of that index starts, the text's size beyond its end. The second unit of a pair belongs to
// the character as a whole.
size_t Utf16ToByte(std::string_view text, size_t unit);
// The part from one unit on, by default to the end; clipped to the text.
std::string_view Utf16Substring(std::string_view text, size_t start, size_t length = std::string_view::npos);
// The unit at which `part` first occurs, or npos.
size_t Utf16Find(std::string_view text, std::string_view part);

std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);
// "?" for each UTF-16 unit outside of ASCII.
std::string ToAscii(std::string_view text);

// The content of a text file: UTF-16 is recognised by its byte-order mark, anything else is UTF-8. The
// mark isn't part of the text.
std::string DecodeText(std::string_view bytes);
// UTF-16, lower byte first; the mark stands at the start of a file only.
inline constexpr std::string_view Utf16Mark = "\xFF\xFE";
std::string EncodeUtf16(std::string_view text);

bool IsLetter(char32_t character);
bool IsDigit(char32_t character);  // decimal digits of all scripts
char32_t ToLower(char32_t character);
char32_t ToUpper(char32_t character);
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
// The byte at which `part` first occurs in any case, or npos.
size_t FindIgnoringCase(std::string_view text, std::string_view part);

// GB18030, the superset of code page 936. What can't be converted becomes "?" or U+FFFD.
std::string FromGb18030(std::string_view bytes);
std::string ToGb18030(std::string_view text);

}  // namespace Engine

#pragma once

#include <cstdint>
#include <iosfwd>
#include <optional>
#include <string>
#include <string_view>

// Bytes travel as std::string here, as they do in files and messages.
namespace Engine {

std::string Hex(std::string_view bytes);                               // lower case
std::string Md5(std::string_view bytes);                               // as 32 hexadecimal digits in lower case
std::string Md5(std::istream& bytes);                                  // of what is left in it, however long that is
std::string HmacSha256(std::string_view key, std::string_view bytes);  // 32 bytes
uint32_t Crc32(std::string_view bytes);

// The standard alphabet, with padding.
std::string ToBase64(std::string_view bytes);
// Nothing for a text that isn't Base64; blanks around it are allowed.
std::optional<std::string> FromBase64(std::string_view text);

std::string ZlibCompress(std::string_view bytes, int level = -1);  // up to 9, the smallest and slowest
std::string GzipCompress(std::string_view bytes);
// These throw std::runtime_error for damaged or unfinished data, and when the result would be larger than `limit`.
inline constexpr size_t DecompressedLimit = size_t(256) << 20;
std::string ZlibDecompress(std::string_view bytes, size_t limit = DecompressedLimit);
std::string GzipDecompress(std::string_view bytes, size_t limit = DecompressedLimit);

}  // namespace Engine

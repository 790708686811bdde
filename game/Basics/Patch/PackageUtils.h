#pragma once
// In reserve: for animations that come packed, each in a file of its own.

#include <optional>
#include <string>
#include <string_view>

#include "engine/Core/Enum.h"

namespace Varnok {

// The LZF format: runs of bytes as they are, and references up to 8 KiB back. The same input gives the same bytes on
// every machine.
namespace LZFUtils {

std::string Compress(std::string_view bytes);
std::string Decompress(std::string_view bytes);  // throws std::runtime_error for damaged data

}  // namespace LZFUtils

// Small files that hold one text: a byte for the type, a header with its length in front, and the data. Header and data
// are compressed and written as Base64.
namespace PackageUtils {

ENGINE_ENUM(FileType, uint8_t, Animation = 0)

struct FileData {
    FileType type = FileType::Animation;
    std::string data;
};

std::string Compress(std::string_view text);
std::string Decompress(std::string_view text);

std::string Pack(FileType type, std::string_view content);
std::optional<FileData> Parse(std::string_view bytes);  // none for anything else, with a line in the log
void Save(const std::string& path, FileType type, std::string_view content);
std::optional<FileData> Load(const std::string& path);

}  // namespace PackageUtils
}  // namespace Varnok

#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace Engine {

// Raw data: file contents, packets, pictures. Text is std::string.
using Bytes = std::vector<uint8_t>;

inline Bytes ToBytes(std::string_view text) {
    return Bytes(text.begin(), text.end());
}
inline std::string_view AsText(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}  // namespace Engine

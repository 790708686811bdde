#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace Varnok {

// A message as it travels.
using NetBytes = std::vector<uint8_t>;
using NetBytesView = std::span<const uint8_t>;

class NetDataUtils {
public:
    // Writes every byte with its index to the debug log, on one line.
    static void Log(NetBytesView bytes);
};

}  // namespace Varnok

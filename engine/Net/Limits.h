#pragma once

#include <cstdint>

// How much the other side of a connection can make this program keep in memory, in bytes. What it announces counts for
// nothing: memory grows with what has really arrived, and a connection that goes beyond these sizes ends.
namespace Engine::NetLimits {

inline constexpr uint64_t Message = 64 << 20;  // over a WebSocket, or as the body of a request
inline constexpr uint64_t Answer = 512 << 20;  // the body of an HTTP answer, which may be a download
inline constexpr uint32_t Header = 64 << 10;   // of either

}  // namespace Engine::NetLimits

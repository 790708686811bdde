#pragma once

#include <cstdint>

// Parameters of the battle royale.
namespace ParamId {
inline constexpr int32_t RoyaleHours = 89, RoyaleWaves = 161, RoyaleEventSeconds = 164;
}  // namespace ParamId

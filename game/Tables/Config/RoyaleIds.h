#pragma once

#include <cstdint>

// Parameters of the battle royale.
namespace ParamId {
inline constexpr int32_t RoyaleHours = 89, RoyaleWaves = 161, RoyaleEventSeconds = 164;
// The longest that each step takes: picking heroes, loading, a wave; what a place brings; the life of each wave's boss.
inline constexpr int32_t RoyaleSteps = 162, RoyalePoints = 163, RoyaleBosses = 165;
}  // namespace ParamId

namespace TextId {
inline constexpr int32_t LeaveBoard = 40, RoyaleLasted = 43, RoyaleFights = 44;
// A line tells who has thrown what: thrower, ThrowsAt, target, Throws, event.
inline constexpr int32_t RoyaleYou = 73, RoyaleThrows = 74, RoyaleThrowsAt = 75;
}  // namespace TextId

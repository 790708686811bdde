#pragma once

#include "game/Tables/Config/IdRanges.h"

// Levels by their id. Arena, trial island and battle royale have tables of maps of their own.
namespace MapIds {
inline constexpr IdRange Story{1, 8999}, Hidden{9000, 9999}, Collect{10000, 19999}, Boss{20000, 29999};
inline constexpr int32_t Island = 50001;  // of all battles of the trial island
}  // namespace MapIds

#pragma once

#include <cstdint>

// Rewards, costs and bonuses name anything by its id alone: the range tells what it is.
struct IdRange {
    int32_t First, Last;
    constexpr bool Has(int32_t id) const { return id >= First && id <= Last; }
};

namespace IdRanges {
inline constexpr IdRange Items{INT32_MIN, 9999}, Heroes{10000, 19999}, Soldiers{20000, 29999};
inline constexpr IdRange Equipment{30000, 39999}, Relics{80000, 89999};
inline constexpr IdRange Heads{100000, 109999}, Titles{110000, 119999}, Frames{120000, 129999};
}  // namespace IdRanges

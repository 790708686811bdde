#pragma once

#include <array>
#include <cstdint>
#include <utility>
#include <vector>

namespace Engine {

// Sorts by the bits from `first` to below `last` of each key and keeps the order of keys that are equal in these: for
// some thousand short keys several times faster than comparing them.
inline void RadixSort(std::vector<uint64_t>& keys, std::vector<uint64_t>& scratch, int first, int last) {
    constexpr int Digit = 11;
    scratch.resize(keys.size());
    for (int shift = first; shift < last; shift += Digit) {
        const uint64_t mask = (uint64_t(1) << std::min(Digit, last - shift)) - 1;
        std::array<uint32_t, 1 << Digit> places{};
        for (const uint64_t key : keys) ++places[key >> shift & mask];
        uint32_t place = 0;
        for (uint32_t& count : places) place += std::exchange(count, place);
        for (const uint64_t key : keys) scratch[places[key >> shift & mask]++] = key;
        keys.swap(scratch);
    }
}

}  // namespace Engine

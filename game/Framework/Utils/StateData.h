#pragma once
// In reserve: for numbered states, as the account of a server cluster keeps them.

#include <algorithm>
#include <cstdint>
#include <vector>

// Numbered states that are open or closed, all closed at first. There are eight for each byte; numbers beyond them
// answer false.
class StateData {
public:
    explicit StateData(uint32_t count = 8) : mStateData((size_t(count) + 7) / 8) {}

    std::vector<uint8_t> mStateData;

    void InitClear() { std::ranges::fill(mStateData, uint8_t(0)); }
    void InitOpen() { std::ranges::fill(mStateData, uint8_t(255)); }
    bool Open(uint32_t index) { return Set(index, true); }
    bool Close(uint32_t index) { return Set(index, false); }
    bool Set(uint32_t index, bool bOpen) {
        if (index / 8 >= mStateData.size()) return false;
        const int bit = 1 << index % 8;
        uint8_t& states = mStateData[index / 8];
        states = static_cast<uint8_t>(bOpen ? states | bit : states & ~bit);
        return true;
    }
    bool IsOpen(uint32_t index) const {
        return index / 8 < mStateData.size() && (mStateData[index / 8] >> index % 8 & 1) != 0;
    }
    bool HasOpen() const {
        return std::ranges::any_of(mStateData, [](uint8_t states) { return states != 0; });
    }
    // Whether some state is open in both; never for sets of different sizes.
    bool Compare(const StateData& other) const {
        if (mStateData.size() != other.mStateData.size()) return false;
        for (size_t i = 0; i < mStateData.size(); ++i)
            if ((mStateData[i] & other.mStateData[i]) != 0) return true;
        return false;
    }

    // The same with the bits of a number.
    static void SetState(int32_t& data, int32_t state, bool bSet) { data = bSet ? data | state : data & ~state; }
    static bool HasState(int32_t data, int32_t state) { return (data & state) != 0; }
};

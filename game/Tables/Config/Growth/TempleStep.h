#pragma once

#include <cstdint>
#include <vector>

// A reward of the temple's bar, with the progress that it takes. After the last one the bar begins anew.
struct TempleStep {
    int32_t Points = 0, Item = 0, Count = 0;

    static std::vector<TempleStep> All();
};

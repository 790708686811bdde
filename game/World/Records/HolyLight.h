#pragma once

#include <cstdint>

// On a unit: what each use of the holy light has given to it, and will take back.
struct HolyLightGuideBuff {
    static constexpr int BufferRoom = 2;
    int32_t press = 0;
    float increasedDamage = 0, damageReduction = 0;
};

#pragma once

#include <cstdint>

namespace Varnok {

struct FishComponent {
    int32_t value = 0;  // what its catch is worth
};

}  // namespace Varnok

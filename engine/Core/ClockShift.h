#pragma once

#include <cstdint>

namespace Engine {

// For tests: from now on, DateTime::UtcNow() is so many seconds ahead of the machine's clock.
void SetClockAhead(int64_t seconds);

}  // namespace Engine

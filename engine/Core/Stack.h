#pragma once

#include <string>
#include <vector>

namespace Engine {

// The functions that are being called, innermost first, as far as their names are known; `skip` leaves out the first.
// Slow: for errors only.
std::vector<std::string> StackTrace(int skip = 0);

}  // namespace Engine

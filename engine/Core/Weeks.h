#pragma once

namespace Engine {

// The first Monday after a day. Days are counted since the start of 1970.
template <class Day>
constexpr Day NextMonday(Day day) {
    constexpr Day first = 4;
    return day + 7 - (day + 7 - first) % 7;
}

}  // namespace Engine

#pragma once

#include <chrono>

#include "server/Clock.h"

namespace Server {

// How long a limit on purchases counts, as the tables of goods and of packs number it. Anything else never ends.
enum class Period : int32_t { Day = 1, Week = 2, Month = 3 };

// Weeks begin on Monday.
inline uint64_t WeekOf(uint64_t day) {
    constexpr uint64_t monday = 4;  // the first one of all days
    return (day + 7 - monday) / 7;
}
inline auto MonthOf(uint64_t day) {
    const std::chrono::year_month_day date{std::chrono::sys_days(std::chrono::days(day))};
    return date.year() / date.month();
}

inline bool IsOver(Period period, uint64_t since) {
    const uint64_t then = DayOf(since);
    switch (period) {
        case Period::Day: return then != Today();
        case Period::Week: return WeekOf(then) != WeekOf(Today());
        case Period::Month: return MonthOf(then) != MonthOf(Today());
    }
    return false;
}

}  // namespace Server

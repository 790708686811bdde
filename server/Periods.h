#pragma once

#include "server/Clock.h"

namespace Server {

// How long a limit on purchases counts, as the tables of goods and of packs number it. Anything else never ends.
enum class Period : int32_t { Day = 1, Week = 2, Month = 3 };

inline bool IsOver(Period period, uint64_t since) {
    switch (period) {
        case Period::Day: return DayOf(since) != Today();
        case Period::Week: return WeekAt(since) != WeekAt(TimeStamp());
        case Period::Month: return MonthAt(since).Number != MonthAt(TimeStamp()).Number;
    }
    return false;
}

}  // namespace Server

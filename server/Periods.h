#pragma once

#include "server/Clock.h"

// What begins anew with time asks here whether it has. Clocks are set back, and sometimes they have been wrong: what
// was left a little ahead of now still runs, and nothing happens twice. What lies further ahead than it ever lasts is
// over.
namespace Server {

// An empty battery sets it back by years, to before anybody could play. Nothing ends then.
inline bool IsClockLost() {
    constexpr uint64_t firstSeason = 1'767'196'800;  // began with 2026
    return TimeStamp() < firstSeason;
}

// Days, weeks, months or rounds, as they are counted.
inline bool HasGoneOn(uint64_t since, uint64_t now) {
    return since < now || since > now + 1;
}

// How long a limit on purchases counts, as the tables of goods and of packs number it. Anything else never ends.
enum class Period : int32_t { Day = 1, Week = 2, Month = 3 };

inline bool IsOver(Period period, uint64_t since) {
    switch (period) {
        case Period::Day: return HasGoneOn(DayOf(since), Today());
        case Period::Week: return HasGoneOn(WeekAt(since), WeekAt(TimeStamp()));
        case Period::Month: return HasGoneOn(MonthAt(since).Number, MonthAt(TimeStamp()).Number);
    }
    return false;
}

// A time that is never further ahead than `span` seconds; or else long ago.
inline uint64_t Believed(uint64_t time, uint64_t span) {
    return time <= TimeStamp() + span ? time : 0;
}

}  // namespace Server

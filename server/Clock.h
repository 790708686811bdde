#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>

#include "engine/Core/Date.h"
#include "engine/Core/Weeks.h"

// The two kinds of time in messages, in seconds since 1970. Nothing else tells an answer what time it is.
namespace Server {

// Tests put the clock forward, by seconds.
inline std::atomic<int64_t> ClockAhead = 0;

// When something was or will be: the end of an offer, the moment of a mail. The client compares and shows these.
inline uint64_t TimeStamp() {
    return static_cast<uint64_t>(Engine::UtcSeconds() + ClockAhead);
}

// What the clock on the server's wall shows, 8 hours ahead. Only the messages by which the client sets its own clock
// have it: S2CLogin and S2CStaticInfo.
constexpr uint64_t WallAhead = 8 * 3600;
inline uint64_t WallClock() {
    return TimeStamp() + WallAhead;
}

// Days begin at midnight on that wall. They are counted.
constexpr uint64_t ADay = 24 * 3600;
inline uint64_t DayOf(uint64_t timeStamp) {
    return (timeStamp + WallAhead) / ADay;
}
inline uint64_t Today() {
    return DayOf(TimeStamp());
}
inline uint64_t MidnightBefore(uint64_t day) {
    return day * ADay - WallAhead;
}
inline uint64_t Midnight() {  // the next one
    return MidnightBefore(Today() + 1);
}

// Weeks are counted, too.
inline uint64_t WeekAt(uint64_t timeStamp) {
    return Engine::NextMonday(DayOf(timeStamp)) / 7;
}
inline uint64_t EndOfWeek() {
    return MidnightBefore(Engine::NextMonday(Today()));
}

// Months of all years are counted, too.
struct Month {
    uint64_t Number;
    uint32_t OfTheYear;  // from 1
    uint64_t End;
};
inline Month MonthAt(uint64_t timeStamp) {
    using namespace std::chrono;
    const year_month_day date(sys_days(days(DayOf(timeStamp))));
    const auto year = static_cast<uint64_t>(static_cast<int>(date.year()));
    const auto month = static_cast<unsigned>(date.month());
    const sys_days next = (date.year() / date.month() + months(1)) / 1;
    return {year * 12 + month - 1, month, MidnightBefore(static_cast<uint64_t>(next.time_since_epoch().count()))};
}

// Events that come round for ever, each for so many days.
struct Round {
    uint64_t Number, Start, End;
};
inline Round RoundAt(uint64_t timeStamp, uint64_t days) {
    const uint64_t number = DayOf(timeStamp) / days;
    return {number, MidnightBefore(number * days), MidnightBefore((number + 1) * days)};
}

}  // namespace Server

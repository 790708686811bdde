#pragma once

#include <atomic>
#include <cstdint>
#include <ctime>

// The two kinds of time in messages, in seconds since 1970. Nothing else tells an answer what time it is.
namespace Server {

// Tests put the clock forward, by seconds.
inline std::atomic<int64_t> ClockAhead = 0;

// When something was or will be: the end of an offer, the moment of a mail. The client compares and shows these.
inline uint64_t TimeStamp() {
    return static_cast<uint64_t>(std::time(nullptr) + ClockAhead);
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
inline uint64_t Midnight() {  // the next one
    return (Today() + 1) * ADay - WallAhead;
}

}  // namespace Server

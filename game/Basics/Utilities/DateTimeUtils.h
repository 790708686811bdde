#pragma once
// In reserve: for records with dates in four bytes, and ids that tell their group.

#include <string>

#include "engine/Core/Date.h"

// Dates are local time.
namespace Varnok::DateTimeUtils {

using Engine::DateTime;

// --- A short form: seconds since 2010 began.

uint32_t Encode(DateTime time);
DateTime Decode(uint32_t time);
uint32_t Now();

inline DateTime CurrentDateTime() {
    return DateTime::LocalNow();
}
// From seconds since 1970, UTC.
DateTime GetDateTimeByUnixEpoch(uint32_t time);
// Throws std::out_of_range for a month that doesn't exist.
int DaysInMonth(int year, int month);
// Seconds until the next full hour.
uint32_t NextHourTime();

// --- Between two dates in either order, in whole units.

int64_t TimeDifference(DateTime begin, DateTime end);  // in ticks
uint32_t TimeDifferenceByDay(DateTime begin, DateTime end);
uint32_t TimeDifferenceByHour(DateTime begin, DateTime end);
uint32_t TimeDifferenceByMinute(DateTime begin, DateTime end);
uint32_t TimeDifferenceBySecond(DateTime begin, DateTime end);
uint32_t TimeDifferenceByMillisecond(DateTime begin, DateTime end);

}  // namespace Varnok::DateTimeUtils

namespace Varnok::IdentificationUtils {

// An id within a group: the number of the group stands above the lower bits.
constexpr uint32_t EncodeRelativeID(uint32_t majorID, uint32_t minorID, int32_t bit = 16) {
    return (majorID << (bit & 31)) + minorID;
}
constexpr uint32_t DecodeRelativeID(uint32_t majorID, uint32_t relativeID, int32_t bit = 16) {
    return relativeID - (majorID << (bit & 31));
}

// New ones each time.
int64_t GenerateIntID();
std::string GenerateStringID();

}  // namespace Varnok::IdentificationUtils

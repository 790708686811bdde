/*
 * Converts local dates to seconds since 2010 and back, measures the distance between dates, and
 * makes random ids. The distances in units go through Difference, which divides the ticks of
 * TimeDifference by the unit and drops the rest.
 */
#include "game/Basics/Utilities/DateTimeUtils.h"

#include "engine/Core/Format.h"
#include "engine/Core/Random.h"

namespace Varnok {

using Engine::DateTime;

namespace {

constexpr int64_t Second = DateTime::TicksPerSecond;

DateTime Epoch() {
    return {2010, 1, 1};
}
// 36 hours count as 1 day. The result has 32 bits, so milliseconds fit for gaps of up to about 49
// days.
uint32_t Difference(DateTime begin, DateTime end, int64_t unit) {
    return static_cast<uint32_t>(DateTimeUtils::TimeDifference(begin, end) / unit);
}

uint64_t RandomBits() {
    const uint64_t high = Engine::RandomSeed();
    return high << 32 | Engine::RandomSeed();
}

}  // namespace

// Drops the part of a second, so Decode returns the start of that second.
uint32_t DateTimeUtils::Encode(DateTime time) {
    return static_cast<uint32_t>((time.Ticks() - Epoch().Ticks()) / Second);
}
DateTime DateTimeUtils::Decode(uint32_t time) {
    return Epoch().AddSeconds(time);
}
uint32_t DateTimeUtils::Now() {
    return Encode(CurrentDateTime());
}
DateTime DateTimeUtils::GetDateTimeByUnixEpoch(uint32_t time) {
    return DateTime::FromUnixSeconds(time).ToLocal();
}
int DateTimeUtils::DaysInMonth(int year, int month) {
    // Built before December is answered, so that the constructor checks the arguments in that case
    // too; December has no month + 1. February 2024 runs from 1 February to 1 March: 29 days.
    const DateTime first(year, month, 1);
    return month == 12 ? 31 : static_cast<int>(TimeDifferenceByDay(first, DateTime(year, month + 1, 1)));
}
uint32_t DateTimeUtils::NextHourTime() {
    const DateTime now = CurrentDateTime();
    const int64_t hour = 3600 * Second;
    // On the full hour this is 3600, and within the last second before it 0, as fractions are
    // dropped.
    return static_cast<uint32_t>((hour - now.Ticks() % hour) / Second);
}

int64_t DateTimeUtils::TimeDifference(DateTime begin, DateTime end) {
    return std::abs(end.Ticks() - begin.Ticks());
}
uint32_t DateTimeUtils::TimeDifferenceByDay(DateTime begin, DateTime end) {
    return Difference(begin, end, 24 * 3600 * Second);
}
uint32_t DateTimeUtils::TimeDifferenceByHour(DateTime begin, DateTime end) {
    return Difference(begin, end, 3600 * Second);
}
uint32_t DateTimeUtils::TimeDifferenceByMinute(DateTime begin, DateTime end) {
    return Difference(begin, end, 60 * Second);
}
uint32_t DateTimeUtils::TimeDifferenceBySecond(DateTime begin, DateTime end) {
    return Difference(begin, end, Second);
}
uint32_t DateTimeUtils::TimeDifferenceByMillisecond(DateTime begin, DateTime end) {
    return Difference(begin, end, Second / 1000);
}

int64_t IdentificationUtils::GenerateIntID() {
    // The top bit becomes the sign, so ids can be negative.
    return static_cast<int64_t>(RandomBits());
}
std::string IdentificationUtils::GenerateStringID() {
    return Engine::Format("{0:x}", RandomBits());
}

}  // namespace Varnok

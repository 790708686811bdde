/*
 * Compares DateTime with the C library's calendar, with fixed text patterns and with a clock that
 * is set by hand. The first test takes one moment through seconds, text and back, so a fault in
 * either direction shows. The last one changes the TZ variable of the whole process and must put
 * it back before it ends.
 */
#include "engine/Core/Date.h"

#include <cstdlib>
#include <ctime>

#include "engine/Core/Format.h"
#include "engine/Core/Time.h"

using namespace Engine;

TEST(Date, AgreesWithTheCalendarOfTheSystem) {
    // From the first second of year 1 up to, but not including, year 10000. The step of 97 days
    // and 12345 seconds is no whole number of weeks or days, so weekday and time of day shift on
    // each round.
    for (int64_t seconds = -62135596800; seconds < 253402300800; seconds += 86400 * 97 + 12345) {
        const std::time_t time = seconds;
        std::tm expected{};
        gmtime_r(&time, &expected);
        char text[80];
        std::snprintf(text, sizeof text, "%04d-%02d-%02d %02d:%02d:%02d", expected.tm_year + 1900, expected.tm_mon + 1,
                      expected.tm_mday, expected.tm_hour, expected.tm_min, expected.tm_sec);
        const DateTime date = DateTime::FromUnixSeconds(seconds);
        ASSERT_EQ(date.Text(), text);
        ASSERT_EQ(date.Weekday(), expected.tm_wday);
        ASSERT_EQ(DateTime::Parse(text), date);
        ASSERT_EQ(date.UnixSeconds(), seconds);
    }
    // Ticks are 100 ns long and count from year 1: 62135596800 seconds times 10000000.
    EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), 621355968000000000);
}

TEST(Date, PatternsWriteAndRead) {
    const DateTime date(2024, 2, 9, 7, 5, 3);
    const std::pair<const char*, const char*> cases[] = {
        {"yyyyMMdd_HHmm", "20240209_0705"}, {"yyyyMMddHHmmss", "20240209070503"}, {"H:mm:ss d/M/yy", "7:05:03 9/2/24"}};
    for (const auto& [pattern, text] : cases) EXPECT_EQ(date.Text(pattern), text);
    EXPECT_EQ(Format("{0}", date), "2024-02-09 07:05:03");
    EXPECT_EQ(DateTime::Parse("20240209070503", "yyyyMMddHHmmss"), date);
    EXPECT_EQ(DateTime::Parse("7:05:03 9/2/24", "H:mm:ss d/M/yy"), date);
    for (const char* bad :
         {"", "2024-02-30 00:00:00", "2024-02-09", "2024-2-09 07:05:03", "2024-02-09 07:05:03x", "2024-02-09 24:00:00"})
        EXPECT_EQ(DateTime::Parse(bad), std::nullopt) << bad;
}

TEST(Date, WeeksStartOnMondayAndTheRangeEnds) {
    const DateTime monday(2024, 2, 26);
    // 86399 seconds is the last second of a day, so Sunday 23:59:59 must still belong to the
    // Monday before it.
    for (int day = 0; day < 7; ++day) EXPECT_EQ(monday.AddDays(day).AddSeconds(86399).StartOfWeek(), monday);
    EXPECT_EQ(monday.AddDays(-1).StartOfWeek(), DateTime(2024, 2, 19));
    EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
    // 257 is 1 in its low eight bits, so a month cut to a byte before the check would pass as
    // January.
    EXPECT_THROW(DateTime(2023, 257, 1), std::out_of_range);
    for (const int64_t seconds : {INT64_MAX, INT64_MIN, int64_t(253402300800)})
        EXPECT_THROW(DateTime::FromUnixSeconds(seconds), std::out_of_range);
}

TEST(Date, NowFollowsTheManualClockAndTheZone) {
    Time::Manual clock;
    const FixedDate fixed(DateTime(2024, 7, 1, 23, 59, 0));
    clock.Advance(60);
    EXPECT_EQ(DateTime::UtcNow(), DateTime(2024, 7, 2));

    const char* old = std::getenv("TZ");
    // Copied, because setenv may invalidate the pointer that getenv gave.
    const std::string zone = old ? old : "";
    // POSIX counts the offset westward, so -8 means eight hours ahead of UTC: midnight becomes
    // 08:00.
    setenv("TZ", "XXX-8", 1);
    tzset();
    EXPECT_EQ(DateTime::LocalNow(), DateTime(2024, 7, 2, 8));
    old ? setenv("TZ", zone.c_str(), 1) : unsetenv("TZ");
    tzset();
}

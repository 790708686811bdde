#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// A calendar date with the time of day, as a clock on the wall shows it: it doesn't know its zone. Holds the years 1 to
// 9999; whatever leads beyond throws std::out_of_range.
class DateTime {
public:
    static constexpr int64_t TicksPerSecond = 10'000'000;  // a tick is 100 ns

    constexpr DateTime() = default;  // the start of year 1
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    static DateTime FromTicks(int64_t ticksSinceYear1);
    static DateTime FromUnixSeconds(int64_t seconds);  // since the start of 1970
    static DateTime UtcNow();
    static DateTime LocalNow() { return UtcNow().ToLocal(); }
    // From UTC to the zone of this machine.
    DateTime ToLocal() const;

    int64_t Ticks() const { return m_ticks; }
    int64_t UnixSeconds() const;
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return static_cast<int>(m_ticks / (3600 * TicksPerSecond) % 24); }
    int Minute() const { return static_cast<int>(m_ticks / (60 * TicksPerSecond) % 60); }
    int Second() const { return static_cast<int>(m_ticks / TicksPerSecond % 60); }
    int Weekday() const;  // 0 is Sunday, 6 is Saturday

    DateTime StartOfDay() const;
    DateTime StartOfWeek() const;  // Monday, 0:00
    DateTime AddDays(int64_t days) const;
    DateTime AddSeconds(int64_t seconds) const;

    // yyyy, MM, dd, HH, mm and ss stand for their digits, a single letter for a number without a leading zero; any
    // other character for itself.
    std::string Text(std::string_view pattern = "yyyy-MM-dd HH:mm:ss") const;
    static std::optional<DateTime> Parse(std::string_view text, std::string_view pattern = "yyyy-MM-dd HH:mm:ss");

    auto operator<=>(const DateTime&) const = default;

private:
    int64_t m_ticks = 0;
};

inline std::string ToText(DateTime date) {
    return date.Text();
}
// Also with "/" or "T" as separators, without leading zeros, and without seconds or the time of day.
bool FromText(std::string_view text, DateTime& date);

// Seconds since the start of 1970, UTC.
int64_t UtcSeconds();

// For tests: while it lives, UtcNow() starts at the given date and moves on with Time::Real().
class FixedDate {
public:
    explicit FixedDate(DateTime utc);
    ~FixedDate();
};

}  // namespace Engine

/*
 * Computes calendar dates on a single count of ticks since the start of year 1, and reads and
 * writes them as text. The calendar types of std::chrono serve only to turn days into year, month,
 * day and weekday and back; the time of day is plain division. Dates that are computed from others
 * pass through FromTicks, which keeps them in range. UtcNow is the source of the current time and
 * depends on two shared settings: a FixedDate, which goes first, and the shift from SetClockAhead.
 */
#include "engine/Core/Date.h"

#include <ctime>

#include "engine/Core/ClockShift.h"
#include "engine/Core/Text.h"
#include "engine/Core/Time.h"

namespace Engine {
namespace {
constexpr int64_t TicksPerDay = 24 * 3600 * DateTime::TicksPerSecond;
constexpr int64_t UnixStart = 719'162 * TicksPerDay;  // 1970
constexpr int64_t End = 3'652'059 * TicksPerDay;      // the year 10000

// The date that was set, and what Time::Real() showed at that moment.
struct Fixed {
    int64_t Ticks;
    double Start;
};
std::optional<Fixed> g_fixed;
std::atomic<int64_t> g_ahead = 0;  // seconds

// The time of day goes first, so that the division is exact. Otherwise noon on 31 December 1969,
// half a day before UnixStart, would be rounded towards zero and land on 1 January 1970.
std::chrono::sys_days DaysOf(int64_t ticks) {
    return std::chrono::sys_days(std::chrono::days((ticks - ticks % TicksPerDay - UnixStart) / TicksPerDay));
}

std::chrono::year_month_day CalendarOf(int64_t ticks) {
    return DaysOf(ticks);
}

// The run of equal letters at the start of a pattern, when they stand for a number.
size_t FieldLength(std::string_view pattern) {
    // Upper and lower case differ: M is the month, m the minute. "yyyy-MM" gives 4, "-MM" gives 0.
    // The pattern must not be empty; both callers loop only while something is left of it.
    if (std::string_view("yMdHms").find(pattern[0]) == std::string_view::npos) return 0;
    return std::min(pattern.find_first_not_of(pattern[0]), pattern.size());
}
}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    // Checked first, because the calendar types keep only the lowest bits.
    const bool inRange = year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 && day <= 31 && hour >= 0
                         && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day))};
    // The range check lets 30 February through; ok() knows the length of each month and the leap
    // years.
    if (!inRange || !date.ok()) throw std::out_of_range("no such date");
    const int64_t days = std::chrono::sys_days(date).time_since_epoch().count();
    m_ticks = UnixStart + days * TicksPerDay + (hour * 3600 + minute * 60 + second) * TicksPerSecond;
}

// The end is exclusive: the last date allowed is one tick before the year 10000.
DateTime DateTime::FromTicks(int64_t ticks) {
    if (ticks < 0 || ticks >= End) throw std::out_of_range("date beyond the years 1 to 9999");
    DateTime date;
    date.m_ticks = ticks;
    return date;
}

DateTime DateTime::FromUnixSeconds(int64_t seconds) {
    return FromTicks(UnixStart).AddSeconds(seconds);
}

DateTime DateTime::UtcNow() {
    // A fixed date ignores the shift of SetClockAhead.
    if (g_fixed)
        return FromTicks(g_fixed->Ticks + static_cast<int64_t>((Time::Real() - g_fixed->Start) * TicksPerSecond));
    using Tick = std::chrono::duration<int64_t, std::ratio<1, TicksPerSecond>>;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return FromTicks(UnixStart + std::chrono::duration_cast<Tick>(now).count()).AddSeconds(g_ahead);
}

DateTime DateTime::ToLocal() const {
    const std::time_t seconds = UnixSeconds();
    std::tm local{};
    if (!localtime_r(&seconds, &local)) return *this;
    // The offset is the one in force at that moment, daylight saving included. It is added
    // whatever the date holds, so calling this on a local date shifts it a second time.
    return AddSeconds(local.tm_gmtoff);
}

int64_t DateTime::UnixSeconds() const {
    // Both sides are divided before subtracting, which rounds down before 1970 too: half a second
    // before it gives -1, where dividing the difference would give 0.
    return m_ticks / TicksPerSecond - UnixStart / TicksPerSecond;
}

int DateTime::Year() const {
    return static_cast<int>(CalendarOf(m_ticks).year());
}
int DateTime::Month() const {
    return static_cast<int>(static_cast<unsigned>(CalendarOf(m_ticks).month()));
}
int DateTime::Day() const {
    return static_cast<int>(static_cast<unsigned>(CalendarOf(m_ticks).day()));
}
int DateTime::Weekday() const {
    return static_cast<int>(std::chrono::weekday(DaysOf(m_ticks)).c_encoding());
}

DateTime DateTime::StartOfDay() const {
    return FromTicks(m_ticks - m_ticks % TicksPerDay);
}

DateTime DateTime::StartOfWeek() const {
    // Days since Monday: Monday is 1 and goes back (1 + 6) % 7 = 0 days, Wednesday 2, Sunday as 0
    // goes back 6. The first day of year 1 is a Monday, so this never leads before the range.
    return StartOfDay().AddDays(-((Weekday() + 6) % 7));
}

DateTime DateTime::AddDays(int64_t days) const {
    // Checked before multiplying, which could overflow. Within these bounds even the sum with
    // m_ticks fits 64 bits, and FromTicks decides about the result.
    if (days > End / TicksPerDay || days < -End / TicksPerDay)
        throw std::out_of_range("date beyond the years 1 to 9999");
    return FromTicks(m_ticks + days * TicksPerDay);
}

DateTime DateTime::AddSeconds(int64_t seconds) const {
    constexpr int64_t most = End / TicksPerSecond;
    if (seconds > most || seconds < -most) throw std::out_of_range("date beyond the years 1 to 9999");
    return FromTicks(m_ticks + seconds * TicksPerSecond);
}

std::string DateTime::Text(std::string_view pattern) const {
    std::string text;
    while (!pattern.empty()) {
        const size_t length = FieldLength(pattern);
        int number = 0;
        switch (length ? pattern[0] : 0) {
            // One or two letters give the year within its century: 2005 is "5" with "y" and "05"
            // with "yy".
            case 'y': number = length > 2 ? Year() : Year() % 100; break;
            case 'M': number = Month(); break;
            case 'd': number = Day(); break;
            case 'H': number = Hour(); break;
            case 'm': number = Minute(); break;
            case 's': number = Second(); break;
            default:
                text += pattern[0];
                pattern.remove_prefix(1);
                // Goes on with the outer loop, past the number output below.
                continue;
        }
        const std::string digits = ToText(number);
        // Fills up but never cuts: minute 5 is "05" with "mm", and day 12 stays "12" with "d".
        if (digits.size() < length) text.append(length - digits.size(), '0');
        text += digits;
        pattern.remove_prefix(length);
    }
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern) {
    // What the pattern leaves out keeps a default: 1 for the parts of the date, and 0 for those of
    // the time, which the map adds when they are read at the end.
    std::map<char, int> fields{{'y', 1}, {'M', 1}, {'d', 1}};
    text = Trim(text);
    while (!pattern.empty()) {
        const size_t length = FieldLength(pattern);
        if (length == 0) {
            if (!text.starts_with(pattern[0])) return std::nullopt;
            text.remove_prefix(1);
            pattern.remove_prefix(1);
            continue;
        }
        // A single letter may have two digits, a longer field has exactly its own.
        const size_t most = length == 1 ? 2 : length;
        size_t digits = 0;
        int number = 0;
        while (digits < most && digits < text.size() && text[digits] >= '0' && text[digits] <= '9')
            number = number * 10 + (text[digits++] - '0');
        if (digits == 0 || (length > 1 && digits < length) || digits > 4) return std::nullopt;
        // Short years belong to this century: "24" is 2024, the counterpart of what Text writes
        // for them.
        if (pattern[0] == 'y' && length <= 2) number += 2000;
        fields[pattern[0]] = number;
        text.remove_prefix(digits);
        pattern.remove_prefix(length);
    }
    if (!text.empty()) return std::nullopt;
    // The fields were read as bare numbers; the constructor judges them, so month 13 or 30
    // February ends as nothing.
    try {
        return DateTime(fields['y'], fields['M'], fields['d'], fields['H'], fields['m'], fields['s']);
    } catch (const std::out_of_range&) {
        return std::nullopt;
    }
}

bool FromText(std::string_view text, DateTime& date) {
    std::string plain(text);
    std::replace(plain.begin(), plain.end(), '/', '-');
    std::replace(plain.begin(), plain.end(), 'T', ' ');
    // Single letters also take two digits, so "03" and "3" both fit. "2024/3/5T7:30" becomes
    // "2024-3-5 7:30" and matches the second pattern. Parse wants the whole text used up, so a
    // zone mark such as "Z" at the end is refused. On failure `date` stays as it was.
    for (const char* pattern : {"yyyy-M-d H:m:s", "yyyy-M-d H:m", "yyyy-M-d"}) {
        if (const auto read = DateTime::Parse(plain, pattern)) {
            date = *read;
            return true;
        }
    }
    return false;
}

int64_t UtcSeconds() {
    return DateTime::UtcNow().UnixSeconds();
}

void SetClockAhead(int64_t seconds) {
    // Replaces an earlier shift instead of adding to it; 0 returns to the machine's clock.
    g_ahead = seconds;
}

// There is one slot for all of these objects, so let only one live at a time: a second replaces
// the date, and the end of either clears it.
FixedDate::FixedDate(DateTime utc) {
    g_fixed = {utc.Ticks(), Time::Real()};
}

FixedDate::~FixedDate() {
    g_fixed.reset();
}

}  // namespace Engine

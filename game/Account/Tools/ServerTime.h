#pragma once

#include <cstdint>
#include <string>

#include "game/Framework/Triggers/TriggerBus.h"

namespace VK_UI {

// A day has begun on the server's clock, and with it maybe a week, a month or an event. The account is on its way, and
// whatever a screen asks for now comes after it:
//     Hear(NewDayBegins, [this] { Load(); });
inline constexpr AI::Event<int64_t> NewDayBegins{"NEW_DAY_START"};

// The server's clock, in seconds since 1970, and texts for its times. The times in messages lie 8 hours behind it:
// bAddHour and badd8 say which of the two is meant. The clock doesn't follow changes of the device's clock. Times may
// hold any number: what no calendar knows counts as endless.
class ServerTime {
public:
    static constexpr int64_t MessageOffset = 8 * 3600;
    static constexpr int64_t Day = 24 * 3600;

    static int64_t GetNowClientSecondTime();
    static int64_t GetNowServerSecondTime(bool bAddHour);
    static void SetServerTime(int64_t serverSecondTime);  // at a log-in
    // The server has noticed that this clock may be wrong: the machine has slept, for instance, over midnight even.
    static void Correct(int64_t serverSecondTime);
    static int64_t Today();  // the number of the day that has begun here
    static std::string GetServerDateTime();
    static int32_t GetServerNowMonthDays();  // days of the month
    // As messages give times. Days begin at the server's midnight, weeks on its Mondays.
    static uint64_t EndOfDay();
    static uint64_t EndOfWeek();
    // From now to a time as messages give it; negative for one that has passed.
    static int64_t SecondsUntil(uint64_t timeStamp);
    // Whether an offer, an event or the like is there now: from one time to another, as messages give them.
    static bool IsOpen(uint64_t start, uint64_t end);
    static int64_t Add8HourServerTime(uint64_t serverSecond);
    static bool CheckOverServerTime(int64_t serverSecond);
    static bool CheckServerTimeInToday(int64_t serverSecondTime);

    static std::string ConvertTimeStamp(uint64_t timeStamp);
    static std::string ConvertTimeStampDay(uint64_t timeStamp);
    static std::string ConvertTimeStampMinAndS(uint64_t timeStamp, bool badd8);
    static std::string ConvertTimeStampHour(uint64_t timeStamp, bool badd8);
    static std::string ConvertTimeStampHourNoText(uint64_t timeStamp, bool badd8);
    static std::string ConvertTimeStampDayHour(uint64_t timeStamp, bool badd8);

    // In words; screens show it with UIFormBase::CountDown.
    static std::string TimeLeft(uint64_t EndTime);

private:
    static void StartNextDayTimer();
    static void BeginDay(int64_t since);
};

}  // namespace VK_UI

/*
 * Runs the server's clock as an offset to the seconds counted since program start. SetServerTime
 * fixes the offset and starts a timer for the next midnight; that timer announces the day and then
 * starts its successor. Correct also sets the clock, and announces a day itself if the clock has
 * moved to another one. Days and dates are reckoned in the server's own time, and MessageOffset
 * leads from there to the times in messages and back.
 */
#include "game/Account/Tools/ServerTime.h"

#include "engine/Core/Date.h"
#include "engine/Core/Format.h"
#include "engine/Core/Log.h"
#include "engine/Core/Time.h"
#include "engine/Core/Weeks.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/Tools/Language.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Tables/Messages/C2SFlush.h"

namespace VK_UI {
namespace {

using Engine::DateTime;
using Engine::Format;

// What the device's clock showed at program start. From there on real time counts.
int64_t StartSecond() {
    // Static, so the device's clock is read only at the first call. If it shows 1000 after 30
    // seconds of running, the start is 970, and later calls need only the running time.
    static const int64_t start = DateTime::LocalNow().UnixSeconds() - static_cast<int64_t>(Engine::Time::Real());
    return start;
}

// Until the server's time is first set this is 0, and the device's local time stands in for it.
int64_t msServerOffsetClientTime = 0;
// 0 until the clock is first set, which Correct relies on.
int64_t msToday = 0;
Engine::Ref<AI::Timer> mWaitNextDayTimer;

// Far beyond all dates, and yet small enough to reckon with.
constexpr int64_t Endless = std::numeric_limits<int64_t>::max() / 4;

// Cutting off both ends leaves room to add MessageOffset or subtract the present time without
// overflow.
int64_t Bounded(int64_t seconds) {
    return std::clamp(seconds, -Endless, Endless);
}
int64_t Bounded(uint64_t seconds) {
    // Compared while still unsigned, because a huge stamp would turn negative in the cast and seem
    // long past.
    return static_cast<int64_t>(std::min<uint64_t>(seconds, Endless));
}

DateTime At(uint64_t timeStamp, bool badd8) {
    return DateTime::FromUnixSeconds(Bounded(timeStamp) + (badd8 ? ServerTime::MessageOffset : 0));
}

}  // namespace

int64_t ServerTime::GetNowClientSecondTime() {
    return StartSecond() + static_cast<int64_t>(Engine::Time::Real());
}

int64_t ServerTime::GetNowServerSecondTime(bool bAddHour) {
    // When the server's clock stands at 100000, true gives 100000 and false gives 71200, the same
    // moment as messages write it.
    return GetNowClientSecondTime() + msServerOffsetClientTime - (bAddHour ? 0 : MessageOffset);
}

// Takes the server's own time, not the time of messages: GetNowServerSecondTime(true) gives this
// value right afterwards.
void ServerTime::SetServerTime(int64_t serverSecondTime) {
    // The clock moves on from here, and always shows a date.
    static const int64_t last = DateTime(9000, 1, 1).UnixSeconds();
    serverSecondTime = std::clamp<int64_t>(serverSecondTime, 0, last);
    const int64_t client = GetNowClientSecondTime();
    msServerOffsetClientTime = serverSecondTime - client;
    LOG::log("====> 当前服务器时间: " + GetServerDateTime());
    LOG::log(Format("====> 客户端时间为: {0} >>> {1}, 与服务器相差{2}", DateTime::LocalNow().Text(), client,
                    client - serverSecondTime));
    StartNextDayTimer();
}

void ServerTime::Correct(int64_t serverSecondTime) {
    // Both must be read before SetServerTime overwrites the day and the offset they come from.
    const int64_t day = msToday, before = GetNowServerSecondTime(true);
    SetServerTime(serverSecondTime);
    // A day of 0 means that the clock had not been set before, so no change of day is announced. A
    // step back to an earlier day counts as a change too.
    if (day && msToday != day) BeginDay(before);
}

int64_t ServerTime::Today() {
    return msToday;
}

std::string ServerTime::GetServerDateTime() {
    return DateTime::FromUnixSeconds(GetNowServerSecondTime(true)).Text();
}

// For a February of 28 days, 31 days after the first is 4 March, and 32 - 4 = 28. A month of 31
// days leads to the first of the next, and 32 - 1 = 31.
int32_t ServerTime::GetServerNowMonthDays() {
    const DateTime now = DateTime::FromUnixSeconds(GetNowServerSecondTime(true));
    // 31 days after the first, the next month is as many days old as this one is shorter than that.
    return 32 - DateTime(now.Year(), now.Month(), 1).AddDays(31).Day();
}

uint64_t ServerTime::EndOfDay() {
    // The division drops the time of day. At 100000 it is day 1, which ends at 172800, or 144000
    // in messages.
    return static_cast<uint64_t>((GetNowServerSecondTime(true) / Day + 1) * Day - MessageOffset);
}

uint64_t ServerTime::EndOfWeek() {
    // NextMonday works with day numbers, so the time of day is divided away before and the result
    // multiplied back.
    return static_cast<uint64_t>(Engine::NextMonday(GetNowServerSecondTime(true) / Day) * Day - MessageOffset);
}

int64_t ServerTime::SecondsUntil(uint64_t timeStamp) {
    // Both sides are in the time of messages, hence the false.
    return Bounded(timeStamp) - GetNowServerSecondTime(false);
}

bool ServerTime::IsOpen(uint64_t start, uint64_t end) {
    // Both end points belong to the span. An end of 0 is a time long past, not a missing limit.
    return SecondsUntil(start) <= 0 && SecondsUntil(end) >= 0;
}

int64_t ServerTime::Add8HourServerTime(uint64_t serverSecond) {
    return Bounded(serverSecond) + MessageOffset;
}

bool ServerTime::CheckOverServerTime(int64_t serverSecond) {
    // A time equal to the present one is not over yet.
    return Bounded(serverSecond) + MessageOffset < GetNowServerSecondTime(true);
}

bool ServerTime::CheckServerTimeInToday(int64_t serverSecondTime) {
    const int64_t now = GetNowServerSecondTime(true);
    const int64_t day = now - now % Day;
    const int64_t asked = Bounded(serverSecondTime) + MessageOffset;
    // Midnight belongs to the day it begins: with the clock at 100000, a message time of 57600 is
    // 86400 here, the first second of today.
    return day <= asked && asked < day + Day;
}

void ServerTime::StartNextDayTimer() {
    // Each setting of the clock comes through here, and without the stop the former timer would
    // announce a day as well.
    if (mWaitNextDayTimer) mWaitNextDayTimer->Stop();
    const int64_t now = GetNowServerSecondTime(true);
    msToday = now / Day;
    // In milliseconds, with 2 seconds on top so that the clock is past midnight when the timer
    // fires, though fractions of seconds were dropped. An hour before midnight gives 3602000.
    const auto wait = static_cast<int32_t>((Day - now % Day) * 1000 + 2000);
    // Real time: the day doesn't end sooner in a battle that runs at double speed.
    mWaitNextDayTimer = AI::Timer::WaitSecond(
        wait,
        [now] {
            // Hands on the time at which this timer was started, which lies before the midnight.
            BeginDay(now);
            StartNextDayTimer();
        },
        true);
}

void ServerTime::BeginDay(int64_t since) {
    LOG::log("服务器新的一天开始: " + GetServerDateTime());
    // Has to go out before the event is posted, because hearers count on the account being asked
    // for ahead of their own requests.
    Send(*VKTools::CreateFlushMsg());
    AI::TriggerBus::PostTrigger(NewDayBegins, since);
}

std::string ServerTime::ConvertTimeStamp(uint64_t timeStamp) {
    const DateTime time = At(timeStamp, true);
    return ConvertTimeStampDay(timeStamp) + Format(" {0:D2}:{1:D2}:{2:D2}", time.Hour(), time.Minute(), time.Second());
}

std::string ServerTime::ConvertTimeStampDay(uint64_t timeStamp) {
    const DateTime time = At(timeStamp, true);
    return Format("{0}{1}{2}{3}{4}{5}", time.Year(), Language(26), time.Month(), Language(27), time.Day(),
                  Language(28));
}

// Numbers stay unpadded here and in the texts below: 5 minutes and 3 seconds give 5:3.
std::string ServerTime::ConvertTimeStampMinAndS(uint64_t timeStamp, bool badd8) {
    const DateTime time = At(timeStamp, badd8);
    return Format("{0}:{1}", time.Minute(), time.Second());
}

// The try spans the whole body, so an exception from the date or the texts ends in a log entry and
// a fixed text instead of reaching the caller.
std::string ServerTime::ConvertTimeStampHour(uint64_t timeStamp, bool badd8) try {
    const DateTime time = At(timeStamp, badd8);
    return Format("{0}{1}:{2}{3}:{4}{5}", time.Hour(), Language(16), time.Minute(), Language(17), time.Second(),
                  Language(18));
} catch (const std::exception& error) {
    Engine::Log::Error(std::string("异常") + error.what());
    return "错误时间";
}

std::string ServerTime::ConvertTimeStampHourNoText(uint64_t timeStamp, bool badd8) {
    const DateTime time = At(timeStamp, badd8);
    return Format("{0}:{1}:{2}", time.Hour(), time.Minute(), time.Second());
}

std::string ServerTime::ConvertTimeStampDayHour(uint64_t timeStamp, bool badd8) {
    const DateTime time = At(timeStamp, badd8);
    return Format("{0}{1}{2}{3}", time.Day(), Language(12), time.Hour(), Language(16));
}

std::string ServerTime::TimeLeft(uint64_t EndTime) {
    // A time that has passed shows as zero, not as negative numbers.
    const int64_t left = std::max<int64_t>(SecondsUntil(EndTime), 0);
    const int64_t days = left / Day, hours = left / 3600 % 24, minutes = left / 60 % 60, seconds = left % 60;
    const std::string hourText = Language("16"), minuteText = Language("17");
    // From one day on, the seconds give way to the days: 93784 seconds are 1 day, 2 hours and 3
    // minutes, and the last 4 seconds aren't shown.
    return days ? Format("{0}{1}{2}{3}{4}{5}", days, Language("12"), hours, hourText, minutes, minuteText)
                : Format("{0}{1}{2}{3}{4}{5}", hours, hourText, minutes, minuteText, seconds, Language("18"));
}

}  // namespace VK_UI

/*
 * Runs what is due once a day or a week has gone by. Constructors put functions into two lists;
 * Begin walks one for a player, Settle the other for everybody. Each first compares a kept time
 * stamp with the clock and moves it, so a second call in the same period runs none of them again.
 */
#include "server/NewDay.h"

#include "game/Tables/Messages/ActivityTimeInfo.h"
#include "server/Event.h"
#include "server/Periods.h"
#include "server/Society.h"

namespace Server {
namespace {

using Seen = Msg::ActivityTimeInfo;  // StartTime is his last day in the game, and for all together the last week

// Static inside the function, so that it exists for the first constructor that adds to it,
// whichever file that is in.
std::vector<void (*)(Player&, uint64_t)>& Beginnings() {
    static std::vector<void (*)(Player&, uint64_t)> all;
    return all;
}
std::vector<void (*)(Society&, uint64_t)>& Settlements() {
    static std::vector<void (*)(Society&, uint64_t)> all;
    return all;
}

const Due s_weekEnd(&WeekEnd::Settle);

}  // namespace

NewDay::NewDay(void (*begin)(Player&, uint64_t)) {
    Beginnings().push_back(begin);
}

void NewDay::Begin(Player& player) {
    auto& seen = player.State<Seen>();
    const uint64_t last = seen.StartTime();
    if (!IsOver(Period::Day, last)) return;
    WeekEnd::Settle(player.Others());
    seen.SetStartTime(TimeStamp());
    Event::TurnAll(player, last);
    for (const auto begin : Beginnings()) begin(player, last);
    TellTime(player);
}

WeekEnd::WeekEnd(void (*settle)(Society&, uint64_t)) {
    Settlements().push_back(settle);
}

uint64_t WeekEnd::Settle(Society& all) {
    constexpr uint64_t most = 8;  // nobody waits for letters of longer ago
    auto& seen = all.Common<Seen>();
    const uint64_t last = seen.StartTime(), week = WeekAt(TimeStamp());
    if (!IsClockLost() && (!last || IsOver(Period::Week, last))) {
        seen.SetStartTime(TimeStamp());
        // With a stamp from week 100 and now week 103 this gives 3. A stamp that lies ahead gives
        // 0, where the unsigned subtraction would wrap.
        const uint64_t ended = last && WeekAt(last) < week ? std::min(week - WeekAt(last), most) : 0;
        for (uint64_t i = 0; i < ended; ++i)
            for (const auto settle : Settlements())
                settle(all, MidnightBefore(Engine::NextMonday(DayOf(last)) + i * 7));
    }
    return EndOfWeek();
}

}  // namespace Server

#include "server/NewDay.h"

#include "game/Tables/Messages/ActivityTimeInfo.h"
#include "server/Clock.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Seen = Msg::ActivityTimeInfo;  // StartTime is his last day in the game

std::vector<void (*)(Player&, uint64_t)>& Beginnings() {
    static std::vector<void (*)(Player&, uint64_t)> all;
    return all;
}

}  // namespace

NewDay::NewDay(void (*begin)(Player&, uint64_t)) {
    Beginnings().push_back(begin);
}

void NewDay::Begin(Player& player) {
    auto& seen = player.State<Seen>();
    const uint64_t last = seen.StartTime();
    if (DayOf(last) == Today()) return;
    seen.SetStartTime(TimeStamp());
    for (const auto begin : Beginnings()) begin(player, last);
    PushTasks(player);
}

}  // namespace Server

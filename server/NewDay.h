#pragma once

#include "server/Player.h"

namespace Server {

// What a new day brings to a player, or ends. It is done before his first request of the day is answered, so that
// answers find what is true today. His client hears of it, asks for all that has changed, and its screens draw anew:
//
//     const NewDay s_coupons([](Player& player, uint64_t) { player.State<Coupons>().TakeIds().clear(); });
//
// The time stamp is that of his last day in the game, 0 for a new player. Weeks and months begin at midnight, too:
// whether one has begun since, Periods.h knows. What ends with rewards that wait is an Event (server/Event.h).
class NewDay {
public:
    explicit NewDay(void (*begin)(Player& player, uint64_t last));
    static void Begin(Player& player);
};

// What the end of a week brings to players, whether they are here or not. It is done for each week by itself, also when
// the server was away meanwhile: `end` is when that week was over.
//
//     const WeekEnd s_places([](Society& all, uint64_t end) { for (Player* player : all.Everybody()) ... });
class WeekEnd {
public:
    explicit WeekEnd(void (*settle)(Society& all, uint64_t end));
    static uint64_t Settle(Society& all);  // gives the time of the next
};

}  // namespace Server

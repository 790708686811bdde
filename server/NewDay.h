#pragma once

#include "server/Player.h"

namespace Server {

// What a new day brings to a player, or ends. It is done before his first request of the day is answered, so that
// answers find what is true today:
//
//     const NewDay s_coupons([](Player& player, uint64_t) { player.State<Coupons>().TakeIds().clear(); });
//
// The time stamp is that of his last day in the game, 0 for a new player. Weeks, months and events begin at midnight,
// too: whether one has begun since, Clock.h knows.
class NewDay {
public:
    explicit NewDay(void (*begin)(Player& player, uint64_t last));
    static void Begin(Player& player);
};

}  // namespace Server

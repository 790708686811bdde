#pragma once

#include "server/Player.h"

class BossChallengeConfig;

namespace Server {

// Who was the first to win each resource level, and what the player can still take for it.
void PushFirstWinners(Player& player);
// He has won a level for the first time, and maybe before everybody else. Call it before that is kept.
void NoteFirstWinner(Player& player, uint32_t level);

// For letters with prizes: equals share the better place, while lists count on. `ranking` has the best first.
template <class Ranking, class Value, class ValueOf>
int32_t SharedPlace(const Ranking& ranking, Value value, ValueOf valueOf) {
    return static_cast<int32_t>(std::ranges::lower_bound(ranking, value, std::greater(), valueOf) - ranking.begin())
           + 1;
}

// His place among those who have fought a boss in this week; 0 for none. Each sees a boss by his row.
uint32_t PlaceAtBoss(Player& player, const BossChallengeConfig& boss);
// What a battle has done to the boss.
void NoteDamage(Player& player, const BossChallengeConfig& boss, uint64_t damage);

// Who has points in the sprint that runs, the best first, each with his place for the prizes.
std::vector<std::pair<Player*, int32_t>> SprintRanking(Society& all);

}  // namespace Server

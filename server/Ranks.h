#pragma once

#include "server/Player.h"

class BossChallengeConfig;

namespace Server {

// Who was the first to win each resource level, and what the player can still take for it.
void PushFirstWinners(Player& player);
// He has won a level for the first time, and maybe before everybody else. Call it before that is kept.
void NoteFirstWinner(Player& player, uint32_t level);

// His place among those who have fought a boss in this week; 0 for none. Each sees a boss by his row.
uint32_t PlaceAtBoss(Player& player, const BossChallengeConfig& boss);
// What a battle has done to the boss.
void NoteDamage(Player& player, const BossChallengeConfig& boss, uint64_t damage);

// Who has points in the sprint that runs, the best first.
std::vector<Player*> SprintRanking(Society& all);

}  // namespace Server

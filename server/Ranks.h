#pragma once

#include "server/Player.h"

namespace Server {

// Who was the first to win each resource level, and what the player can still take for it.
void PushFirstWinners(Player& player);
// He has won a level for the first time, and maybe before everybody else. Call it before that is kept.
void NoteFirstWinner(Player& player, uint32_t level);

// Who has points in the sprint that runs, the best first.
std::vector<Player*> SprintRanking(Society& all);

}  // namespace Server

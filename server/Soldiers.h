#pragma once

#include "server/Player.h"

namespace Server {

// After a victory: what they have to do for their next stars counts on.
void SoldiersHaveWon(Player& player, const std::vector<uint32_t>& soldiers);

}  // namespace Server

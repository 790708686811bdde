#pragma once

#include "server/Player.h"

namespace Server {

// A potential that a unit has learned can be put into the temple, also when the unit has another one later.
void RememberPotential(Player& player, uint32_t potential);

}  // namespace Server

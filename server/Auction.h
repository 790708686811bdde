#pragma once

#include "server/Player.h"

namespace Server {

// What the player has bought and sold, for his log-in.
void PushAuction(Player& player);

}  // namespace Server

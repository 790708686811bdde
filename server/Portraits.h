#pragma once

#include "server/Player.h"

namespace Server {

// Gives a head, a frame or a title; false when the id names none.
bool GivePortrait(Player& player, uint32_t id);
bool OwnsPortrait(Player& player, uint32_t id);

}  // namespace Server

#pragma once

#include "server/Player.h"

namespace Msg {
class Equipment;
}  // namespace Msg

namespace Server {

// How many pieces of equipment still fit into the player's bag. Those that don't come by mail.
size_t RoomForEquipment(Player& player);

// Pieces of hidden levels once had the number of their level as their own. They come down to the first.
void MendLevel(Msg::Equipment& piece);

}  // namespace Server

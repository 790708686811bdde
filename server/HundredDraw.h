#pragma once

#include "server/Player.h"

namespace Msg {
class HundredItemInfos;
}  // namespace Msg

namespace Server {

// What the player has drawn so far with a horn of a hundred.
std::shared_ptr<Msg::HundredItemInfos> HundredDraws(Player& player);

}  // namespace Server

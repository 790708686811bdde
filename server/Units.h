#pragma once

#include "game/DuveDez/Config/DataConfig.h"
#include "server/Player.h"

namespace Server {

// What the player gets in place of a hero or soldier whom he has already: pieces, or diamonds. Empty for all others.
SerializationConfigBase::IntMap DoubleOf(Player& player, int32_t id);

}  // namespace Server

#pragma once

#include "engine/Core/Random.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "server/Player.h"

namespace Msg {
class S2CGetNormDrawCards;
}  // namespace Msg

namespace Server {

// One summoning: by the weights of the pool, and of a rare tier at the latest when the pool has promised it. `pool` is
// what the player has done there; it knows when that is, and whom he has wished for.
const PoolGroupConfig& Draw(const PoolConfig& row, Msg::S2CGetNormDrawCards& pool, Engine::Random& random);

void PushPools(Player& player);

}  // namespace Server

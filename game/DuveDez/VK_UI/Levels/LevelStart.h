#pragma once

#include "engine/Core/Task.h"
#include "game/DuveDez/Msg/MsgFwd.h"

namespace VK_UI {

// Asks the server for a level of the story, and goes there when he lets the player in. Asking again meanwhile changes
// nothing.
Engine::Task<> EnterLevel(int32_t level, bool threefold = false, bool withLentSoldier = false);

// Prepares the battle into which the server has let the player, and goes there.
void StartLevel(const Msg::S2CBarrierBattleStart& reply);

}  // namespace VK_UI

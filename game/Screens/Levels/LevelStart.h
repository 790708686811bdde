#pragma once

#include "engine/Core/Task.h"

namespace Msg {
class BarrierDropItem;
class Equipment;
class S2CBarrierBattleStart;
}  // namespace Msg

namespace VK_UI {

// Asks the server for a level of the story, and goes there when he lets the player in. Asking again meanwhile changes
// nothing.
Engine::FreeTask<> EnterLevel(int32_t level, bool threefold = false, bool withLentSoldier = false);

// The same for the resource levels.
Engine::FreeTask<> EnterCollectLevel(int32_t level, bool withLentSoldier);

// Prepares the battle into which the server has let the player, and goes there.
void StartLevel(const Msg::S2CBarrierBattleStart& reply);

// How many of a level's two bonuses the player has in its battles: one for the first victory, one for the second.
int32_t LevelBonuses(int32_t level);

}  // namespace VK_UI

#pragma once

#include "game/Tables/Config/PlayerFacts.h"

namespace Msg {
class BarrierDropItem;
class Equipment;
}  // namespace Msg

class MapDesConfig;

namespace VK_UI {

// Goes into a battle on a map of any kind. Its bosses have the equipment with them that they will drop.
void EnterBattle(const MapDesConfig& level, MapType kind,
                 const std::vector<std::shared_ptr<Msg::BarrierDropItem>>& drops = {});

// A boss of this kind drops it when he dies in the battle under way.
void LetDrop(int32_t boss, const Msg::Equipment& piece);

}  // namespace VK_UI

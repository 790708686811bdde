#pragma once

#include "game/DuveDez/Config/SerializationConfigBase.h"
#include "server/Player.h"

namespace Server {

// Gives any goods that tables name, and tells the client: items by number, equipment and relics as new pieces with
// values of their own. `told` gets what a reward shows of them.
void Give(Player& player, const SerializationConfigBase::IntMap& goods, std::vector<std::shared_ptr<Msg::Item>>& told,
          uint32_t level = 1);

// A new piece that nobody has yet: as rare as the weights say, by rank, and of use to one of the player's heroes.
std::shared_ptr<Msg::Equipment> DrawEquipment(Player& player, const SerializationConfigBase::IntMap& weights,
                                              uint32_t level);
void Receive(Player& player, const std::vector<std::shared_ptr<Msg::Equipment>>& pieces,
             std::vector<std::shared_ptr<Msg::Item>>& told);

}  // namespace Server

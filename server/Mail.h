#pragma once

#include "server/Player.h"

namespace Msg {
class Item;
}  // namespace Msg

namespace Server {

// Kinds of letters: rows of EmailDataConfig.
namespace LetterId {
inline constexpr uint32_t Welcome = 1, SeasonOfRoyale = 2, WeekOfArena = 4, Earned = 5, FullBag = 6, BoughtBack = 7;
inline constexpr uint32_t PlaceInSprint = 10, WeekOfRoyale = 14, WeekOfIsland = 15, RemovedFromTeam = 16;
inline constexpr uint32_t WeekOfBoss = 18, Milestones = 19;
}  // namespace LetterId

// Puts a mail made from a row of EmailDataConfig into a player's box, with goods as tables name them. `params` fill the
// template. He needn't be here.
void SendMail(Player& player, uint32_t configId, const Amounts& goods = {}, std::vector<std::string> params = {});
// The same with goods as they are: pieces of equipment, relics.
void SendMail(Player& player, uint32_t configId, std::vector<std::shared_ptr<Msg::Item>> goods,
              std::vector<std::string> params = {});

}  // namespace Server

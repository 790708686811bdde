#pragma once

#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/Ranks/ArenaLineup.h"
#include "server/Player.h"

namespace Msg {
class ArenaLineupInfo;
class AttributeInfo;
}  // namespace Msg

class BossBuffConfig;

// What armies are worth in the arena. It is the same for those of real and of invented players.
namespace Server::Arena {

// The numbers of all who stand in a player's line-up, in a fight: from their stars, from the levels of his city, his
// line-up and his soul seals, from his temple, and from what his hero wears, with their bonds and with what the ground
// does this week.
// Heroes fight as their rows say.
std::vector<std::shared_ptr<Msg::AttributeInfo>> WorthOf(Player& player, const ArenaLineup::Units& units);
const BossBuffConfig* BuffOfWeek();

// What a line-up can do, in one number, as his client would count it.
uint32_t PowerOf(Player& player, const Msg::ArenaLineupInfo& lineup);
// What its legends do for all others.
std::vector<uint32_t> HelpOf(Player& player, const ArenaLineup::Units& units);

// The best that somebody has who hasn't thought about it.
std::shared_ptr<Msg::ArenaLineupInfo> FirstLineup(Player& player);

}  // namespace Server::Arena

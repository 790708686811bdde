#pragma once

#include "server/Friends.h"

namespace Msg {
class KeptTeam;
}  // namespace Msg

namespace Server {

// The team that the player belongs to, or null.
Msg::KeptTeam* TeamOf(Player& player);

// Something that all members read in the team's chat: a text of the text table, filled with these values. The ones that
// exist are 249 (bought a pack: its number), 250 (has joined: name), 251 (has summoned: number of the pool, units as
// "20001:20003"; the others may take a reward for it), 252 (gave something: name, to whom, item, how many) and 334
// (has left: name). Nothing happens without a team.
void TellTeam(Player& player, uint32_t text, std::vector<std::string> values);
// Something that a player says in his team.
void SayInTeam(Player& player, const ChatRef& message);

}  // namespace Server

#pragma once

#include "server/Friends.h"

namespace Msg {
class AllChatInfo;
}  // namespace Msg

namespace Server {

// As the channels are numbered in messages.
enum class Channel : uint32_t { World = 1, Server = 2, Room = 3, Recruiting = 4, Friend = 5, Team = 6 };

// A message of this player, now.
ChatRef Said(Player& player, Channel channel, std::string text = {});
// Adds it to a conversation, which has an end. Lines that are open stay for a day: there is something to take.
using IsOpen = std::function<bool(const Msg::ChatInfo& line)>;
void Keep(
    std::vector<ChatRef>& talk, ChatRef message, const IsOpen& isOpen = [](const Msg::ChatInfo&) { return false; });
// What was said lately where the player can hear it.
std::shared_ptr<Msg::AllChatInfo> RecentChat(Player& player);
// Notices are answered by their numbers.
uint32_t NextNotice(Player& player);

}  // namespace Server

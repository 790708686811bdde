#pragma once

#include "server/Player.h"

namespace Msg {
class BarrierHelp;
class ChatInfo;
class S2CGetFriendApplyInfo;
class S2CGetFriendsInfo;
}  // namespace Msg

namespace Server {

using ChatRef = std::shared_ptr<Msg::ChatInfo>;

// All that the player's client shows of his friends, and of those who would like to be.
Msg::S2CGetFriendsInfo FriendsOf(Player& player);
Msg::S2CGetFriendApplyInfo ApplicantsOf(Player& player);

bool IsFriend(Player& player, uint64_t roleId);
std::vector<uint64_t> FriendIds(Player& player);

// Something said between two players. The other one is told, and friends find it again later.
void Say(Player& sender, Player& other, const ChatRef& message);
// The same for a notice: the sender's client shows it, too.
void Notify(Player& sender, Player& other, const ChatRef& message);
// Those of a friend that the player keeps in their talk; not his own.
std::vector<std::shared_ptr<Msg::BarrierHelp>> NoticesOf(Player& player, uint64_t friendId);

}  // namespace Server

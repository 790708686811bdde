#pragma once

#include "game/Account/State/SocialState.h"

namespace Msg {
class ChatInfo;
}  // namespace Msg

// Where the chat has something for the player.
namespace VK_UI {

bool HasReward(const Msg::ChatInfo& message);  // that he can still take
// New words, or a reward.
bool IsWaiting(const ChatUIFormState::ChatListData& conversation);

// A friend's last words, if they invite the player to a team and he hasn't read them. None once he has a team.
std::shared_ptr<Msg::ChatInfo> TeamInvitation();
// The number of that team, or 0. From now on he knows of it.
uint64_t TakeTeamInvitation();

}  // namespace VK_UI

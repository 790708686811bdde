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

}  // namespace VK_UI

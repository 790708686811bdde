/*
 * Decides whether the chat has something waiting for the player. HasReward judges one message and
 * IsWaiting a conversation, which the dot on the chat button asks of every conversation.
 * TeamInvitation builds on IsWaiting to find the newest unread invitation, and TakeTeamInvitation
 * moves a mark kept for the session so that the same one isn't found again.
 */
#include "game/Screens/Chat/ChatReds.h"

#include "engine/Core/Numbers.h"
#include "game/Account/State/LoginState.h"
#include "game/Screens/Chat/ChatRow.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/FriendInfo.h"
#include "game/Tables/Messages/RoleTeamInfo.h"

namespace VK_UI {
namespace {

using Chat = ChatUIFormState;

// A message without a sender counts as someone else's.
bool IsOwn(const Msg::ChatInfo& message) {
    const auto& sender = message.TextInfo() ? message.TextInfo()->PlayerInfo() : nullptr;
    return sender && sender->RoleId() == OwnRole();
}

uint64_t& s_seenInvitation = PerSession();  // when it was sent

const HubDot s_chat("m_ChatOpen", [] { return std::ranges::any_of(Chat::Conversations(), &IsWaiting); });

}  // namespace

bool HasReward(const Msg::ChatInfo& message) {
    const auto& help = message.BarrierHelp();
    // An open message without BarrierHelp is enough. Among those with it, only thanks count, and
    // only while the player holds monthly points.
    return Chat::IsOpen(message)
           && (!help
               || (help->TextConfigId() == ChatNotice::HelpThanks && VKTools::GetItemNum(ItemId::MonthlyPoints) > 0));
}

bool IsWaiting(const Chat::ChatListData& conversation) {
    const auto& all = Chat::BackInfoByType(conversation);
    if (std::ranges::any_of(all, [](const auto& message) { return HasReward(*message); })) return true;
    if (conversation.mType == Chat::ChatType::EFriend) {
        const auto one = FriendUIFormState::Find(conversation.mFriendId);
        // Someone no longer found among the friends has nothing new.
        return one && one->Info()->IsNewChat();
    }
    return conversation.mType == Chat::ChatType::ESmallTeam && !all.empty() && !IsOwn(*all.back())
           && Chat::IsNewestChatInfo(*all.back());
}

std::shared_ptr<Msg::ChatInfo> TeamInvitation() {
    std::shared_ptr<Msg::ChatInfo> newest;
    if (Chat::IsInTeam()) return newest;
    for (const auto& [friendId, all] : Chat::mFriendChat) {
        // Only a friend's last message is looked at, so any later word from him withdraws the
        // invitation.
        const auto& notice = all.empty() ? nullptr : all.back()->TeamSmallInfo();
        if (!notice || notice->TextConfigId() != ChatNotice::TeamInvites || IsOwn(*all.back())) continue;
        if (!IsWaiting({Chat::ChatType::EFriend, friendId}) || all.back()->SendTime() <= s_seenInvitation) continue;
        if (!newest || newest->SendTime() < all.back()->SendTime()) newest = all.back();
    }
    return newest;
}

uint64_t TakeTeamInvitation() {
    const auto invitation = TeamInvitation();
    if (!invitation) return 0;
    // The mark is a time, so it silences older invitations too. With two sent at 50 and 80, the
    // one from 80 is taken and the one from 50 no longer appears. It moves even if the team number
    // turns out to be missing and 0 is returned.
    s_seenInvitation = invitation->SendTime();
    const auto& params = invitation->TeamSmallInfo()->Params();
    return params.size() > 1 ? Engine::ParseOr0<uint64_t>(params[1]) : 0;
}

}  // namespace VK_UI

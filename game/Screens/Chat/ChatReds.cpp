#include "game/Screens/Chat/ChatReds.h"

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

bool IsOwn(const Msg::ChatInfo& message) {
    const auto& sender = message.TextInfo() ? message.TextInfo()->PlayerInfo() : nullptr;
    return sender && sender->RoleId() == OwnRole();
}

const HubDot s_chat("m_ChatOpen", [] { return std::ranges::any_of(Chat::Conversations(), &IsWaiting); });

}  // namespace

bool HasReward(const Msg::ChatInfo& message) {
    if (IsOwn(message)) return false;
    if (const auto& notice = message.TeamSmallInfo(); notice && notice->TextConfigId() == ChatNotice::Summoned)
        return std::ranges::count(TeamDesUIFormState::Standing()->TakeChatOnlyIds(), notice->OnlyId()) == 0;
    const auto& help = message.BarrierHelp();
    return help && help->TextConfigId() == ChatNotice::HelpThanks && !help->IsLogic()
           && VKTools::GetItemNum(ItemId::MonthlyPoints) > 0;
}

bool IsWaiting(const Chat::ChatListData& conversation) {
    const auto& all = Chat::BackInfoByType(conversation);
    if (std::ranges::any_of(all, [](const auto& message) { return HasReward(*message); })) return true;
    if (conversation.mType == Chat::ChatType::EFriend) {
        const auto one = FriendUIFormState::Find(conversation.mFriendId);
        return one && one->Info()->IsNewChat();
    }
    return conversation.mType == Chat::ChatType::ESmallTeam && !all.empty() && !IsOwn(*all.back())
           && Chat::IsNewestChatInfo(*all.back());
}

}  // namespace VK_UI

/*
 * Stores what the server pushes about profile marks, mails, friends, teams and chat, and tells
 * screens through triggers or calls to open forms. A chat message first updates the list of chat
 * partners if it comes from a friend. It then goes either to the open chat form, which stores it,
 * or into the list for its channel. Friend chats share mCurrentFriend, which picks whose messages
 * are read or extended, so it has to be set before they are touched. Team membership is read from
 * the log-in data in MainUIFormState.
 */
#include "game/DuveDez/VK_UI/State/SocialState.h"

#include "engine/Core/Numbers.h"
#include "engine/Files/Preferences.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Msg/S2CApplyJoinTeam.h"
#include "game/DuveDez/Msg/S2CFriendAgreeWithIgnore.h"
#include "game/DuveDez/Msg/S2CFriendApplyAdd.h"
#include "game/DuveDez/Msg/S2CFriendSendVit.h"
#include "game/DuveDez/Msg/S2CGetAllMail.h"
#include "game/DuveDez/Msg/S2CGetFriendApplyInfo.h"
#include "game/DuveDez/Msg/S2CGetFriendsInfo.h"
#include "game/DuveDez/Msg/S2CGetRedInfo.h"
#include "game/DuveDez/Msg/S2CGetResourceRank.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/Msg/S2CNewMail.h"
#include "game/DuveDez/Msg/S2COpObject.h"
#include "game/DuveDez/Msg/S2CSendChatMessage.h"
#include "game/DuveDez/Msg/S2CTeamLogic.h"
#include "game/DuveDez/Msg/S2CTeamUpdateCount.h"
#include "game/DuveDez/Msg/S2CUpdateRoleTeamInfo.h"
#include "game/DuveDez/Varnok/Net/Push.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_UI/Rules/Language.h"
#include "game/DuveDez/VK_UI/Rules/ServerTime.h"
#include "game/DuveDez/VK_UI/State/FormHooks.h"
#include "game/DuveDez/VK_UI/State/LevelState.h"
#include "game/DuveDez/VK_UI/State/LoginState.h"

namespace VK_UI {
namespace {

using AI::TriggerBus;
using Varnok::Push, Varnok::PushPart;

// --- Profile, mails, ranks

const Push s_marks(UserUIFormState::mRedInfo, "UpdateUserRed");
const PushPart s_newMarks([](const Msg::S2COpObject& change) {
    const auto& marks = UserUIFormState::mRedInfo;
    // New marks are added to a list received earlier. Without that list they are dropped.
    if (!marks) return;
    const auto add = [&](const auto& part) {
        if (!part) return;
        // Ids aren't checked for duplicates. IsNew only asks whether an id occurs, so a repeated
        // one does no harm.
        marks->ItemId().insert(marks->ItemId().end(), part->Insert().begin(), part->Insert().end());
        TriggerBus::PostTrigger("UpdateUserRed", Engine::Value());
    };
    add(change.Head());
    add(change.Frame());
    add(change.Title());
});

const Push s_mails(EmailUIFormState::mMailData, "UpdateEmailRed");
const Push s_newMail([](const std::shared_ptr<Msg::S2CNewMail>& message) {
    auto& mails = EmailUIFormState::mMailData;
    // A new mail can arrive before the full list, so an empty list is made to hold it.
    if (!mails) mails = std::make_shared<Msg::S2CGetAllMail>();
    if (message->Mail()) mails->MailList().push_back(message->Mail());
    TriggerBus::PostTrigger("UpdateNewEmail", message);
});

const Push s_ranks(RankUIFormState::mResourceRank);

// --- Friends

const Push s_friends([](const std::shared_ptr<Msg::S2CGetFriendsInfo>& message) {
    FriendUIFormState::mGetFriendsInfo = message;
    TriggerBus::PostTrigger("UpdateFriendRed", message);
    // Rebuilt from the message, so the chats of people who are no longer friends go. A pointer
    // that BackInfoByType gave to a friend's messages is invalid after this.
    ChatUIFormState::mFriendChat.clear();
    for (const auto& one : message->Friends()) {
        if (!one->Info()) continue;
        ChatUIFormState::mFriendChat[one->Info()->RoleId()] = one->Info()->ChatInfos();
        // Friends with unread messages get an entry among the chat partners right away, even if
        // the chat was never opened.
        if (one->Info()->IsNewChat() && one->PlayerInfo()) ChatUIFormState::AddDList(*one->PlayerInfo());
    }
});
const Push s_applications(FriendUIFormState::mGetFriendApplyInfo, "UpdateNewFriend");
const Push s_newFriend([](const Msg::S2CFriendAgreeWithIgnore& message) {
    const auto& added = message.Info();
    // Only logic type 1 adds a friend, and messages caused by the player himself are ignored.
    if (message.LogicType() != 1 || message.SourceRoleId() == OwnRole() || !added || !added->PlayerInfo()) return;
    auto& friends = FriendUIFormState::mGetFriendsInfo;
    if (!friends) friends = std::make_shared<Msg::S2CGetFriendsInfo>();
    // A friend that Find already knows isn't added again.
    if (!FriendUIFormState::Find(added->PlayerInfo()->RoleId())) friends->Friends().push_back(added);
});
// Posts the trigger only when the message carries the player's own role id.
const Push s_newApplication([](const std::shared_ptr<Msg::S2CFriendApplyAdd>& message) {
    if (message->RoleId() == OwnRole()) TriggerBus::PostTrigger("UpdateMainFriendRed", message);
});
// A gift sent to somebody else is of no interest here.
const Push s_gift([](const std::shared_ptr<Msg::S2CFriendSendVit>& message) {
    if (message->TargetRoleId() == OwnRole()) TriggerBus::PostTrigger("UpdateMainFriendRed", message);
});

// --- Teams

void ShowTeamMark() {
    FormHooks::Call("MainUIForm", "UpdateTeamRed", {});
}

// InitChatText copies from mAllChatInfo, so that has to be set first.
const PushPart s_atLogin([](const Msg::S2CLoginInfo& login) {
    TeamDesUIFormState::TeamTaskInfos = login.TeamTasks();
    ChatUIFormState::mAllChatInfo = login.ChatInfo();
    ChatUIFormState::InitChatText();
});
const Push s_teamTasks([](const Msg::S2CTeamUpdateCount& message) {
    TeamDesUIFormState::TeamTaskInfos = message.TeamTaskInfo();
    ShowTeamMark();
});
const Push s_teamChange([](const Msg::S2CTeamLogic&) {
    FormHooks::Call("TeamDesUIForm", "RefreshDesInfo", {});
    ShowTeamMark();
});
const Push s_ownTeam([](const Msg::S2CUpdateRoleTeamInfo& message) {
    auto& login = MainUIFormState::mSeeHeroIds;
    // IsInTeam reads the team from this record, so an empty one is made if need be, or the team
    // info would be lost.
    if (!login) login = std::make_shared<Msg::S2CLoginInfo>();
    login->SetRoleTeamInfo(message.Info());
    ShowTeamMark();
});
// The player's own application doesn't refresh the form.
const Push s_teamApplication([](const Msg::S2CApplyJoinTeam& message) {
    if (message.ApplyRoleId() != OwnRole()) FormHooks::Call("TeamDesUIForm", "UpdateInviteData", {});
});

// --- Chat

const Push s_chat([](const Msg::S2CSendChatMessage& message) {
    using enum ChatUIFormState::ChatType;
    const auto& info = message.Info();
    if (!info) return;
    const auto is = [&](ChatUIFormState::ChatType type) { return info->ChatType() == static_cast<uint32_t>(type); };
    // This must come before AddData: it sets mCurrentFriend, which AddData uses to choose the
    // friend's message list.
    if (is(EFriend)) ChatUIFormState::AddDList(*info, message.FriendRoleId());
    // Recruiting messages appear in the server channel. The type is changed in the message itself,
    // so every check below, and AddData too, treats it as a server message.
    if (is(ETeamRecruit)) info->SetChatType(static_cast<uint32_t>(EServer));
    // When the open chat shows this very channel, the form takes the message over. Calling AddData
    // as well would store it twice.
    if (FormHooks::IsOpen("ChatUIForm") && is(ChatUIFormState::mCurrentChatType)) {
        TriggerBus::PostTrigger("UpdateChatText", info);  // the open chat stores it
        return;
    }
    ChatUIFormState::AddData(info);
    // The main screen shows world and server messages, which includes recruiting ones after the
    // change of type above.
    if (is(EWorld) || is(EServer)) FormHooks::Call("MainUIForm", "ShowChatText", info);
    if (is(ESmallTeam)) {
        FormHooks::Call("TeamDesUIForm", "ShowChatText", info);
        FormHooks::Call("ChatUIForm", "UpdateRed", {});
    }
});

}  // namespace

// Nothing is new until the marks have arrived.
bool UserUIFormState::IsNew(int32_t id) {
    return mRedInfo && std::ranges::count(mRedInfo->ItemId(), static_cast<uint32_t>(id)) > 0;
}

// A gift waits if it came today and none was taken today. One received today with the last taken
// yesterday counts, while one received yesterday no longer does, even if it was never taken.
bool FriendUIFormState::HasGift(const Msg::FriendInfo& one) {
    const auto isToday = [](uint64_t time) { return ServerTime::CheckServerTimeInToday(static_cast<int64_t>(time)); };
    return one.Info() && !isToday(one.Info()->TakeVitTime()) && isToday(one.Info()->ReceiveVitTime());
}

// Compares the send time with the last one seen, stored in the preferences under the channel's
// name. With nothing stored the time is 0, so any message sent later than that is new. Stored text
// that isn't a number makes the answer false.
bool ChatUIFormState::IsNewestChatInfo(const Msg::ChatInfo& info) {
    const std::string channel(EnumNamesOf(ChatType()).Name(static_cast<int64_t>(info.ChatType())));
    const auto seen = Engine::Parse<uint64_t>(Engine::Preferences::Current().GetText(channel, "0"));
    return seen && *seen < info.SendTime();
}

// Friends without Info are passed over, so callers may use Info() of the result without a check.
// PlayerInfo() can still be null.
std::shared_ptr<Msg::FriendInfo> FriendUIFormState::Find(uint64_t roleId) {
    if (!mGetFriendsInfo) return nullptr;
    for (const auto& one : mGetFriendsInfo->Friends()) {
        if (one->Info() && one->Info()->RoleId() == roleId) return one;
    }
    return nullptr;
}

// A team id of 0 means that the player has no team.
bool ChatUIFormState::IsInTeam() {
    const auto& login = MainUIFormState::mSeeHeroIds;
    return login && login->RoleTeamInfo() && login->RoleTeamInfo()->OnlyId();
}

// Builds the fixed channels once. It does nothing while the role isn't loaded, so callers have to
// check mPanelDatas afterwards. The team entry depends on membership at that moment.
void ChatUIFormState::InitPanels() {
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    if (mPanelDatas || !role) return;
    // The server's number is the role id without its last five digits: 1234567 gives 12.
    const std::string server = "(" + std::to_string(role->onlyId / 100000) + Language(TextId::Server) + ")";
    mPanelDatas = {{Language(TextId::World), ChatType::EWorld, 0}, {server, ChatType::EServer, 0}};
    if (IsInTeam()) mPanelDatas->push_back({Language(TextId::Team), ChatType::ESmallTeam, 0});
}

void ChatUIFormState::InitChatText() {
    if (!mAllChatInfo) return;
    mWordChat = mAllChatInfo->WorldChat();
    mServerChat = mAllChatInfo->ServerChat();
    // Outside a team the small team list is left untouched.
    if (IsInTeam()) mSmallTeamChat = mAllChatInfo->TeamSmallChat();
}

// Returns the live list, so a caller's changes reach the stored messages. It is null for an
// unknown type, and for friend chat when the current friend has no list yet.
ChatUIFormState::Messages* ChatUIFormState::BackInfoByType(ChatType type) {
    switch (type) {
        case ChatType::EWorld: return &mWordChat;
        case ChatType::EServer: return &mServerChat;
        case ChatType::ETeam: return &mTeamChat;
        case ChatType::ETeamRecruit: return &mTeamRecruitChat;
        case ChatType::ESmallTeam: return &mSmallTeamChat;
        case ChatType::EFriend: {
            const auto found = mFriendChat.find(mCurrentFriend);
            return found == mFriendChat.end() ? nullptr : &found->second;
        }
        default: return nullptr;
    }
}

void ChatUIFormState::AddData(const std::shared_ptr<Msg::ChatInfo>& info) {
    const auto type = static_cast<ChatType>(info->ChatType());
    if (type == ChatType::EFriend) {
        // Friend chat doesn't go through BackInfoByType, which gives null for a friend without
        // messages. The index operator creates the list instead, so the first message isn't lost.
        mFriendChat[mCurrentFriend].push_back(info);
        const auto& sender = info->TextInfo() ? info->TextInfo()->PlayerInfo() : nullptr;
        // Only a sender found among the friends is marked as having new chat. The player's own
        // messages therefore mark nobody, as long as he isn't in his own friend list.
        if (const auto found = sender ? FriendUIFormState::Find(sender->RoleId()) : nullptr)
            found->Info()->SetIsNewChat(true);
    } else if (Messages* messages = BackInfoByType(type)) {
        messages->push_back(info);
    }
    TriggerBus::PostTrigger("UpdateMainPanelRed", Engine::Value());
}

// Makes the other side of a friend chat the current friend and gives him an entry in the panel
// list.
void ChatUIFormState::AddDList(const Msg::ChatInfo& msg, uint64_t friendID) {
    auto partner = msg.TextInfo() ? msg.TextInfo()->PlayerInfo() : nullptr;
    // The friend named by id takes precedence over the sender. For a message that the player wrote
    // himself, the sender would be the player, not his partner.
    if (const auto found = FriendUIFormState::Find(friendID); found && found->PlayerInfo())
        partner = found->PlayerInfo();
    if (!partner) return;
    // Set before the panels are checked, so AddData finds the right friend even while the list
    // can't be built yet.
    mCurrentFriend = partner->RoleId();
    InitPanels();
    if (!mPanelDatas) return;
    const auto entry = std::ranges::find(*mPanelDatas, partner->RoleId(), &ChatListData::mFriendId);
    // An existing entry takes the current name, so a renamed friend shows correctly without a
    // second entry.
    if (entry != mPanelDatas->end())
        entry->mName = partner->Name();
    else
        mPanelDatas->push_back({partner->Name(), ChatType::EFriend, partner->RoleId()});
}

// Unlike the version for messages, this one leaves mCurrentFriend alone and doesn't rename an
// existing entry. It can thus run for many friends in a row without moving the open chat to
// another one.
void ChatUIFormState::AddDList(const Msg::CommonPlayerInfo& player) {
    InitPanels();
    if (mPanelDatas
        && std::ranges::find(*mPanelDatas, player.RoleId(), &ChatListData::mFriendId) == mPanelDatas->end()) {
        mPanelDatas->push_back({player.Name(), ChatType::EFriend, player.RoleId()});
    }
    TriggerBus::PostTrigger("UpdateMainPanelRed", Engine::Value());
}

}  // namespace VK_UI

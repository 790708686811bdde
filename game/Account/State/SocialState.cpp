/*
 * Turns server pushes about red marks, mails, ranks, friends, teams and chat into per-session
 * state, and answers the questions that screens ask of it. A handler first changes the shared
 * static fields and then, where listeners must know, posts a trigger, so they find the new state
 * when they look. The parts lean on each other: a friend list brings its talks into the chat
 * state, and the team standing is read from the kept login message, which also decides whether the
 * team channel exists. Chat messages go through AddData, which picks the conversation, stores the
 * message and announces it.
 */
#include "game/Account/State/SocialState.h"

#include "engine/Core/Format.h"
#include "engine/Core/Numbers.h"
#include "engine/Files/Preferences.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/FormHooks.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/Tools/Language.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/OwnReply.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/ChatLines.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/BarrierHelp.h"
#include "game/Tables/Messages/S2CApplyJoinTeam.h"
#include "game/Tables/Messages/S2CBorrowSoldier.h"
#include "game/Tables/Messages/S2CFriendAgreeWithIgnore.h"
#include "game/Tables/Messages/S2CFriendApplyAdd.h"
#include "game/Tables/Messages/S2CFriendSendVit.h"
#include "game/Tables/Messages/S2CGetAllMail.h"
#include "game/Tables/Messages/S2CGetFriendApplyInfo.h"
#include "game/Tables/Messages/S2CGetFriendsInfo.h"
#include "game/Tables/Messages/S2CGetRedInfo.h"
#include "game/Tables/Messages/S2CGetResourceRank.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CNewMail.h"
#include "game/Tables/Messages/S2COpObject.h"
#include "game/Tables/Messages/S2CSendChatMessage.h"
#include "game/Tables/Messages/S2CTeamLogic.h"
#include "game/Tables/Messages/S2CTeamUpdateCount.h"
#include "game/Tables/Messages/S2CUpdateRoleTeamInfo.h"

namespace VK_UI {
namespace {

using AI::TriggerBus;
using Varnok::OwnReply, Varnok::Push, Varnok::PushPart;

// --- Profile, mails, ranks

const Push s_marks(UserUIFormState::mRedInfo, UserUIFormState::MarksChanged);
// One S2COpObject can bring heads, frames and titles at once. Their ids go into one list, and the
// trigger is posted for each part that is present.
const PushPart s_newMarks([](const Msg::S2COpObject& change) {
    const auto& marks = UserUIFormState::mRedInfo;
    // Without a list from the server there is nothing to extend, so the new ids are dropped here.
    if (!marks) return;
    const auto add = [&](const auto& part) {
        if (!part) return;
        // An id may end up in the list twice; IsNew asks whether the count is above zero, so that
        // makes no difference to it.
        marks->ItemId().insert(marks->ItemId().end(), part->Insert().begin(), part->Insert().end());
        TriggerBus::PostTrigger(UserUIFormState::MarksChanged);
    };
    add(change.Head());
    add(change.Frame());
    add(change.Title());
});

const Push s_mails(EmailUIFormState::mMailData);
const Push s_newMail([](const std::shared_ptr<Msg::S2CNewMail>& message) {
    auto& mails = EmailUIFormState::mMailData;
    // A mail may arrive before the mail list has been asked for; an empty list is made so that it
    // has a place.
    if (!mails) mails = std::make_shared<Msg::S2CGetAllMail>();
    if (message->Mail()) mails->MailList().push_back(message->Mail());
    // Posted even if the message carries no mail.
    TriggerBus::PostTrigger(EmailUIFormState::NewMail);
});

const Push s_ranks(RankUIFormState::mResourceRank);

// --- Friends

const Push s_friends([](const std::shared_ptr<Msg::S2CGetFriendsInfo>& message) {
    // A plain assignment wouldn't do: SetFriends also moves the talks inside the message to the
    // chat state and compares them with the old ones.
    FriendUIFormState::SetFriends(message);
});
const Push s_applications(FriendUIFormState::mGetFriendApplyInfo, FriendUIFormState::Changed);
const Push s_newFriend([](const Msg::S2CFriendAgreeWithIgnore& message) {
    const auto& added = message.Info();
    // Other logic types, or an answer without the new friend's data, leave the list as it is.
    if (message.LogicType() != 1 || !added || !added->PlayerInfo()) return;
    auto& friends = FriendUIFormState::mGetFriendsInfo;
    if (!friends) friends = std::make_shared<Msg::S2CGetFriendsInfo>();
    // Guards against listing a friend again whom Find already knows; Changed is posted either way.
    if (!FriendUIFormState::Find(added->PlayerInfo()->RoleId())) friends->Friends().push_back(added);
    TriggerBus::PostTrigger(FriendUIFormState::Changed);
});
// These don't say from whom.
const Push s_newApplication([](const Msg::S2CFriendApplyAdd& message) {
    // The role in the message is the one who is applied to. If that isn't the player, it is the
    // answer to his own application, which s_own below picks out, and no news.
    if (message.RoleId() == OwnRole()) FriendUIFormState::mHasNews = true;
});
const Push s_gift([](const Msg::S2CFriendSendVit& message) {
    // The same split as for applications: a gift to somebody else is the echo of the player's own
    // sending.
    if (message.TargetRoleId() == OwnRole()) FriendUIFormState::mHasNews = true;
});

// --- Teams

// It comes from the server, also when it tells of what the player himself did.
bool IsNotice(const Msg::ChatInfo& message) {
    // A text id of 0 in the team part doesn't count as a notice, while a help part counts by
    // merely being there.
    return (message.TeamSmallInfo() && message.TeamSmallInfo()->TextConfigId()) || message.BarrierHelp();
}

const PushPart s_atLogin([](const Msg::S2CLoginInfo& login) {
    using Chat = ChatUIFormState;
    // Team tasks and the news flag are set before the check for chats, so a login without chats
    // still brings them.
    TeamDesUIFormState::TeamTaskInfos = login.TeamTasks();
    TeamDesUIFormState::mIsTeamNews = true;
    if (!login.ChatInfo()) return;
    Chat::mWordChat = login.ChatInfo()->WorldChat();
    Chat::mServerChat = login.ChatInfo()->ServerChat();
    const bool isInTeam = login.RoleTeamInfo() && login.RoleTeamInfo()->OnlyId();
    // A team id of 0 means no team. The talk is then emptied, so lines of an earlier team don't
    // stay behind.
    Chat::mSmallTeamChat = isInTeam ? login.ChatInfo()->TeamSmallChat() : Chat::Messages();
});
const Push s_teamTasks([](const Msg::S2CTeamUpdateCount& message) {
    TeamDesUIFormState::TeamTaskInfos = message.TeamTaskInfo();
});
// The variable exists for its initializer, which hooks the task count up to ThePlayer while
// statics are set up.
[[maybe_unused]] const bool s_teamTaskCount = [] {
    ThePlayer->TeamTaskCount = [](int32_t task) {
        const auto& all = TeamDesUIFormState::TeamTaskInfos;
        const auto found =
            std::ranges::find(all, static_cast<uint32_t>(task), [](const auto& one) { return one->ConfigId(); });
        // A task that the server hasn't listed counts as 0.
        return found == all.end() ? 0 : static_cast<int32_t>((*found)->Count());
    };
    return true;
}();
const Push s_teamChange([](const Msg::S2CTeamLogic& message) {
    // A refusal changes nothing about the player's teams, so it shows a tip and leaves the news
    // flag alone.
    if (TeamDesUIFormState::IsRefusal(message))
        FormHooks::ShowTips(Language("Team_Refused"));
    else
        TeamDesUIFormState::mIsTeamNews = true;
});
const Push s_ownTeam([](const Msg::S2CUpdateRoleTeamInfo& message) {
    // The kept login message is where the team standing lives; Standing reads it from here.
    auto& login = MainUIFormState::mSeeHeroIds;
    if (!login) login = std::make_shared<Msg::S2CLoginInfo>();
    // Has to come before SetRoleTeamInfo, which overwrites the old id. Going from team 7 to team 9
    // clears the talk; an update of team 7 itself keeps it.
    if (!login->RoleTeamInfo() || login->RoleTeamInfo()->OnlyId() != message.Info()->OnlyId())
        ChatUIFormState::mSmallTeamChat.clear();
    login->SetRoleTeamInfo(message.Info());
    TeamDesUIFormState::mIsTeamNews = true;
});
const Push s_teamApplication([](const Msg::S2CApplyJoinTeam& message) {
    // The player's own application comes back by the same message and is no news to him.
    if (message.ApplyRoleId() != OwnRole()) TeamDesUIFormState::mIsTeamNews = true;
});

// --- Chat

const Push s_chat([](const Msg::S2CSendChatMessage& message) { ChatUIFormState::AddData(message); });

// --- What answers the player who did it, and tells others

const OwnReply s_own[] = {
    OwnReply([](const Msg::S2CFriendAgreeWithIgnore& message) { return !message.Info(); }),
    OwnReply([](const Msg::S2CFriendApplyAdd& message) { return message.RoleId() != OwnRole(); }),
    OwnReply([](const Msg::S2CFriendSendVit& message) { return message.TargetRoleId() != OwnRole(); }),
    OwnReply([](const Msg::S2CTeamLogic& message) { return message.SourceRoleId() == OwnRole(); }),
    OwnReply([](const Msg::S2CApplyJoinTeam& message) { return message.ApplyRoleId() == OwnRole(); }),
    OwnReply([](const Msg::S2CBorrowSoldier& message) { return message.SourceRoleId() == OwnRole(); }),
    OwnReply([](const Msg::S2CSendChatMessage& message) {
        // The player's own words coming back answer his sending. A notice can carry his role as
        // well, but the server sent it by itself, so it mustn't pass for that answer. Without
        // info, text or sender it isn't his either.
        const auto& text = message.Info() ? message.Info()->TextInfo() : nullptr;
        return text && text->PlayerInfo() && text->PlayerInfo()->RoleId() == OwnRole() && !IsNotice(*message.Info());
    }),
};

// Under it, the device remembers when the player last looked at the channel.
std::string NameOf(const Msg::ChatInfo& message) {
    // The key holds the channel's name and no friend id, so talks with different friends would
    // share one time.
    return std::string(EnumNamesOf(ChatUIFormState::ChatType()).Name(static_cast<int64_t>(message.ChatType())));
}

}  // namespace

bool UserUIFormState::IsNew(int32_t id) {
    // Before the server has sent the list, nothing is new.
    return mRedInfo && std::ranges::count(mRedInfo->ItemId(), static_cast<uint32_t>(id)) > 0;
}

bool EmailUIFormState::HoldsGoods(const Msg::Mail& mail) {
    // Both halves are needed: a mail without awards has nothing to take, whatever its received
    // flag says.
    return !mail.AwardList().empty() && !mail.IsReceive();
}

bool EmailUIFormState::IsWaiting(const Msg::Mail& mail) {
    // A mail that has been read but still has an untaken award goes on waiting; once the award is
    // received, it stops.
    return !mail.IsRead() || HoldsGoods(mail);
}

bool FriendUIFormState::HasGift(const Msg::FriendInfo& one) {
    const auto isToday = [](uint64_t time) { return ServerTime::CheckServerTimeInToday(static_cast<int64_t>(time)); };
    // Received today and last taken yesterday gives true; taken today gives false, whenever it was
    // received. The day is the server's, not the device's.
    return one.Info() && !isToday(one.Info()->TakeVitTime()) && isToday(one.Info()->ReceiveVitTime());
}

std::shared_ptr<Msg::FriendInfo> FriendUIFormState::Find(uint64_t roleId) {
    if (!mGetFriendsInfo) return nullptr;
    for (const auto& one : mGetFriendsInfo->Friends()) {
        // Entries without Info are passed over, so callers may use Info() of what they get. It is
        // the object in the list itself, and a change to it shows there; AddData relies on both.
        if (one->Info() && one->Info()->RoleId() == roleId) return one;
    }
    return nullptr;
}

bool FriendUIFormState::IsSend(const Msg::FriendInfo& one) {
    // A send time from an earlier day doesn't count, so the player can be seen as not having sent
    // anything again once the server's day changes.
    return one.Info() && ServerTime::CheckServerTimeInToday(static_cast<int64_t>(one.Info()->SendVitTime()));
}

// Replaces the whole list, and each listed friend's talk with the one in the message. The list
// must not be null. A talk with a role that isn't in the list stays untouched.
void FriendUIFormState::SetFriends(const std::shared_ptr<Msg::S2CGetFriendsInfo>& friends) {
    mGetFriendsInfo = friends;
    const auto open = [](const ChatUIFormState::Messages& talk) {
        // Counts the calls for help in a talk that are not yet dealt with.
        return std::ranges::count_if(
            talk, [](const auto& one) { return one->BarrierHelp() && !one->BarrierHelp()->IsLogic(); });
    };
    bool isAnswered = false;  // a call for help, by somebody else
    for (const auto& one : friends->Friends()) {
        if (!one->Info()) continue;
        auto& talk = ChatUIFormState::mFriendChat[one->Info()->RoleId()];
        // Must run before the next line overwrites the old talk. Two open calls before and one now
        // means that one was answered; one before and two now means just a new call.
        isAnswered |= open(talk) > open(one->Info()->ChatInfos());
        talk = one->Info()->ChatInfos();
        // Friends with unread words get into the conversation list; the silent ones would only
        // fill it.
        if (one->Info()->IsNewChat() && one->PlayerInfo()) ChatUIFormState::AddPartner(*one->PlayerInfo());
    }
    // Both triggers wait until the loop is through, so no listener sees half of the talks
    // replaced.
    TriggerBus::PostTrigger(FriendUIFormState::Changed);
    if (isAnswered) TriggerBus::PostTrigger(ChatUIFormState::MessageChanged);
}

bool TeamDesUIFormState::IsRefusal(const Msg::S2CTeamLogic& news) {
    constexpr uint32_t refuses = 1;
    // The same message goes to others too, so the target must be the player.
    return news.LogicType() == refuses && news.TargetRoleId() == OwnRole();
}

std::shared_ptr<Msg::RoleTeamInfo> TeamDesUIFormState::Standing() {
    const auto& login = MainUIFormState::mSeeHeroIds;
    // The result is never null, which spares callers a check. If there is no team info it is a
    // fresh object that nobody keeps, so changes made to it are lost.
    return login && login->RoleTeamInfo() ? login->RoleTeamInfo() : std::make_shared<Msg::RoleTeamInfo>();
}

// --- Chat

bool ChatUIFormState::IsInTeam() {
    return TeamDesUIFormState::Standing()->OnlyId() != 0;
}

bool ChatUIFormState::IsNewestChatInfo(const Msg::ChatInfo& info) {
    // With nothing saved the time is 0, so any message with a later time is new. With 1700 saved,
    // one sent at 1800 is new and one at 1700 isn't. A saved text that can't be parsed makes
    // nothing new.
    const auto seen = Engine::Parse<uint64_t>(Engine::Preferences::Current().GetText(NameOf(info), "0"));
    return seen && *seen < info.SendTime();
}

void ChatUIFormState::SaveNewestChatInfoTime() {
    // There is no last message to take a time from; what was saved before stays.
    if (mSmallTeamChat.empty()) return;
    const Msg::ChatInfo& last = *mSmallTeamChat.back();
    Engine::Preferences::Current().SetText(NameOf(last), std::to_string(last.SendTime()));
}

std::shared_ptr<Msg::CommonPlayerInfo> ChatUIFormState::OwnCard() {
    auto card = std::make_shared<Msg::CommonPlayerInfo>();
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    // Before the account's role is loaded the card is empty, but not null.
    if (!role) return card;
    card->SetRoleId(role->onlyId);
    card->SetIcon(static_cast<uint32_t>(role->headIcon));
    card->SetName(role->name);
    card->SetFrame(static_cast<uint32_t>(role->frame));
    card->SetTitle(static_cast<uint32_t>(role->title));
    card->SetMainLv(static_cast<uint32_t>(role->mainCityLevel));
    return card;
}

std::vector<ChatUIFormState::ChatListData> ChatUIFormState::Conversations() {
    const std::string server = Engine::Format(Language("Chat_Server"), ServerOf(OwnRole()));
    std::vector<ChatListData> all = {{ChatType::EWorld, 0, Language(TextId::World)}, {ChatType::EServer, 0, server}};
    // Both team channels are listed just while they can be used: this one while the player has a
    // team, the next while its form is open.
    if (IsInTeam()) all.push_back({ChatType::ESmallTeam, 0, Language(TextId::Team)});
    if (FormHooks::IsOpen("VarnokTeamUIForm")) all.push_back({ChatType::ETeam, 0, Language(TextId::Room)});
    all.insert(all.end(), mPartners.begin(), mPartners.end());
    return all;
}

// Gives the live list, not a copy, so AddData can append through it. Asking for a friend without a
// talk creates an empty one. None and ETeamRecruit fall to the server channel.
ChatUIFormState::Messages& ChatUIFormState::BackInfoByType(const ChatListData& conversation) {
    switch (conversation.mType) {
        case ChatType::EFriend: return mFriendChat[conversation.mFriendId];
        case ChatType::ESmallTeam: return mSmallTeamChat;
        case ChatType::ETeam: return mTeamChat;
        case ChatType::EWorld: return mWordChat;
        default: return mServerChat;
    }
}

void ChatUIFormState::AddPartner(const Msg::CommonPlayerInfo& player) {
    const ChatListData partner{ChatType::EFriend, player.RoleId(), player.Name()};
    // Equality looks at type and role but not at the name, so a player who has renamed himself is
    // found and gets the new name at his old place.
    const auto known = std::ranges::find(mPartners, partner);
    if (known == mPartners.end())
        mPartners.push_back(partner);
    else
        known->mName = partner.mName;
}

bool ChatUIFormState::IsOpen(const Msg::ChatInfo& message) {
    const auto& sender = message.TextInfo() ? message.TextInfo()->PlayerInfo() : nullptr;
    if (sender && sender->RoleId() == OwnRole()) return false;
    // A summons is settled by the list of ids already taken, not by a flag in the message, and
    // this return keeps it from being judged as help below.
    if (const auto& notice = message.TeamSmallInfo(); notice && notice->TextConfigId() == ChatNotice::Summoned)
        return std::ranges::count(TeamDesUIFormState::Standing()->TakeChatOnlyIds(), notice->OnlyId()) == 0;
    const auto& help = message.BarrierHelp();
    // The call for help itself isn't open for the player; the notices that answer it are, until
    // IsLogic is set.
    return help && help->TextConfigId() != ChatNotice::HelpAsked && !help->IsLogic();
}

void ChatUIFormState::AddData(const Msg::S2CSendChatMessage& message) {
    using enum ChatType;
    const auto& info = message.Info();
    if (!info || !info->TextInfo()) return;
    // Recruiting is shown in the server channel. The message itself is changed, before the
    // conversation is derived from it, so both agree.
    if (static_cast<ChatType>(info->ChatType()) == ETeamRecruit) info->SetChatType(static_cast<uint32_t>(EServer));
    ChatListData where{static_cast<ChatType>(info->ChatType())};
    const auto& sender = info->TextInfo()->PlayerInfo();
    const bool isOwn = sender && sender->RoleId() == OwnRole();
    if (where.mType == EFriend) {
        // Without a sender there is no telling whose talk it is.
        if (!sender) return;
        where.mFriendId = isOwn ? message.FriendRoleId() : sender->RoleId();
        // Null if the other one isn't in the friend list; his words are still stored, but there is
        // no friend entry to mark.
        const auto one = FriendUIFormState::Find(where.mFriendId);
        // Somebody else's words list him or refresh his name. The player's own words list the
        // other one just if he is a known friend and not listed yet.
        if (!isOwn)
            AddPartner(*sender);
        else if (one && !std::ranges::count(mPartners, where))
            AddPartner(*one->PlayerInfo());
        // The mark is for words that the player hasn't seen, so his own don't set it.
        if (one && !isOwn) one->Info()->SetIsNewChat(true);
    }
    Messages& all = BackInfoByType(where);
    // After an outage the server has told of the player's own words already.
    const auto isSame = [&info](const auto& one) {
        const auto &known = one->TextInfo(), &said = info->TextInfo();
        // Time, sender, text and expression must all agree. The same words said again at another
        // time are a new message.
        return one->SendTime() == info->SendTime() && known && known->PlayerInfo()
               && known->PlayerInfo()->RoleId() == OwnRole() && known->Text() == said->Text()
               && known->Expression() == said->Expression();
    };
    // Others' messages are added without the comparison.
    if (!isOwn || std::ranges::none_of(all, isSame)) all.push_back(info);
    KeepNewest(all, static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false)), &IsOpen);

    // Posted last, so listeners find the message in its list, and posted even when it was a
    // repeat. The conversation in it has no name; it can be matched by type and role.
    TriggerBus::PostTrigger(NewMessage, Said(where, info));
}

}  // namespace VK_UI

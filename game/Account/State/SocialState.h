#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/Core/Enum.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Msg {
class ChatInfo;
class CommonPlayerInfo;
class FriendInfo;
class Mail;
class RoleTeamInfo;
class S2CGetAllMail;
class S2CGetFriendApplyInfo;
class S2CGetFriendsInfo;
class S2CGetNotice;
class S2CGetRecommendFriend;
class S2CGetRedInfo;
class S2CGetResourceRank;
class S2CSendChatMessage;
class S2CTeamLogic;
class TeamInfo;
class TeamTaskInfo;
}  // namespace Msg

// What the profile, mail, friend, chat, team and rank screens know even while they are closed.
namespace VK_UI {

struct UserUIFormState {
    static inline std::shared_ptr<Msg::S2CGetRedInfo>& mRedInfo = PerSession();  // ids that still have a red dot

    static bool IsNew(int32_t id);                               // of a head, frame or title
    static constexpr AI::Event<> MarksChanged{"UpdateUserRed"};  // those, or notices that wait
};

struct NoticeUIFormState {
    static inline std::shared_ptr<Msg::S2CGetNotice>& mNotice = PerSession();
};

struct EmailUIFormState {
    static constexpr AI::Event<> NewMail{"UpdateNewEmail"};
    static inline std::shared_ptr<Msg::S2CGetAllMail>& mMailData = PerSession();

    static bool HoldsGoods(const Msg::Mail& mail);  // that the player hasn't taken
    static bool IsWaiting(const Msg::Mail& mail);   // to be read, or to be emptied
};

struct FriendUIFormState {
    static constexpr AI::Event<> Changed{"UpdateFriendRed"};  // friends, their gifts, or who would like to be one
    static inline std::shared_ptr<Msg::S2CGetFriendsInfo>& mGetFriendsInfo = PerSession();
    static inline std::shared_ptr<Msg::S2CGetFriendApplyInfo>& mGetFriendApplyInfo = PerSession();
    static inline std::shared_ptr<Msg::S2CGetRecommendFriend>& mGetAddFriend = PerSession();
    static inline bool& mHasNews = PerSession();  // a gift or an application, since the player last looked

    static void SetFriends(const std::shared_ptr<Msg::S2CGetFriendsInfo>& friends);
    static std::shared_ptr<Msg::FriendInfo> Find(uint64_t roleId);
    // A gift of today that the player hasn't taken.
    static bool HasGift(const Msg::FriendInfo& one);
    static bool IsSend(const Msg::FriendInfo& one);  // he has got one from the player today
};

// The conversations of all channels, whether the chat is open or not.
struct ChatUIFormState {
    ENGINE_NESTED_ENUM(ChatType, uint32_t, None = 0, EWorld = 1, EServer = 2, ETeam = 3, ETeamRecruit = 4, EFriend = 5,
                       ESmallTeam = 6)
    // A conversation: a channel, or a talk with one player.
    struct ChatListData {
        ChatType mType = ChatType::None;
        uint64_t mFriendId = 0;
        std::string mName = {};

        bool operator==(const ChatListData& other) const {
            return mType == other.mType && mFriendId == other.mFriendId;
        }
    };
    using Messages = std::vector<std::shared_ptr<Msg::ChatInfo>>;
    using Said = std::pair<ChatListData, std::shared_ptr<Msg::ChatInfo>>;
    static constexpr AI::Event<Said> NewMessage{"UpdateChatText"};
    static constexpr AI::Event<> MessageChanged{"CHAT_MESSAGE_CHANGED"};  // one that was there already
    static constexpr AI::Event<> Seen{"UpdateChatRed"};                   // the player has looked at a conversation

    static inline Messages& mWordChat = PerSession();
    static inline Messages& mServerChat = PerSession();
    static inline Messages& mTeamChat = PerSession();
    static inline Messages& mSmallTeamChat = PerSession();
    static inline std::unordered_map<uint64_t, Messages>& mFriendChat = PerSession();  // by the other one's role
    static inline std::vector<ChatListData>& mPartners = PerSession();                 // whose talks the screen lists
    static inline ChatListData& mCurrent = PerSession();  // the one that it shows, or showed last

    static std::vector<ChatListData> Conversations();  // all that the player can choose
    static Messages& BackInfoByType(const ChatListData& conversation);
    // Whoever said it: the player, or others.
    static void AddData(const Msg::S2CSendChatMessage& message);
    static void AddPartner(const Msg::CommonPlayerInfo& player);
    // It has a present that the player hasn't taken, or brings help for which he hasn't thanked.
    static bool IsOpen(const Msg::ChatInfo& message);
    static std::shared_ptr<Msg::CommonPlayerInfo> OwnCard();
    static bool IsInTeam();
    // Sent after the player last looked at that channel.
    static bool IsNewestChatInfo(const Msg::ChatInfo& info);
    static void SaveNewestChatInfoTime();
};

struct TeamDesUIFormState {
    static inline std::vector<std::shared_ptr<Msg::TeamTaskInfo>>& TeamTaskInfos = PerSession();
    static inline std::shared_ptr<Msg::TeamInfo>& mTeamInfo = PerSession();  // as the server last told
    static inline bool& mIsTeamNews = PerSession(true);  // there may be more to tell: somebody may have applied

    static std::shared_ptr<Msg::RoleTeamInfo> Standing();  // what the player may do about teams
    static bool IsRefusal(const Msg::S2CTeamLogic& news);  // a captain doesn't let him in
};

struct RankUIFormState {
    static inline std::shared_ptr<Msg::S2CGetResourceRank>& mResourceRank = PerSession();
};

}  // namespace VK_UI

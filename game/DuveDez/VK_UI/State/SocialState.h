#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "engine/Core/Enum.h"
#include "game/BaseHot/Data/Lifetime.h"
#include "game/DuveDez/Msg/MsgFwd.h"

// What the profile, mail, friend, chat, team and rank screens know even while they are closed.
namespace VK_UI {

struct UserUIFormState {
    static inline std::shared_ptr<Msg::S2CGetRedInfo>& mRedInfo = PerSession();  // ids that still have a red dot

    static bool IsNew(int32_t id);  // of a head, frame or title
};

struct NoticeUIFormState {
    static inline std::shared_ptr<Msg::S2CGetNotice>& mNotice = PerSession();
};

struct EmailUIFormState {
    static inline std::shared_ptr<Msg::S2CGetAllMail>& mMailData = PerSession();
};

struct FriendUIFormState {
    static inline std::shared_ptr<Msg::S2CGetFriendsInfo>& mGetFriendsInfo = PerSession();
    static inline std::shared_ptr<Msg::S2CGetFriendApplyInfo>& mGetFriendApplyInfo = PerSession();

    static std::shared_ptr<Msg::FriendInfo> Find(uint64_t roleId);
    // A gift of today that the player hasn't taken.
    static bool HasGift(const Msg::FriendInfo& one);
};

// The conversations of all channels, whether the chat is open or not.
struct ChatUIFormState {
    ENGINE_NESTED_ENUM(ChatType, uint32_t, None = 0, EWorld = 1, EServer = 2, ETeam = 3, ETeamRecruit = 4, EFriend = 5,
                       ESmallTeam = 6)
    struct ChatListData {
        std::string mName;
        ChatType mType = ChatType::None;
        uint64_t mFriendId = 0;
    };
    using Messages = std::vector<std::shared_ptr<Msg::ChatInfo>>;

    static inline std::shared_ptr<Msg::AllChatInfo>& mAllChatInfo = PerSession();
    static inline Messages& mWordChat = PerSession();
    static inline Messages& mServerChat = PerSession();
    static inline Messages& mTeamChat = PerSession();
    static inline Messages& mTeamRecruitChat = PerSession();
    static inline Messages& mSmallTeamChat = PerSession();
    static inline std::unordered_map<uint64_t, Messages>& mFriendChat = PerSession();  // by the friend's role
    static inline ChatType& mCurrentChatType = PerSession();
    static inline uint64_t& mCurrentFriend = PerSession();
    // The channels, in the order of the screen.
    static inline std::optional<std::vector<ChatListData>>& mPanelDatas = PerSession();

    static void InitChatText();
    static Messages* BackInfoByType(ChatType type);  // null when there is no such conversation
    static void AddData(const std::shared_ptr<Msg::ChatInfo>& info);
    // Makes sure that a friend has his place in the list of channels.
    static void AddDList(const Msg::ChatInfo& msg, uint64_t friendID);
    static void AddDList(const Msg::CommonPlayerInfo& player);
    static void InitPanels();
    static bool IsInTeam();
    // Sent after the player last looked at that channel.
    static bool IsNewestChatInfo(const Msg::ChatInfo& info);
};

struct TeamDesUIFormState {
    static inline std::vector<std::shared_ptr<Msg::TeamTaskInfo>>& TeamTaskInfos = PerSession();
};

struct RankUIFormState {
    static inline std::shared_ptr<Msg::S2CGetResourceRank>& mResourceRank = PerSession();
};

}  // namespace VK_UI

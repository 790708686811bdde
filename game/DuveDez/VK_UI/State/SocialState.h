#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

#include "engine/Core/Enum.h"
#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/VK_Base/Data/SessionState.h"

// What the profile, mail, friend, chat, team and rank screens know even while they are closed.
namespace VK_UI {

struct UserUIFormState {
    static inline std::shared_ptr<Msg::S2CGetRedInfo> mRedInfo;  // ids that still have a red dot
    static inline const VK_Base::SessionState Session{mRedInfo};

    static bool IsNew(int32_t id);  // of a head, frame or title
};

struct NoticeUIFormState {
    static inline std::shared_ptr<Msg::S2CGetNotice> mNotice;
    static inline const VK_Base::SessionState Session{mNotice};
};

struct EmailUIFormState {
    static inline std::shared_ptr<Msg::S2CGetAllMail> mMailData;
    static inline const VK_Base::SessionState Session{mMailData};
};

struct FriendUIFormState {
    static inline std::shared_ptr<Msg::S2CGetFriendsInfo> mGetFriendsInfo;
    static inline std::shared_ptr<Msg::S2CGetFriendApplyInfo> mGetFriendApplyInfo;
    static inline const VK_Base::SessionState Session{mGetFriendsInfo, mGetFriendApplyInfo};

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

    static inline std::shared_ptr<Msg::AllChatInfo> mAllChatInfo;
    static inline Messages mWordChat, mServerChat, mTeamChat, mTeamRecruitChat, mSmallTeamChat;
    static inline std::unordered_map<uint64_t, Messages> mFriendChat;  // by the friend's role
    static inline ChatType mCurrentChatType = ChatType::None;
    static inline uint64_t mCurrentFriend = 0;
    static inline std::optional<std::vector<ChatListData>> mPanelDatas;  // the channels, in the order of the screen
    static inline const VK_Base::SessionState Session{mAllChatInfo,     mWordChat,      mServerChat, mTeamChat,
                                                      mTeamRecruitChat, mSmallTeamChat, mFriendChat, mCurrentChatType,
                                                      mCurrentFriend,   mPanelDatas};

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
    static inline std::vector<std::shared_ptr<Msg::TeamTaskInfo>> TeamTaskInfos;
    static inline const VK_Base::SessionState Session{TeamTaskInfos};
};

struct RankUIFormState {
    static inline std::shared_ptr<Msg::S2CGetResourceRank> mResourceRank;
    static inline const VK_Base::SessionState Session{mResourceRank};
};

}  // namespace VK_UI

#pragma once

#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/VK_UI/RedDots/BaseRed.h"

// Dots of the chat, friend, rank and profile screens.
namespace VK_UI::RedDots {

// The player's team in the chat
class SmallTeam final : public BaseRed {
public:
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowSmallTeam"); }
};
class SmallTeamChat final : public BaseRed {  // a message: with a reward to take, or the newest and unread
public:
    explicit SmallTeamChat(std::shared_ptr<Msg::ChatInfo> message) : data(std::move(message)) {}
    bool Need() const override;
    void UpdateRed(UIFormBase& screen) override;

private:
    const std::shared_ptr<Msg::ChatInfo> data;
};

// Gifts of friends, and players who want to be friends
class FriendPanel final : public BaseRed {
public:
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowFriendPanel"); }
};
class ItemPanel final : public BaseRed {
public:
    explicit ItemPanel(std::shared_ptr<Msg::FriendInfo> friendInfo) : data(std::move(friendInfo)) {}
    bool Need() const override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowItemAward", data); }

private:
    const std::shared_ptr<Msg::FriendInfo> data;
};
class AddFriendPanel final : public BaseRed {
public:
    bool Need() const override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowAddFriendPanel"); }
};

// Rewards of the ranks
class RankPanel final : public BaseRed {
public:
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowPanelReward"); }
};
class RankReward final : public BaseRed {
public:
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowRankReward"); }
};
class OneTakeReward final : public BaseRed {
public:
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowOneTake"); }
};
class ItemReward final : public BaseRed {
public:
    explicit ItemReward(int32_t id) : mId(id) {}
    bool Need() const override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowItemReward", mId); }

private:
    const int32_t mId;
};

// Notices that the player hasn't read
class Notice final : public BaseRed {
public:
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowNotice"); }
};
class NoticeItem final : public BaseRed {
public:
    explicit NoticeItem(uint32_t id) : mId(id) {}
    bool Need() const override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowNoticeItemRed", mId); }

private:
    const uint32_t mId;
};

// New heads, frames and titles
class HeadPanel final : public BaseRed {
public:
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowPanelRed"); }
};
class Head final : public BaseRed {
public:
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowHeadRed"); }
};
class Frame final : public BaseRed {
public:
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowFrameRed"); }
};
class UserTitle final : public BaseRed {
public:
    void Ready() override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, "ShowTitleRed"); }
};
// One of them, by its id. The question also sets the mark of its row.
class NewPortrait final : public BaseRed {
public:
    NewPortrait(int32_t id, bool& bNew, const char* method) : mId(id), mbNew(bNew), mMethod(method) {}
    bool Need() const override;
    void UpdateRed(UIFormBase& screen) override { Light(screen, mMethod, mId); }

private:
    const int32_t mId;
    bool& mbNew;
    const char* const mMethod;  // ShowHeadIcon, ShowFrameIcon, ShowTitleItemRed
};

// Trees of one branch, for the tabs of the profile.
template <class Branch>
class RedInter final : public BaseRed {
public:
    RedInter() { Add<Branch>(); }
};
using HeadRedInter = RedInter<HeadPanel>;
using TitleRedInter = RedInter<UserTitle>;
using NoticeRedInter = RedInter<Notice>;

}  // namespace VK_UI::RedDots

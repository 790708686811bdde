/*
 * Decides which dots wait for chat, friends, ranks, notices and portraits. Panels build their
 * children in Ready from server data or config tables, and the leaves answer Need from the
 * session's state. What Ready finds fixes the set of children it adds, while Need looks at the
 * state again at each question.
 */
#include "game/DuveDez/VK_UI/RedDots/SocialReds.h"

#include "engine/Core/Log.h"
#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/Config/Texts/PortraitConfig.h"
#include "game/DuveDez/Msg/ChatInfo.h"
#include "game/DuveDez/Msg/FriendInfo.h"
#include "game/DuveDez/Msg/S2CGetFriendApplyInfo.h"
#include "game/DuveDez/Msg/S2CGetFriendsInfo.h"
#include "game/DuveDez/Msg/S2CGetNotice.h"
#include "game/DuveDez/Msg/S2CGetResourceRank.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/VK_UI/State/LevelState.h"
#include "game/DuveDez/VK_UI/State/SocialState.h"

namespace VK_UI::RedDots {

// --- Chat

void SmallTeam::Ready() {
    for (const auto& message : ChatUIFormState::mSmallTeamChat) Add<SmallTeamChat>(message);
}

// The tests go from strongest to weakest: the player's own message never waits, a reward not yet
// taken does however old it is, and other messages wait only as the newest unread one.
bool SmallTeamChat::Need() const {
    constexpr uint32_t Reward = 251;  // a notice that brings something
    const auto& sender = data->TextInfo() ? data->TextInfo()->PlayerInfo() : nullptr;
    if (sender && sender->RoleId() == Varnok::PlayerSelfDatabase::userID) return false;
    const auto& notice = data->TeamSmallInfo();
    const auto& login = MainUIFormState::mSeeHeroIds;
    // Without login data nothing counts as taken. With taken ids 38 and 40, a notice with OnlyId
    // 40 is taken and one with 41 isn't.
    const bool isTaken = login && login->RoleTeamInfo() && notice
                         && std::ranges::count(login->RoleTeamInfo()->TakeChatOnlyIds(), notice->OnlyId()) > 0;
    if (notice && notice->TextConfigId() == Reward && !isTaken) return true;
    const auto& all = ChatUIFormState::mSmallTeamChat;
    // Pointers are compared here, so the message must be the very object at the end of the list,
    // not an equal copy.
    return !all.empty() && all.back() == data && ChatUIFormState::IsNewestChatInfo(*data);
}

void SmallTeamChat::UpdateRed(UIFormBase& screen) {
    // A message without a team notice passes 0 as its id.
    Light(screen, "ShowRewardRed", data->TeamSmallInfo() ? data->TeamSmallInfo()->OnlyId() : 0u);
}

// --- Friends

void FriendPanel::Ready() {
    if (!FriendUIFormState::mGetFriendsInfo) return;
    // Friends without a gift get no dot at all. Need asks again, so a dot goes out once its gift
    // is gone.
    for (const auto& one : FriendUIFormState::mGetFriendsInfo->Friends())
        if (FriendUIFormState::HasGift(*one)) Add<ItemPanel>(one);
}

bool ItemPanel::Need() const {
    return FriendUIFormState::HasGift(*data);
}

bool AddFriendPanel::Need() const {
    const auto& applied = FriendUIFormState::mGetFriendApplyInfo;
    return applied && !applied->Friends().empty();
}

// --- Ranks

void RankPanel::Ready() {
    // The ranks form a chain with one child at each level, from panel to tab to the take-all
    // button, which then holds one dot for each collect reward.
    Add<RankReward>();
}
void RankReward::Ready() {
    Add<OneTakeReward>();
}
void OneTakeReward::Ready() {
    for (const MapCollectConfig* reward : MapCollectConfig::GetRewards()) Add<ItemReward>(reward->id);
}

bool ItemReward::Need() const {
    if (!RankUIFormState::mResourceRank) return false;
    const auto& players = RankUIFormState::mResourceRank->PlayerInfos();
    // The reward waits only if the server lists its config id and doesn't mark it as taken. An id
    // missing from the list gives no dot.
    const auto found =
        std::ranges::find(players, static_cast<uint32_t>(mId), [](const auto& one) { return one->ConfigId(); });
    return found != players.end() && !(*found)->IsTake();
}

// --- Notices

void Notice::Ready() {
    if (!NoticeUIFormState::mNotice) {
        Engine::Log::Warning("通知消息没得到数据");
        return;
    }
    for (const auto& notice : NoticeUIFormState::mNotice->NoticeInfos()) Add<NoticeItem>(notice->ConfigId());
}

bool NoticeItem::Need() const {
    const auto& notices = NoticeUIFormState::mNotice;
    // A notice counts as read once its config id is among LookConfigIds.
    return notices && std::ranges::count(notices->LookConfigIds(), mId) == 0;
}

// --- Heads, frames and titles

void HeadPanel::Ready() {
    // Heads and frames share this panel, while titles have a tree of their own. All three use
    // NewPortrait and differ in the table and the screen method they name.
    Add<Head>();
    Add<Frame>();
}
void Head::Ready() {
    // bNew is passed by reference, so the dot can write to the row itself.
    for (const auto& row : DataConfig::Get<HeadDataConfig>().values)
        Add<NewPortrait>(row->id, row->bNew, "ShowHeadIcon");
}
void Frame::Ready() {
    for (const auto& row : DataConfig::Get<FrameDataConfig>().values)
        Add<NewPortrait>(row->id, row->bNew, "ShowFrameIcon");
}
void UserTitle::Ready() {
    for (const auto& row : DataConfig::Get<TitleDataConfig>().values)
        Add<NewPortrait>(row->id, row->bNew, "ShowTitleItemRed");
}
bool NewPortrait::Need() const {
    // This is an assignment, not a comparison: the fresh answer is stored in the row's bNew and
    // then returned. Skipping the question would leave the row's mark at its old value.
    return mbNew = UserUIFormState::IsNew(mId);
}

}  // namespace VK_UI::RedDots

/*
 * Decides when the friends screen and its entry in the hub show a red dot, from the lists in
 * FriendUIFormState. FriendPanel gets one dot below it for each friend with a gift, while
 * AddFriendPanel asks HasApplied.
 */
#include "game/Screens/Friends/FriendReds.h"

#include "game/Account/State/SocialState.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Tables/Messages/FriendInfo.h"
#include "game/Tables/Messages/S2CGetFriendApplyInfo.h"
#include "game/Tables/Messages/S2CGetFriendsInfo.h"

namespace VK_UI::RedDots {
namespace {

using State = FriendUIFormState;
using Friend = std::shared_ptr<Msg::FriendInfo>;

constexpr RedDot<Friend> ItemPanel{"ShowItemAward", [](Friend one) { return State::HasGift(*one); }};

void Gifts(BaseRed& node) {
    // The list is null until it has been fetched; that counts as no gifts.
    if (!State::mGetFriendsInfo) return;
    for (const Friend& one : State::mGetFriendsInfo->Friends())
        if (State::HasGift(*one)) node.Add(ItemPanel, one);
}

bool HasApplied() {
    return State::mGetFriendApplyInfo && !State::mGetFriendApplyInfo->Friends().empty();
}

}  // namespace

constinit const RedDot<> FriendPanel{.Shows = "ShowFriendPanel", .Below = &Gifts};
constinit const RedDot<> AddFriendPanel{"ShowAddFriendPanel", &HasApplied};

namespace {

// mHasNews lights the hub even while both lists are still null. Closing the friends screen clears
// it.
const HubDot s_friends("m_Friend", [] {
    return State::mHasNews || RedTree(FriendPanel).NeedRed() || RedTree(AddFriendPanel).NeedRed();
});

}  // namespace
}  // namespace VK_UI::RedDots

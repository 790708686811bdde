/*
 * Runs the friends screen with its pages for friends, applications and search. Begin fetches the
 * lists into the static members of FriendUIFormState, and the pages are drawn from those. Giving,
 * taking, deleting and answering applications each send a request, change the lists after the
 * reply and post Changed, which leads back to Refresh. Search results aren't kept there; they go
 * straight into their list.
 */
#include "game/Screens/Friends/FriendUIForm.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Friends/FriendReds.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SDeleteFriend.h"
#include "game/Tables/Messages/C2SFriendAgreeWithIgnore.h"
#include "game/Tables/Messages/C2SFriendApplyAdd.h"
#include "game/Tables/Messages/C2SFriendOneKeyTake.h"
#include "game/Tables/Messages/C2SFriendSearch.h"
#include "game/Tables/Messages/C2SFriendSendVit.h"
#include "game/Tables/Messages/C2SFriendTakeVit.h"
#include "game/Tables/Messages/C2SGetFriendApplyInfo.h"
#include "game/Tables/Messages/C2SGetFriendsInfo.h"
#include "game/Tables/Messages/C2SGetRecommendFriend.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/FriendInfo.h"

namespace VK_UI {

ENGINE_REGISTER(FriendUIForm, UIFormBase);
ENGINE_REGISTER(FriendUIItem, UIFormBase);

namespace {

uint64_t Now() {
    return static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false));
}
// After an outage the server has told already that it was taken.
void CountGift(uint64_t giver) {
    const auto one = FriendUIFormState::Find(giver);
    // A take time of today means that the gift is in TakeVitNum already, so each giver counts once
    // a day.
    if (!one || ServerTime::CheckServerTimeInToday(static_cast<int64_t>(one->Info()->TakeVitTime()))) return;
    one->Info()->SetTakeVitTime(Now());
    auto& friends = *FriendUIFormState::mGetFriendsInfo;
    friends.SetTakeVitNum(friends.TakeVitNum() + 1);
}
size_t MostFriends() {
    // The clamp comes before the conversion: -1 would otherwise turn into a huge size_t and lift
    // the limit.
    return static_cast<size_t>(std::max(ParamConfig::GetInt(ParamId::MostFriends), 0));
}

}  // namespace

// --- A row

void FriendUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // The row must be opened with a FriendInfo, as it is used without a check.
    const auto one = userdata.As<std::shared_ptr<Msg::FriendInfo>>();
    ShowPlayer(*this, *one->PlayerInfo(),
               {.Head = m_head,
                .Frame = m_frame,
                .Name = m_username,
                .Title = m_Title,
                .Server = m_serverNum,
                .Card = m_headButton});
    SetText(m_level, std::to_string(one->MainLv()));
    // Zero is kept for somebody who is online. An offline time of 0 is therefore raised to 1, or
    // that player would pass for online.
    SetText(m_LixianTime, LastSeen(one->IsOnLine() ? 0 : std::max<uint64_t>(one->OffLineTime(), 1)));
    // Rows start with no action; each list then shows its own buttons in the callback of
    // FillItems.
    for (const auto* button : {&m_Give, &m_Get, &m_Delete, &m_Agree, &m_Ignore, &m_Add}) SetShow(*button, false);
}

Engine::Task<> FriendUIItem::RequestAddFriend(uint64_t id, Ref<Button> button) {
    Msg::C2SFriendApplyAdd request;
    request.SetRoleId(id);
    const auto reply = co_await Ask(request);
    // Without a reply the button stays usable, so the player can try again.
    if (!reply) co_return;
    ShowTips(Language("请求成功"));
    // The row may have been removed during the wait, so the button is tested first.
    if (button) button->SetInteractable(false);
}

// --- The screen

void FriendUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_close, [this] { Close(); });
    AddClick(m_Delete, [this] { SetDeleting(true); });
    AddClick(m_Finish, [this] { SetDeleting(false); });
    AddClick(m_shop, [] { VKTools::OpenUIAndClickButton("ShopUIForm", "button5", 500, "m_Friend"); });
    AddClick(m_GiveAll, [this] { return GiveAll(); });
    AddClick(m_SearchID, [this] { return Search(); });
    Hear(Changed, [this] { Refresh(); });
    m_Pages.Begin([this](size_t page) { ShowPage(page); });
    // The requests start last, when clicks, the Changed handler and the pages are in place. Until
    // the replies come, the pages can show what the static lists still hold from before.
    Begin();
}

void FriendUIForm::OnClose(const Value& userdata) {
    mHasNews = false;
    UIFormBase::OnClose(userdata);
}

Engine::FreeTask<> FriendUIForm::Begin() {
    const auto friends = co_await Msg::Ask<Msg::C2SGetFriendsInfo>();
    // Each reply is stored as it comes, and a failed request leaves the earlier list in place.
    if (friends) SetFriends(friends);
    const auto applications = co_await Msg::Ask<Msg::C2SGetFriendApplyInfo>();
    if (applications) mGetFriendApplyInfo = applications;
    const auto others = co_await Msg::Ask<Msg::C2SGetRecommendFriend>();
    if (others) mGetAddFriend = others;
    // The lists don't belong to this form, so they are stored even if it has gone; the widgets
    // below need it alive.
    if (!IsAlive()) co_return;
    Refresh();
    // The player may have gone there before they were known.
    if (others && m_Pages.Chosen() == SearchPage && m_InputField->GetText().empty())
        LoadSearchFriend(others->Friends());
}

void FriendUIForm::ShowPage(size_t page) {
    // Set directly and not through SetDeleting, because Refresh draws the friends below if their
    // page is chosen.
    m_isDeleting = false;
    m_InputField->SetText("");
    if (page == SearchPage) LoadSearchFriend(mGetAddFriend ? mGetAddFriend->Friends() : std::vector<FriendRef>());
    Refresh();
}

void FriendUIForm::Refresh() {
    SetShow(m_friendRed, RedDots::RedTree(RedDots::FriendPanel).NeedRed());
    SetShow(m_searchRed, RedDots::RedTree(RedDots::AddFriendPanel).NeedRed());
    // The search page is left out on purpose of the refresh: filling it after each change would
    // replace a search result with the recommended players.
    if (m_Pages.Chosen() == FriendsPage) LoadFriendInfo();
    if (m_Pages.Chosen() == ApplicationsPage) LoadInviteFriend();
}

// --- Friends

void FriendUIForm::LoadFriendInfo() {
    const auto friends = mGetFriendsInfo ? mGetFriendsInfo->Friends() : std::vector<FriendRef>();
    const uint32_t taken = mGetFriendsInfo ? mGetFriendsInfo->TakeVitNum() : 0;
    const bool isFull = taken > static_cast<uint32_t>(std::max(ParamConfig::GetInt(ParamId::GiftsADay), 0));
    const auto hasGift = [isFull](const FriendRef& one) { return HasGift(*one) && !isFull; };
    // One request both sends and takes gifts, so the button shows as long as either is possible
    // for at least one friend.
    const bool canGive = std::ranges::any_of(friends, [&](const auto& one) { return !IsSend(*one) || hasGift(one); });
    SetText(m_nowNum, std::to_string(friends.size()));
    SetText(m_allNum, ParamConfig::Get(ParamId::MostFriends));
    SetShow(m_Nobody, friends.empty());
    SetShow(m_GiveMax, isFull && !m_isDeleting);
    SetShow(m_GiveAll, canGive && !m_isDeleting);
    SetShow(m_Delete, !friends.empty() && !m_isDeleting);
    SetShow(m_Finish, m_isDeleting);
    FillItems<FriendUIItem>(m_FriendContent, friends, [this, hasGift](FriendUIItem& item, const FriendRef& one) {
        // The handlers keep the id and not the friend, since the list may have changed by the time
        // of the click or the reply.
        const uint64_t id = one->Info()->RoleId();
        SetShow(item.m_Give, !m_isDeleting);
        SetShow(item.m_AlreadyGive, IsSend(*one));
        SetShow(item.m_Get, !m_isDeleting && hasGift(one));
        SetShow(item.m_Delete, m_isDeleting);
        if (!IsSend(*one)) AddClick(item.m_Give, [this, id] { return GiveFriendOne(id); });
        AddClick(item.m_Get, [this, id] { return ReceiveOne(id); });
        ClickOnceSeen(item, {item.m_Delete}, [this, id] { return DeleteFriend(id); });
    });
}

void FriendUIForm::SetDeleting(bool deleting) {
    m_isDeleting = deleting;
    // Nothing but the view has changed, so the list is redrawn without posting Changed.
    LoadFriendInfo();
}

Engine::Task<> FriendUIForm::GiveFriendOne(uint64_t id) {
    Msg::C2SFriendSendVit request;
    request.SetTargetRoleId(id);
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    // Looked up after the wait, because the friend may have been deleted meanwhile.
    if (const auto one = Find(id)) one->Info()->SetSendVitTime(Now());
    AI::TriggerBus::PostTrigger(Changed);
}

Engine::Task<> FriendUIForm::ReceiveOne(uint64_t id) {
    Msg::C2SFriendTakeVit request;
    request.SetTargetRoleId(id);
    const auto reply = co_await Claim(request);
    if (!reply) co_return;
    // Must come before the post, so that Refresh sees the new take time and count.
    CountGift(id);
    AI::TriggerBus::PostTrigger(Changed);
}

Engine::Task<> FriendUIForm::GiveAll() {
    const auto reply = co_await Msg::Ask<Msg::C2SFriendOneKeyTake>();
    if (!reply || !mGetFriendsInfo) co_return;
    // Rewards are shown when gifts were taken; a reply may also hold nothing but gifts sent.
    if (!reply->TargetRoleIds().empty()) VKTools::ShowRewardItems(reply->Items());
    for (const uint64_t id : reply->SendRoleIds())
        if (const auto one = Find(id)) one->Info()->SetSendVitTime(Now());
    // With TakeVitNum at 4 and three givers not yet counted today, it ends at 7. The check below
    // needs this new number.
    for (const uint64_t id : reply->TargetRoleIds()) CountGift(id);
    if (mGetFriendsInfo->TakeVitNum() > static_cast<uint32_t>(ParamConfig::GetInt(ParamId::GiftsADay)))
        ShowTips(Language("Error_135"));
    AI::TriggerBus::PostTrigger(Changed);
}

Engine::Task<> FriendUIForm::DeleteFriend(uint64_t id) {
    Msg::C2SDeleteFriend request;
    request.SetRoleId(id);
    const auto reply = co_await Ask(request);
    if (!reply || reply->RoleId() != id || !mGetFriendsInfo) co_return;
    // Find gives the very pointer that the list holds, so comparing pointers removes that entry.
    std::erase(mGetFriendsInfo->Friends(), Find(id));
    // His chat goes with him, or it would go on listing somebody who is no friend.
    std::erase_if(ChatUIFormState::mPartners, [id](const auto& partner) { return partner.mFriendId == id; });
    AI::TriggerBus::PostTrigger(Changed);
}

// --- Applications

void FriendUIForm::LoadInviteFriend() {
    const auto players = mGetFriendApplyInfo ? mGetFriendApplyInfo->Friends() : std::vector<FriendRef>();
    Ids all;
    for (const FriendRef& one : players) all.push_back(one->Info()->RoleId());
    SetText(m_addnum, std::to_string(all.size()) + "/" + ParamConfig::Get(ParamId::MostApplicants));
    SetShow(m_Null, all.empty());
    SetShow(m_Agree, !all.empty());
    SetShow(m_Ignore, !all.empty());
    AddClick(m_Agree, [this, all] { return AddOrIgnorAll(all, true); });
    AddClick(m_Ignore, [this, all] { return AddOrIgnorAll(all, false); });
    FillItems<FriendUIItem>(m_RequestContent, players, [this](FriendUIItem& item, const FriendRef& one) {
        // A list of one, so single answers and those for everybody take the same path.
        const Ids id = {one->Info()->RoleId()};
        SetShow(item.m_Agree, true);
        SetShow(item.m_Ignore, true);
        ClickOnceSeen(item, {item.m_Agree}, [this, id] { return AddOrIgnorAll(id, true); });
        ClickOnceSeen(item, {item.m_Ignore}, [this, id] { return AddOrIgnorAll(id, false); });
    });
}

// The reply names those whom it concerns: an applicant may have no room for more friends.
Engine::Task<> FriendUIForm::AddOrIgnorAll(Ids ids, bool isadd) {
    // Ignoring is possible with a full list. If the friends aren't known yet, the check is skipped
    // and the request goes out.
    if (isadd && mGetFriendsInfo && mGetFriendsInfo->Friends().size() >= MostFriends()) {
        ShowTips(Language("好友数已达上限"));
        co_return;
    }
    Msg::C2SFriendAgreeWithIgnore request;
    request.RoleIds() = std::move(ids);
    request.SetLogicType(isadd ? 1 : 0);
    // Holding this pointer keeps the old list alive, so accepted players can still be found in it
    // after a newer list has replaced it.
    const auto applications = mGetFriendApplyInfo;  // before the answer, the server tells of those that are left
    const auto reply = co_await Ask(request);
    if (!reply || !applications || !mGetFriendApplyInfo) co_return;
    if (isadd) ShowTips(Language(reply->RoleIds().empty() ? "对方好友数已达上限" : "添加成功"));
    for (const uint64_t id : reply->RoleIds()) {
        const auto isHe = [id](const FriendRef& one) { return one->Info()->RoleId() == id; };
        const auto found = std::ranges::find_if(applications->Friends(), isHe);
        if (found == applications->Friends().end()) continue;
        // The Find test prevents a double entry when the friend has arrived in the list by another
        // way during the wait.
        if (isadd && mGetFriendsInfo && !Find(id)) mGetFriendsInfo->Friends().push_back(*found);
        // Has to stay after the use of `found`: both pointers may still name the same list, and
        // erasing would then invalidate the iterator.
        std::erase_if(mGetFriendApplyInfo->Friends(), isHe);
    }
    AI::TriggerBus::PostTrigger(Changed);
}

// --- Others

void FriendUIForm::LoadSearchFriend(const std::vector<FriendRef>& players) {
    SetShow(m_NoSearch, players.empty());
    FillItems<FriendUIItem>(m_SearchContent, players, [](FriendUIItem& item, const FriendRef& one) {
        SetShow(item.m_Add, true);
        // The handler holds the id and button but not the form, so the request can end after the
        // screen has closed.
        AddClick(item.m_Add, [id = one->Info()->RoleId(), button = item.m_Add.Get()] {
            return FriendUIItem::RequestAddFriend(id, button);
        });
    });
}

Engine::Task<> FriendUIForm::Search() {
    const std::string& typed = m_InputField->GetText();
    const auto id = Engine::Parse<uint64_t>(typed);
    // Text that isn't a number and the number 0 are both refused: "abc" and "0" get the hint about
    // digits, an empty field the one to type an id.
    if (!id || !*id) {
        ShowTips(Language(typed.empty() ? "请输入用户ID" : "ID为数字"));
        co_return;
    }
    Msg::C2SFriendSearch request;
    request.SetRoleId(*id);
    const auto reply = co_await Ask(request);
    if (!IsAlive()) co_return;
    if (!reply) ShowTips(Language("153"));
    // A failed search empties the list, which also brings up m_NoSearch; a hit is a list of one.
    LoadSearchFriend(reply ? std::vector{reply->Info()} : std::vector<FriendRef>());
}

}  // namespace VK_UI

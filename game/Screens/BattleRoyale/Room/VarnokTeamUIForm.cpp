/*
 * Runs the screen where a team of two gathers before a match, and the rows of people who can be
 * invited to it. The room and the state of the matching lie in the shared state that the form
 * inherits, so the rows can ask about them without holding the form. When RoyaleRoomChanged
 * arrives, UpdatePanel redraws the heads, the buttons and the waiting box, and RightPanel loads
 * the list again. Clicks send requests, and a handler changes that state only after a reply,
 * except for leaving, which doesn't wait. Whatever touches widgets after a wait in the lists has
 * to check first that the form is still there.
 */
#include "game/Screens/BattleRoyale/Room/VarnokTeamUIForm.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/LoginState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/BattleRoyale/Room/RankedItems.h"
#include "game/Screens/BattleRoyale/Room/VarnokGameUIForm.h"
#include "game/Screens/Chat/ChatRow.h"
#include "game/Screens/Chat/ChatUIForm.h"
#include "game/Screens/Chat/VarnokMsgUIItem.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Widgets/GuideFollowTag.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Messages/C2SChickenInvite.h"
#include "game/Tables/Messages/C2SChickenKickPlayer.h"
#include "game/Tables/Messages/C2SChickenQuitTeam.h"
#include "game/Tables/Messages/C2SChickenStartMatch.h"
#include "game/Tables/Messages/C2SChickenStartMatchBefore.h"
#include "game/Tables/Messages/C2SGetChickenFriend.h"
#include "game/Tables/Messages/C2SGetChickenInfo.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/ChatTextInfo.h"
#include "game/Tables/Messages/ChickenRoomInfo.h"
#include "game/Tables/Messages/S2CChickenInvite.h"
#include "game/Tables/Messages/S2CChickenKickPlayer.h"
#include "game/Tables/Messages/S2CChickenQuitTeam.h"
#include "game/Tables/Messages/S2CChickenStartMatch.h"
#include "game/Tables/Messages/S2CGetChickenFriend.h"
#include "game/Tables/Messages/S2CGetChickenInfo.h"

namespace VK_UI {

ENGINE_REGISTER(VarnokTeamUIForm, UIFormBase);
ENGINE_REGISTER(RankedInviteUIItem, UIFormBase);

using GameType = VarnokGameUIForm::GameType;
using VK_Base::RookieGuideData;
using PlayerRef = std::shared_ptr<Msg::ChickenPlayerInfo>;

namespace {

// Minutes and seconds.
std::string TransTime(uint32_t seconds) {
    // Minutes aren't carried over into hours: 75 gives 01:15 and 3600 gives 60:00.
    return Engine::Format("{0:D2}:{1:D2}", seconds / 60, seconds % 60);
}

// Puts the player's own card and rank into the same message that the server uses for members, so
// that ShowMembers can fill the heads the same way with or without a room.
PlayerRef Self() {
    auto self = std::make_shared<Msg::ChickenPlayerInfo>();
    self->SetPlayerInfo(ChatUIFormState::OwnCard());
    self->SetRank(VarnokGameUIFormState::Rank());
    return self;
}

}  // namespace

void VarnokTeamUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // The room left there is taken out and cleared, so it serves one opening only. If there is
    // none, mRoomData stays as it was.
    if (auto room = std::exchange(RookieGuideData::mRoomInfo, nullptr)) mRoomData = std::move(room);
    // The kind given on opening wins over that of the room. With neither it is 0, which leaves the
    // mode text alone and counts as not ranked.
    const uint32_t type = userdata.Is<uint32_t>() ? userdata.As<uint32_t>() : mRoomData ? mRoomData->MatchType() : 0;
    mbRanked = type == static_cast<uint32_t>(GameType::eRanked);
    if (type) SetLanguage(m_ModeText, mbRanked ? "380" : "379");
    AddClick(m_return, [this] { AskWhether(Question::Leave, [this] { return ClosePanel(); }); });
    AddClick(m_Cancel, [this] { SetShow(m_Tip, false); });
    AddClick(m_Start, [this] { return StartMatching(); });
    AddClick(m_CancelGame, [this] { return EndMatching(); });
    AddClick(m_ChangeHero, [] { VKTools::OpenUIAndClickButton("HeroUIform", "m_Choose", 200); });
    AddClick(m_ChatOpen, [] { VKUIManager::Open<ChatUIForm>(UIScene::OutSide, ChatUIForm::ChatType::ETeam); });
    AddClick(m_SendTeam, [] { return ChatUIForm::SendTeam(); });
    Hear(RoyaleRoomChanged, [this] {
        UpdatePanel();
        RightPanel(m_People.Chosen() == 0);  // whoever has left can be invited again
    });
    Hear(ChatUIFormState::NewMessage, [this](const ChatUIFormState::Said& said) {
        if (said.first.mType == ChatUIFormState::ChatType::ETeam) ShowTeamText(*said.second);
    });
    // The message names the one who was removed, so the screen closes only when that is the player
    // himself.
    Take([this](const Msg::S2CChickenKickPlayer& message) {
        if (message.TargetRoleId() == OwnRole()) Close();
    });
    RookieGuideData::mVarnokGuide.GoOnWith(RookieGuideData::mVarnokMatchGuide);  // who was invited
    if (RookieGuideData::mVarnokMatchGuide) {
        SetShow(m_CancelGame, false);
        GuideFollowTag::Guide(m_Guide->GetComponentsInChildren<GuideFollowTag>(true), "02");
    }
    UpdatePanel();
    // Page 0 is the friends, the other page whoever else is online.
    m_People.Begin([this](size_t page) { RightPanel(page == 0); });
}

void VarnokTeamUIForm::OnClose(const Value& userdata) {
    UIFormBase::OnClose(userdata);
    mStarTimer = {};
    AI::TriggerBus::PostTrigger(RoyaleRoomChanged);  // arrives when the screen has gone
}

// The first in the list leads. With members A and B this is true for A and false for B; a player
// without a room, or with an empty one, leads himself and so can start.
bool VarnokTeamUIForm::Leads() const {
    return !mRoomData || mRoomData->PlayerInfos().empty()
           || mRoomData->PlayerInfos().front()->PlayerInfo()->RoleId() == OwnRole();
}

// Can be called as often as the room changes: ShowMatching does nothing while its state is
// unchanged, so the seconds already counted aren't lost.
void VarnokTeamUIForm::UpdatePanel() {
    SetShow(m_Start, Leads());
    // The guide is asked about here again, since a change of the room would otherwise bring back
    // the button that OnInit has hidden.
    SetShow(m_CancelGame, Leads() && !RookieGuideData::mVarnokMatchGuide);
    ShowMembers();
    ShowMatching();
}

// --- Who is here

bool VarnokTeamUIForm::HasPlace() {
    return !mRoomData || mRoomData->PlayerInfos().size() < Limits::RoyalePlaces;
}

void VarnokTeamUIForm::ShowMembers() {
    // This is a copy, so cutting it to the number of places below doesn't touch the room itself.
    auto members = mRoomData ? mRoomData->PlayerInfos() : std::vector{Self()};
    if (members.size() > Limits::RoyalePlaces) members.resize(Limits::RoyalePlaces);
    SetShow(m_wait, HasPlace());
    FillItems<RankedHeadUIItem>(m_Waitpanel, members, [this](RankedHeadUIItem& item, const auto&) {
        // Only the leader can send somebody away, and not himself.
        SetShow(item.mOut, Leads() && item.mPlayerId != OwnRole());
        // The id is copied while the head is filled. The heads may show others by the time the
        // question is answered.
        AddClick(item.mOut,
                 [this, id = item.mPlayerId] { AskWhether(Question::Kick, [this, id] { return OutPlayer(id); }); });
    });
}

// One box serves both questions; the confirm button gets its action with each call. Cancelling
// only hides the box, so the action doesn't run.
void VarnokTeamUIForm::AskWhether(Question question, ClickAction confirmed) {
    SetShow(m_Tip, true);
    SetShow(m_text1, question == Question::Leave);
    SetShow(m_text2, question == Question::Kick);
    AddClick(m_Confirm, [this, confirmed = std::move(confirmed)] {
        // Hidden before the action, which may wait for the server or close the whole form.
        SetShow(m_Tip, false);
        return confirmed();
    });
}

Engine::Task<> VarnokTeamUIForm::OutPlayer(uint64_t id) {
    const bool isHere = mRoomData && std::ranges::any_of(mRoomData->PlayerInfos(), [id](const auto& member) {
                            return member->PlayerInfo()->RoleId() == id;
                        });
    if (!isHere) co_return;  // he has left meanwhile
    Msg::C2SChickenKickPlayer request;
    request.SetTargetRoleId(id);
    const auto reply = co_await Ask(request);
    // Without a reply the member stays in the list.
    if (reply) Remove(reply->TargetRoleId());
}

Engine::Task<> VarnokTeamUIForm::ClosePanel() {
    // The player doesn't wait for the server here: the screen closes and the room is dropped
    // before the request goes out, and its answer changes nothing.
    Close();
    SetRoom(nullptr);
    const auto left = co_await Msg::Ask<Msg::C2SChickenQuitTeam>();
}

void VarnokTeamUIForm::ShowTeamText(const Msg::ChatInfo& message) {
    const auto& info = message.TextInfo();
    // A message without text or sender belongs to no head. One from somebody who isn't shown falls
    // through the loop below without effect.
    if (!info || !info->PlayerInfo()) return;
    for (const auto& head : m_Waitpanel->GetComponentsInChildren<RankedHeadUIItem>())
        if (head->mPlayerId == info->PlayerInfo()->RoleId()) return head->ShowText(WordsOf(message));
}

// --- They look for a match

Engine::Task<> VarnokTeamUIForm::StartMatching() {
    if (mRoomData && mRoomData->PlayerInfos().size() > 1) {  // the other one is asked first
        co_await Msg::Ask<Msg::C2SChickenStartMatchBefore>();
        co_return;
    }
    // A player on his own needs nobody's consent, so the search itself is requested at once.
    Msg::C2SChickenStartMatch request;
    request.SetIsMatch(true);
    const auto reply = co_await Ask(request);
    if (reply) SetMatching(reply);
}

Engine::Task<> VarnokTeamUIForm::EndMatching() {
    Msg::C2SChickenStartMatch request;
    // The same message as for the start, with the flag turned off.
    request.SetIsMatch(false);
    const auto reply = co_await Ask(request);
    if (reply) SetMatching(reply);
}

void VarnokTeamUIForm::ShowMatching() {
    // The node's own visibility tells what was shown last. If it agrees with mMatching there is
    // nothing to do, and a running count goes on.
    const bool isShown = m_showlanding->IsActiveSelf(), isMatching = mMatching != nullptr;
    if (isShown == isMatching) return;
    SetShow(m_Obscured, isMatching);
    SetShow(m_showlanding, isMatching);
    if (mStarTimer) mStarTimer->Stop();
    // Back to 00:00 both when a search begins and when it ends, so the next one doesn't open with
    // the old time.
    SetText(m_MatchTime, TransTime(0));
    if (!isMatching) return;
    SetText(m_EstimateTime, TransTime(mMatching->NeedTime()));
    // The count lives in the callback and so starts afresh with each timer: the first tick shows
    // 00:01, the 75th 01:15.
    mStarTimer = Every(1, Clock::Game, [this, seconds = 0u]() mutable { SetText(m_MatchTime, TransTime(++seconds)); });
}

// --- Who could come

Engine::FreeTask<> VarnokTeamUIForm::RightPanel(bool bFriend) {
    Msg::C2SGetChickenFriend request;
    request.SetType(bFriend ? 1 : 2);
    const auto reply = co_await Ask(request);
    // The player may have changed the page during the wait. If he went from friends to the others,
    // Chosen() is 1 while bFriend is true, and the late answer is dropped.
    if (!IsAlive() || (m_People.Chosen() == 0) != bFriend) co_return;
    // No reply is treated as an empty list, so m_Nobody appears and old rows don't stay.
    auto players = reply ? reply->Players() : std::vector<std::shared_ptr<Msg::ChickenFriendInfo>>();
    // Friends who can be invited come first, with the order kept within both groups: states 0, 1,
    // 2, 1 become 1, 1, 0, 2.
    if (bFriend) std::ranges::stable_partition(players, [](const auto& one) { return one->State() == 1; });
    SetShow(m_Nobody, players.empty());
    FillItems<RankedInviteUIItem>(m_FriendScroll, players);
}

// Needs a ChickenFriendInfo that has its PlayerInfo; both are used without a test.
void RankedInviteUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto one = userdata.As<std::shared_ptr<Msg::ChickenFriendInfo>>();
    ShowPlayer(*this, *one->PlayerInfo(), {.Head = m_Icon, .Frame = m_frame, .Name = m_userName});
    SetShow(m_escing, one->State() == 0);
    SetShow(m_ifOnline, one->State() == 1);
    SetShow(m_gameing, one->State() == 2);
    // Hidden until Offer has decided, since that may have to wait for the server.
    SetShow(m_Invite, false);
    if (const auto* rank = RoyaleRank(one->Dan())) {
        SetText(m_Name, rank->Names());
        FillItems<RankedIconUIItem>(m_rankui, std::vector{rank});
    }
    Offer(one);
}

// As long as there is a place; in ranked matches, those who are about as good as the player.
Engine::FreeTask<> RankedInviteUIItem::Offer(std::shared_ptr<Msg::ChickenFriendInfo> one) {
    if (one->State() != 1 || !VarnokTeamUIForm::HasPlace()) co_return;
    if (VarnokTeamUIFormState::mbRanked) {
        // A reference to the shared value, so what one row fetches is there for the rows that ask
        // later.
        auto& own = VarnokGameUIFormState::mChickenInfo;
        if (!own) own = co_await Msg::Ask<Msg::C2SGetChickenInfo>();
        if (!IsAlive()) co_return;
        const auto *theirs = RoyaleRank(one->Dan()), *mine = own ? RoyaleRank(own->Rank()) : nullptr;
        // Ranks 3 and 4 may play together, 3 and 5 may not. If either rank is unknown, the
        // invitation is offered all the same.
        if (theirs && mine && std::abs(theirs->bigRank - mine->bigRank) > 1) co_return;
    }
    SetShow(m_Invite, true);
    AddClick(m_Invite, [this, one] { return Invite(one); });
}

Engine::Task<> RankedInviteUIItem::Invite(std::shared_ptr<Msg::ChickenFriendInfo> one) {
    Msg::C2SChickenInvite request;
    request.SetTargetRoleId(one->PlayerInfo()->RoleId());
    const auto reply = co_await Ask(request);
    if (!reply || !IsAlive()) co_return;
    // Gone until the time below is over, so the same person can't be asked again at once. Offer
    // then looks anew whether there is a place, but goes by the State this row was opened with.
    SetShow(m_Invite, false);
    ShowTips(Language("382"));
    After(VarnokMsgUIItem::Seconds, Clock::Real, [this, one] { Offer(one); });  // he may have refused, or missed it
}

}  // namespace VK_UI

/*
 * Draws one player's row in the team lists and runs the panel that invites friends.
 * TeamRoleUIItem::OnInit hides the buttons, then fills the row from a TeamPlayer or a FriendInfo,
 * or shows the free place when it gets neither. ShowMember adds what concerns a team member and
 * relies on the mRoleId that OnInit stored. FriendListPanel builds its rows from the shared friend
 * and team state, leaves out friends who are in the team already and sends an invitation on a tap.
 */
#include "game/Screens/Teams/TeamRoleUIItem.h"

#include "game/Account/State/LoginState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Chat/ChatUIForm.h"
#include "game/Screens/Friends/FriendUIForm.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2STeamInvitePlayer.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/FriendInfo.h"
#include "game/Tables/Messages/S2CGetFriendsInfo.h"
#include "game/Tables/Messages/TeamInfo.h"

namespace VK_UI {

ENGINE_REGISTER(TeamRoleUIItem, UIFormBase);
ENGINE_REGISTER(FriendListPanel, UIFormBase);

void TeamRoleUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // All of these start hidden, so a list has to show the ones it needs after OnInit has run.
    for (const auto* button : {&m_friendBtn, &m_kickBtn, &m_agreeBtn, &m_refuseBtn, &m_inviteBtn})
        SetShow(*button, false);
    SetShow(m_role, false);
    SetShow(m_contribute, false);
    const auto member = userdata.AsOr<std::shared_ptr<Msg::TeamPlayer>>({});
    const auto friend_ = userdata.AsOr<std::shared_ptr<Msg::FriendInfo>>({});
    SetShow(m_show, member || friend_);
    SetShow(m_InviteBtn, !member && !friend_);
    if (member) Show(member->PlayerInfo(), LastSeen(member->OffLineTime()));
    if (friend_) Show(friend_->PlayerInfo(), friend_->IsOnLine() ? LastSeen(0) : Language("Error_196"));
}

void TeamRoleUIItem::Show(const std::shared_ptr<Msg::CommonPlayerInfo>& player, const std::string& lastSeen) {
    // Without player info the row keeps its mRoleId, which is 0 in a new item.
    if (!player) return;
    mRoleId = player->RoleId();
    ShowPlayer(*this, *player,
               {.Head = m_photo,
                .Name = m_name,
                .Title = m_TitleUIItem,
                .Level = m_level,
                .Server = m_server,
                .Card = m_photoBtn});
    SetText(m_lastOnline, lastSeen);
    SetShow(m_roleBgSelf, mRoleId == OwnRole());
}

void TeamRoleUIItem::ShowMember(const Msg::TeamPlayer& member, bool isCaptain) {
    SetShow(m_role, isCaptain);
    SetShow(m_contribute, true);
    SetText(m_contributeValue, std::to_string(member.Point()));
    // On their own row the player gets neither the kick button nor the friend button.
    if (mRoleId == OwnRole()) return;
    // Clamped before the cast, since a negative number would become a huge unsigned one. With 3
    // days, a member away for exactly 3 * ServerTime::Day already counts as long gone; with 0
    // every other member does.
    const auto days = static_cast<uint64_t>(std::max(ParamConfig::GetInt(ParamId::DaysOfAbsence), 0));
    const bool isLongGone = member.OffLineTime() >= days * static_cast<uint64_t>(ServerTime::Day);
    SetShow(m_kickBtn, isLongGone);
    SetText(m_kickbtnInfo, Language(isCaptain ? TextId::RemoveCaptain : TextId::RemoveMember));
    if (!isLongGone) ShowFriendButton();
}

void TeamRoleUIItem::ShowFriendButton() {
    SetShow(m_friendBtn, true);
    SetText(m_friendbtnInfo, Language(FriendUIFormState::Find(mRoleId) ? TextId::Talk : TextId::AddFriend));
    AddClick(m_friendBtn, [this] { return TalkOrBefriend(); });
}

Engine::Task<> TeamRoleUIItem::TalkOrBefriend() {
    // Looked up anew on the tap, so a friendship made or ended since the label was set decides
    // what happens.
    if (const auto known = FriendUIFormState::Find(mRoleId)) {
        const auto opening = VKUIManager::Open<ChatUIForm>(UIScene::OutSide, known->PlayerInfo());
        co_await opening;
    } else {
        const auto asking = FriendUIItem::RequestAddFriend(mRoleId, m_friendBtn);
        co_await asking;
    }
}

// --- Friends to invite

void FriendListPanel::OnInit(const Value& userdata) {
    using FriendRef = std::shared_ptr<Msg::FriendInfo>;
    UIFormBase::OnInit(userdata);
    AddClick(m_closeFriendPanel, [this] { Close(); });
    const auto& known = FriendUIFormState::mGetFriendsInfo;
    const auto& team = TeamDesUIFormState::mTeamInfo;
    // A copy, so the erasing below leaves the shared friend list whole. Without friend info it is
    // empty; without a team nobody is taken out.
    auto friends = known ? known->Friends() : std::vector<FriendRef>();
    std::erase_if(friends, [&](const FriendRef& one) {
        return team && std::ranges::count(team->Roles(), one->Info()->RoleId(), &Msg::TeamPlayer::RoleId) > 0;
    });
    SetShow(m_Nobody, friends.empty());
    FillItems<TeamRoleUIItem>(m_friendContent, friends, [this](TeamRoleUIItem& item, const FriendRef&) {
        SetShow(item.m_inviteBtn, true);
        AddClick(item.m_inviteBtn, [this, item = Ref<TeamRoleUIItem>(&item)] { return InviteToTeam(item); });
    });
}

Engine::Task<> FriendListPanel::InviteToTeam(Ref<TeamRoleUIItem> item) {
    Msg::C2STeamInvitePlayer request;
    request.SetTargetRoleId(item->mRoleId);
    const auto reply = co_await Ask(request);
    // The row may be gone by the time the reply comes. A failed request leaves the button usable
    // for another try.
    if (reply && item) item->m_inviteBtn->SetInteractable(false);
}

}  // namespace VK_UI

/*
 * Shows one team with its captain and lets the player join it, either as a panel inside another
 * form or in the small window at the end. ShowTeam stores the team and fills the texts, then
 * ShowJoin works out the button from the stored team and the player's standing. JoinTeam and the
 * two news handlers change that state: an application is added to or removed from the stored team
 * and ShowJoin runs again, while an admission closes the parent form and opens the team's own
 * screen.
 */
#include "game/Screens/Teams/TeamDetail.h"

#include "game/Account/State/LoginState.h"
#include "game/Account/State/SocialState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Teams/TeamDesUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Messages/C2SApplyJoinTeam.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/RoleTeamInfo.h"
#include "game/Tables/Messages/S2CTeamLogic.h"
#include "game/Tables/Messages/S2CUpdateRoleTeamInfo.h"
#include "game/Tables/Messages/TeamInfo.h"

namespace VK_UI {

ENGINE_REGISTER(TeamDetail, UIFormBase);
ENGINE_REGISTER(TeamJoinDesPanel, UIFormBase);

void TeamDetail::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    Take([this](const Msg::S2CUpdateRoleTeamInfo& news) {
        // An id of zero means the news names no team, so nothing opens.
        if (news.Info() && news.Info()->OnlyId()) GoToTeam(news.Info()->OnlyId());
    });
    Take([this](const Msg::S2CTeamLogic& news) {
        // Only a refusal sent by the captain of the team on show counts here; one from another
        // team's captain must not free this button.
        if (!m_team || !TeamDesUIFormState::IsRefusal(news) || m_team->CaptainRoleId() != news.SourceRoleId()) return;
        // Dropping his own entry makes ShowJoin stop saying that he has applied.
        std::erase_if(m_team->ApplyRoles(), [](const auto& one) { return one->RoleId() == OwnRole(); });
        ShowJoin();
    });
}

// A captain has let him in. Who has come in by himself is there before this answer.
Engine::FreeTask<> TeamDetail::GoToTeam(uint64_t id) {
    const auto asking = TeamLobbyUIForm::GetTeamInfo(id);
    const auto team = co_await asking;
    // The form may have been closed while the answer was under way, so m_Parent is touched only
    // after this check.
    if (!team || !IsAlive()) co_return;
    m_Parent->Close();
    TeamDesUIForm::OpenOnce(team);
}

void TeamDetail::ShowTeam(const std::shared_ptr<Msg::TeamInfo>& team) {
    m_team = team;
    const auto& info = team->ShowInfo();
    SetText(m_teamDesName, PlainText(info->Name()));
    SetText(m_teamDesID, std::to_string(info->OnlyId()));
    SetText(m_teamDesVitality, std::to_string(info->ActivePoint()));
    SetText(m_teamDesNeed, info->LimitLv() ? std::to_string(info->LimitLv()) : Language("Team_NoLimit"));
    SetText(m_teamDesCount, Engine::Format("{0}/{1}", info->PeopleNum(), Limits::TeamPlaces));
    SetText(m_teamDesPr, PlainText(team->Text()));
    const auto captain = std::ranges::find(team->Roles(), team->CaptainRoleId(), &Msg::TeamPlayer::RoleId);
    if (captain != team->Roles().end()) {
        ShowPlayer(*this, *(*captain)->PlayerInfo(),
                   {.Head = m_teamDesPhoto,
                    .Name = m_teamDesOwnerName,
                    .Title = m_TitleUIItem,
                    .Level = m_teamDesOwnermainCityLevel,
                    .Server = m_teamDesOwnerServerNum,
                    .Card = m_photoBtn});
        SetText(m_teamDesOwnerLastOnline, LastSeen((*captain)->OffLineTime()));
    }
    ShowJoin();
}

// The button says why he can't join.
void TeamDetail::ShowJoin() {
    const auto& info = m_team->ShowInfo();
    const uint64_t wait = TeamDesUIFormState::Standing()->CanJoinTime();
    const bool mustWait = ServerTime::SecondsUntil(wait) > 0;
    const bool hasApplied = std::ranges::count(m_team->ApplyRoles(), OwnRole(), &Msg::TeamPlayer::RoleId) > 0;
    std::string reason;
    // The first reason that holds wins: someone who has applied to a team that has since filled up
    // reads that he has applied, not that it is full.
    if (hasApplied)
        reason = Language(TextId::HasApplied);
    else if (VKTools::IsGreaterThanLevel(static_cast<int32_t>(info->LimitLv())))
        reason = Language("Error_114");
    else if (info->PeopleNum() >= Limits::TeamPlaces)
        reason = Language(TextId::TeamIsFull);
    m_teamDesJoinBtn->SetInteractable(!mustWait && reason.empty());
    SetText(m_teamDesJoinInfo, reason.empty() ? Language(TextId::JoinTeam) : reason);
    // The countdown runs in the same text as the reason, and at its end ShowJoin decides afresh,
    // so a full team still keeps the button off.
    if (mustWait) CountDown(m_teamDesJoinInfo, wait, [this] { ShowJoin(); });
    AddClick(m_teamDesJoinBtn, [this] { return JoinTeam(); });
}

Engine::Task<> TeamDetail::JoinTeam() {
    const auto team = m_team;  // he may look at the next one meanwhile
    Msg::C2SApplyJoinTeam request;
    request.SetOnlyId(team->ShowInfo()->OnlyId());
    const auto reply = co_await Ask(request);
    if (!reply || !IsAlive()) co_return;
    // A team in the reply means he is a member at once; a reply without one means that the
    // application now waits for the captain.
    if (reply->TeamInfo()) {
        m_Parent->Close();
        TeamDesUIForm::OpenOnce(reply->TeamInfo());
    } else {
        // The entry carries nothing but his role id, which is all that ShowJoin and the refusal
        // handler compare. It goes to the team he asked for, even if another is on show by now.
        team->ApplyRoles().push_back(std::make_shared<Msg::TeamPlayer>());
        team->ApplyRoles().back()->SetRoleId(OwnRole());
        ShowJoin();
    }
}

void TeamJoinDesPanel::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_closeButton, [this] { Close(); });
    const auto team = userdata.AsOr<std::shared_ptr<Msg::TeamInfo>>({});
    // ShowTeam reads ShowInfo without a check, so a missing team, one without ShowInfo or one with
    // id zero is turned away here with a tip.
    if (team && team->ShowInfo() && team->ShowInfo()->OnlyId()) return m_teamDes->ShowTeam(team);
    ShowTips(Language(TextId::TeamIsGone));
    Close();
}

}  // namespace VK_UI

/*
 * Runs the lobby where a player without a team looks through the teams, picks one or founds his
 * own. The full list is fetched once on opening; FilterCanJoinTeam copies the matching teams into
 * a second list, ChangePage cuts the rows of one page from it, and ChangeSelectedTeam fetches the
 * chosen team for the detail panel. Rows and detail are tied together by m_selected. Founding goes
 * through TeamSettings, which turns its input fields into a request and hands back the resulting
 * team.
 */
#include "game/Screens/Teams/TeamLobbyUIForm.h"

#include "engine/Core/Text.h"
#include "game/Account/State/SocialState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Chat/ChatReds.h"
#include "game/Screens/Teams/TeamDesUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Messages/C2SApplyTeamInfo.h"
#include "game/Tables/Messages/C2SCreateTeam.h"
#include "game/Tables/Messages/C2STeamSearch.h"
#include "game/Tables/Messages/RoleTeamInfo.h"
#include "game/Tables/Messages/TeamInfo.h"

namespace VK_UI {

ENGINE_REGISTER(TeamInfoUIController, UIFormBase);
ENGINE_REGISTER(TeamSettings, UIFormBase);
ENGINE_REGISTER(TeamLobbyUIForm, UIFormBase);

namespace {

constexpr int32_t pageTeamsCount = 7;

// Changes only A to Z, so 'Q' becomes 'q' while other bytes stay as they are; accented letters
// therefore match only in the same case.
std::string Lower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

}  // namespace

// --- The list

void TeamInfoUIController::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto info = userdata.As<std::shared_ptr<Msg::TeamShowInfo>>();
    mId = info->OnlyId();
    SetText(teamName, PlainText(info->Name()));
    SetText(teamCount, Engine::Format("{0}/{1}", info->PeopleNum(), Limits::TeamPlaces));
    SetText(teamLiveness, std::to_string(info->ActivePoint()));
    // A limit of 0 means that there is none: the text filled here is then hidden and teamNeedNone
    // shows in its place.
    SetText(teamNeed, Engine::Format(Language(TextId::Level), info->LimitLv()));
    SetShow(teamNeed, info->LimitLv() != 0);
    SetShow(teamNeedNone, info->LimitLv() == 0);
}

void TeamLobbyUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_closeLobby, [this] { Close(); });
    AddStep(m_prePage, [this] { ChangePage(-1); });
    AddStep(m_nextPage, [this] { ChangePage(1); });
    AddClick(m_searchBtn, [this] { FilterCanJoinTeam(); });
    AddClick(m_openCreateTeam, [this] { ShowCreate(); });
    AddClick(m_closeCreateTeamArea, [this] { SetShow(m_createTeamArea, false); });
    AddClick(m_createTeamBtn, [this] { return CreateTeam(); });
    m_filterDropdown->AddOptions(std::vector{Language("Team_AllTeams"), Language("Team_CanJoin")});
    m_filterDropdown->Changed.Add([this](int) { FilterCanJoinTeam(); });
    GetAllTeamShowInfo();
}

Engine::FreeTask<> TeamLobbyUIForm::GetAllTeamShowInfo() {
    const auto reply = co_await Msg::Ask<Msg::C2SApplyTeamInfo>();
    if (!reply || !IsAlive()) co_return;
    mAllTeamShowInfos = reply->Teams();
    // One to which a friend has invited him comes first.
    std::ranges::stable_partition(
        mAllTeamShowInfos, [invites = TakeTeamInvitation()](const TeamRef& team) { return team->OnlyId() == invites; });
    // The filter selects the first team it lets through, so an inviting team moved to the front is
    // also the one whose details open.
    FilterCanJoinTeam();
}

void TeamLobbyUIForm::FilterCanJoinTeam() {
    const std::string wanted = Lower(Engine::Trim(m_serachInput->GetText()));
    const auto standing = TeamDesUIFormState::Standing();
    const auto canJoin = [&](const TeamRef& team) {
        // The waiting time after which he may join again plays no part here; the detail panel's
        // button deals with that.
        return !VKTools::IsGreaterThanLevel(static_cast<int32_t>(team->LimitLv()))
               && team->PeopleNum() < Limits::TeamPlaces && !std::ranges::count(standing->BlackIds(), team->OnlyId());
    };
    const auto isWanted = [&](const TeamRef& team) {
        // The id is searched as decimal text, so "12" finds team 3125 as well. An empty search is
        // found in every string and lets all teams pass.
        return std::to_string(team->OnlyId()).find(wanted) != std::string::npos
               || Lower(team->Name()).find(wanted) != std::string::npos;
    };
    mCurrentTeamShowInfos = mAllTeamShowInfos;
    std::erase_if(mCurrentTeamShowInfos, [&](const TeamRef& team) {
        // Index 0 is the choice of all teams and skips canJoin; the search text applies to either
        // choice.
        return (m_filterDropdown->Index() && !canJoin(team)) || !isWanted(team);
    });
    const bool isEmpty = mCurrentTeamShowInfos.empty();
    SetShow(m_teamNoPages, isEmpty);
    SetShow(m_teamDesNoInfo, isEmpty);
    isEmpty ? m_teamDes->Hide() : m_teamDes->Show();
    currentPageIndex = 0;
    // This has to come before ChangePage, which marks the chosen row by comparing m_selected with
    // the id of each team it fills in.
    if (!isEmpty) ChangeSelectedTeam(mCurrentTeamShowInfos.front()->OnlyId());
    ChangePage(0);
}

void TeamLobbyUIForm::ChangePage(int by) {
    const auto& all = mCurrentTeamShowInfos;
    // Rounds up: 14 teams give 20 / 7 = 2 pages, 15 give 21 / 7 = 3, and none give 6 / 7 = 0.
    const int pages = (static_cast<int>(all.size()) + pageTeamsCount - 1) / pageTeamsCount;
    // Adding pages keeps the remainder from going negative: back from the first of 3 pages is (0 -
    // 1 + 3) % 3 = 2, the last one. With no pages the division must be skipped.
    if (pages) currentPageIndex = (currentPageIndex + by + pages) % pages;
    SetText(m_maxPage, std::to_string(pages));
    SetText(m_currentPage, std::to_string(pages ? currentPageIndex + 1 : 0));
    // Both ends are held inside the list. With 15 teams the third page starts at 14 and takes
    // min(7, 1) = 1 team; an empty list gives an empty range.
    const auto first = all.begin() + std::min<ptrdiff_t>(currentPageIndex * pageTeamsCount, std::ssize(all));
    const auto end = first + std::min<ptrdiff_t>(pageTeamsCount, all.end() - first);
    FillItems<TeamInfoUIController>(
        m_teamPages, std::vector(first, end), [this](TeamInfoUIController& item, const TeamRef& team) {
            item.SetSelectedBg(team->OnlyId() == m_selected);
            AddClick(item.clickBtn, [this, id = team->OnlyId()] { return ChangeSelectedTeam(id); });
        });
}

Engine::FreeTask<> TeamLobbyUIForm::ChangeSelectedTeam(uint64_t id) {
    // Noted before the request goes out, so that the answer can be checked against the latest
    // choice.
    m_selected = id;
    // The join button still belongs to the team shown before. It stays off until ShowTeam sets it
    // anew, and remains off if no team comes back.
    m_teamDes->AwaitTeam();
    for (const auto& item : m_teamPages->GetComponentsInChildren<TeamInfoUIController>(true))
        item->SetSelectedBg(item->mId == id);
    const auto asking = GetTeamInfo(id);
    const auto team = co_await asking;
    // If he picks A and then B, a late answer for A no longer equals m_selected and is dropped.
    if (team && IsAlive() && m_selected == id) m_teamDes->ShowTeam(team);
}

Engine::Task<std::shared_ptr<Msg::TeamInfo>> TeamLobbyUIForm::GetTeamInfo(uint64_t teamID) {
    Msg::C2STeamSearch request;
    request.SetOnlyId(teamID);
    const auto reply = co_await Ask(request);
    co_return reply ? reply->TeamInfo() : nullptr;
}

// --- A new team

void TeamLobbyUIForm::ShowCreate() {
    // Null empties the fields, so nothing typed at an earlier opening is left over.
    m_settings->Show(nullptr);
    SetShow(m_createTeamArea, true);
    ShowCreateButton();
}

// It says how long he has to wait.
void TeamLobbyUIForm::ShowCreateButton() {
    // Founding is held back by the same time as joining. When the countdown ends this method runs
    // again and frees the button.
    const uint64_t wait = TeamDesUIFormState::Standing()->CanJoinTime();
    const bool mustWait = ServerTime::SecondsUntil(wait) > 0;
    m_createTeamBtn->SetInteractable(!mustWait);
    SetText(m_createTeamBtnInfo, Language(TextId::FoundIt));
    if (mustWait) CountDown(m_createTeamBtnInfo, wait, [this] { ShowCreateButton(); });
}

Engine::Task<> TeamLobbyUIForm::CreateTeam() {
    const auto saving = m_settings->Save();
    const auto team = co_await saving;
    // Without a team the window stays open with what he typed, ready for another try.
    if (!team || !IsAlive()) co_return;
    ShowTips(Language(TextId::TeamIsFounded));
    Close();
    TeamDesUIForm::OpenOnce(team);
}

void TeamSettings::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // The order matters: Save multiplies the index by LevelStep, so the fourth entry, index 3,
    // must be level 15.
    m_teamNeedDropdown->AddOptions(std::vector{Language("Team_NoLimit"), Language("Team_Level5"),
                                               Language("Team_Level10"), Language("Team_Level15"),
                                               Language("Team_Level20")});
    m_teamAgreeTypeDorpdown->AddOptions(std::vector{Language("Team_Auto"), Language("Team_ByCaptain")});
    for (const auto* input : {&m_teamNameInput, &m_teamPrInput})
        (*input)->Changed.Add([input = input->Get()](const std::string& text) {
            // Each change to the name or the description passes through the mask, and the field is
            // rewritten only if the mask altered something.
            const std::string clean = VKTools::ReplaceMaskChar(text);
            if (clean != text) input->SetTextSilently(clean);
        });
}

static constexpr uint32_t LevelStep = 5;  // between the choices

void TeamSettings::Show(const Msg::TeamInfo* team) {
    // Kept until Save, which tells the server by it whether to found a team or change the existing
    // one.
    m_isNew = !team;
    SetText(m_teamId, team ? Language("Team_Id") + " " + std::to_string(team->ShowInfo()->OnlyId()) : "");
    m_teamNameInput->SetText(team ? team->ShowInfo()->Name() : "");
    m_teamPrInput->SetText(team ? team->Text() : "");
    // The reverse of what Save does: 15 / 5 picks index 3. Only multiples of 5 up to 20 have an
    // entry of their own.
    m_teamNeedDropdown->SetIndex(team ? static_cast<int>(team->ShowInfo()->LimitLv() / LevelStep) : 0);
    // Index 0 lets players in automatically, which is also the default for a new team; index 1
    // leaves it to the captain.
    m_teamAgreeTypeDorpdown->SetIndex(team && !team->IsAuto() ? 1 : 0);
}

Engine::Task<std::shared_ptr<Msg::TeamInfo>> TeamSettings::Save() {
    Msg::C2SCreateTeam request;
    request.SetName(m_teamNameInput->GetText());
    request.SetText(m_teamPrInput->GetText());
    request.SetLimitLv(static_cast<uint32_t>(m_teamNeedDropdown->Index()) * LevelStep);
    request.SetIsAuto(m_teamAgreeTypeDorpdown->Index() == 0);
    request.SetIsCreate(m_isNew);
    // A name of nothing but blanks is stopped here, before any request is sent; the caller gets
    // null just as for a refusal.
    if (Engine::Trim(request.Name()).empty()) {
        ShowTips(Language(TextId::TeamNeedsName));
        co_return nullptr;
    }
    const auto reply = co_await Spend(request);
    co_return reply ? reply->TeamInfo() : nullptr;
}

}  // namespace VK_UI

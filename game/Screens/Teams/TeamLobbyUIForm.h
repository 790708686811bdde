#pragma once

#include "engine/UI/Dropdown.h"
#include "engine/UI/TextInput.h"
#include "game/Screens/Teams/TeamDetail.h"

namespace Msg {
class TeamInfo;
class TeamShowInfo;
}  // namespace Msg

namespace VK_UI {

// A team in the list of the lobby. Opened with its TeamShowInfo.
class TeamInfoUIController final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void SetSelectedBg(bool chosen) { SetShow(selectedBg, chosen); }

    uint64_t mId = 0;
    Bound<Button> clickBtn{this, "clickBtn"};

private:
    Bound<Text> teamName{this, "clickBtn/teamName"};
    Bound<Text> teamCount{this, "clickBtn/teamCount"};
    Bound<Text> teamLiveness{this, "clickBtn/teamLiveness"};
    Bound<Text> teamNeed{this, "clickBtn/teamNeed"};
    Bound<SceneObject> teamNeedNone{this, "clickBtn/teamNeedNone"};
    Bound<SceneObject> selectedBg{this, "clickBtn/selectedBg"};
};

// What a captain decides about his team: in the lobby and later.
class TeamSettings final : public UIFormBase {
public:
    void Show(const Msg::TeamInfo* team);  // null for a new one
    void OnInit(const Value& userdata) override;
    // The team as it is now; null when the server refuses, or without a name.
    Task<std::shared_ptr<Msg::TeamInfo>> Save();

private:
    bool m_isNew = true;
    Bound<Text> m_teamId{this, "m_teamId"};
    Bound<Engine::TextInput> m_teamNameInput{this, "m_teamNameInput"};
    Bound<Engine::TextInput> m_teamPrInput{this, "m_teamPrInput"};
    Bound<Engine::Dropdown> m_teamNeedDropdown{this, "m_teamNeedDropdown"};
    Bound<Engine::Dropdown> m_teamAgreeTypeDorpdown{this, "m_teamAgreeTypeDorpdown"};
};

// For players without a team: all teams, seven on a page, and the founding of a new one.
class TeamLobbyUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    // Null when there is none.
    static Task<std::shared_ptr<Msg::TeamInfo>> GetTeamInfo(uint64_t teamID);

private:
    using TeamRef = std::shared_ptr<Msg::TeamShowInfo>;
    FreeTask<> GetAllTeamShowInfo();
    void FilterCanJoinTeam();
    void ChangePage(int by);  // around the end
    FreeTask<> ChangeSelectedTeam(uint64_t id);
    void ShowCreate();
    void ShowCreateButton();
    Task<> CreateTeam();

    std::vector<TeamRef> mAllTeamShowInfos, mCurrentTeamShowInfos;  // all, and those that the player looks for
    int currentPageIndex = 0;
    uint64_t m_selected = 0;
    Bound<Button> m_closeLobby{this, "m_closeLobby"};
    Bound<Engine::Dropdown> m_filterDropdown{this, "m_filterDropdown"};
    Bound<Engine::TextInput> m_serachInput{this, "m_serachInput"};
    Bound<Button> m_searchBtn{this, "m_searchBtn"};
    Bound<SceneObject> m_teamPages{this, "m_teamPages"};
    Bound<SceneObject> m_teamNoPages{this, "m_teamNoPages"};
    Panel<TeamDetail> m_teamDes{this, "m_teamDes"};
    Bound<SceneObject> m_teamDesNoInfo{this, "m_teamDesNoInfo"};
    Bound<Button> m_prePage{this, "m_prePage"};
    Bound<Button> m_nextPage{this, "m_nextPage"};
    Bound<Text> m_currentPage{this, "m_currentPage"};
    Bound<Text> m_maxPage{this, "m_maxPage"};
    Bound<Button> m_openCreateTeam{this, "m_openCreateTeam"};
    Bound<SceneObject> m_createTeamArea{this, "m_createTeamArea"};
    Panel<TeamSettings> m_settings{this, "m_createTeamArea/m_settings"};
    Bound<Button> m_createTeamBtn{this, "m_createTeamArea/m_createTeamBtn"};
    Bound<Text> m_createTeamBtnInfo{this, "m_createTeamArea/m_createTeamBtnInfo"};
    Bound<Button> m_closeCreateTeamArea{this, "m_createTeamArea/m_closeCreateTeamArea"};
};

}  // namespace VK_UI

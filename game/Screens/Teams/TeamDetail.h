#pragma once

#include "game/Screens/UIFormBase.h"

namespace Msg {
class TeamInfo;
}  // namespace Msg

namespace VK_UI {

// A team with its captain, and the button that joins it. A panel of the lobby and of a window of its own; the part
// TeamDetail in their templates.
class TeamDetail final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowTeam(const std::shared_ptr<Msg::TeamInfo>& team);
    void AwaitTeam() { m_teamDesJoinBtn->SetInteractable(false); }  // he has chosen another one than shows

private:
    void ShowJoin();
    Task<> JoinTeam();
    FreeTask<> GoToTeam(uint64_t id);

    std::shared_ptr<Msg::TeamInfo> m_team;
    Bound<Text> m_teamDesName{this, "m_teamDesName"};
    Bound<Text> m_teamDesID{this, "m_teamDesID"};
    Bound<Text> m_teamDesVitality{this, "m_teamDesVitality"};
    Bound<Text> m_teamDesNeed{this, "m_teamDesNeed"};
    Bound<Text> m_teamDesCount{this, "m_teamDesCount"};
    Bound<Text> m_teamDesPr{this, "m_teamDesPr"};
    Bound<Image> m_teamDesPhoto{this, "m_teamDesPhoto"};
    Bound<Button> m_photoBtn{this, "m_teamDesPhoto"};
    Bound<Text> m_teamDesOwnerName{this, "m_teamDesOwnerName"};
    Bound<SceneObject> m_TitleUIItem{this, "m_TitleUIItem"};
    Bound<Text> m_teamDesOwnermainCityLevel{this, "m_teamDesOwnermainCityLevel"};
    Bound<Text> m_teamDesOwnerServerNum{this, "m_teamDesOwnerServerNum"};
    Bound<Text> m_teamDesOwnerLastOnline{this, "m_teamDesOwnerLastOnline"};
    Bound<Button> m_teamDesJoinBtn{this, "m_teamDesJoinBtn"};
    Bound<Text> m_teamDesJoinInfo{this, "m_teamDesJoinBtn/m_teamDesJoinInfo"};
};

// A team that the player has met outside the lobby. Opened with its TeamInfo.
class TeamJoinDesPanel final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Panel<TeamDetail> m_teamDes{this, "m_teamDes"};
    Bound<Button> m_closeButton{this, "m_closeButton"};
};

}  // namespace VK_UI

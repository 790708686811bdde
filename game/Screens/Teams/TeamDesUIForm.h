#pragma once

#include "game/Account/State/SocialState.h"
#include "game/Screens/Teams/TeamLobbyUIForm.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/PointsBar.h"
#include "game/Screens/Widgets/Tabs.h"

class TaskTeamConfig;

namespace VK_UI {

class TeamRoleUIItem;

// The player's team: its members, and what they have to do together. Opened with its TeamInfo.
class TeamDesUIForm final : public UIFormBase, public TeamDesUIFormState {
public:
    // For who has just come into a team: both the answer and the news of it lead here, in any order.
    static void OpenOnce(const std::shared_ptr<Msg::TeamInfo>& team);
    void OnInit(const Value& userdata) override;

private:
    FreeTask<> RefreshDesInfo();  // asks for the team again
    void ShowTeamInfo();
    void ShowChatText();
    bool IsCaptain() const;  // tells the player when he isn't
    void AskFirst(const std::string& question, std::function<Task<>()> action);

    void ShowChangeTeamPanel();
    Task<> ChangeTeamInfo();
    void ShowInvitePanel();
    Task<> Decide(uint32_t logic, uint64_t target);
    Task<> QuitTeam();

    void SortTeamTasks();
    void UpdateTeamTask();
    Task<> GetReward(uint32_t task);  // 0: of all that are done
    Task<> GetPointReward(int32_t step);

    std::vector<const TaskTeamConfig*> m_tasks;  // as they stand in the list

    Panel<ItemPurse> m_Coins{this, "m_Coins"};
    Panel<ItemPurse> m_Diamonds{this, "m_Diamonds"};
    Bound<Button> m_return{this, "m_return"};
    Tabs m_Pages{this,
                 {{"m_TeamInfo", "m_TeamInfo/m_TeamChoose", "m_TeamInfoPanel"},
                  {"m_TeamTask", "m_TeamTask/m_TaskChoose", "m_TeamTaskPanel"}}};
    Bound<SceneObject> m_TeamRed{this, "m_TeamInfo/m_TeamRed"};
    Bound<SceneObject> m_TaskRed{this, "m_TeamTask/m_TaskRed"};
    // What is being said in the team
    Bound<Button> m_chatBubble{this, "m_chatBubble"};
    Bound<Text> m_chatBubbleInfo{this, "m_chatBubble/m_chatBubbleInfo"};
    Bound<SceneObject> m_chatBubbleRed{this, "m_chatBubble/m_chatBubbleRed"};
    // The members
    Bound<Text> m_teamName{this, "m_TeamInfoPanel/m_teamName"};
    Bound<Text> m_teamPr{this, "m_TeamInfoPanel/m_teamPr"};
    Bound<Text> m_teamVatality{this, "m_TeamInfoPanel/m_teamVatality"};
    Bound<Text> m_teamScore{this, "m_TeamInfoPanel/m_teamScore"};
    Bound<SceneObject> m_rolesContent{this, "m_TeamInfoPanel/m_rolesContent"};
    Bound<Button> m_rule{this, "m_TeamInfoPanel/m_rule"};
    Bound<Button> m_teamSetting{this, "m_TeamInfoPanel/m_teamSetting"};
    Bound<Button> m_inviteSetting{this, "m_TeamInfoPanel/m_inviteSetting"};
    Bound<SceneObject> m_inviteSettingRed{this, "m_TeamInfoPanel/m_inviteSetting/m_inviteSettingRed"};
    Bound<Button> m_quitTeam{this, "m_TeamInfoPanel/m_quitTeam"};
    // What they do
    Panel<PointsBar> m_rewardSlider{this, "m_TeamTaskPanel/m_rewardSlider"};
    Bound<SceneObject> m_TeamTaskContent{this, "m_TeamTaskPanel/m_TeamTaskContent"};
    Bound<Button> m_GetAll{this, "m_TeamTaskPanel/m_GetAll"};
    // Windows
    Bound<SceneObject> m_ChangeSettingPanel{this, "m_ChangeSettingPanel"};
    Panel<TeamSettings> m_settings{this, "m_ChangeSettingPanel/m_settings"};
    Bound<Button> m_saveChangeTeamBtn{this, "m_ChangeSettingPanel/m_saveChangeTeamBtn"};
    Bound<Button> m_closeTeamSettingArea{this, "m_ChangeSettingPanel/m_closeTeamSettingArea"};
    Bound<SceneObject> m_ApplicationListPanel{this, "m_ApplicationListPanel"};
    Bound<SceneObject> m_applicationContent{this, "m_ApplicationListPanel/m_applicationContent"};
    Bound<SceneObject> m_noApplication{this, "m_ApplicationListPanel/m_noApplication"};
    Bound<Button> m_closeApplication{this, "m_ApplicationListPanel/m_closeApplication"};
    Bound<SceneObject> m_tip{this, "m_tip"};
    Bound<Text> m_tipInfo{this, "m_tip/m_tipInfo"};
    Bound<Button> m_yesButton{this, "m_tip/m_yesButton"};
    Bound<Button> m_noButton{this, "m_tip/m_noButton"};
    Bound<SceneObject> m_RulePanel{this, "m_RulePanel"};
    Bound<Text> m_ruleText{this, "m_RulePanel/m_ruleText"};
    Bound<Button> m_CloseRulePanel{this, "m_RulePanel/m_CloseRulePanel"};
};

}  // namespace VK_UI

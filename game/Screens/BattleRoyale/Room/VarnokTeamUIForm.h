/*
 * Declares the waiting screen of a team and the row for one person who could be invited. Both are
 * filled from messages, and each Bound member ties a widget to the path given beside it. What must
 * outlast the screen, such as the room, comes from VarnokTeamUIFormState, not from fields here.
 */
#pragma once

#include "game/Account/State/BattleRoyaleState.h"
#include "game/Screens/UIFormBase.h"
#include "game/Screens/Widgets/Tabs.h"

namespace Msg {
// Named only, which is enough for the references and shared pointers below.
class ChatInfo;
class ChickenFriendInfo;
}  // namespace Msg

namespace VK_UI {

// Where two players meet before a match. The server has the room; without one, the player sits there alone.
class VarnokTeamUIForm final : public UIFormBase, public VarnokTeamUIFormState {
public:
    void OnInit(const Value& userdata) override;  // with the kind of match, or for the room that the last one has left
    void OnClose(const Value& userdata) override;

    // Static, because the rows ask it without knowing the form.
    static bool HasPlace();  // for one more

private:
    // Selects the text in the box: Leave shows m_text1, Kick m_text2.
    enum class Question : uint8_t { Leave, Kick };

    void ShowTeamText(const Msg::ChatInfo& message);
    void UpdatePanel();
    void ShowMembers();
    void ShowMatching();
    Task<> StartMatching();
    Task<> EndMatching();
    Task<> OutPlayer(uint64_t id);
    Task<> ClosePanel();
    void AskWhether(Question question, ClickAction confirmed);
    FreeTask<> RightPanel(bool bFriend);
    bool Leads() const;

    // Counts the seconds of a search. Empty before the first one, so it is tested before it is
    // stopped.
    Ref<AI::Timer> mStarTimer;

    Bound<SceneObject> m_Waitpanel{this, "m_Waitpanel"};
    Bound<SceneObject> m_wait{this, "m_wait"};
    Bound<Button> m_Start{this, "m_Start"};
    Bound<Button> m_ChangeHero{this, "m_ChangeHero"};
    Bound<Button> m_ChatOpen{this, "m_ChatOpen"};
    Bound<Button> m_SendTeam{this, "m_SendTeam"};
    // The order matters: the code takes index 0 for the friends.
    Tabs m_People{this, {{"m_FriendTag", "m_FriendTag/m_ChooseF"}, {"m_OnlineTag", "m_OnlineTag/m_ChooseP"}}};
    Bound<SceneObject> m_FriendScroll{this, "m_FriendScroll"};
    Bound<SceneObject> m_Nobody{this, "m_Nobody"};
    Bound<Text> m_ModeText{this, "m_ModeText"};
    Bound<SceneObject> m_Tip{this, "m_Tip"};
    Bound<Text> m_text1{this, "m_Tip/m_text1"};
    Bound<Text> m_text2{this, "m_Tip/m_text2"};
    Bound<Button> m_Confirm{this, "m_Tip/m_Confirm"};
    Bound<Button> m_Cancel{this, "m_Tip/m_Cancel"};
    Bound<Button> m_return{this, "m_return"};
    Bound<SceneObject> m_Obscured{this, "m_Obscured"};
    // Its visibility is also the memory of ShowMatching, so switching it elsewhere would upset the
    // count.
    Bound<SceneObject> m_showlanding{this, "m_showlanding"};
    Bound<Text> m_MatchTime{this, "m_showlanding/m_MatchTime"};
    Bound<Text> m_EstimateTime{this, "m_showlanding/m_EstimateTime"};
    // Lies inside m_showlanding and is seen only along with it.
    Bound<Button> m_CancelGame{this, "m_showlanding/m_CancelGame"};
    Bound<SceneObject> m_Guide{this, "m_Guide"};
};

// Somebody who could join, opened with his Msg::ChickenFriendInfo.
class RankedInviteUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    // Called when the row opens and again some time after an invitation.
    FreeTask<> Offer(std::shared_ptr<Msg::ChickenFriendInfo> one);
    Task<> Invite(std::shared_ptr<Msg::ChickenFriendInfo> one);

    Bound<SceneObject> m_rankui{this, "m_rankui"};
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Image> m_frame{this, "m_frame"};
    Bound<Text> m_userName{this, "m_userName"};
    Bound<Text> m_ifOnline{this, "m_ifOnline"};
    Bound<Text> m_gameing{this, "m_gameing"};
    Bound<Text> m_escing{this, "m_escing"};
    Bound<Button> m_Invite{this, "m_Invite"};
    Bound<Text> m_Name{this, "m_Name"};
};

}  // namespace VK_UI

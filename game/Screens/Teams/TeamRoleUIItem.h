#pragma once

#include "game/Screens/UIFormBase.h"

namespace Msg {
class CommonPlayerInfo;
class TeamPlayer;
}  // namespace Msg

namespace VK_UI {

// A player in the lists about teams. The list around it says which of the buttons count there.
class TeamRoleUIItem final : public UIFormBase {
public:
    // A TeamPlayer, a FriendInfo, or nothing for a free place.
    void OnInit(const Value& userdata) override;
    // Of the player's own team.
    void ShowMember(const Msg::TeamPlayer& member, bool isCaptain);

    uint64_t mRoleId = 0;
    Bound<Button> m_InviteBtn{this, "m_InviteBtn"};  // the free place
    Bound<Button> m_friendBtn{this, "m_friendBtn"};
    Bound<Button> m_kickBtn{this, "m_kickBtn"};
    Bound<Button> m_agreeBtn{this, "m_agreeBtn"};
    Bound<Button> m_refuseBtn{this, "m_refuseBtn"};
    Bound<Button> m_inviteBtn{this, "m_inviteBtn"};

private:
    void ShowFriendButton();
    Task<> TalkOrBefriend();
    void Show(const std::shared_ptr<Msg::CommonPlayerInfo>& player, const std::string& lastSeen);

    Bound<SceneObject> m_show{this, "m_show"};
    Bound<SceneObject> m_roleBgSelf{this, "m_show/m_roleBgSelf"};
    Bound<Image> m_photo{this, "m_show/m_photo"};
    Bound<Button> m_photoBtn{this, "m_show/m_photo"};
    Bound<Text> m_name{this, "m_show/m_name"};
    Bound<SceneObject> m_role{this, "m_show/m_role"};  // the sign of the captain
    Bound<Text> m_lastOnline{this, "m_show/m_lastOnline"};
    Bound<SceneObject> m_TitleUIItem{this, "m_show/m_TitleUIItem"};
    Bound<Text> m_level{this, "m_show/m_level"};
    Bound<Text> m_server{this, "m_show/m_server"};
    Bound<SceneObject> m_contribute{this, "m_show/m_contribute"};
    Bound<Text> m_contributeValue{this, "m_show/m_contribute/m_contributeValue"};
    Bound<Text> m_friendbtnInfo{this, "m_friendBtn/m_friendbtnInfo"};
    Bound<Text> m_kickbtnInfo{this, "m_kickBtn/m_kickbtnInfo"};
};

// Friends who aren't in the player's team yet.
class FriendListPanel final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Task<> InviteToTeam(Ref<TeamRoleUIItem> item);

    Bound<SceneObject> m_friendContent{this, "m_friendContent"};
    Bound<SceneObject> m_Nobody{this, "m_Nobody"};
    Bound<Button> m_closeFriendPanel{this, "m_closeFriendPanel"};
};

}  // namespace VK_UI

#pragma once

#include "game/Screens/UIFormBase.h"

namespace Msg {
class RoleServer;
class ServerInfoProto;
}  // namespace Msg

namespace VK_UI {

using ServerList = std::vector<std::shared_ptr<Msg::ServerInfoProto>>;

// A server to choose, with the player's role there if that is to be shown.
struct ServerItemParam {
    std::shared_ptr<Msg::ServerInfoProto> mServerInfo;
    std::shared_ptr<Msg::RoleServer> mUserRole;
};

// The player has touched a server, and then confirmed his choice.
inline constexpr AI::Event<std::shared_ptr<Msg::ServerInfoProto>> ServerChosen{"SELECT_SERVER"};
inline constexpr AI::Event<> ServerConfirmed{"FINISH_SELECT_SERVER"};

class LoginLabelUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    void SetColor(int32_t id);
    void Choose(const std::shared_ptr<Msg::ServerInfoProto>& server);

    Bound<Button> m_Label{this, "m_Label"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Text> m_Number{this, "m_Number"};
    Bound<SceneObject> m_Color{this, "m_Color"};  // a sign for each state: open, busy, crowded, full
    Bound<SceneObject> m_LabelChoose{this, "m_LabelChoose"};
    Bound<SceneObject> m_Exist{this, "m_Exist"};
    Bound<SceneObject> m_user{this, "m_user"};
    Bound<Text> m_username{this, "m_user/m_username"};
    Bound<Text> m_level{this, "m_user/m_level"};
};

// Shows a group of servers: "1-20".
class ServerSeletButtonItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    const Ref<SceneObject>& SelectTag() const { return m_select_tag; }

    ServerList mData;

private:
    Bound<Button> m_button{this, "."};
    Bound<Text> m_title{this, "m_title"};
    Bound<SceneObject> m_select_tag{this, "m_select_tag"};
};

}  // namespace VK_UI

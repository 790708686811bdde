/*
 * Fills the two kinds of entries in the choice of a server: one for a single server and one for a
 * group. A touched group hands its servers to the log-in form, and a touched server marks itself
 * and posts ServerChosen. Neither keeps the final choice; that is up to whoever listens.
 */
#include "game/Screens/Login/ServerItems.h"

#include "engine/Core/Numbers.h"
#include "game/Screens/Login/NewLoginUIForm.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/RoleServer.h"
#include "game/Tables/Messages/ServerInfoProto.h"

namespace VK_UI {

ENGINE_REGISTER(LoginLabelUIItem, UIFormBase);
ENGINE_REGISTER(ServerSeletButtonItem, UIFormBase);

void LoginLabelUIItem::OnInit(const Value& userdata) {
    const auto* param = userdata.TryGet<ServerItemParam>();
    if (!param) return;
    const Msg::ServerInfoProto& server = *param->mServerInfo;
    SetShow(m_LabelChoose, false);
    m_Name->SetText(server.ServerName());
    m_Number->SetText(std::to_string(server.ShowServerId()) + Language(TextId::District));
    SetShow(m_Exist, NewLoginUIFormState::RoleOn(server.ServerId()) != nullptr);
    // The state arrives as text. "2" lights the third sign alone, and text that is no number
    // becomes -1, which matches no sign and leaves all of them dark.
    SetColor(Engine::Parse<int32_t>(server.State()).value_or(-1));
    SetShow(m_user, param->mUserRole != nullptr);
    if (param->mUserRole) {
        m_username->SetText(PlainText(param->mUserRole->Name()));
        m_level->SetText(std::to_string(param->mUserRole->Level()));
    }
    // The captured shared pointer keeps the server's data alive as long as the click handler.
    AddClick(m_Label, [this, server = param->mServerInfo] { Choose(server); });
}

void LoginLabelUIItem::SetColor(int32_t id) {
    const auto signs = m_Color->Children();
    for (size_t i = 0; i < signs.size(); ++i) signs[i]->SetActive(static_cast<int32_t>(i) == id);
}

void LoginLabelUIItem::Choose(const std::shared_ptr<Msg::ServerInfoProto>& server) {
    // Clears the marks of all entries under the same parent, this one included, so its own mark
    // has to be set afterwards.
    for (const auto& other : Object().Parent()->GetComponentsInChildren<LoginLabelUIItem>(true))
        SetShow(other->m_LabelChoose, false);
    SetShow(m_LabelChoose, true);
    AI::TriggerBus::PostTrigger(ServerChosen, server);
}

void ServerSeletButtonItem::OnInit(const Value& userdata) {
    const auto* servers = userdata.TryGet<ServerList>();
    if (!servers) return;
    mData = *servers;
    SetShow(m_select_tag, false);
    // front() and back() need at least one server. The title takes the first and the last as they
    // stand, so the group has to be sorted by shown number.
    if (!mData.empty())
        m_title->SetText(Engine::Format("{0}-{1}", mData.front()->ShowServerId(), mData.back()->ShowServerId())
                         + Language(TextId::District));
    AddClick(m_button, [this] {
        // Under a parent of another type the click does nothing.
        if (const auto form = Engine::Cast<NewLoginUIForm>(m_Parent)) form->ShowAllServer(this, mData);
    });
}

}  // namespace VK_UI

#include "game/Screens/Chat/VarnokMsgUIItem.h"

#include "game/Account/State/BattleRoyaleState.h"
#include "game/Account/State/LoginState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/OwnReply.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Messages/C2SChickenAcceptInvite.h"
#include "game/Tables/Messages/ChickenRoomInfo.h"
#include "game/Tables/Messages/S2CChickenInvite.h"

namespace VK_UI {

ENGINE_REGISTER(VarnokMsgUIItem, UIFormBase);

// Nobody can follow it out of a battle: it waits until the player is back in the hub.
static Engine::FreeTask<> ShowInHub(std::shared_ptr<Msg::S2CChickenInvite> invitation) {
    const uint64_t guest = OwnRole();
    const auto hasLeft = [guest] { return OwnRole() != guest; };
    const Engine::Task<> back = Engine::Tasks::Until(
        [hasLeft] { return hasLeft() || (!VK_Base::InGamingData::mbBatting && VKUIManager::GetByName("MainUIForm")); });
    co_await back;
    if (!hasLeft()) VKUIManager::Add<VarnokMsgUIItem>(UIScene::UIItem, invitation);
}

static const Varnok::Push s_invitation([](const std::shared_ptr<Msg::S2CChickenInvite>& invitation) {
    ShowInHub(invitation);
});
static const Varnok::OwnReply s_invited([](const Msg::S2CChickenInvite& invitation) {
    return invitation.SourceRoleId() == OwnRole();
});

Engine::Task<bool> AcceptInvitation(uint64_t host) {
    Msg::C2SChickenAcceptInvite request;
    request.SetRoleId(host);
    const auto reply = co_await Ask(request);
    if (!reply || !reply->RoomInfo()) co_return false;
    VarnokTeamUIFormState::SetRoom(reply->RoomInfo());
    VKUIManager::Open("VarnokTeamUIForm", UIScene::OutSide, reply->RoomInfo()->MatchType());
    co_return true;
}

void VarnokMsgUIItem::OnInit(const Value& userdata) {
    constexpr double seconds = 5;
    UIFormBase::OnInit(userdata);
    const auto invitation = userdata.As<std::shared_ptr<Msg::S2CChickenInvite>>();
    SetText(m_name, PlainText(invitation->Name()));
    AddClick(m_refuse, [this] { Close(); });
    AddClick(m_accept, [this, host = invitation->SourceRoleId()] {
        const auto accepting = AcceptInvitation(host);
        Close();
        return accepting;
    });
    After(seconds, Clock::Real, [this] { Close(); });
}

}  // namespace VK_UI

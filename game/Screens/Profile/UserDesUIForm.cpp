/*
 * Shows the card of the player handed over as userdata and offers one step with him: a friend
 * request to a stranger or a chat with a friend, and neither on the player's own card.
 */
#include "game/Screens/Profile/UserDesUIForm.h"

#include "game/Account/State/LoginState.h"
#include "game/Account/State/SocialState.h"
#include "game/Screens/Friends/FriendUIForm.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"

namespace VK_UI {

ENGINE_REGISTER(UserDesUIForm, UIFormBase);

void UserDesUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_close, [this] { Close(); });
    const auto player = userdata.AsOr<std::shared_ptr<Msg::CommonPlayerInfo>>({});
    // The close button is wired before this, so a form opened without a player can still be shut.
    if (!player) return;
    ShowPlayer(*this, *player,
               {.Head = m_head, .Frame = m_Frame, .Name = m_username, .Title = m_Title, .Level = m_cityLv});

    const bool isFriend = FriendUIFormState::Find(player->RoleId()) != nullptr;
    const bool isOwn = player->RoleId() == OwnRole();
    SetShow(m_Grey, isFriend && !isOwn);
    SetShow(m_AddFriend, !isFriend && !isOwn);
    AddClick(m_AddFriend, [this, id = player->RoleId()] { return FriendUIItem::RequestAddFriend(id, m_AddFriend); });
    AddClick(m_Grey, [this, player] {
        // An open chat goes first, so that the new one starts with this player.
        if (const auto chat = VKUIManager::GetByName("ChatUIForm")) chat->Close({}, false);
        VKUIManager::Open("ChatUIForm", UIScene::OutSide, player);
        Close();
    });
}

}  // namespace VK_UI

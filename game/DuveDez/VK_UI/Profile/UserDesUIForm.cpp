/*
 * Shows another player's profile from the CommonPlayerInfo passed as user data and offers one of
 * two buttons, by how that player relates to the account. A friend can be messaged, which replaces
 * an open chat window, and a stranger can be sent a friend request.
 */
#include "game/DuveDez/VK_UI/Profile/UserDesUIForm.h"

#include "game/DuveDez/Config/Texts/PortraitConfig.h"
#include "game/DuveDez/Msg/C2SFriendApplyAdd.h"
#include "game/DuveDez/Msg/CommonPlayerInfo.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/VK_UI/State/LoginState.h"
#include "game/DuveDez/VK_UI/State/SocialState.h"
#include "game/DuveDez/VK_UI/Widgets/TitleUIItem.h"

namespace VK_UI {

ENGINE_REGISTER(UserDesUIForm, UIFormBase);

namespace {

// Takes only the id, so the request doesn't depend on the window staying open. An empty reply
// shows no tip here.
Engine::Task<> RequestAddFriend(uint64_t id) {
    Msg::C2SFriendApplyAdd request;
    request.SetRoleId(id);
    const auto reply = co_await Ask(request);
    if (reply) UIFormBase::ShowTips(Language("请求成功"));
}

}  // namespace

void UserDesUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_close, [this] { Close(); });
    // Missing data or data of another type gives a null pointer, and then only the close button
    // works.
    const auto player = userdata.AsOr<std::shared_ptr<Msg::CommonPlayerInfo>>({});
    if (!player) return;
    if (player->Icon()) SetOtherHead(m_head, static_cast<int32_t>(player->Icon()));
    if (const auto* frame = DataConfig::GetConfig<FrameConfig>(static_cast<int32_t>(player->Frame()), false))
        SetSprite(m_Frame, "CharacterPic/" + frame->icon);
    if (const auto* title = DataConfig::GetConfig<TitleConfig>(static_cast<int32_t>(player->Title()), false))
        AddItem<TitleUIItem>(m_Title, "UIItem/TitleUIItem", Boxed(title));
    SetText(m_username, player->Name());
    SetText(m_cityLv, std::to_string(player->MainLv()));

    // The two buttons exclude each other, and on the player's own profile both are hidden.
    const bool isFriend = FriendUIFormState::Find(player->RoleId()) != nullptr;
    const bool isOwn = player->RoleId() == OwnRole();
    SetShow(m_Grey, isFriend && !isOwn);
    SetShow(m_AddFriend, !isFriend && !isOwn);
    AddClick(m_AddFriend, [id = player->RoleId()] { return RequestAddFriend(id); });
    AddClick(m_Grey, [this, player] {
        // An open chat is closed first, so that the new one starts with this player as its data.
        if (const auto chat = VKUIManager::GetByName("ChatUIForm")) chat->Close({}, false);
        VKUIManager::Open("ChatUIForm", UIScene::OutSide, player);
        Close();
    });
}

}  // namespace VK_UI

/*
 * Lists the players who can be asked for help and sends the typed message to one of them or to
 * all. LoadFriends fills m_ids and mItems from the server's reply, and the two ways of asking read
 * them. Both go through SendHelp, which checks the length, and hide the help buttons only when it
 * returns true. The form closes itself once a soldier has been borrowed.
 */
#include "game/Screens/Levels/HelpBattleUIForm.h"

#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SApplyHelp.h"
#include "game/Tables/Messages/C2SApplyHelpInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"

namespace VK_UI {

ENGINE_REGISTER(HelpBattleUIForm, UIFormBase);
ENGINE_REGISTER(HelpBattleUIItem, UIFormBase);

void HelpBattleUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_shut, [this] { Close(); });
    AddClick(m_shutDialog, [this] { Close(); });
    AddClick(m_onehelp, [this] { return AskAll(); });
    m_InputField->SetText(Language(TextId::HelpMessage));
    SetText(m_count, std::to_string(VKTools::GetItemNum(ItemId::CallForHelp)) + "/1");
    // Whom somebody has lent, the level shows below.
    Hear(HelpBattleUIFormState::Changed, [this] {
        if (mBorrowSoldier) Close();
    });
    LoadFriends();
}

Engine::FreeTask<> HelpBattleUIForm::LoadFriends() {
    const auto reply = co_await Msg::Ask<Msg::C2SApplyHelpInfo>();
    // The form may have been closed while the server answered, so IsAlive is tested before any
    // member is touched.
    if (!reply || !IsAlive()) co_return;
    SetShow(m_Nobody, reply->PlayerInfos().empty());
    for (const auto& player : reply->PlayerInfos()) m_ids.push_back(player->RoleId());
    FillItems<HelpBattleUIItem>(m_FirendList, reply->PlayerInfos(), [this](HelpBattleUIItem& item, const auto& player) {
        mItems.push_back(&item);
        // The row is held as a Ref because it may be gone when the answer arrives; AskOne tests it
        // again after the wait.
        AddClick(item.m_help,
                 [this, item = Ref<HelpBattleUIItem>(&item), id = player->RoleId()] { return AskOne(item, id); });
    });
}

Engine::Task<> HelpBattleUIForm::AskOne(Ref<HelpBattleUIItem> item, uint64_t id) {
    const Task<bool> asking = SendHelp({id});
    if (co_await asking && item) SetShow(item->m_help, false);
}

Engine::Task<> HelpBattleUIForm::AskAll() {
    // This also covers a click that comes before LoadFriends has its reply.
    if (m_ids.empty()) co_return;
    const Task<bool> asking = SendHelp(m_ids);
    if (!co_await asking) co_return;
    for (const auto& item : mItems)
        if (item) SetShow(item->m_help, false);
}

Engine::Task<bool> HelpBattleUIForm::SendHelp(std::vector<uint64_t> ids) {
    // The limit depends on how many are asked: a text of 90 characters goes to one friend but is
    // refused for two. AskAll with a single friend gets the longer limit. The size must be read
    // here, before ids is moved into the request.
    const int32_t longest = ids.size() > 1 ? 80 : 100;
    Msg::C2SApplyHelp request;
    request.RoleIds() = std::move(ids);
    request.SetText(m_InputField->GetText());
    if (VKTools::CharLenght(request.Text()) > longest) {
        ShowTips(Language(TextId::MessageTooLong));
        co_return false;
    }
    const auto reply = co_await Ask(request);
    if (reply) ShowTips(Language(TextId::HelpAsked));
    co_return reply != nullptr;
}

void HelpBattleUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto player = userdata.AsOr<std::shared_ptr<Msg::CommonPlayerInfo>>({});
    if (!player) return;
    ShowPlayer(*this, *player,
               {.Head = m_head,
                .Frame = m_frame,
                .Name = m_username,
                .Title = m_Title,
                .Level = m_level,
                .Server = m_serverNum,
                .Card = m_headButton});
}

}  // namespace VK_UI

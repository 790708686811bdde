/*
 * Runs the player's own page: the card, the pickers for heads, frames and titles, the red dots and
 * the log-out. OnInit draws the card from the account data, wires the buttons and then asks the
 * server what the player owns; UpdateRed relights the dots once that is known or when MarksChanged
 * comes. Ids that have been looked at gather in mClearRed and go to the server when a picker is
 * shut or the page closes.
 */
#include "game/Screens/Profile/UserUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/LoginState.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Settings/SceneStateID.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Screens/Common/NoticeUIForm.h"
#include "game/Screens/Login/LoginAccounts.h"
#include "game/Screens/Login/LoginSettings.h"
#include "game/Screens/Profile/HeadFrameUIItem.h"
#include "game/Screens/Profile/ProfileReds.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Screens/Widgets/TitleUIItem.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Messages/C2SChickenQuitTeam.h"
#include "game/Tables/Messages/C2SDeleteRedInfo.h"
#include "game/Tables/Messages/C2SGetAllFrame.h"
#include "game/Tables/Messages/C2SGetAllHeadIcon.h"
#include "game/Tables/Messages/C2SGetAllTitle.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo;

// These names are the strings that the dots in ProfileReds.cpp carry. A method renamed here alone
// would no longer be found by its dot.
ENGINE_REGISTER(UserUIForm, UIFormBase)
    .Method("ShowPanelRed", &UserUIForm::ShowPanelRed)
    .Method("ShowHeadRed", &UserUIForm::ShowHeadRed)
    .Method("ShowFrameRed", &UserUIForm::ShowFrameRed)
    .Method("ShowTitleRed", &UserUIForm::ShowTitleRed)
    .Method("ShowNotice", &UserUIForm::ShowNotice)
    .Method("ShowHeadIcon", &UserUIForm::ShowHeadIcon)
    .Method("ShowFrameIcon", &UserUIForm::ShowFrameIcon)
    .Method("ShowTitleItemRed", &UserUIForm::ShowTitleItemRed)
    .Method("ShowNoticeItemRed", &UserUIForm::ShowNoticeItemRed);

void UserUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ShowCard();
    for (const auto& panel : {m_HeadPanel.Get(), m_TitlePanel.Get()}) SetShow(panel, false);
    Hear(ProfileChanged, [this] { ShowCard(); });
    Hear(MarksChanged, [this] { UpdateRed(); });
    // A new language redraws the card too, since its texts are written by code and not by the
    // layout alone.
    m_Scroll->OnLanguage = [this] { ShowCard(); };

    AddClick(m_close, [this] { Close(); });
    AddClick(m_changeName, [this] { m_ChangePanel->Open(); });
    AddClick(m_code, [this] { m_CodePanel->Open(); });
    AddClick(m_notice, [] { VKUIManager::Open<NoticeUIForm>(UIScene::OutSide); });
    AddClick(m_Protocol1, [] { LoginSettings::ShowPage(LoginSettings::Get().UserPolicy); });
    AddClick(m_Protocol2, [] { LoginSettings::ShowPage(LoginSettings::Get().GamePolicy); });
    AddClick(m_logout, [this] { LogOut(); });

    AddClick(m_head, [this] { OpenHead(); });
    AddClick(m_HeadToggle, [this] { OpenHead(); });
    AddClick(m_FrameToggle, [this] { OpenHeadFrame(); });
    AddClick(m_OpenTitle, [this] { OpenTitle(); });
    // Each picker has two buttons that shut it. Both report the ids looked at so far, so these
    // don't wait until the whole page closes.
    const auto shut = [this](const Ref<Button>& button, const Ref<SceneObject>& panel) {
        AddClick(button, [this, panel] {
            ClearRed();
            SetShow(panel, false);
        });
    };
    shut(m_shutHead, m_HeadPanel);
    shut(m_closeheadpanel, m_HeadPanel);
    shut(m_shutTitle, m_TitlePanel);
    shut(m_closeTitlepanel, m_TitlePanel);
    GetHeadIcon();
}

void UserUIForm::ShowCard() {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    // Until the role has been loaded the card stays as the layout has it; a later ProfileChanged
    // fills it.
    if (!role) return;
    SetHeadIcon(m_head->Object().GetComponent<Image>());
    SetHeadFrame(m_Frame);
    SetTitle(m_Title);
    // Title 0 means that none is worn, and then this text is shown.
    SetShow(m_Titletext, role->title == 0);
    SetText(m_username, PlainText(role->name));
    SetText(m_userid, std::to_string(role->onlyId));
}

void UserUIForm::OnClose(const Value&) {
    Varnok::SystemConfig::SaveConfig();
    // Catches the ids of a picker that was still open when the page closed. If a shut button has
    // sent them already, the list is empty and no request goes out.
    ClearRed();
    // Posted at every close, even if nothing was changed.
    AI::TriggerBus::PostTrigger(ProfileChanged);
}

// --- What the player has, and what of it is new

Engine::FreeTask<> UserUIForm::GetHeadIcon() {
    // The three questions go out one after another, and the account is only written when all the
    // answers are there; a failed one leaves the old lists whole. The page may close during a
    // wait, so IsAlive is asked before UpdateRed touches it.
    const auto heads = co_await Msg::Ask<Msg::C2SGetAllHeadIcon>();
    if (!heads) co_return;
    const auto frames = co_await Msg::Ask<Msg::C2SGetAllFrame>();
    if (!frames) co_return;
    const auto titles = co_await Msg::Ask<Msg::C2SGetAllTitle>();
    if (!titles || !IsAlive()) co_return;
    AccountInfo& account = AccountInfo::GetInstance();
    account.mHead = heads->ConfigIds();
    account.mFrame = frames->ConfigIds();
    account.mTitle = titles->ConfigIds();
    UpdateRed();
}

Engine::FreeTask<> UserUIForm::ClearRed() {
    if (mClearRed.empty()) co_return;
    Msg::C2SDeleteRedInfo request;
    // The ids are taken out before the wait, so a second call in the meantime finds an empty list
    // and doesn't send them twice. Nothing after the wait uses the form, which matters because
    // OnClose starts this as well.
    request.ItemId() = std::exchange(mClearRed, {});
    const auto reply = co_await Ask(request);
}

void UserUIForm::UpdateRed() {
    // Each tree calls back into this form by method name, down to the single rows.
    for (const auto* kind : {&RedDots::Notice, &RedDots::HeadPanel, &RedDots::UserTitle})
        RedDots::RedTree(*kind).Init(this);
}

namespace {

template <class Item, class Row>
void LightRows(const Engine::Ref<Engine::SceneObject>& list, const Row& config, bool bred) {
    // Compares ids, since an item and the dot may hold different pointers to a row. Items that
    // have no config yet are passed over.
    for (const auto& item : list->GetComponentsInChildren<Item>(true))
        if (item->mConfig && item->mConfig->id == config->id) UIFormBase::SetShow(item->mRed, bred);
}

}  // namespace

// Heads and frames share one list. The item type keeps a head's dot from lighting a frame with the
// same id.
void UserUIForm::ShowHeadIcon(const std::shared_ptr<const HeadConfig>& config, bool bred) {
    LightRows<HeroHeadUIItem>(m_ChangeScrollView, config, bred);
}
void UserUIForm::ShowFrameIcon(const std::shared_ptr<const FrameConfig>& config, bool bred) {
    LightRows<HeadFrameUIItem>(m_ChangeScrollView, config, bred);
}
void UserUIForm::ShowTitleItemRed(const std::shared_ptr<const TitleConfig>& config, bool bred) {
    LightRows<TitleUIItem>(m_ChangeTitleScroll, config, bred);
}
void UserUIForm::ShowNoticeItemRed(uint32_t id, bool bred) {
    // The notices are on a form of their own. If it isn't open there is no row to light.
    if (const auto board = VKUIManager::Get<NoticeUIForm>()) board->ShowItemRed(id, bred);
}

// --- Log-out

void UserUIForm::LogOut() {
    Send(Msg::C2SChickenQuitTeam());  // nobody waits for him there
    LoginAccounts::ForgetLast();
    // The last account and the login result are dropped before the scene changes, so the login
    // scene doesn't start from the old session.
    NewLoginUIFormState::mLoginResult = nullptr;
    // This closes the present page too, so what follows must not use its members.
    VKUIManager::CloseAllUI();
    Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SceneEvent::ChangeSceneState, Varnok::SceneStateID::Login);
}

}  // namespace VK_UI

/*
 * Stops the game while a window is open and sees to it that of several choices just one is
 * visible. Open choices stand in s_choices by order of arrival; ShowNext works out anew who may be
 * seen, so it has to be called after any change to that list, to the hold or to the pause window.
 */
#include "game/Screens/Battle/BattleWindow.h"

#include "game/Battle/InGamingData.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/World/Scenes/GameManager.h"

namespace VK_UI {

using Varnok::GameManager;

namespace {
constexpr const char* Pause = "BattleStopUIform";

std::vector<Engine::Ref<BattleChoice>> s_choices;  // that are open, in the order of their coming
bool s_areHeldBack = false;

void ShowNext() {
    std::erase_if(s_choices, [](const auto& choice) { return !choice; });
    const auto pause = VKUIManager::GetByName(Pause);
    // A pause window that is still playing its closing animation already counts as gone.
    const bool mayShow = !s_areHeldBack && (!pause || pause->IsClosing());
    for (const auto& choice : s_choices)
        UIFormBase::SetShow(Engine::Ref(&choice->Object()), mayShow && choice == s_choices.front());
}

}  // namespace

void BattleWindow::OnInit(const Value& userdata) {
    GameManager::SetGamePause(true, ClassName());
    UIFormBase::OnInit(userdata);
    ShowNext();  // a pause that opens again has just let the choices show
}

void BattleWindow::OnClose(const Value& userdata) {
    UIFormBase::OnClose(userdata);
    GameManager::SetGamePause(false, ClassName());
    ShowNext();
}

void BattleChoice::OnInit(const Value& userdata) {
    AddClick(m_Setting, [] { VKUIManager::Open(Pause, UIScene::Battle); });
    BattleWindow::OnInit(userdata);
    s_choices.push_back(this);
    // Needed although the base has just called it: this choice was not in the list then.
    ShowNext();
}

void BattleChoice::OnClose(const Value& userdata) {
    // Must come before the base's OnClose, whose ShowNext would otherwise still take this one for
    // the first and keep the next hidden.
    std::erase(s_choices, Engine::Ref<BattleChoice>(this));
    BattleWindow::OnClose(userdata);
}

void BattleChoice::HoldBack(bool holds) {
    s_areHeldBack = holds;
    ShowNext();
}

void BattleChoice::OnUpdate() {
    // A choice has no meaning without a running battle, so it is closed by force, which also drops
    // what waits behind it.
    if (!VK_Base::InGamingData::InBattle() || VK_Base::InGamingData::IsDecided()) Close({}, false);
}

void BattleChoice::Close(const Value& userdata, bool bUseAnimation) {
    if (!bUseAnimation) ForgetWaiting();
    BattleWindow::Close(userdata, bUseAnimation);
}

void BattleChoice::AddChoice(const Ref<Button>& button, ClickAction action) {
    constexpr double Look = 0.6;  // seconds
    ClickOnceSeen(*this, {button}, std::move(action), Look);
}

void BattleChoice::CloseAll() {
    while (const auto choice = VKUIManager::Get<BattleChoice>()) choice->Close({}, false);
}

}  // namespace VK_UI

#include "game/Screens/Battle/BattleWindow.h"

#include "game/Battle/InGamingData.h"
#include "game/World/Scenes/GameManager.h"

namespace VK_UI {

using Varnok::GameManager;

namespace {
constexpr const char* Pause = "BattleStopUIform";
}

void BattleWindow::OnInit(const Value& userdata) {
    GameManager::SetGamePause(true, ClassName());
    UIFormBase::OnInit(userdata);
}

void BattleWindow::OnClose(const Value& userdata) {
    UIFormBase::OnClose(userdata);
    GameManager::SetGamePause(false, ClassName());
}

void BattleChoice::OnInit(const Value& userdata) {
    AddClick(m_Setting, [] { VKUIManager::Open(Pause, UIScene::Battle); });
    if (const auto pause = VKUIManager::GetByName(Pause)) pause->Object().SetAsLastSibling();
    BattleWindow::OnInit(userdata);
}

void BattleChoice::OnUpdate() {
    if (!VK_Base::InGamingData::InBattle() || VKUIManager::GetByName("BattleResultUIForm")) Close({}, false);
}

void BattleChoice::Close(const Value& userdata, bool bUseAnimation) {
    if (!bUseAnimation) ForgetWaiting();
    BattleWindow::Close(userdata, bUseAnimation);
}

void BattleChoice::CloseAll() {
    while (const auto choice = VKUIManager::Get<BattleChoice>()) choice->Close({}, false);
}

}  // namespace VK_UI

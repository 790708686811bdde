/*
 * Builds up the hub once its scene has loaded and clears it when it is left. OpenHub opens the
 * main form and then sets off the form from before the battle, the one the player has asked for,
 * his room and the first story, which can lead straight into a battle. Static fields of
 * RookieGuideData and InGamingData carry these wishes here from elsewhere. OpenHub, ReopenForm and
 * ShowFirstStory compare the visit number after their wait and stop when the hub has been left.
 */
#include "game/Startup/Scenes/SceneStateLobby.h"

#include "engine/Core/Time.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/BattleAccount.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Levels/LevelStart.h"
#include "game/Screens/SpinePoolsManager.h"
#include "game/Screens/Story/StoryUIForm.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/UIRoot.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/World/Audio/AudioManager.h"

namespace Varnok {

using VK_Base::InGamingData;
using VK_Base::RookieGuideData;
using VK_UI::UIRoot;

void SceneStateLobby::Enter() {
    Engine::Time::SetScale(1);
    LoadOwnScene();
}

void SceneStateLobby::Exit() {
    // Comes first, so that whoever is woken while the forms close already finds another visit
    // number.
    Leave();
    AudioManager::Clear();
    VK_UI::SpinePoolsManager::ClearAllHandle();
    VK_UI::VKUIManager::CloseAllUI();
}

Engine::FreeTask<> SceneStateLobby::OpenHub() {
    Engine::Time::SetScale(1);
    PlaySceneMusic();
    UIRoot::ShowBlackMask(true, 0);
    const int32_t visit = Visit();
    const Engine::Task<bool> opened = OpenForm("MainUIForm");
    co_await opened;
    if (visit != Visit()) co_return;
    if (!Notice.empty()) UIRoot::ShowTips(UIRoot::Language(std::exchange(Notice, {})));
    // None of these waits for the forms of the others.
    if (InGamingData::openWhenChageState && !RookieGuideData::LastOpenBeforeBattleUIType.empty())
        ReopenForm();
    else
        OpenWishedForm();
    ReopenRoom();
    ShowFirstStory();
    InGamingData::mMapType = MapType::MainLevel;
    VK_Base::BattleAccount::ForgetBonuses();
}

// The wished form comes after the old one, not beside it. Whether the old one could be opened
// makes no difference.
Engine::FreeTask<> SceneStateLobby::ReopenForm() {
    const int32_t visit = Visit();
    const Engine::Task<bool> opened = OpenForm(RookieGuideData::LastOpenBeforeBattleUIType);
    co_await opened;
    if (visit == Visit()) OpenWishedForm();
}

// What the player has chosen at the end of the battle.
void SceneStateLobby::OpenWishedForm() {
    // Both wishes are taken out of their fields before they are carried out, so the next visit
    // doesn't repeat them.
    if (const auto go = std::exchange(RookieGuideData::mGoToPanel, nullptr)) go();
    const auto [form, button] = std::exchange(RookieGuideData::mOpenPanelAfterBattle, {});
    if (!form.empty() || !button.empty()) VK_UI::VKTools::OpenUIAndClickButton(form, button, 200);
}

void SceneStateLobby::ReopenRoom() {
    const auto open = [](const char* form) {
        OpenForm(form);
        RookieGuideData::mNeedOpenUI = 0;
    };
    if (RookieGuideData::mNeedOpenUI == RookieGuideData::eLoad) open("VarnokVSUIForm");
    if (RookieGuideData::mNeedOpenUI == RookieGuideData::ePickHero) open("VarnokMatchUIForm");
    if (RookieGuideData::mNeedOpenUI == RookieGuideData::eRoom) open("VarnokTeamUIForm");
}

Engine::FreeTask<> SceneStateLobby::ShowFirstStory() {
    const int32_t visit = Visit();
    const Engine::Task<bool> playing = VK_UI::StoryUIForm::CheckFirstStory();
    const bool played = co_await playing;
    if (visit != Visit()) co_return;
    if (played)
        StartFirstBattle();
    else
        UIRoot::ShowBlackMask(false, 2);
}

// The loading window is asked for before the mask goes, and covers the wait for the server.
// Without a reply it closes again and the player stays in the hub.
Engine::FreeTask<> SceneStateLobby::StartFirstBattle() {
    OpenLoadingUI(SceneStateID::Varnok);
    UIRoot::ShowBlackMask(false, 0);
    Msg::C2SBarrierBattleStart request;
    request.SetIsUseThree(false);
    request.SetConfigId(1);
    request.SetIsUseBorrowSoldier(false);
    const auto reply = co_await Ask(request);
    if (!reply) {
        CloseLoadingUI();
        co_return;
    }
    VK_UI::StartLevel(*reply);
    RookieGuideData::LastOpenBeforeBattleUIType.clear();  // the hub comes next
}

}  // namespace Varnok

/*
 * Runs the lobby: loads its scene, then opens the main form and puts back what the player had open
 * before a battle. A new player is led from the first story straight into the first battle. The
 * forms are opened by coroutines of which only the main form holds up the rest.
 */
#include "game/DuveDez/Varnok/SceneStates/SceneStateLobby.h"

#include "engine/Core/Time.h"
#include "game/BaseHot/Triggers/TriggerBus.h"
#include "game/DuveDez/Msg/C2SBarrierBattleStart.h"
#include "game/DuveDez/Msg/ID.h"
#include "game/DuveDez/Varnok/Scenes/SceneHooks.h"
#include "game/DuveDez/VK_Base/Data/RookieGuideData.h"
#include "game/DuveDez/VK_Base/InGamingData.h"

namespace Varnok {

using VK_Base::InGamingData;
using VK_Base::RookieGuideData;

void SceneStateLobby::Enter() {
    Engine::Time::SetScale(1);
    ChangeLoadBackground();
    LoadOwnScene();
}

void SceneStateLobby::Exit() {
    Leave();
    SceneHooks::ClearAudio();
    SceneHooks::ClearFormSpines();
    SceneHooks::CloseAllForms();
}

Engine::Task<> SceneStateLobby::OpenHub() {
    Engine::Time::SetScale(1);
    PlaySceneMusic();
    SceneHooks::ResetBlackMask(true);
    const Engine::Task<> opened = SceneHooks::OpenForm("MainUIForm", VK_UI::UIScene::OutSide, {});
    co_await opened;
    // None of these waits for the forms of the others.
    if (InGamingData::openWhenChageState && !RookieGuideData::LastOpenBeforeBattleUIType.empty()) ReopenForm();
    ReopenRoom();
    // Without a hook the story counts as not played, and the black mask simply fades.
    if (SceneHooks::CheckFirstStory.IsFilled())
        SceneHooks::CheckFirstStory(&SceneStateLobby::AfterFirstStory);
    else
        AfterFirstStory(false);
    InGamingData::mMapType = MapType::MainLevel;
    SceneHooks::ForgetHeroBonuses();
}

Engine::Task<> SceneStateLobby::ReopenForm() {
    const Engine::Task<> opened =
        SceneHooks::OpenForm(RookieGuideData::LastOpenBeforeBattleUIType, VK_UI::UIScene::OutSide, {});
    co_await opened;
    if (RookieGuideData::mGoToPanel) RookieGuideData::mGoToPanel();
    // Taken out and emptied in one go, so the next return from a battle doesn't open the panel
    // again.
    const auto [form, button] = std::exchange(RookieGuideData::mOpenPanelAfterBattle, {});
    if (!form.empty() || !button.empty()) SceneHooks::OpenFormAndClick(form, button, 200);
}

void SceneStateLobby::ReopenRoom() {
    const auto open = [](const char* form) {
        SceneHooks::OpenForm(form, VK_UI::UIScene::OutSide, {});
        // Clears the request, so a later visit to the lobby doesn't open the form once more.
        RookieGuideData::mNeedOpenUI = 0;
    };
    if (RookieGuideData::mNeedOpenUI == RookieGuideData::eLoad) open("VarnokVSUIForm");
    if (RookieGuideData::mNeedOpenUI == RookieGuideData::ePickHero) open("VarnokMatchUIForm");
}

void SceneStateLobby::AfterFirstStory(bool played) {
    if (played)
        StartFirstBattle();
    else
        SceneHooks::ShowBlackMask(false, 2.0f);
}

Engine::Task<> SceneStateLobby::StartFirstBattle() {
    SceneHooks::ResetBlackMask(true);
    // This form takes the answer and goes on to the battle.
    const Engine::Task<> opened = SceneHooks::OpenForm("MainLevelUIForm", VK_UI::UIScene::OutSide, {});
    co_await opened;
    // Registered before the request leaves, so the map can't finish loading unheard. The battle
    // state posts this trigger once the map and, as a rule, the hero are there; until then the
    // screen stays black.
    AI::TriggerBus::AddTrigger<bool>(
        "MAP_LOAD_FINISH", [](bool) { SceneHooks::ShowBlackMask(false, 4.5f); }, true);
    // Sent only after the form is open, since an earlier answer would find nobody to take it.
    const auto request = std::make_shared<Msg::C2SBarrierBattleStart>();
    request->SetIsUseThree(false);
    request->SetConfigId(1);
    request->SetIsUseBorrowSoldier(false);
    SceneHooks::SendWithReconnect(static_cast<uint16_t>(Msg::ID::Msg_C2SBarrierBattleStart), request);
}

}  // namespace Varnok

/*
 * Drives the scenes through one state machine: Tick and FixedTick hand each frame on to it unless
 * the game is paused. A change of scene comes in as an event, whose listeners first choose the
 * loading background and then switch the state. Beside this stand the start-up steps, which copy
 * table values into static fields, reset the message dispatcher and post the trigger that ends the
 * start-up.
 */
#include "game/World/Scenes/GameManager.h"

#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Events/MessageDispatcher.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/World/Records/DamageDataRate.h"
#include "game/World/Scenes/Progress/ProgressManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {

StateMachine<SceneStateID>& GameManager::Scene() {
    // Built on the first call and kept from then on, so every caller gets the same machine.
    static const auto machine = Engine::Make<StateMachine<SceneStateID>>();
    return *machine;
}

void GameManager::AddListeners() {
    // First, since the state that is left may open the loading window.
    EventDispatcher::AddEventListener(Events::SceneEvent::ChangeSceneState, &ProgressManager::ShowWayTo);
    EventDispatcher::AddEventListener(Events::SceneEvent::ChangeSceneState, &GameManager::ChangeScene);
}

void GameManager::RemoveListeners() {
    EventDispatcher::RemoveEventListener(Events::SceneEvent::ChangeSceneState, &ProgressManager::ShowWayTo);
    EventDispatcher::RemoveEventListener(Events::SceneEvent::ChangeSceneState, &GameManager::ChangeScene);
}

void GameManager::Initialize() {
    LogManager::Info("-----GameManager Initialize-----");
    // Without time data the pause factor keeps the value it had.
    if (const auto* time = Data::TimeData::GetData()) ms_TSPause = time->pauseFactor;
    // The level is the row's position in the table, not a field of the row: the first row fills
    // slot 0, so the order of the rows matters.
    size_t level = 0;
    for (const auto& row : DataConfig::Get<LevelDataConfig>().values)
        PlayerSelfDatabase::expPerLevel.Slot(level++) = row->exp;

    VK_Base::DamageDataRate::Load();
}

void GameManager::Init(const char* kind, const Progress& progress, const Finished& finished) {
    LogManager::FormatInfo("-----GameManager Init {0}-----", kind);
    MessageDispatcher::Reset();
    // There is only one step to report, so it is 1 of 1, and the finish follows in the same call.
    // Either function may be empty.
    if (progress) progress(1, 1);
    if (finished) finished();
}

void GameManager::Run() {
    LogManager::Info("-----GameManager Run-----");
    static constexpr AI::Event<bool> IsReady{"_GAME_INIT_FINISH_"};  // the start-up's tree waits for it
    AI::TriggerBus::PostTrigger(IsReady, true);
}

void GameManager::Tick() {
    if (!Pause()) Scene().Update();
}

void GameManager::FixedTick() {
    if (!Pause()) Scene().FixedUpdate();
}

void GameManager::ApplicationQuit() {
    StateFactory<SceneStateID, State<SceneStateID>>::Instance().Clear();
}

}  // namespace Varnok

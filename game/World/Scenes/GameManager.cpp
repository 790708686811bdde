#include "game/World/Scenes/GameManager.h"

#include "engine/Core/Log.h"
#include "engine/Core/Text.h"
#include "engine/Core/Time.h"
#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Events/MessageDispatcher.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/World/Records/DamageDataRate.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {
namespace {

constexpr float WatchSeconds = 6;  // a pause that is still there then is probably forgotten

}  // namespace

StateMachine<SceneStateID>& GameManager::Scene() {
    static const auto machine = Engine::Make<StateMachine<SceneStateID>>();
    return *machine;
}

void GameManager::AddListeners() {
    EventDispatcher::AddEventListener(Events::SceneEvent::ChangeSceneState, &GameManager::ChangeScene);
}

void GameManager::RemoveListeners() {
    EventDispatcher::RemoveEventListener(Events::SceneEvent::ChangeSceneState, &GameManager::ChangeScene);
}

void GameManager::Initialize() {
    LogManager::Info("-----GameManager Initialize-----");
    if (const auto* time = Data::TimeData::GetData()) ms_TSPause = time->pauseFactor;
    size_t level = 0;
    for (const auto& row : DataConfig::Get<LevelDataConfig>().values)
        PlayerSelfDatabase::expPerLevel.Slot(level++) = row->exp;

    VK_Base::DamageDataRate::Load();
}

void GameManager::Init(const char* kind, const Progress& progress, const Finished& finished) {
    LogManager::FormatInfo("-----GameManager Init {0}-----", kind);
    MessageDispatcher::Reset();
    if (progress) progress(1, 1);
    if (finished) finished();
}

void GameManager::Run() {
    LogManager::Info("-----GameManager Run-----");
    AI::TriggerBus::PostTrigger("_GAME_INIT_FINISH_", true);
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

// --- Pause

bool GameManager::TimeScalePause() {
    return Engine::Time::Scale() <= ms_TSPause;
}

void GameManager::SetGamePause(bool bPause, const std::string& keyInfo, bool bForcePause) {
    const auto held = std::ranges::find(ms_SetTimeScaleList, keyInfo);
    if (bPause) {
        if (!bForcePause && ThePlayer.BattleMap == MapType::Varnok) return;
        if (held != ms_SetTimeScaleList.end()) {
            Engine::Log::Error("暂停无效: 已经存在暂停键值 > " + keyInfo);
            return;
        }
        ms_SetTimeScaleList.push_back(keyInfo);
        Engine::Time::SetScale(0);
        AI::Timer::WaitSecond(
            static_cast<int32_t>(WatchSeconds * 1000),
            [keyInfo] {
                if (std::ranges::find(ms_SetTimeScaleList, keyInfo) != ms_SetTimeScaleList.end()) {
                    LOG::log("提示: 当前游戏暂停未恢复 : " + Engine::Join(ms_SetTimeScaleList, ", "));
                }
            },
            true);
        return;
    }
    if (held == ms_SetTimeScaleList.end()) {
        // In a battle royale windows ask for pauses that they don't get.
        if (ThePlayer.BattleMap != MapType::Varnok) Engine::Log::Warning("恢复游戏时间失败, 不存在暂停: " + keyInfo);
        return;
    }
    ms_SetTimeScaleList.erase(held);
    if (ms_SetTimeScaleList.empty())
        Engine::Time::SetScale(ThePlayer.BattleSpeed);
    else
        LOG::log("恢复游戏时间失败 > 当前存在其他需要暂停的事件 : " + Engine::Join(ms_SetTimeScaleList, ", "));
}

void GameManager::ResetPauseTimeScale() {
    Engine::Time::SetScale(1);
    ms_SetTimeScaleList.clear();
    LOG::log("-----------> 清理, 去除暂停");
}

}  // namespace Varnok

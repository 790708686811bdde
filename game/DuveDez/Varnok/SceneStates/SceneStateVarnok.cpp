#include "game/DuveDez/Varnok/SceneStates/SceneStateVarnok.h"

#include "engine/Core/Time.h"
#include "engine/Files/Preferences.h"
#include "game/BaseHot/Timers/AITimer.h"
#include "game/BaseHot/Triggers/TriggerBus.h"
#include "game/DuveDez/Varnok/Cameras/CameraManager.h"
#include "game/DuveDez/Varnok/Scenes/SceneHooks.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "game/DuveDez/Varnok/World/MapObstacles.h"
#include "game/DuveDez/Varnok/World/SceneRefreshManager.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "game/DuveDez/VK_Base/InGamingData.h"

namespace Varnok {
namespace {

using VK_Base::InGamingData;
using Classify = SystemGroupManager::Classify;

void Started() {
    InGamingData::msBattleState = EBattleState::eStarted;
}

// Steps of this room.
[[maybe_unused]] const bool s_brought[] = {
    BattleSteps::Bring("SystemGroupManager.RemoveSystem",
                       [] {
                           SystemGroupManager::RemoveSystem(Classify::Battle);
                           SystemGroupManager::RemoveSystem(Classify::Core);
                       }),
    BattleSteps::Bring("EntityWorldManager.Exit", &EntityWorldManager::Exit),
    BattleSteps::Bring("SceneRefreshManager.Clear", &SceneRefreshManager::Clear),
    BattleSteps::Bring("MapObstacles.Clear",
                       [] {
                           MapObstacles::m_MainRectObstacles.clear();
                           MapObstacles::ms_MoveRange.InitClear();
                       }),
    BattleSteps::Bring("AITimer.ExClearAllTimer", &AITIME::AITimer::ExClearAllTimer),
    BattleSteps::Bring("one second", [] { return Engine::Tasks::Delay(1000); }),
    BattleSteps::Bring("close the loading window", &SceneStateBase::CloseLoadingUI),
    BattleSteps::Bring("the battle has started", &Started),
    BattleSteps::Bring("LEVEL_BEGIN", [] { AI::TriggerBus::PostTrigger("LEVEL_BEGIN", InGamingData::currentMapId); }),
    BattleSteps::Bring("varnok_battle_start",
                       [] { AI::TriggerBus::PostTrigger("varnok_battle_start", InGamingData::currentMapId); }),
};

// How each kind of battle begins. Each step waits for the one before.
std::vector<const char*> BeginningOf(MapType kind) {
    switch (kind) {
        // These two forms make both sides and start the clock themselves.
        case MapType::Arena:
            return {"AudioManager.MusicPlay",
                    "SoldierManager.Initialize",
                    "OrcaOpponentController.Initialize",
                    "ArenaBattleUIform.Open",
                    "one second",
                    "close the loading window"};
        case MapType::Trial:
            return {"AudioManager.MusicPlay",       "SoldierManager.Initialize", "OrcaOpponentController.Initialize",
                    "VarnokItemManager.Initialize", "TrialBattleUIform.Open",    "one second",
                    "close the loading window"};
        case MapType::MiniBattle:
            return {"AudioManager.MusicPlay",
                    "MiniBattleUIform.Open",
                    "MiniBattleUIform.StartMap",
                    "MonsterManager.Initialize",
                    "SoldierManager.Initialize",
                    "VarnokItemManager.Initialize",
                    "MiniBattleUIform.LoadCompelte",
                    "skills of the line-up",
                    "borrowed soldier",
                    "MiniGameAIComponent.Start",
                    "one second",
                    "skill of the mini battle",
                    "the battle has started",
                    "BattleTimerManger.StartBattle",
                    "close the loading window"};
        case MapType::Varnok:
            return {"AudioManager.MusicPlay",
                    "VarnokBattleUIform.Open",
                    "SoldierManager.Initialize",
                    "VarnokBattleUIform.LoadCompelte",
                    "skills of the player",
                    "skills of the map",
                    "skills of the line-up",
                    "GuideAI.StartVarnok",
                    "one second",
                    "varnok_battle_start",
                    "the battle has started",
                    "BattleTimerManger.StartBattle",
                    "close the loading window"};
        default: break;
    }
    std::vector<const char*> story = {"InGamingData.TotalLockLevelTask",
                                      "StoryUIForm.PlayLevelStory",
                                      "AudioManager.MusicPlay",
                                      "VarnokItemManager.Initialize",
                                      "BattleUIform.Open",
                                      "BattleUIform.StartMap",
                                      "MonsterManager.Initialize",
                                      "SoldierManager.Initialize",
                                      "BattleUIform.LoadCompelte",
                                      "skills of the player",
                                      "skills of the map",
                                      "skills of the line-up"};
    if (kind == MapType::Collect) story.push_back("skills of the collect level");
    if (kind == MapType::MainLevel) story.push_back("skills of the main level");
    for (const char* last : {"borrowed soldier", "LEVEL_BEGIN", "close the loading window", "the battle has started",
                             "BattleTimerManger.StartBattle", "GuideAI.StartAI"})
        story.push_back(last);
    return story;
}

}  // namespace

void SceneStateVarnok::Enter() {
    ++m_Battle;
    InGamingData::mbBatting = true;
    BattleSteps::Run({"SkillExtAttributeData.InitClear"});
    EntityWorldManager::Initialize();
    ChangeLoadBackground();
    LoadOwnScene();
    BattleSteps::Run({"LevelLuckNewUIForm.ClearLuckSelections", "BattleTimerManger.Join"});
}

void SceneStateVarnok::Update() {
    BattleSteps::Run({"SoldierManager.Tick"});
}

void SceneStateVarnok::LoadFailed() {
    InGamingData::msBattleState = EBattleState::eReady;
    SceneStateBase::LoadFailed();
}

void SceneStateVarnok::LoadEnded() {
    BattleSteps::Run({"InGamingData.FindMapConfig"});  // a map of the mini game makes this a mini battle
    if (!InGamingData::mapConfig) return LoadFailed();
    SetUp();
    Begin();
}

void SceneStateVarnok::SetUp() {
    InGamingData::msBattleState = EBattleState::eReady;
    SystemGroupManager::AddSystem(Classify::Core);
    SystemGroupManager::AddSystem(Classify::Battle);
    BattleSteps::Run({"BattleTimerManger.ResetBattleTime", "PlayerSelfDatabase.ChooseHero", "EntityOrcaApply.Enable",
                      "SoldierAIData.Reset", "PlayerSelfDatabase.FindHeroConfig",
                      "AttributeDetailClass.ClearBufferExtraAttribute", "MonsterAttribute.Clear",
                      "InGamingData.InitLuckAttributeData", "InGamingData.ResetBossChallenge",
                      "AccountInfo.LendSoldier", "AccountInfo.ForgetBattleBonuses", "AccountInfo.ForgetOfferedCards",
                      "InGamingData.ReadyBossBuffers", "InGamingData.FindMapSoldiers"});
    InGamingData::openWhenChageState = true;
    const Engine::Preferences& settings = Engine::Preferences::Current();
    InGamingData::CloseDamageWord = settings.GetInt("CloseDamageWord") == 1;
    InGamingData::CloseGameVibrate = settings.GetInt("GameVibrate") == 1;
    BattleSteps::Run({"MapManager.Initialize"});
    // In these two, the battle's form makes the heroes.
    if (!InGamingData::InArenaGame() && !InGamingData::InTrialGame()) BattleSteps::Run({"PlayerMaker.CreatePlayer"});
    BattleSteps::Run({"PlayerMaker.ScaleBody"});
    AI::TriggerBus::PostTrigger("MAP_LOAD_FINISH", true);
    BattleSteps::Run({"BattleTimerManger.ResetBattleTime"});
}

Engine::Task<> SceneStateVarnok::Begin() {
    const int32_t battle = m_Battle;
    for (const char* name : BeginningOf(InGamingData::mMapType)) {
        const Engine::Task<> step = BattleSteps::Wait(name);
        co_await step;
        if (battle != m_Battle) co_return;  // left meanwhile
    }
}

void SceneStateVarnok::Exit() {
    Leave();
    ++m_Battle;
    TakeDown();
}

Engine::Task<> SceneStateVarnok::TakeDown() {
    mbExitFinish = false;
    AI::TriggerBus::PostTrigger("LOADING_OPEN", 1);
    BattleSteps::Run({"SpineInBattleManager.Clear"});
    SceneHooks::ClearAudio();
    InGamingData::currentTimeScale = 1;
    BattleSteps::Run({"BattleTimerManger.StopAll"});
    AI::TriggerBus::ClearTrigger("ON_CREATE_SOLDIER_BEFORE");
    BattleSteps::Run({"MonsterAIManager.ClearAllAI", "SoldierAIManager.ClearAllAI", "HeroPlayerAIManager.ClearAllAI",
                      "SoldierMonsterAI.ClearAllAI", "GuideAI.ClearAI", "BattleEquipmentText.ClearAll",
                      "ActorManager.DestroyBattleActors", "EntityOrcaApply.Disable"});

    // What has been posted arrives while the world is still there.
    const Engine::Task<> pause = Engine::Tasks::Delay(500);
    co_await pause;

    BattleSteps::Run({"PlayerMaker.Reset", "MapObstacles.Clear", "AISystem.ClearAllWaitAITask"});
    AI::TriggerBus::PostTrigger("LEVEL_END", InGamingData::currentMapId);
    SceneHooks::CloseAllForms();
    BattleSteps::Run({"ElementDieManager.Exit", "MonsterManager.Exit", "SoldierManager.Exit", "VarnokItemManager.Exit",
                      "PlayerSelfDatabase.ResetEntity", "PlayerSelfDatabase.ClearSkillAndSoilderPool"});
    InGamingData::mapConfig = nullptr;
    BattleSteps::Run({"InGamingData.ClearStatistics", "StatisticalData.ClearStatistics",
                      "AccountInfo.RefreshSoldierDetails", "RookieGuideData.ClearData", "BattleItemData.ClearData",
                      "EntityEffectPool.ClearTemplates", "SceneRefreshManager.Clear", "SystemGroupManager.RemoveSystem",
                      "EntityWorldManager.Exit"});
    CameraManager::UnsetMainCamera();
    BattleSteps::Run({"StoryUIForm.ClearWaitTimeStory", "AttributeDetailClass.ClearBufferExtraAttribute",
                      "MonsterAttribute.Clear",
                      "AccountInfo.ReturnSoldier",  // the player's own one is back before the details are made anew
                      "AccountInfo.ForgetBattleBonuses", "AITimer.ExClearAllTimer", "InGamingData.ForgetAffectDamage",
                      "BattleTimerManger.Leave", "LevelLuckNewUIForm.ClearLuckSelections",
                      "PlayerSelfDatabase.ReturnToAccountHero"});
    InGamingData::currentTimeScale = 1;
    BattleSteps::Run({"VKEffectManager.ClearAllTexture", "EffectPoolManager.RevertAllPool",
                      "MapDataConfig.ClearAllMapTexture", "PlayerMaker.ResetControlMode"});
    InGamingData::mbBatting = false;
    mbExitFinish = true;
}

}  // namespace Varnok

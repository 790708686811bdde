/*
 * Runs a battle from the loading of its scene until its world is taken down. After the load, Run
 * goes through SetUp, which readies map, account and hero, and Begin, which opens the battle's
 * form and sets it going; BattleKind::Current() decides which steps apply. Each wait is tied to
 * the visit, and a failure during the visit leads out through LoadFailed. Exit stops the units at
 * once and clears the field half a second later, and mbExitFinish tells when that is done.
 */
#include "game/Startup/Scenes/SceneStateVarnok.h"

#include "engine/Files/Preferences.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/BattleAccount.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Minds/Skills/NearestEnemy.h"
#include "game/Minds/UnitMinds.h"
#include "game/Rules/Items/VarnokItemManager.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Managers/MapManager.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Guides/GuideAI.h"
#include "game/Screens/Story/StoryUIForm.h"
#include "game/Screens/UIFormBase.h"
#include "game/Startup/Scenes/SceneStateLobby.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Avoidance/EntityOrcaController.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "game/World/Records/DamageDataRate.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SceneRefreshManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {
namespace {

using Engine::FreeTask, Engine::Task;
using VK_Base::BattleAccount, VK_Base::InGamingData;
using VK_UI::BattleKind, VK_UI::UIScene, VK_UI::VKUIManager;
using Classify = SystemGroupManager::Classify;

// Ends when the form has all that it shows; false when it closes instead.
Task<bool> Loaded(const char* name) {
    // The form is looked up by name at each check because it can close during the wait. A missing
    // form ends the wait as well, so the second lookup tells whether it is ready or gone.
    const Task<> settled = Engine::Tasks::Until([name] {
        const auto form = VKUIManager::GetByName(name);
        return !form || form->InitFinish();
    });
    co_await settled;
    co_return static_cast<bool>(VKUIManager::GetByName(name));
}

void Start() {
    InGamingData::msBattleState = EBattleState::eStarted;
    BattleTimerManger::StartBattle();
}

// Each runs, whatever becomes of the others.
void RunAll(std::initializer_list<void (*)()> steps) {
    for (const auto step : steps) Engine::Guarded("the end of a battle", step);
}

}  // namespace

// --- The scene loads

void SceneStateVarnok::Enter() {
    InGamingData::mbBatting = true;
    BattleAccount::EnterAsGuest();
    AI::SkillExtAttributeData::InitClear();
    // The world is made before the load begins, since the end of the load sets off the steps that
    // fill it. ClearField takes it down again, and its Leave of the timer answers the Join below.
    EntityWorldManager::Initialize();
    LoadOwnScene();  // then goes on with Run, or LoadFailed
    BattleTimerManger::Join();
}

// Serves a failed load as well as a failed SetUp or Begin. The notice has to be set before the
// base class asks for the change, so that the lobby finds it on arrival.
void SceneStateVarnok::LoadFailed() {
    InGamingData::msBattleState = EBattleState::eReady;
    SceneStateLobby::Notice = "Battle_CantBegin";
    SceneStateBase::LoadFailed();
}

FreeTask<> SceneStateVarnok::Run() {
    const int32_t visit = Visit();
    bool begun = false;
    try {
        const Step ready = SetUp();
        if (co_await ready) {
            // The map can't be null here, as SetUp gives true only after it has found one.
            const Step beginning = Begin(*InGamingData::mapConfig);
            begun = co_await beginning;
        }
    } catch (const std::exception& error) {
        LogManager::Except(error, "the beginning of a battle");
    }
    // A step also gives false when the state has been left. Without the comparison, that would
    // send the player out of the state he has gone to meanwhile.
    if (!begun && visit == Visit()) LoadFailed();
}

// Takes the visit number before the wait and compares it afterwards. With 7 before and 8 after,
// even a step that went well gives false, and the caller stops before it touches a battle that is
// over.
SceneStateVarnok::Step SceneStateVarnok::Done(Task<bool> step) const {
    const int32_t visit = Visit();
    const bool done = co_await step;
    co_return visit == Visit() && done;
}
// A step without a result of its own fails only when the state has been left.
SceneStateVarnok::Step SceneStateVarnok::Done(Task<> step) const {
    const int32_t visit = Visit();
    co_await step;
    co_return visit == Visit();
}

// --- Map, hero and soldiers

SceneStateVarnok::Step SceneStateVarnok::SetUp() {
    InGamingData::msBattleState = EBattleState::eReady;
    SystemGroupManager::AddSystem(Classify::Core);
    SystemGroupManager::AddSystem(Classify::Battle);

    const MapConfig* map = MapConfig::Get(InGamingData::currentMapId);
    InGamingData::mapConfig = map;
    if (!map) co_return false;
    if (map->battleType == EMapBattleType::eMiniGame) InGamingData::mMapType = MapType::MiniBattle;
    BattleTimerManger::ResetBattleTime();

    BattleAccount::ChooseHero();
    EntityOrcaApply::Enable(true);
    VK_Base::DamageDataRate::Load();
    // A reference to the pointer, so the line below empties the field itself. A boss set for map
    // 12 is forgotten when map 15 begins, before ApplyBossBuffers is called.
    const BossChallengeConfig*& boss = InGamingData::mBossChallengeConfig;
    if (boss && boss->mapid != map->id) boss = nullptr;

    BattleAccount::LendSoldier();
    BattleAccount::ForgetBonuses();
    BattleAccount::ForgetOfferedCards();
    const BattleKind& kind = BattleKind::Current();
    if (kind.HasBonuses) InGamingData::ApplyBossBuffers();
    BattleAccount::FindMapSoldiers();
    // Tells the hub to open the form from before the battle again.
    InGamingData::openWhenChageState = true;
    const Engine::Preferences& settings = Engine::Preferences::Current();
    InGamingData::CloseDamageWord = settings.GetInt("CloseDamageWord") == 1;
    InGamingData::CloseGameVibrate = settings.GetInt("GameVibrate") == 1;

    const Step ground = Done(MapManager::Initialize(*map));
    if (!co_await ground) co_return false;
    // A kind that makes its own units gets no hero here. For the others, a battle without a hero
    // can't begin.
    if (!kind.MakesUnits && !PlayerMaker::CreatePlayer()) co_return false;
    BattleAccount::ScaleBody();
    AI::TriggerBus::PostTrigger(BattleNews::FieldIsReady, true);
    // Set back a second time, after the wait for the map.
    BattleTimerManger::ResetBattleTime();
    co_return true;
}

// --- The battle begins

SceneStateVarnok::Step SceneStateVarnok::Begin(const MapConfig& map) {
    const BattleKind& kind = BattleKind::Current();
    // The steps of a kind are optional; an empty one is passed over.
    const auto take = [&](BattleKind::Step step) {
        if (step) step(map);
    };
    if (kind.Story) {
        const Step told = Done(kind.Story());
        if (!co_await told) co_return false;
    }
    AudioManager::MusicPlay(map.music, true);
    take(kind.Prepare);
    const Step opened =
        Done(VKUIManager::Open(kind.Screen, UIScene::Battle, kind.ScreenData ? kind.ScreenData(map) : Engine::Value()));
    if (!co_await opened) co_return false;
    take(kind.Fill);
    const Step loaded = Done(Loaded(kind.Screen));
    if (!co_await loaded) co_return false;
    take(kind.Ready);
    // The form may close during the pause, so it is looked up once more before the battle starts.
    if (kind.HasPause) {
        const Step second = Done(Engine::Tasks::Delay(1000));
        if (!co_await second || !VKUIManager::GetByName(kind.Screen)) co_return false;
    }
    // The window goes only when the form is filled and ready, and before the battle time starts.
    // Kinds that make their own units aren't started here.
    CloseLoadingUI();
    if (!kind.MakesUnits) Start();
    take(kind.Begin);
    co_return true;
}

// --- It runs

void SceneStateVarnok::Update() {
    SoldierManager::Tick();
}

// --- It is left, as a rule for the lobby, which waits until all is taken down

void SceneStateVarnok::Exit() {
    BattleKind::BreakOff();
    // Must come before TakeDown: a Run that still waits then finds another visit number and
    // doesn't go on in a world that is being cleared.
    Leave();
    TakeDown();
}

// Goes on after Exit has returned, so whoever needs the field empty has to wait for mbExitFinish.
// A failing step doesn't keep it from becoming true, since RunAll guards each one.
FreeTask<> SceneStateVarnok::TakeDown() {
    mbExitFinish = false;
    StopUnits();
    // What has been posted arrives while the world is still there.
    const Task<> pause = Engine::Tasks::Delay(500);
    co_await pause;
    ClearField();
    InGamingData::mbBatting = false;
    mbExitFinish = true;
}

// The minds are cleared before their actors are destroyed, and avoidance, which SetUp has turned
// on, goes off last. The world itself stays for ClearField.
void SceneStateVarnok::StopUnits() {
    RunAll({
        &VK_UI::StoryUIForm::ClearWaitTimeStory,
        &VK_Base::SpineInBattleManager::Clear,
        &AudioManager::Clear,
        [] { InGamingData::currentTimeScale = 1; },
        &BattleTimerManger::StopAll,
        [] { AI::TriggerBus::ClearTrigger(BattleNews::SoldierComes.Name); },
        &AI::UnitMinds::ClearAllAI,
        &AI::GuideAI::ClearAI,
        &AI::UnitMinds::DestroyActors,
        [] { EntityOrcaApply::Enable(false); },
    });
}

// The order matters: units, forms and their managers go while the world still exists, then the
// systems, Battle before Core as the reverse of SetUp, and only then the world. What SetUp has
// lent or chosen in the account is given back after that.
void SceneStateVarnok::ClearField() {
    RunAll({
        // Who was still called meanwhile
        &AI::UnitMinds::ClearAllAI,
        &AI::UnitMinds::DestroyActors,

        // Units and forms
        &PlayerMaker::Reset,
        &PlayerSelfDatabase::ResetEntity,
        [] { EntityWorldManager::m_MainRectObstacles.clear(); },
        [] { EntityWorldManager::ms_MoveRange.InitClear(); },
        &AI::NearestEnemy::ClearAllWaitAITask,
        [] { VKUIManager::CloseAllUI(); },
        &ElementDieManager::Exit,
        &MonsterManager::Exit,
        &SoldierManager::Exit,
        &VarnokItemManager::Exit,

        &InGamingData::ClearStatistics,

        // The world
        &SceneRefreshManager::Clear,
        [] { SystemGroupManager::RemoveSystem(Classify::Battle); },
        [] { SystemGroupManager::RemoveSystem(Classify::Core); },
        &EntityWorldManager::Exit,
        &CameraManager::UnsetMainCamera,

        // What the battle has changed in the account
        &VK_Base::DamageDataRate::Load,  // without what skills have added
        &BattleAccount::ReturnSoldier,
        &BattleAccount::ForgetBonuses,
        &AITIME::AITimer::ExClearAllTimer,
        [] { InGamingData::IsNeedAffectDamage = false; },
        &BattleTimerManger::Leave,
        &BattleAccount::ReturnToAccountHero,
        [] { InGamingData::currentTimeScale = 1; },

        // Pictures
        &VK_Base::Data::VKEffectManager::ClearAllTexture,
        [] {
            // There may be no pool manager, and then there is nothing to put back.
            if (const auto effects = EffectPoolManager::Instance()) effects->RevertAllPool();
        },
        &MapDataConfig::ClearAllMapTexture,
        &PlayerMaker::ResetControlMode,
    });
}

}  // namespace Varnok

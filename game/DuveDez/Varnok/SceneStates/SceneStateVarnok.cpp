/*
 * Takes a battle from loading to clean-up. Enter prepares the world and loads the scene; Run then
 * does SetUp, which makes map and hero, and Begin, which picks the opening for the kind of map.
 * Each step waits through Done, which turns false once the state has been left, so a late
 * coroutine stops instead of touching the next visit. Exit starts TakeDown: units stop first, half
 * a second passes, and then the field is cleared. Much of what these steps share lives in the
 * static fields of InGamingData.
 */
#include "game/DuveDez/Varnok/SceneStates/SceneStateVarnok.h"

#include "engine/Files/Preferences.h"
#include "game/BaseHot/Timers/AITimer.h"
#include "game/BaseHot/Triggers/TriggerBus.h"
#include "game/DuveDez/AI/Minds/UnitMinds.h"
#include "game/DuveDez/AI/Skills/NearestEnemy.h"
#include "game/DuveDez/Config/Maps/BossChallengeConfig.h"
#include "game/DuveDez/Config/Maps/MapConfig.h"
#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/Msg/Soldier.h"
#include "game/DuveDez/Skill/Definitions/SkillConfig.h"
#include "game/DuveDez/Skill/SkillExtAttribute.h"
#include "game/DuveDez/Varnok/Audio/AudioManager.h"
#include "game/DuveDez/Varnok/Avoidance/EntityOrcaController.h"
#include "game/DuveDez/Varnok/Cameras/CameraManager.h"
#include "game/DuveDez/Varnok/Effects/EffectPoolManager.h"
#include "game/DuveDez/Varnok/Presentation/SpineInBattleManager.h"
#include "game/DuveDez/Varnok/SceneStates/SceneStateLobby.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "game/DuveDez/Varnok/World/SceneRefreshManager.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "game/DuveDez/VK_Base/BattleAccount.h"
#include "game/DuveDez/VK_Base/BattleItems.h"
#include "game/DuveDez/VK_Base/BattleParts.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/Data/RookieGuideData.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_Base/StatisticalData.h"
#include "game/DuveDez/VK_Battle/Items/VarnokItemManager.h"
#include "game/DuveDez/VK_Battle/Life/ElementDieManager.h"
#include "game/DuveDez/VK_Battle/Managers/BattleTimerManger.h"
#include "game/DuveDez/VK_Battle/Managers/MapManager.h"
#include "game/DuveDez/VK_Battle/Managers/MonsterManager.h"
#include "game/DuveDez/VK_Battle/Managers/PlayerMaker.h"
#include "game/DuveDez/VK_Battle/Managers/Recruits.h"
#include "game/DuveDez/VK_Battle/Managers/SoldierManager.h"
#include "game/DuveDez/VK_Battle/Records/DamageDataRate.h"
#include "game/DuveDez/VK_UI/Battle/BattleForm.h"
#include "game/DuveDez/VK_UI/Guides/GuideAI.h"
#include "game/DuveDez/VK_UI/State/BattleFormData.h"
#include "game/DuveDez/VK_UI/State/LevelState.h"
#include "game/DuveDez/VK_UI/Story/StoryUIForm.h"
#include "game/DuveDez/VK_UI/UIFormBase.h"

namespace Varnok {
namespace {

using Engine::Task;
using VK_Base::BattleAccount, VK_Base::InGamingData, VK_Base::RookieGuideData;
using VK_UI::UIScene, VK_UI::VKUIManager;
using Classify = SystemGroupManager::Classify;

// Ends when the form has all that it shows; false when it closes instead.
Task<bool> Loaded(const char* name) {
    // Looked up by name again after each pause, since the form may be closed meanwhile and a kept
    // pointer would dangle.
    for (auto form = VKUIManager::GetByName(name); form; form = VKUIManager::GetByName(name)) {
        if (form->InitFinish()) co_return true;
        const Task<> pause = Engine::Tasks::Delay(100);
        co_await pause;
    }
    co_return false;
}

// On the hero, for as long as the battle lasts. `hero` is his id where the skill is his own, else -1.
void UseSkills(std::vector<int32_t> skills, int32_t hero) {
    // Ids without a configuration are skipped silently. The hero's entity must exist by now.
    for (const int32_t id : skills)
        if (const SkillConfig* skill = SkillConfig::Get(id))
            VK_Base::BattleParts::ExecuteSkill(PlayerSelfDatabase::entity, *skill, hero);
}

void UseOwnSkills() {
    // The map's skills are run under the hero's id too, as if they were his own.
    UseSkills(PlayerSelfDatabase::skills, PlayerSelfDatabase::heroID);
    UseSkills(InGamingData::MapSkill, PlayerSelfDatabase::heroID);
}

void StartMap(const MapConfig& map, int32_t seconds) {
    // Without the open battle form nothing happens, so the openings call this only after Open has
    // succeeded.
    if (const auto form = VKUIManager::Get<VK_UI::BattleForm>()) form->StartMap(map, static_cast<float>(seconds));
}

void CallBorrowedSoldier() {
    const auto& lent = VK_UI::HelpBattleUIFormState::mBorrowSoldier;
    // Needs both the player's choice and a soldier that is actually lent; one alone calls nobody.
    if (!RookieGuideData::UseSoldier || !lent) return;
    InGamingData::mHelperSoldierID = static_cast<int32_t>(lent->Id());
    Recruits::Create(InGamingData::mHelperSoldierID, 1);
}

void Start() {
    InGamingData::msBattleState = EBattleState::eStarted;
    BattleTimerManger::StartBattle();
}

// Each runs, whatever becomes of the others.
void RunAll(std::initializer_list<void (*)()> steps) {
    // In the order given, on which the two lists below rely. The steps are plain function
    // pointers, so their lambdas can't capture anything.
    for (const auto step : steps) Engine::Guarded("the end of a battle", step);
}

}  // namespace

// --- The scene loads

void SceneStateVarnok::Enter() {
    InGamingData::mbBatting = true;
    BattleAccount::EnterAsGuest();
    AI::SkillExtAttributeData::InitClear();
    // The world must stand before the scene loads, because Run starts from there and fills it.
    EntityWorldManager::Initialize();
    ChangeLoadBackground();
    LoadOwnScene();  // then goes on with Run, or LoadFailed
    BattleTimerManger::Join();
}

void SceneStateVarnok::LoadFailed() {
    InGamingData::msBattleState = EBattleState::eReady;
    // Set before the base class takes over, so the text is in place when the lobby comes.
    SceneStateLobby::Notice = "Battle_CantBegin";
    SceneStateBase::LoadFailed();
}

Task<> SceneStateVarnok::Run() {
    // Remembered before the first wait. If the number differs at the end, the player has left
    // already, and a failure of this visit must not disturb the state that runs now.
    const int32_t visit = Visit();
    bool begun = false;
    try {
        const Step ready = SetUp();
        if (co_await ready) {
            // The pointer can be followed here: SetUp answers true only when it has found the map.
            const Step beginning = Begin(*InGamingData::mapConfig);
            begun = co_await beginning;
        }
    } catch (const std::exception& error) {
        LogManager::Except(error, "the beginning of a battle");
    }
    if (!begun && visit == Visit()) LoadFailed();
}

// Ties a wait to this visit. A step that succeeds after the state was left still counts as failed,
// so the caller needs a single test for both cases.
SceneStateVarnok::Step SceneStateVarnok::Done(Task<bool> step) const {
    const int32_t visit = Visit();
    const bool done = co_await step;
    co_return visit == Visit() && done;
}
SceneStateVarnok::Step SceneStateVarnok::Done(Task<> step) const {
    const int32_t visit = Visit();
    co_await step;
    co_return visit == Visit();
}

// --- Map, hero and soldiers

SceneStateVarnok::Step SceneStateVarnok::SetUp() {
    InGamingData::msBattleState = EBattleState::eReady;
    // Core before Battle; ClearField removes them in the opposite order.
    SystemGroupManager::AddSystem(Classify::Core);
    SystemGroupManager::AddSystem(Classify::Battle);

    const MapConfig* map = MapConfig::Get(InGamingData::currentMapId);
    InGamingData::mapConfig = map;
    if (!map) co_return false;
    // Decided by the map's own entry, whatever the lobby had set, and early enough for Begin,
    // which chooses by mMapType.
    if (map->battleType == EMapBattleType::eMiniGame) InGamingData::mMapType = MapType::MiniBattle;
    BattleTimerManger::ResetBattleTime();

    BattleAccount::ChooseHero();
    EntityOrcaApply::Enable(true);
    VK_Base::DamageDataRate::Load();
    // A reference to the shared pointer: setting it to null clears the field itself, so a boss
    // chosen for another map has no effect on this one.
    const BossChallengeConfig*& boss = InGamingData::mBossChallengeConfig;
    if (boss && boss->mapid != map->id) boss = nullptr;

    BattleAccount::LendSoldier();
    BattleAccount::ForgetBonuses();
    BattleAccount::ForgetOfferedCards();
    if (InGamingData::IsBossMap() || InGamingData::InVarnok() || InGamingData::InArenaGame()
        || InGamingData::InTrialGame())
        InGamingData::ApplyBossBuffers();
    BattleAccount::FindMapSoldiers();
    InGamingData::openWhenChageState = true;
    const Engine::Preferences& settings = Engine::Preferences::Current();
    // Only a stored 1 switches the damage numbers or the vibration off.
    InGamingData::CloseDamageWord = settings.GetInt("CloseDamageWord") == 1;
    InGamingData::CloseGameVibrate = settings.GetInt("GameVibrate") == 1;

    const Step ground = Done(MapManager::Initialize(*map));
    // Everything below needs the ground, and the hero is placed on it.
    if (!co_await ground) co_return false;
    // In these two, the battle's form makes the heroes.
    if (!InGamingData::InArenaGame() && !InGamingData::InTrialGame() && !PlayerMaker::CreatePlayer()) co_return false;
    BattleAccount::ScaleBody();
    // The lobby's first battle waits for this to lift its black mask.
    AI::TriggerBus::PostTrigger("MAP_LOAD_FINISH", true);
    // Once more, as loading the map has taken time since the first reset.
    BattleTimerManger::ResetBattleTime();
    co_return true;
}

// --- The battle begins, as its kind demands

SceneStateVarnok::Step SceneStateVarnok::Begin(const MapConfig& map) {
    // Collect and boss maps have no case of their own and share the default with the main levels.
    switch (InGamingData::mMapType) {
        case MapType::MiniBattle: return BeginMiniBattle(map);
        case MapType::Varnok: return BeginVarnok(map);
        case MapType::Arena: return BeginArena(map);
        case MapType::Trial: return BeginTrial(map);
        default: return BeginLevel(map);
    }
}

// Of the story, a collect level, or a boss.
SceneStateVarnok::Step SceneStateVarnok::BeginLevel(const MapConfig& map) {
    InGamingData::TotalLockLevelTask(map.id);
    // The story comes first, before music and form; leaving during it ends the beginning here.
    const Step story = Done(VK_UI::StoryUIForm::PlayLevelStory(VK_UI::EStoryType::eLevelBegin));
    if (!co_await story) co_return false;
    AudioManager::MusicPlay(map.music, true);
    VarnokItemManager::Initialize(map.levelItemConfigurations);
    const Step opened = Done(VKUIManager::Open("BattleUIform", UIScene::Battle));
    if (!co_await opened) co_return false;

    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(map.id);
    // The level's own entry decides how long the battle lasts; the time of the map is the fallback
    // when there is no entry.
    StartMap(map, level ? level->time : map.time);
    MonsterManager::Initialize(map);
    SoldierManager::Initialize();
    // An open form may still be loading its contents. Skills and soldiers wait for it, since they
    // can change what it shows.
    const Step loaded = Done(Loaded("BattleUIform"));
    if (!co_await loaded) co_return false;

    UseOwnSkills();
    UseSkills(BattleAccount::AssistanceSkills(), -1);
    // Replaces the entry only for the skills below. The time was already taken from the other
    // table.
    if (InGamingData::mMapType == MapType::Collect) level = MapCollectConfig::Get(map.id);
    // May be null for a map without an entry. Boss maps get none of these skills even when they
    // have one.
    if (level && InGamingData::mMapType != MapType::Boss) UseSkills(level->skillToHero, -1);
    CallBorrowedSoldier();
    AI::TriggerBus::PostTrigger("LEVEL_BEGIN", map.id);
    // The loading screen goes away before the clock starts, so the player loses no time behind it.
    CloseLoadingUI();
    Start();
    AI::GuideAI::StartAI(map);
    co_return true;
}

SceneStateVarnok::Step SceneStateVarnok::BeginMiniBattle(const MapConfig& map) {
    AudioManager::MusicPlay(map.music, true);
    const Step opened = Done(VKUIManager::Open("MiniBattleUIform", UIScene::Battle));
    if (!co_await opened) co_return false;

    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(map.id);
    // Monsters and soldiers follow after this, as in a normal level, but the hero's own skills are
    // left out here.
    StartMap(map, level ? level->time : map.time);
    MonsterManager::Initialize(map);
    SoldierManager::Initialize();
    VarnokItemManager::Initialize(map.levelItemConfigurations);
    const Step loaded = Done(Loaded("MiniBattleUIform"));
    if (!co_await loaded) co_return false;

    UseSkills(BattleAccount::AssistanceSkills(), -1);
    CallBorrowedSoldier();
    // A missing guide is only logged; the battle begins all the same.
    if (map.guideAIResource.empty())
        LogManager::Error("没有配置小游戏流程AI");
    else
        AI::GuideAI::StartMiniGame(map);
    // A second for the guide to get going. The player may leave during it, hence the test that
    // follows.
    const Step second = Done(Engine::Tasks::Delay(1000));
    if (!co_await second) co_return false;
    constexpr int32_t MiniBattleSkill = 4103401;
    // After the pause, and with -1 because it isn't a skill of the hero himself.
    UseSkills({MiniBattleSkill}, -1);
    Start();
    CloseLoadingUI();
    co_return true;
}

// The battle royale. Its monsters come through its form.
SceneStateVarnok::Step SceneStateVarnok::BeginVarnok(const MapConfig& map) {
    AudioManager::MusicPlay(map.music, true);
    const Step opened = Done(VKUIManager::Open("VarnokBattleUIform", UIScene::Battle));
    if (!co_await opened) co_return false;
    // No StartMap and no monsters here, unlike in a level.
    SoldierManager::Initialize();
    const Step loaded = Done(Loaded("VarnokBattleUIform"));
    if (!co_await loaded) co_return false;

    UseOwnSkills();
    UseSkills(BattleAccount::AssistanceSkills(), -1);
    AI::GuideAI::StartVarnok(map);
    // The start is announced a second after the guide has begun, so the guide is there to hear it.
    const Step second = Done(Engine::Tasks::Delay(1000));
    if (!co_await second) co_return false;
    AI::TriggerBus::PostTrigger("varnok_battle_start", map.id);
    Start();
    CloseLoadingUI();
    co_return true;
}

SceneStateVarnok::Step SceneStateVarnok::BeginArena(const MapConfig& map) {
    AudioManager::MusicPlay(map.music, true);
    SoldierManager::Initialize();
    // Only arena and trial need this second controller, for the units of the other side.
    OrcaOpponentController::Initialize();
    return ShowBothSides("ArenaBattleUIform", VK_UI::ArenaBattleData(map));
}

SceneStateVarnok::Step SceneStateVarnok::BeginTrial(const MapConfig& map) {
    AudioManager::MusicPlay(map.music, true);
    SoldierManager::Initialize();
    OrcaOpponentController::Initialize();
    VarnokItemManager::Initialize(map.levelItemConfigurations);
    // The form gets the map through its data, as it has to build both sides from it.
    return ShowBothSides("TrialBattleUIform", VK_UI::TrialBattleData(map));
}

// These forms make both sides, and start the clock themselves.
SceneStateVarnok::Step SceneStateVarnok::ShowBothSides(const char* form, Engine::Value data) {
    const Step opened = Done(VKUIManager::Open(form, UIScene::Battle, std::move(data)));
    if (!co_await opened) co_return false;
    const Step second = Done(Engine::Tasks::Delay(1000));
    // The form can close during the second without the state being left. The beginning then counts
    // as failed, and Run goes back through LoadFailed.
    if (!co_await second || !VKUIManager::GetByName(form)) co_return false;
    CloseLoadingUI();
    co_return true;
}

// --- It runs

void SceneStateVarnok::Update() {
    SoldierManager::Tick();
}

// --- It is left, as a rule for the lobby, which waits until all is taken down

void SceneStateVarnok::Exit() {
    Leave();
    // Not awaited: Exit returns while the clean-up still runs, and mbExitFinish tells when it is
    // over.
    TakeDown();
}

Task<> SceneStateVarnok::TakeDown() {
    // Set before the first wait, so whoever asks right after Exit already sees that the battle
    // isn't down yet.
    mbExitFinish = false;
    StopUnits();
    // What has been posted arrives while the world is still there.
    const Task<> pause = Engine::Tasks::Delay(500);
    co_await pause;
    ClearField();
    // Only now, so code that runs during the pause or the clean-up still finds the battle flag
    // set.
    InGamingData::mbBatting = false;
    mbExitFinish = true;
}

void SceneStateVarnok::StopUnits() {
    // Only what acts by itself is stopped here: stories, timers, minds, avoidance. Units and world
    // stay, because messages posted before may still refer to them. The minds are cleared before
    // their actors are destroyed.
    RunAll({
        &VK_UI::StoryUIForm::ClearWaitTimeStory,
        [] { AI::TriggerBus::PostTrigger("LOADING_OPEN", 1); },
        &VK_Base::SpineInBattleManager::Clear,
        &AudioManager::Clear,
        [] { InGamingData::currentTimeScale = 1; },
        &BattleTimerManger::StopAll,
        [] { AI::TriggerBus::ClearTrigger("ON_CREATE_SOLDIER_BEFORE"); },
        &AI::UnitMinds::ClearAllAI,
        &AI::GuideAI::ClearAI,
        &AI::UnitMinds::DestroyActors,
        [] { EntityOrcaApply::Enable(false); },
    });
}

void SceneStateVarnok::ClearField() {
    // The order matters. Minds go a second time, for units that appeared during the pause. Then
    // come the hero, the forms and the managers, which may still need the entities, and after them
    // the systems and the world itself. LEVEL_END is posted while the forms are still open. The
    // account is restored last, when no unit can read the battle's values any more;
    // ResetControlMode closes the list.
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
        [] { AI::TriggerBus::PostTrigger("LEVEL_END", InGamingData::currentMapId); },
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
            // The pool may not exist, for example when the battle ended before an effect was
            // shown.
            if (const auto effects = EffectPoolManager::Instance()) effects->RevertAllPool();
        },
        &MapDataConfig::ClearAllMapTexture,
        &PlayerMaker::ResetControlMode,
    });
}

}  // namespace Varnok

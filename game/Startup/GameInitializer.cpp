/*
 * Carries the start-up from the first progress report to a running game, spread over frames by
 * routines. Start sets up audio and listeners, WaitForAssets holds back until the addresses are
 * ready and loads the game data, and RunPhases then works through the Phases table. PostInitialize
 * sets the screen and picks FirstInitializer or NormalInitializer, whose shared base loads the
 * game through GameManager, runs it and ticks it. GameInitializer keeps ticking the audio and
 * passes on pause, focus and quit.
 */
#include "game/Startup/GameInitializer.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "engine/Jobs/Jobs.h"
#include "engine/Platform/Platform.h"
#include "engine/Scene/SceneObject.h"
#include "game/Basics/Assets/AddressCacheManager.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Containers/GameDataController.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/MessageReceiver.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetProtocolManager.h"
#include "game/Basics/Net/NetworkConnectors.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemParameter.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Startup/Driver.h"
#include "game/Startup/DriverAssistant.h"
#include "game/Startup/Scenes/SceneStateSet.h"
#include "game/Startup/StartupSteps.h"
#include "game/Startup/UpgradeInitializer.h"
#include "game/Tables/Config/Battle/BattleInGameConfig.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Collision/MouseClickManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Effects/TimePerformManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/LegacyUI/Guides/GuideInfoManager.h"
#include "game/World/LegacyUI/InputManager.h"
#include "game/World/LegacyUI/UILayerManager.h"
#include "game/World/LegacyUI/UIManager.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Scenes/Progress/ProgressAssistant.h"
#include "game/World/Simulation/EntityWorldManager.h"

namespace Varnok {
namespace {

// One row of the start-up table. Percent goes only to the log and Step only to InitProgress, so
// the two needn't agree: for "ui manager" the log says 75 while the bar is given 7.
struct Phase {
    const char* Name;
    int32_t Percent;  // as the log says
    int32_t Step;     // as the bar moves
    void (*Work)();
};

// Has to come before PostInitialize, which asks SystemSwitch::FirstGame() to choose the
// initializer. Without common data the switch stays as it is.
void SwitchFirstGame() {
    const SwitchData* switches = SwitchDataManager::Instance().GetCommonData();
    if (switches && switches->alwaysFirst) SystemSwitch::FirstOn();
    SystemSwitch::Log();
}

void RegisterStates() {
    SceneStateSet::Initialize();
    BattleStateSet::Initialize();
    StateSet::Initialize();
}

void PrepareInput() {
    MouseClickManager::Initialize();
    InputManager::Initialize();
}

// The receiver is added before the connectors are initialized, so it is in place by the time they
// can use it.
void ConnectNetwork() {
    NetProtocolManager::Initialize();
    NetBytesReceiveManager::AddReceiver<MessageReceiver>();
    NetworkConnectors::Initialize([] { VK_UI::VKTools::Report("start_loading", {"test"}); });
}

void PrepareScreen() {
    UIManager::Initialize();
    UILayerManager::RebuildRoot({});
}

// Both battle tables are filled from the same config. Without it they are left unloaded, but
// GameManager has been initialized by then.
void PrepareBattles() {
    GameManager::Initialize();
    const ItemDataInGameConfig* items = ItemDataInGameConfig::Get();
    if (!items) return;
    VK_Base::BattleItemData::Load(*items);
    VK_Base::InGamingData::Load(*items);
}

// Stands in for phases without work. Such a row still moves the bar and takes a frame, and
// RunPhases can call Work without testing for null.
void Nothing() {}

// One a frame. The managers of later parts of the game join here.
constexpr Phase Phases[] = {
    {"first switch", 30, 3, &SwitchFirstGame},
    {"background music", 35, 3, &Nothing},
    {"effect pool", 40, 4, &EffectPoolManager::Initialize},
    {"local data", 45, 4, &Nothing},
    {"core database", 50, 5, &Nothing},
    {"config manager", 55, 5, &Nothing},
    {"input manager", 60, 6, &PrepareInput},
    {"set initializer", 65, 6, &RegisterStates},
    {"mesh utils", 70, 7, &Nothing},
    {"ui manager", 75, 7, &PrepareScreen},
    {"net manager", 80, 8, &ConnectNetwork},
    {nullptr, 84, 8, &Nothing},
    {"entity manager", 88, 8, &Entity2DCreator::Initialize},
    {"perform event manager", 90, 9, &Nothing},
    {"guide manager", 92, 9, &GuideInfoManager::Initialize},
    {"time perform manager", 94, 9, &Nothing},
    {"behavior manager", 96, 9, &Nothing},
    {"game manager", 98, 9, &PrepareBattles},
    {"script initializer", 100, 1, &Nothing},
};

void LogPhase(const char* name, int32_t percent) {
    LogManager::FormatInfo("-----Initialize {0}, progress( {1} )-----", name, percent);
}

constexpr int32_t ShowsLog = 0;  // of the system's parameters

// What a part of the work contributes to a stretch of the whole.
int32_t Between(int32_t from, int32_t to, int32_t index, int32_t total) {
    // Multiplies before it divides, because index / total in whole numbers would be 0 until the
    // end. From 20 to 30 with index 1 of 4 this gives 20 + 10 / 4 = 22. The total must not be 0;
    // callers test that first.
    return from + index * (to - from) / total;
}

}  // namespace

ENGINE_REGISTER(GameInitializer, Engine::Component);
ENGINE_REGISTER(BaseInitializer, Engine::Component);
ENGINE_REGISTER(FirstInitializer, BaseInitializer);
ENGINE_REGISTER(NormalInitializer, BaseInitializer);

// Repeated calls leave one GameInitializer on the driver, since an existing component is reused.
void GameInitializer::AddTo(Engine::SceneObject& driver) {
    if (!driver.GetComponent<UpgradeInitializer>()) driver.GetOrAddComponent<GameInitializer>();
}

// Reports the same number to both displays, the ProgressAssistant and the StartupSteps, so they
// are not updated separately.
void GameInitializer::InitProgress(int32_t progress) {
    ProgressAssistant::ProgressUpdate(progress);
    StartupSteps::Progress(static_cast<float>(progress));
}

// The assistant has to be found before the rollback, which is meant for the component that
// FindProgressAssistant may just have added.
void GameInitializer::Awake() {
    Driver::FindProgressAssistant();
    ProgressAssistant::ProgressRollback();
}

void GameInitializer::Start() {
    // So battles repeat, and a small crowd doesn't wake the other cores; long jobs are shared among them all the same.
    Engine::Jobs::SetSynchronous(true);
    LogManager::FormatInfo("-----GameInitializer Start( {0} )-----", Engine::Time::Real());
    InitProgress(5);
    LogPhase("resource", 5);
    AudioManager::Initialize();
    // Wraps a switch function so that its choice is saved right after it is made. The listener
    // holds only a copy of the function pointer and nothing of this component, so it doesn't
    // depend on the component's lifetime.
    const auto upgrade = [](void (*choose)()) {
        return [choose] {
            choose();
            SystemSwitch::Save();
        };
    };
    EventDispatcher::AddEventListener(Events::SystemSwitchEvent::Program, upgrade(&SystemSwitch::SwitchProgram));
    EventDispatcher::AddEventListener(Events::SystemSwitchEvent::Test, upgrade(&SystemSwitch::SwitchTest));
    EventDispatcher::AddEventListener(Events::SystemSwitchEvent::Middle, upgrade(&SystemSwitch::SwitchMiddle));
    EventDispatcher::AddEventListener(Events::SystemSwitchEvent::Online, upgrade(&SystemSwitch::SwitchOnline));
    GameManager::AddListeners();
    // Started last, so audio and all listeners are in place before the routine's first step.
    StartRoutine(WaitForAssets());
}

void GameInitializer::Update() {
    AudioManager::Tick();
}

// Polls once a frame until the address manager is ready, and only then starts the address cache
// and the game data. The phases begin from the data's finishing callback, so they never run ahead
// of it.
Engine::Routine GameInitializer::WaitForAssets() {
    LogManager::Info("-----Wait for the address manager initialized, progress( 10 )-----");
    InitProgress(10);
    while (!AddressManager::Initialized()) co_yield Engine::Wait::Frame();
    LogPhase("address cache", 20);
    AddressCacheManager::Initialize();
    InitProgress(20);
    // Gives the bar a frame to show 20 before the data begins to load.
    co_yield Engine::Wait::Frame();
    Data::GameDataController::Initialize(
        this,
        [](int32_t index, int32_t total) {
            // Maps the loading of the data onto 20 to 30: part 3 of 10 shows 23. A total of 0 is
            // skipped, as Between would divide by it.
            if (total > 0) InitProgress(Between(20, 30, index, total));
        },
        [this] { StartRoutine(RunPhases()); });
}

// Runs the table from top to bottom, so the order of its rows is the order of initialization. The
// bar moves after a phase's work, and the yield lets that be drawn before the next one.
Engine::Routine GameInitializer::RunPhases() {
    for (const Phase& phase : Phases) {
        // A row without a name does its work unlogged.
        if (phase.Name) LogPhase(phase.Name, phase.Percent);
        Engine::Guarded("start-up", phase.Work);
        InitProgress(phase.Step);
        co_yield Engine::Wait::Frame();
    }
    PostInitialize();
}

// Runs once the last phase has had its frame. An active "AssistantInitializer" object in the scene
// decides whether the game is carried on from here; without one, only the progress display is
// hidden.
void GameInitializer::PostInitialize() {
    const LocalSetting& setting = SystemConfig::Setting();
    InitResolution(setting.ResolutionHeight);
    auto& screen = Engine::Platform::TheScreen();
    screen.VerticalSync = 0;
    screen.TargetFrameRate = setting.FrameRate;
    const auto assistant = Engine::SceneObject::FindActive("AssistantInitializer");
    if (!assistant) {
        ProgressAssistant::ImmediateHide({});
        LogManager::Info("Game post initialize: hide progress assistant...");
    } else {
        // The bar is wound back because the chosen initializer reports a loading of its own.
        ProgressAssistant::ProgressRollback();
        if (SystemSwitch::FirstGame())
            assistant->GetOrAddComponent<FirstInitializer>();
        else
            assistant->GetOrAddComponent<NormalInitializer>();
    }
    if (SystemParameter::GetParameter(ShowsLog, false)) LogManager::ShowEngineLogger();
}

// --- The screen. It is made smaller when it is finer than the player wants, never larger.

void GameInitializer::InitResolution(int32_t height) {
    if (height < 1) return;
    // Recorded only once, so a later call measures against the screen as found and not against a
    // size requested here earlier.
    if (!ms_Width) {
        ms_Width = Engine::Platform::TheScreen().Width;
        ms_Height = Engine::Platform::TheScreen().Height;
    }
    if (ms_Height < height) {
        LogManager::FormatInfo("Resolution Original: {0} x {1}", ms_Width, ms_Height);
        return;
    }
    const float ratio = static_cast<float>(ms_Width) / static_cast<float>(ms_Height);
    // On a screen of 2560 x 1440 with a wanted height of 1080, the ratio of about 1.778 gives a
    // width of 1920.
    const auto width = Engine::RoundEven<int32_t>(ratio * static_cast<float>(height));
    Engine::Platform::TheScreen().Requested = {width, height, true};
    LogManager::FormatInfo("Resolution: real= {0} x {1}, set= {2} x {3}", ms_Width, ms_Height, width, height);
    EventDispatcher::TriggerEvent(Events::SystemEvent::AdjustResolution, width, height);
}

void GameInitializer::RecoverResolution(int32_t height) {
    // Mirrors the test in InitResolution: where that left the screen alone there is nothing to
    // restore. It also covers a size never recorded, as ms_Height is then 0 and below any valid
    // height.
    if (height < 1 || ms_Height < height) return;
    Engine::Platform::TheScreen().Requested = {ms_Width, ms_Height, true};
    EventDispatcher::TriggerEvent(Events::SystemEvent::AdjustResolution, ms_Width, ms_Height);
}

// --- The rest of the program's life

void GameInitializer::OnApplicationPause(bool paused) {
    LogManager::FormatDebug("-----Game Pause( {0} {1} )-----", paused, Engine::Time::Real());
    GameManager::ApplicationPause(paused);
    paused ? AudioManager::MusicPause() : AudioManager::MusicResume();
}

void GameInitializer::OnApplicationFocus(bool focused) {
    LogManager::FormatDebug("-----Game Focus( {0} {1} )-----", focused, Engine::Time::Real());
    GameManager::ApplicationFocus(focused);
}

void GameInitializer::OnApplicationQuit() {
    VK_UI::BattleKind::BreakOff();
    LogManager::FormatInfo("-----Game Quit( {0} )-----", Engine::Time::Real());
    EntityWorldManager::Exit();
    GameManager::ApplicationQuit();
}

// Undoes what Start and PostInitialize set up: the game manager's listeners, the audio and the
// screen size.
void GameInitializer::OnDestroy() {
    GameManager::RemoveListeners();
    AudioManager::Exit();
    RecoverResolution(SystemConfig::Setting().ResolutionHeight);
}

// --- From here on the game runs

void BaseInitializer::Awake() {
    // Keeps the object through scene changes, since its Update and FixedUpdate drive the
    // GameManager.
    Object().SurviveSceneLoads();
}

void BaseInitializer::Start() {
    LogManager::Info("-----BaseInitializer Start-----");
    ElementCommonManager::Initialize();
    StartRoutine(Initialize());
}

Engine::Routine BaseInitializer::Initialize() {
    StartupSteps::Progress(10);
    co_yield Engine::Wait::Frame();
    // Lives in the routine's frame, so the reference taken by the callback below stays valid
    // across the yields for as long as the routine exists. If the callback comes at once, the
    // waiting loop is skipped.
    bool finished = false;
    InitGame(
        [](int32_t index, int32_t total) {
            if (total > 0) StartupSteps::Progress(static_cast<float>(Between(10, 98, index, total)));
            StartupSteps::Progress(static_cast<float>(index));
        },
        [&finished] { finished = true; });
    while (!finished) co_yield Engine::Wait::Frame();
    StartupSteps::Progress(10);
    co_yield Engine::Wait::Frame();
    // Reached only after InitGame has reported its end, and "end_loading" is reported after the
    // game has been set running.
    GameManager::Run();
    VK_UI::VKTools::Report("end_loading");
}

// The default serves NormalInitializer, which overrides nothing. An override must see to it that
// finished is called, or Initialize waits for ever.
void BaseInitializer::InitGame(const std::function<void(int32_t, int32_t)>& progress,
                               const Engine::Action<>& finished) {
    GameManager::InitNormal(progress, finished);
}

void FirstInitializer::InitGame(const std::function<void(int32_t, int32_t)>& progress,
                                const Engine::Action<>& finished) {
    GameManager::InitFirst(progress, finished);
}

// Doesn't look at whether InitGame has finished, so the manager is also ticked while it is still
// loading.
void BaseInitializer::Update() {
    GameManager::Tick();
    TimePerformManager::Tick();
}

void BaseInitializer::FixedUpdate() {
    GameManager::FixedTick();
}

void BaseInitializer::OnDestroy() {
    LogManager::Info("-----BaseInitializer Destroy-----");
    GuideObjectCacheManager::Clear();
    ElementCommonManager::Exit();
}

}  // namespace Varnok

/*
 * Starts the services a tool scene needs without going through StartupSteps::Begin. Awake prepares
 * settings and event queues at once, and a routine then starts the remaining services, one per
 * frame. After the last of them a frame timer is set that creates the ToolInitializer. Timers,
 * events and callbacks are ticked through StartupSteps, and input separately in LateUpdate.
 */
#include "game/Startup/ToolDriver.h"

#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Containers/GameDataController.h"
#include "game/Basics/Events/CallbackDispatcher.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/NetProtocolManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Basics/Threads/ThreadController.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Startup/Scenes/SceneStateSet.h"
#include "game/Startup/StartupSteps.h"
#include "game/World/Effects/PerformEvents.h"
#include "game/World/LegacyUI/InputManager.h"
#include "game/World/Scenes/SceneLoadManager.h"
#include "game/World/Simulation/ToolManager.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject, Engine::Wait;

ENGINE_REGISTER(ToolDriver, Engine::Component).Method("FrameTimerTick", &ToolDriver::FrameTimerTick);
ENGINE_REGISTER(ToolPerformInitializer, Engine::Component);

void ToolDriver::Awake() {
    LogManager::Info("---------------Tool Start!---------------");
    ToolManager::On();
    KeepDriverObject(Object());
    PreInitialize();
    EventDispatcher::Initialize();
    CallbackDispatcher::Initialize();
    // Drives the frame timers; without it the one set by InitTool would never run out.
    InvokeRepeating("FrameTimerTick", 1, 0.02);
    StartRoutine(InitializeServices());
}

void ToolDriver::KeepDriverObject(SceneObject& object) {
    object.IsStatic = true;
    object.SurviveSceneLoads();
}

// Follows the order of StartupSteps::Begin: folder, settings, switches. The helper components sit
// on an object of their own, which must survive scene loads just as the driver does.
void ToolDriver::PreInitialize() {
    FileUtils::CreateDirectory(SystemConfig::CacheFolder());
    SystemConfig::Initialize();
    SystemSwitch::Log();
    const Ref<SceneObject> services = SceneObject::Create("~ToolDriver");
    services->AddComponent<ThreadController>();
    services->AddComponent<SceneAddressLoader>();
    KeepDriverObject(*services);
}

// One of them in each frame.
Engine::Routine ToolDriver::InitializeServices() {
    Data::GameDataController::Initialize(this, {}, {});
    co_yield Wait::Frame();
    InputManager::Initialize();
    co_yield Wait::Frame();
    SceneStateSet::Initialize();
    co_yield Wait::Frame();
    NetProtocolManager::Initialize();
    co_yield Wait::Frame();
    PerformEventListenerSet::Initialize();
    co_yield Wait::Frame();
    // Five frames after the routine began; the delay counts from here, not from Awake.
    InitTool();
}

// With the default of 10000 ms the tool object appears after about 10 s. The callback captures
// nothing, so it doesn't depend on this component.
void ToolDriver::InitTool() const {
    TimerManager::AddFrameTimer(initDelay, [] { SceneObject::Create("ToolGo")->AddComponent<ToolInitializer>(); });
}

void ToolDriver::Update() {
    StartupSteps::Tick();
}

// Runs after Update, so input ticks once timers and events have had their turn in the frame.
void ToolDriver::LateUpdate() {
    InputManager::Tick();
}

void ToolDriver::FrameTimerTick() {
    StartupSteps::FixedTick();
}

// Calls StopTicking and not End, which would return at its guard because this driver doesn't use
// Begin.
void ToolDriver::OnDestroy() {
    InputManager::Exit();
    StartupSteps::StopTicking();
}

// The timer belongs to TimerManager, so it needs a driver that ticks it; 1000 ms is one second.
void ToolPerformInitializer::Start() {
    TimerManager::AddFrameTimer(1000, &PerformTrigger::Run);
}

void ToolPerformInitializer::OnDestroy() {
    PerformTrigger::Exit();
}

}  // namespace Varnok

/*
 * Brings up the tool in stages. Awake sets up the config, the services object and both dispatchers
 * at once, then starts a routine that spreads the remaining managers over several frames and ends
 * by scheduling a ToolInitializer. From then on the engine's callbacks drive StartupSteps and
 * InputManager until OnDestroy ends both. A second, separate component delays PerformTrigger and
 * exits it when destroyed.
 */
#include "game/DuveDez/Varnok/Startup/ToolDriver.h"

#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/Varnok/Assets/FileUtils.h"
#include "game/DuveDez/Varnok/Containers/GameDataController.h"
#include "game/DuveDez/Varnok/Effects/PerformEvents.h"
#include "game/DuveDez/Varnok/Events/CallbackDispatcher.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"
#include "game/DuveDez/Varnok/LegacyUI/InputManager.h"
#include "game/DuveDez/Varnok/Net/NetProtocolManager.h"
#include "game/DuveDez/Varnok/Scenes/SceneLoadManager.h"
#include "game/DuveDez/Varnok/SceneStates/SceneStateSet.h"
#include "game/DuveDez/Varnok/Settings/SystemConfig.h"
#include "game/DuveDez/Varnok/Settings/SystemSwitch.h"
#include "game/DuveDez/Varnok/Startup/StartupSteps.h"
#include "game/DuveDez/Varnok/Threads/ThreadController.h"
#include "game/DuveDez/Varnok/Timers/TimerManager.h"
#include "game/DuveDez/Varnok/World/ToolManager.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject, Engine::Wait;

// The name given here has to match the string that Awake passes to InvokeRepeating.
ENGINE_REGISTER(ToolDriver, Engine::Component).Method("FrameTimerTick", &ToolDriver::FrameTimerTick);
ENGINE_REGISTER(ToolPerformInitializer, Engine::Component);

void ToolDriver::Awake() {
    LogManager::Info("---------------Tool Start!---------------");
    ToolManager::On();
    KeepDriverObject(Object());
    PreInitialize();
    EventDispatcher::Initialize();
    CallbackDispatcher::Initialize();
    // First after 1, then every 0.02, which is 50 ticks for each unit of time, independent of the
    // frame rate that drives Update.
    InvokeRepeating("FrameTimerTick", 1, 0.02);
    StartRoutine(InitializeServices());
}

// Applied to the driver's own object and to the services object, so that both outlive a change of
// scene.
void ToolDriver::KeepDriverObject(SceneObject& object) {
    object.IsStatic = true;
    object.SurviveSceneLoads();
}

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
    // Each yield lets a frame pass, so four frames lie between this call and InitTool, which
    // therefore runs after all four managers were initialized.
    Data::GameDataController::Initialize(this, {}, {});
    co_yield Wait::Frame();
    InputManager::Initialize();
    co_yield Wait::Frame();
    SceneStateSet::Initialize();
    co_yield Wait::Frame();
    NetProtocolManager::Initialize();
    co_yield Wait::Frame();
    InitTool();
}

void ToolDriver::InitTool() const {
    // The object is created only when the timer fires, so ToolInitializer starts later than
    // everything set up above.
    TimerManager::AddFrameTimer(initDelay, [] { SceneObject::Create("ToolGo")->AddComponent<ToolInitializer>(); });
}

void ToolDriver::Update() {
    StartupSteps::Tick();
}

void ToolDriver::LateUpdate() {
    InputManager::Tick();
}

void ToolDriver::FrameTimerTick() {
    StartupSteps::FixedTick();
}

void ToolDriver::OnDestroy() {
    InputManager::Exit();
    StartupSteps::StopTicking();
}

void ToolPerformInitializer::Start() {
    TimerManager::AddFrameTimer(1000, &PerformTrigger::Run);
}

void ToolPerformInitializer::OnDestroy() {
    PerformTrigger::Exit();
}

}  // namespace Varnok

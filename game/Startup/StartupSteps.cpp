/*
 * Brings the framework's services up in separate steps, ticks them and takes them down. Begin and
 * End form a pair around m_Initialize, so neither does its work twice in a row. Between them the
 * caller chooses when to load services and add network and purchases. StartupDriver calls none of
 * these steps; it supplies the three ticks and calls End when it is destroyed.
 */
#include "game/Startup/StartupSteps.h"

#include "engine/Core/Time.h"
#include "engine/Platform/Services.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/StreamAssetsUtils.h"
#include "game/Basics/Events/CallbackDispatcher.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Events/MessageDispatcher.h"
#include "game/Basics/Net/HttpDownloader.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/Services/ChargeManager.h"
#include "game/Basics/Patch/ApplicationPack.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Basics/Threads/ThreadController.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Startup/DriverAssistant.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/LegacyUI/UIMessages.h"
#include "game/World/Scenes/Progress/ProgressManager.h"
#include "game/World/Scenes/SceneLoadManager.h"

namespace Varnok {

// The exchange sets the flag and returns its old value, so a second call writes one log line and
// returns false. After End the flag is clear and Begin works again. The cache folder is created
// before the settings are read.
bool StartupSteps::Begin(Engine::SceneObject& driver) {
    LogManager::FormatInfo("-----Game Initialize( {0} )-----", Engine::Time::Real());
    if (std::exchange(m_Initialize, true)) return false;
    driver.GetOrAddComponent<DriverAssistant>();
    FileUtils::CreateDirectory(SystemConfig::CacheFolder());
    SystemConfig::Initialize();
    SystemSwitch::Log();
    LogManager::FormatInfo("-----Driver Initialize( {0} )-----", Engine::Time::Real());
    // Comes after the two lines above, so they are logged before this mode applies.
    LogManager::HideLog(SystemSwitch::LogHideMode());
    EventDispatcher::Initialize();
    CallbackDispatcher::Initialize();
    return true;
}

// The managers start inside the callback, once the package files are listed, and finished is
// called after them. Code that needs assets, scenes or cameras belongs in finished, not after the
// call to LoadServices.
void StartupSteps::LoadServices(const Engine::Ref<Engine::Component>& host, Engine::Action<> finished) {
    StreamAssetsUtils::Initialize(host, {}, [finished = std::move(finished)] {
        AddressManager::Initialize();
        SceneLoadManager::Initialize();
        CameraManager::Initialize();
        finished();
    });
}

// Components that the driver already has are kept, so a repeated call adds no second copy.
void StartupSteps::AddNetwork(Engine::SceneObject& driver) {
    driver.GetOrAddComponent<HttpDownloader>();
    driver.GetOrAddComponent<NetBytesReceiveManager>();
    NetConnectorManager::Initialize();
    driver.GetOrAddComponent<ThreadController>();
    driver.GetOrAddComponent<SceneAddressLoader>();
}

void StartupSteps::AddPurchases(Engine::SceneObject& driver) {
    ShowNetworkTips();
    driver.GetOrAddComponent<ChargeManager>();
}

// Does nothing unless Begin has run. The ticking services stop first, and the log is released
// last, so that it is still there while the others exit.
void StartupSteps::End() {
    if (!std::exchange(m_Initialize, false)) return;
    StopTicking();
    ApplicationPackManager::Exit();
    UIAssistant::Exit();
    SystemConfig::Exit();
    SystemSwitch::Exit();
    LogManager::Release();
}

// Timers, then events, then callbacks; StopTicking ends them in the same order.
void StartupSteps::Tick() {
    TimerManager::Tick();
    EventDispatcher::Tick();
    CallbackDispatcher::Tick();
}

// Comes from a repeating call every 0.02 s, which is 50 times a second whatever the frame rate is
// meant to be.
void StartupSteps::FixedTick() {
    TimerManager::FrameTick();
}

// StartupDriver calls this ten times a second; ToolDriver has no such call.
void StartupSteps::SlowTick() {
    MessageDispatcher::Tick();
}

// Doesn't look at m_Initialize, because ToolDriver uses it without Begin.
void StartupSteps::StopTicking() {
    TimerManager::Clear();
    EventDispatcher::Exit();
    CallbackDispatcher::Exit();
}

void StartupSteps::Progress(float amount) {
    ProgressManager::StartupProgress(amount);
}

// InvokeRepeating finds the methods by these names, so they must match the strings in Awake.
ENGINE_REGISTER(StartupDriver, Engine::Component)
    .Method("FrameTimerTick", &StartupDriver::FrameTimerTick)
    .Method("OtherTick", &StartupDriver::OtherTick);

// The object has to outlive the scene it starts in: its OnDestroy calls End, which would stop the
// services at the first scene change.
void StartupDriver::Awake() {
    Object().SurviveSceneLoads();
    Engine::Services::Call({Engine::Service::Device, "NeverSleep"});
    Engine::Services::Call({Engine::Service::Device, "SetOrientation", {"Landscape"}});
    InvokeRepeating("FrameTimerTick", 1, 0.02);
    InvokeRepeating("OtherTick", 1, 0.1);
}

}  // namespace Varnok

#include "game/DuveDez/Varnok/Startup/Driver.h"

#include "engine/Core/Time.h"
#include "engine/Scene/SceneObject.h"
#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/Varnok/Entities/ElementCommonManager.h"
#include "game/DuveDez/Varnok/Events/CallbackDispatcher.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"
#include "game/DuveDez/Varnok/Events/MessageDispatcher.h"
#include "game/DuveDez/Varnok/Timers/TimerManager.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"

namespace Varnok {

ENGINE_REGISTER(Driver, Engine::Component)
    .Method("FrameTimerTick", &Driver::FrameTimerTick)
    .Method("OtherTick", &Driver::OtherTick);

void Driver::Invoke(Engine::Delegate<void()> action) {
    TimerManager::AddTimer(0, std::move(action));
}

void Driver::Awake() {
    Object().SurviveSceneLoads();
    LogManager::FormatInfo("-----Game Initialize( {0} )-----", Engine::Time::Real());
    EventDispatcher::Initialize();
    CallbackDispatcher::Initialize();
    ElementCommonManager::Initialize();
    InvokeRepeating("FrameTimerTick", 1, 0.02);
    InvokeRepeating("OtherTick", 1, 0.1);
}

void Driver::Update() {
    TimerManager::Tick();
    EventDispatcher::Tick();
    CallbackDispatcher::Tick();
}

void Driver::FrameTimerTick() {
    TimerManager::FrameTick();
}

void Driver::OtherTick() {
    MessageDispatcher::Tick();
}

void Driver::OnApplicationQuit() {
    LogManager::FormatInfo("-----Game Quit( {0} )-----", Engine::Time::Real());
    EntityWorldManager::Exit();
}

void Driver::OnDestroy() {
    TimerManager::Clear();
    ElementCommonManager::Exit();
    EventDispatcher::Exit();
    CallbackDispatcher::Exit();
    LogManager::Release();
}

}  // namespace Varnok

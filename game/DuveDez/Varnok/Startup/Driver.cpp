#include "game/DuveDez/Varnok/Startup/Driver.h"

#include "engine/Core/Time.h"
#include "engine/Scene/SceneObject.h"
#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/Varnok/Events/CallbackDispatcher.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"
#include "game/DuveDez/Varnok/Events/MessageDispatcher.h"

namespace Varnok {

ENGINE_REGISTER(Driver, Engine::Component).Method("OtherTick", &Driver::OtherTick);

void Driver::Awake() {
    Object().SurviveSceneLoads();
    LogManager::FormatInfo("-----Game Initialize( {0} )-----", Engine::Time::Real());
    EventDispatcher::Initialize();
    CallbackDispatcher::Initialize();
    InvokeRepeating("OtherTick", 1, 0.1);
}

void Driver::Update() {
    EventDispatcher::Tick();
    CallbackDispatcher::Tick();
}

void Driver::OtherTick() {
    MessageDispatcher::Tick();
}

void Driver::OnApplicationQuit() {
    LogManager::FormatInfo("-----Game Quit( {0} )-----", Engine::Time::Real());
}

void Driver::OnDestroy() {
    EventDispatcher::Exit();
    CallbackDispatcher::Exit();
    LogManager::Release();
}

}  // namespace Varnok

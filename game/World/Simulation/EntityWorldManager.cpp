#include "game/World/Simulation/EntityWorldManager.h"

#include "engine/App/WorldView.h"
#include "engine/Core/Delegate.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Presentation/Globle.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Simulation/WorldEvents.h"

namespace Varnok {
namespace {

constexpr const char* Name = "VarnokWorld";

// A program that ends within a battle leaves both: what they refer to may have gone before them.
using Detail::s_world;
Engine::Systems* s_systems = nullptr;
bool s_initialized = false;
int s_fixedSteps = 0;

[[maybe_unused]] const int s_countSteps = Engine::Frame::Join(Engine::FramePhase::FixedStep, [] { ++s_fixedSteps; });
[[maybe_unused]] const int s_runWorld = Engine::Frame::Join(Engine::FramePhase::World, [] {
    const int steps = std::exchange(s_fixedSteps, 0);
    if (s_world) EntityWorldManager::Update(Engine::Time::Delta(), steps);
});

}  // namespace

bool EntityWorldManager::Initialized() {
    return s_initialized;
}

Engine::World& Detail::MakeWorld() {
    EntityWorldManager::InitWorld();
    return *s_world;
}

Engine::Systems& EntityWorldManager::Systems() {
    InitWorld();
    return *s_systems;
}

void EntityWorldManager::InitWorld() {
    if (s_world) return;
    // What was recorded between two worlds concerns entities that are gone.
    EntityCommonManager::GiveUpCmd();
    // Before any system exists: systems ask for the world while they are created.
    s_world = new Engine::World;
    s_systems = new Engine::Systems(*s_world, SystemGroups::InFrameOrder());
    SystemGroupManager::RegisterGroups();
    s_systems->Attach(SystemGroups::Always());
    Engine::WorldView::Show(s_world);
    Globle::Init();
    WorldEvents::Created().Fire();
}

void EntityWorldManager::Initialize() {
    InitWorld();
    s_initialized = true;
    LogManager::Info(Engine::Format("EntityWorldManager initialize: {0}", Name));
}

void EntityWorldManager::Exit() {
    WorldEvents::Leaving().Fire();
    // What follows entities from outside of the world lets go, at the end of the frame.
    AI::TriggerBus::PostTrigger(WorldEvents::Cleared);
    EntityCommonManager::GiveUpCmd();
    s_initialized = false;
    const int systems = s_systems ? s_systems->Count() : 0;
    if (s_world) {
        Engine::WorldView::Show(nullptr);
        delete std::exchange(s_systems, nullptr);
        delete std::exchange(s_world, nullptr);
        SystemGroupManager::UnregisterGroups();
    }
    LogManager::Info(Engine::Format("EntityWorldManager exit: {0}", systems));
}

void EntityWorldManager::Update(float delta, int fixedSteps) {
    if (s_systems) s_systems->Update(delta, fixedSteps);
}

}  // namespace Varnok

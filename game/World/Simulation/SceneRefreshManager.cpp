/*
 * Clears battle entities in two ways. SceneClearAllSystem destroys them during the world's update
 * while a SceneClearAllTag exists. Clear and ClearAll release shared resources at once, then list
 * the entities and queue their destruction for the start of presentation.
 */
#include "game/World/Simulation/SceneRefreshManager.h"

#include "engine/Ecs/CommandBuffer.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Effects/Material2DAssistor.h"
#include "game/World/Entities/AddressEntityManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::World;

// Hidden entities go, too; templates stay.
Engine::Query InBattle() {
    // Entities without BaseTag are out of reach of this query; ClearAll does not use it.
    return Engine::All<BaseTag>().EvenDisabled().None<Engine::Prototype>();
}

// Has its place in the frame, but nothing to do there: SceneRefreshManager works through the world's own commands.
class SceneRefreshSystem : public Engine::System {};
VARNOK_SYSTEM(SceneRefreshSystem);

// Unlike Clear, this spares no entity for its SceneSwitchDontDestroyTag.
class SceneClearAllSystem : public Engine::System {
    void Create(World&) override { Require(Engine::All<SceneClearAllTag>()); }
    void Update(World& world) override { world.DestroyAll(InBattle()); }
};
VARNOK_SYSTEM(SceneClearAllSystem);

void ReleaseResources() {
    if (const auto materials = Material2DAssistor::Instance()) materials->Clear();
    AddressEntityManager::Clear();
}

void Destroy(const std::vector<Entity>& entities, const char* message) {
    if (entities.empty()) return;
    // World() would make a world if there were none, so callers check Exists first.
    EntityWorldManager::World().Commands(Engine::Playback::BeginPresentation).Destroy(entities);
    LogManager::Info(message + std::to_string(entities.size()));
}

}  // namespace

void SceneRefreshManager::Clear() {
    // Needs no world, so it comes before the check and happens even when no battle world exists.
    ReleaseResources();
    if (EntityWorldManager::Exists())
        Destroy(EntityWorldManager::World().Entities(InBattle().None<SceneSwitchDontDestroyTag>()),
                "SceneRefreshSystem clear entity count: ");
}

void SceneRefreshManager::ClearAll() {
    ReleaseResources();
    // No query here, so SceneSwitchDontDestroyTag does not protect an entity.
    if (EntityWorldManager::Exists())
        Destroy(EntityWorldManager::World().Entities(), "SceneRefreshSystem clear all entity count: ");
}

}  // namespace Varnok

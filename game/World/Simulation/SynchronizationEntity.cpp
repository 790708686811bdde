/*
 * Destroys the fish whose unique ids have been left on the synchronization entity. Each update
 * compares the waiting ids with all fish, collects the matches with everything below them, queues
 * their destruction and empties the list.
 */
#include "game/World/Simulation/SynchronizationEntity.h"

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Simulation/ElementRemoveManager.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Entity, Engine::World;

ENGINE_REGISTER(SynchronizationAuthoring, Authoring);
const TagBaker<SynchronizationAuthoring, SynchronizationTag> SynchronizationBaker;

const Engine::Query& Fish() {
    static const Engine::Query fish = All<FishTag, UniqueIDComponent>();
    return fish;
}

}  // namespace

void RemoveIdentifySystem::Create(World&) {
    // Update asks for the holder of the tag without testing the answer, so it relies on this
    // requirement.
    Require(All<SynchronizationTag, RemoveIdentifyBufElement>());
    Require(Fish());
}

void RemoveIdentifySystem::Update(World& world) {
    const auto ids = world.Buffer<RemoveIdentifyBufElement>(world.Holder<SynchronizationTag>());
    if (ids.IsEmpty()) return;
    // Passes on the number of ids, not of fish found: 7, 7 and 9 count as three.
    if (const auto& decrease = RemovalRegistrations::Get().DecreaseFish) decrease(ids.Size());
    std::vector<Entity> going;
    world.Each(Fish(), [&](Entity fish, const UniqueIDComponent& id) {
        // Asking per fish collects a tree once even if its id was posted twice.
        if (std::any_of(ids.begin(), ids.end(), [&](const auto& other) { return other.identify == id.identify; }))
            Engine::VisitTree(world, fish, [&](Entity entity) { going.push_back(entity); });
    });
    // Children first.
    std::reverse(going.begin(), going.end());
    world.Commands(Engine::Playback::EndSimulation).Destroy(going);
    ids.Clear();
}

}  // namespace Varnok

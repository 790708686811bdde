/*
 * Ties an entity to another without making it a child in the transform tree. It takes over the
 * other's position if its link says so, and is marked for removal when the other has gone or
 * become a ghost.
 */
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

class FakeParentSystem final : public Engine::System {
    const Engine::Query m_FakeParentQuery = Engine::All<FakeParentComponent, Engine::LocalTransform>()
                                                .None<Varnok::RemoveTag, HPZeroTag, Varnok::GhostTag>();

    void Create(Engine::World&) override { Require(m_FakeParentQuery); }
    void Update(Engine::World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        // One after the other: some follow those that follow.
        world.Each(m_FakeParentQuery,
                   [&](Engine::Entity self, const FakeParentComponent& link, Engine::LocalTransform& place) {
                       const auto* parent = world.Find<Engine::LocalTransform>(link.parentEntity);
                       // A parent without a LocalTransform counts as gone.
                       if (!parent || world.Has<Varnok::GhostTag>(link.parentEntity))
                           commands.Add<Varnok::RemoveTag>(self);
                       // Without flowPostion the link governs only how long the entity lives.
                       // Otherwise a parent at (3, 4, 0) and an offset of (0, 1, 0) give (3, 5,
                       // 0.1); rotation and scale aren't taken over.
                       if (parent && link.flowPostion)
                           place.Position = parent->Position + Engine::Vector3(0, 0, 0.1f) + link.offset;  // behind it
                   });
    }
};
VARNOK_SYSTEM(FakeParentSystem);

}  // namespace
}  // namespace VK_Battle

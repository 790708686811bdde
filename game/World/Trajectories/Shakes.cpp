/*
 * Shakes entities that carry a ShakeTag. Layers hand the tag down to their children, and entities
 * shown by a scene object pass the request to ElementCommonManager; both then drop their own tag.
 * The others are displaced around a remembered place until their real time is up. Tags change
 * through the end-of-simulation command buffer, so a child starts to shake in a later update than
 * its layer was asked.
 */
#include "game/World/Trajectories/Shakes.h"

#include "engine/Core/Random.h"
#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/FreezeTags.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/SyncObjects.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Entity, Engine::LocalTransform, Engine::Query, Engine::World;

ENGINE_REGISTER(ShakeAuthoring, Authoring);
const Engine::Baker<ShakeAuthoring> ShakeBaker([](const ShakeAuthoring& from, World& world, Entity to) {
    world.Add(to, ShakeComponent{.zero = from.zero, .offset = from.offset, .shakeTime = from.shakeTime});
});

class ShakeSystem final : public Engine::System {
    const Query m_asked = All<ShakeTag>().None<RemoveTag, IgnoreShakeTag>();
    const Query m_layers = m_asked.All<Engine::Child, InterlayerTag>(), m_shown = m_asked.All<SyncObjComponent>();
    // Layers are left out, since they only pass the tag on.
    const Query m_shaking = m_asked.All<LocalTransform, ShakeComponent>().None<InterlayerTag>();

    void Create(World&) override { Require(m_asked); }
    void Update(World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.Each(m_layers, [&](Entity entity, Engine::Buffer<Engine::Child> children) {
            for (const Engine::Child& child : children) commands.Add<ShakeTag>(child.Value);
            commands.Remove<ShakeTag>(entity);
        });
        world.Visit(m_shown, [&](Entity entity) {
            ElementCommonManager::SyncLinkShaking(entity);
            commands.Remove<ShakeTag>(entity);
        });

        const double now = Engine::Time::Real();
        // Drawn once before the parallel loop, so the shared generator isn't used from inside it.
        const Engine::Vector3 jitter = Engine::SharedSphereRandom().InsideUnitSphere();  // all go the same way
        world.EachParallel(m_shaking, [&](Entity entity, LocalTransform& place, ShakeComponent& shake) {
            // The first pass only notes the end and the resting place. With a shakeTime of 0.3, a
            // shake noted at 10.0 ends at 10.3. Asking again meanwhile doesn't prolong it, because
            // ShakingTag is still there.
            if (!world.Has<ShakingTag>(entity)) {
                shake.endRealTime = now + shake.shakeTime;
                shake.originPos = shake.zero ? Engine::Vector3() : place.Position;
                return commands.Add<ShakingTag>(entity);
            }
            const bool over = now >= shake.endRealTime;
            // Always reckoned from originPos, not from the last position, so the offsets don't add
            // up and the end is exact.
            place.Position = over ? shake.originPos : shake.originPos + jitter * shake.offset;
            if (over) commands.Remove(entity, Engine::TypesOf<ShakeTag, ShakingTag>());
        });
    }
};
VARNOK_SYSTEM(ShakeSystem);

}  // namespace
}  // namespace Varnok

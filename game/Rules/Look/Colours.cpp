/*
 * Settles the colour of units from three sources: queued requests, the transparency wanted for a
 * soldier and a colour that is held. AnimColorSystem puts the newest request in the command
 * buffer, while transparency and the held colour are written directly. LockColorSystem compares
 * with the present colour on each run, so it also undoes a request that has changed a held unit in
 * the meantime.
 */
#include "game/Rules/Look/Colours.h"

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Buffer, Engine::Child, Engine::Entity, Engine::Query, Engine::World;

// The last colour that somebody asked for shows from the end of the frame on; soldiers keep their own transparency.
class AnimColorSystem final : public Engine::System {
    // Units with FriendMonsterTag are left out because a request replaces all four values, and
    // would overwrite their alpha.
    const Query m_Query =
        All<AFPropertyColorComponent, AnimColorBufElement>().None<ReleaseTag, RemoveTag, FriendMonsterTag>();
    const Query m_QueryAlpha = All<SyncAlphaTag, AFPropertyColorComponent, Child>().None<RemoveTag, GhostTag>();

    void Update(World& world) override {
        if (world.Delta() <= 0) return;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_Query, [&](Entity unit, Buffer<AnimColorBufElement> requests) {
            if (requests.IsEmpty()) return;
            commands.Set(unit, AFPropertyColorComponent{requests[requests.Size() - 1].color});
            requests.Clear();
        });
        // A bar belongs to one soldier only, so that jobs don't meet there.
        world.EachParallel(m_QueryAlpha, [&](Entity soldier, const SyncAlphaTag& wanted,
                                             AFPropertyColorComponent& color, Buffer<Child> children) {
            // InvisibleTag overrules the wanted value without changing it: an alpha of 0.8 becomes
            // 0 while the tag is there and 0.8 again once it has gone.
            const float alpha = world.Has<VK_Battle::InvisibleTag>(soldier) ? 0 : wanted.alpha;
            color.Value.w = alpha;
            for (const Child& child : children) world.Set(child.Value, HPropertyAlphaComponent{alpha});
        });
    }
};
VARNOK_SYSTEM(AnimColorSystem);

class LockColorSystem final : public Engine::System {
    const Query m_DealLockColorJobQuery =
        All<LockColorComponent, AFPropertyColorComponent>().None<RemoveTag, GhostTag>();

    void Create(World&) override { Require(m_DealLockColorJobQuery); }
    void Update(World& world) override {
        world.EachParallel(m_DealLockColorJobQuery,
                           [](const LockColorComponent& lock, AFPropertyColorComponent& color) {
                               // Transparency alone may differ: the unit may be hidden.
                               const Engine::Vector4 drift = glm::abs(lock.lockColor - color.Value);
                               // The largest difference in red, green or blue decides. A drift of
                               // 0.0005 is let be; one of 0.5 brings back the whole held colour,
                               // its alpha included.
                               if (std::max({drift.x, drift.y, drift.z}) > 0.001f) color.Value = lock.lockColor;
                           });
    }
};
VARNOK_SYSTEM(LockColorSystem);

}  // namespace
}  // namespace Varnok

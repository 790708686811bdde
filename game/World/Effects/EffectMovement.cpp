/*
 * Moves effect entities along with their unit and ends those that have flown far enough. An effect
 * mounted through InitEffectParentTag loses its Parent and gets an OriginEffectScaleComponent, by
 * which it is then placed in each update. The limit on distance works apart from this, on its own
 * component. Changes of components go through the EndSimulation commands, so a newly mounted
 * effect is followed only after these have been played back.
 */
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Effects/EffectComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

// Effects that follow their unit, and those that fly only so far.
namespace Varnok {
namespace {

using Engine::All, Engine::Entity, Engine::LocalTransform, Engine::Playback, Engine::World;

// Cuts an effect loose from its unit, so that it keeps its own size and direction.
class SyncEffectScaleSystem final : public Engine::System {
    const Engine::Query m_mounted = All<LocalTransform, InitEffectParentTag, Engine::Parent>().None<RemoveTag>();

    void Create(World&) override { Require(m_mounted); }
    void Update(World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        world.Each(m_mounted, [&](Entity effect, const InitEffectParentTag& own, const Engine::Parent& parent) {
            commands.Remove<InitEffectParentTag>(effect);
            // Keeps the parent's entity before Parent is removed, as nothing else would tell whom
            // to follow.
            commands.Add(effect, OriginEffectScaleComponent{parent.Value, own.mOffset});
            commands.Remove<Engine::Parent>(effect);
        });
    }
};
VARNOK_SYSTEM(SyncEffectScaleSystem);

class SyncEffectParentPositionSystem final : public Engine::System {
    const Engine::Query m_following = All<OriginEffectScaleComponent, LocalTransform>().None<RemoveTag>();

    void Create(World&) override { Require(m_following); }
    void Update(World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        // One after the other: an effect may follow another one.
        world.Each(m_following, [&](Entity effect, const OriginEffectScaleComponent& own, LocalTransform& place) {
            if (const auto* parent = world.Find<LocalTransform>(own.mOriginParent))
                place.Position = parent->Position + own.mOffset * parent->Scale;
            else
                commands.Add<RemoveTag>(effect);
        });
    }
};
VARNOK_SYSTEM(SyncEffectParentPositionSystem);

class EffectDistanceSystem final : public Engine::System {
    const Engine::Query m_flying =
        All<EffectDistanceComponent, Engine::LocalToWorld>().None<ReleaseTag, RemoveTag, PrepareRemoveTag>();

    void Create(World&) override { Require(m_flying); }
    void Update(World& world) override {
        // Nothing is measured while time stands still. lastPosition stays as it was, so a move
        // made meanwhile counts in the next update that has time.
        if (world.Delta() <= 0) return;
        constexpr float Epsilon = 0.00001f;  // smaller steps add up
        Engine::CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        world.EachParallel(m_flying,
                           [&](Entity effect, EffectDistanceComponent& own, const Engine::LocalToWorld& place) {
                               // Taking z from lastPosition makes the step zero in depth, so its
                               // length covers x and y alone.
                               const Engine::Vector3 now(place.Value[3].x, place.Value[3].y, own.lastPosition.z);
                               const Engine::Vector3 step = now - own.lastPosition;
                               // Returns before lastPosition is changed: three steps of 0.000004
                               // make 0.000012, and that is counted.
                               if (std::abs(step.x) <= Epsilon && std::abs(step.y) <= Epsilon) return;
                               own.lastPosition = now;
                               own.moveDist += glm::length(step);
                               // With a limit of 5 and 4.9 flown, a step of 0.3 ends it at 5.2.
                               // The tag then keeps it out of m_flying.
                               if (own.moveDist >= own.limitDist) commands.Add<ReleaseTag>(effect);
                           });
    }
};
VARNOK_SYSTEM(EffectDistanceSystem);

}  // namespace
}  // namespace Varnok

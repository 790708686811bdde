#include "game/Rules/States/Reactions.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::Entity;

// Stuns units. A further stun counts from its own beginning, even if it is shorter.
class DizzinessSystem final : public Engine::System {
    const Engine::Query m_hit =
        Engine::All<DizzinessTag, DizzinessEventComponent, DizzinessComponent>().None<RemoveTag, GhostTag, DieTag>();

    void Create(Engine::World&) override { Require(m_hit); }
    void Update(Engine::World& world) override {
        if (world.Delta() <= 0) return;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_hit, [&](Entity unit, const DizzinessEventComponent& event, DizzinessComponent& stun) {
            commands.Remove<DizzinessTag>(unit);
            const float exposure = Exposure<DizzinessDefComponent>(world, unit);
            if (exposure <= 0 || event.duration <= 0) return;
            const float duration = exposure * event.duration;
            stun.time = 0;
            stun.duration = duration;
            commands.Add<DizzyingTag>(unit);
            commands.Append(unit,
                            SpeedAdjustBufElement{SpeedAdjustMode::DecelRate, SpeedAdjustValid::Time, 1, duration});
            const Reaction reaction{commands, unit};
            reaction.Play(stun.animID, stun.animTime);
            reaction.Show(stun.effectID, duration, stun.effectPos);
            reaction.Sound(stun.audioID);
        });
    }
};
VARNOK_SYSTEM(DizzinessSystem);

class DizzyingSystem final : public Engine::System {
    const Engine::Query m_stunned = Engine::All<DizzyingTag, DizzinessComponent>().None<RemoveTag, GhostTag, DieTag>();

    void Create(Engine::World&) override { Require(m_stunned); }
    void Update(Engine::World& world) override {
        if (world.Delta() <= 0) return;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_stunned, [&](Entity unit, DizzinessComponent& stun) {
            if (stun.time < stun.duration)
                stun.time += world.Delta();
            else
                commands.Remove<DizzyingTag>(unit);
        });
    }
};
VARNOK_SYSTEM(DizzyingSystem);

}  // namespace
}  // namespace Varnok

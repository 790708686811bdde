#include "game/Rules/States/Reactions.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::Entity;

// Hands the change on to whatever computes the speeds.
class ChangeSpeedSystem final : public Engine::System {
    const Engine::Query m_hit = Engine::All<ChangeSpeedTag, ChangeSpeedComponent, ChangeSpeedEventComponent,
                                            SpeedComponent, SpeedAdjustBufElement>()
                                    .None<RemoveTag, GhostTag, DieTag>();

    void Create(Engine::World&) override { Require(m_hit); }
    void Update(Engine::World& world) override {
        if (world.Delta() <= 0) return;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(
            m_hit, [&](Entity unit, const ChangeSpeedEventComponent& event, const ChangeSpeedComponent& own) {
                commands.Remove<ChangeSpeedTag>(unit);
                const bool slows = event.mode == SpeedAdjustMode::DecelRate;
                if (event.rate <= 0 || (!slows && event.mode != SpeedAdjustMode::AccelRate)) return;
                commands.Append(unit, SpeedAdjustBufElement{event.mode, event.valid, event.rate, event.duration});
                const Reaction reaction{commands, unit};
                reaction.Show(slows ? own.decelEffectID : own.accelEffectID, event.duration, own.effectPos);
                reaction.Sound(slows ? own.decelAudioID : own.accelAudioID);
            });
    }
};
VARNOK_SYSTEM(ChangeSpeedSystem);

}  // namespace
}  // namespace Varnok

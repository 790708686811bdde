/*
 * Runs down the disabling requests of a unit and keeps it tagged and standing until they are over,
 * then takes the tag off and asks for its command to be resumed. All changes to the unit go
 * through the command buffer, since the jobs run in parallel.
 */
#include "game/Rules/Look/Disable.h"

#include "engine/Ecs/CommandBuffer.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Avoidance/AvoidanceComponents.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/RunDown.h"
#include "game/World/Simulation/RemovalTags.h"

namespace VK_Battle {

void DisableSystem::Update(Engine::World& world) {
    static const auto Units = Engine::All<DisableBuffer, Varnok::OrcaAgentComponent, Varnok::AnimBufElement>()
                                  .None<Varnok::GhostTag, Varnok::RemoveTag, NegativeStatesResistanceTag>();
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    world.EachParallel(Units, [&](Engine::Entity unit, Engine::Buffer<DisableBuffer> requests) {
        // Units without a request must leave here, or they could be sent the revert tag without
        // having been disabled.
        if (requests.IsEmpty()) return;
        const auto* resistance = world.Find<DisableResistanceComponent>(unit);
        // A resistance of 25 gives 0.75 and one of 100 gives 0; without the component the factor
        // is 1.
        const float factor = resistance ? 1 - resistance->value * 0.01f : 1;
        if (RunDown(requests, world.Delta(), factor)) {
            commands.Add<Varnok::StateCommandRevertTag>(unit);
            commands.Remove<DisableTag>(unit);
        } else {
            commands.Add<Varnok::StateCommandChangeTag>(unit);
            commands.Add<DisableTag>(unit);
            // Asked again in each frame that the disabling lasts, so that a request made earlier
            // doesn't set the unit moving for long.
            commands.Append(unit, Varnok::AnimBufElement{.animID = 1, .animTime = 1});  // it stands
        }
    });
}

}  // namespace VK_Battle

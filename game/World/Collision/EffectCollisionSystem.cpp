/*
 * Damages the units that effects touch, by appending requests to their buffers. For each contact
 * it checks the unit's side, skips units already in the effect's own list, and takes one from
 * `pierce` for each unit hit. The list and `pierce` change at once, while the requests and the
 * ReleaseTag go through a command buffer that is played back at the end of the simulation.
 */
#include "engine/Contacts/ContactEvent.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Damage/DamageRequests.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::Buffer, Engine::CommandBuffer, Engine::Entity, Engine::Lookup;

// Turns what effects touch into damage requests.
class EffectCollisionSystem : public Engine::System {
    const Engine::Query m_effects =
        Engine::All<Engine::StatefulTriggerEvent, Engine::LocalToWorld, EffectParamComponent, CollisionBufElement>()
            .None<ReleaseTag, RemoveTag>();

    void Create(Engine::World&) override { Require(m_effects); }

    void Update(Engine::World& world) override {
        if (world.Delta() <= 0) return;
        CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        const Lookup<InfluenceComponent> sides(world);
        const Lookup<FlyTag> flying(world);
        world.EachParallel(
            m_effects, [&](Entity effect, EffectParamComponent& param, Buffer<CollisionBufElement> hit,
                           Buffer<Engine::StatefulTriggerEvent> touched, const Engine::LocalToWorld& place) {
                if (param.damageData.options == DamageOptions::None) return;
                // With a pierce of 1 and contacts with three new targets, the first takes the hit,
                // pierce falls to 0, and the second contact releases the effect.
                for (const Engine::StatefulTriggerEvent& event : touched) {
                    // One that is spent on the last of them stays for another contact.
                    if (param.pierce < 1) return commands.Add<ReleaseTag>(effect);
                    const Entity unit = event.GetOtherEntity(effect);
                    const InfluenceComponent* side = sides.Find(unit);
                    const auto isUnit = [unit](const CollisionBufElement& element) { return element.entity == unit; };
                    if (!side || !side->Contains(param.targetFlag) || std::any_of(hit.begin(), hit.end(), isUnit))
                        continue;

                    hit.Add({unit});
                    --param.pierce;
                    // A copy, so that dropping Knockback for a flying unit leaves it in place for
                    // the next one.
                    DamageBufElement request{param.damageData};
                    if (flying.Has(unit)) request.data.options &= ~DamageOptions::Knockback;
                    request.data.position = Engine::Vector3(place.Value[3]);
                    // Other effects may hit the same unit in parallel, so its buffer isn't written
                    // to directly.
                    commands.Append(unit, request);
                }
            });
    }
};
VARNOK_SYSTEM(EffectCollisionSystem);

}  // namespace
}  // namespace Varnok

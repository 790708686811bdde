/*
 * Turns hits into pushes that last for some time. Prepare takes units with KnockbackTag, works out
 * force and direction from the event, and adds KnockedTag. Push then hands a force to the
 * avoidance agent in each update until the duration is over, and takes both tags away. As tags are
 * changed through the command buffer, a push begins in a later update than the one that prepared
 * it.
 */
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Utilities/GeometryUtils.h"
#include "game/Rules/States/Reactions.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::Vector3;
using VK_Battle::KnockbackType;

// A quarter turn clockwise from the way between the two, seen on the screen.
Vector3 Sideways(Vector3 from, Vector3 to) {
    const Vector3 way = to - from;
    // For example, a way of (0, 1), straight up, becomes (1, 0), to the right.
    return DirectionUtils::Convert3D({}, {way.y, -way.x, 0});
}

Vector3 DirectionOf(const KnockEventComponent& knock, Vector3 unit, Vector3 hero) {
    unit.z = knock.attackerPos.z;  // its depth in the picture is no distance
    switch (knock.type) {
        // The order of the two arguments decides the way: the types that lead back have the same
        // points the other way round.
        case KnockbackType::SkillPos: return DirectionUtils::Convert3D(knock.skillPos, unit);
        case KnockbackType::AttackPos: return DirectionUtils::Convert3D(knock.attackerPos, unit);
        case KnockbackType::BackToAttacker: return DirectionUtils::Convert3D(unit, knock.attackerPos);
        case KnockbackType::BackToSkill: return DirectionUtils::Convert3D(unit, knock.skillPos);
        case KnockbackType::PerpendicularToSkill: return Sideways(knock.skillPos, unit);
        case KnockbackType::PerpendicularToAttacker: return Sideways(knock.attackerPos, unit);
        case KnockbackType::BackToHero: return DirectionUtils::Convert3D(unit, hero);
    }
    // A type not listed above gives no direction.
    return {};
}

// Pushes units through their avoidance agents. A unit that is being pushed takes no second push.
class KnockbackSystem final : public Engine::System {
    const Engine::Query m_hit =
        Engine::All<KnockbackTag, KnockEventComponent, KnockbackComponent, Engine::LocalToWorld>()
            .None<RemoveTag, GhostTag, IgnoreKnockbackTag, KnockedTag>();
    const Engine::Query m_pushed =
        Engine::All<KnockedTag, OrcaAgentTag, UniqueIDComponent, OrcaAgentComponent, KnockbackComponent>()
            .None<RemoveTag, GhostTag>();

    void Create(Engine::World&) override { Require(Engine::Any<KnockbackTag, KnockedTag>()); }
    void Update(Engine::World& world) override {
        if (world.Delta() <= 0) return;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        Prepare(world, commands);
        Push(world, commands);
    }

    void Prepare(Engine::World& world, Engine::CommandBuffer& commands) const {
        const Vector3 hero = PlayerSelfDatabase::Position();
        world.EachParallel(m_hit, [&](Entity unit, const KnockEventComponent& knock, const Engine::LocalToWorld& place,
                                      KnockbackComponent& push) {
            const float exposure = Exposure<KnockbackDefComponent>(world, unit);
            if (exposure <= 0 || knock.duration <= 0) {
                // The request must go even if it has no effect, or the unit would be looked at
                // again in each update.
                commands.Remove<KnockbackTag>(unit);
                return;
            }
            // The component is kept from one push to the next, so the old time has to be cleared.
            push.time = 0;
            push.duration = knock.duration;
            // A force of 10 with an exposure of 0.5 gives a maxForce of 5.
            push.maxForce = knock.force * exposure;
            push.direction = DirectionOf(knock, place.Value[3], hero);
            commands.Add<KnockedTag>(unit);
            const Reaction reaction{commands, unit};
            reaction.Play(push.animID, push.animTime);
            reaction.Sound(push.audioID);
        });
    }

    void Push(Engine::World& world, Engine::CommandBuffer& commands) const {
        world.Each(m_pushed, [&](Entity unit, const UniqueIDComponent& id, const OrcaAgentComponent& agent,
                                 KnockbackComponent& push) {
            Vector3 force;
            if (push.time < push.duration) {
                // IgnoreKnockbackTag holds back the force but not the clock, so the push still
                // ends on time.
                if (!world.Has<IgnoreKnockbackTag>(unit)) force = push.SmoothForce();
                push.time += world.Delta();
            } else {
                // Both tags go together. If KnockbackTag stayed, Prepare would take the same event
                // for a new hit and the push would start again.
                commands.Remove<KnockedTag>(unit);
                commands.Remove<KnockbackTag>(unit);
            }
            // Also called in the update that ends the push, not just while it lasts.
            OrcaUtils::ChangeExternalForce(id.identify, agent.influence, force);
        });
    }
};
VARNOK_SYSTEM(KnockbackSystem);

}  // namespace
}  // namespace Varnok

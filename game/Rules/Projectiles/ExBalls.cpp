/*
 * Lets a ball fly through its targets until its range or its penetration is used up, then replaces
 * it with an explosion. Strikes measures the flight, and at the end tags the ball and stops it.
 * Burst, run when the rule is next constructed, finds the tag, removes the ball and creates the
 * blast. The blast carries the ball's damage, and ExplodeSystem deals it.
 */
#include "game/Battle/SummonManager.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Motion/Flights.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using Engine::World;

// The ball stops in one frame, bursts in the next, and is gone after that.
struct ExBallHits : PiercingHits<ExBallComponent> {
    explicit ExBallHits(World& world) : PiercingHits(world), m_world(world) { Burst(world); }

    bool Strikes(const HitEffect<ExBallComponent>& ball) const {
        ExBallComponent& own = ball.Own;
        // Adds up the path piece by piece, so bends count too. Steps of 3 and 4 make 7, and a ball
        // with distance 7 ends there, as 7 < 7 is false.
        own.moveDis += glm::distance(own.lastPos, ball.Place.Position);
        own.lastPos = ball.Place.Position;
        const auto* left = m_world.Find<PenetrationComponent>(ball.Self);
        // A ball without a PenetrationComponent is limited by its distance alone.
        if (own.moveDis < static_cast<float>(own.distance) && (!left || left->penetration > 0)) return true;
        // The exchange lets this happen once; later calls merely return false.
        if (!std::exchange(own.isAnimChanged, true)) {
            ball.Commands.Add<CanExplodeTag>(ball.Self);
            if (auto* flight = m_world.Find<VK2DMoveComponent>(ball.Self)) flight->moveType = MoveType::Stop;
        }
        return false;
    }
    // Burst takes the ball away, so it must last until then.
    bool GoesOn(const HitEffect<ExBallComponent>&) const { return true; }

private:
    static void Burst(World& world) {
        static const Engine::Query Stopped =
            Engine::All<CanExplodeTag, ExBallComponent, SkillDamageDataComponent, Engine::LocalTransform>()
                .None<Varnok::RemoveTag>();
        struct Explosion {
            ExBallComponent Ball;
            SkillDamageDataComponent Damage;
            Engine::Vector3 Place;
        };
        // The balls are copied out first, because creating effects adds entities to the world that
        // is being walked.
        std::vector<Explosion> explosions;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.Each(Stopped, [&](Entity self, const ExBallComponent& ball, const SkillDamageDataComponent& damage,
                                const Engine::LocalTransform& place) {
            // With explodeID 0 the ball goes without a blast.
            if (ball.explodeID != 0) explosions.push_back({ball, damage, place.Position});
            commands.Add<Varnok::RemoveTag>(self);
        });
        // The ball's removal is still queued here, so the blast works from the copies. It lasts
        // for boomTime and starts with an empty list of attacked targets.
        for (const auto& [ball, damage, place] : explosions) {
            const Entity blast = VK_Base::SummonManager::CreateEffectEntity(ball.explodeID, place, false,
                                                                            ball.ballistiSckillsScale, false);
            commands.Add(blast, ExplodeTag{ball.explodeID});
            commands.Add(blast, LifeTimeComponent{.lifeTime = ball.boomTime});
            commands.Add(blast, damage);
            commands.AddBuffer<AttackedTargetBuffer>(blast);
        }
    }
    World& m_world;
};
VARNOK_SYSTEM_AS("ExBallEffectSystem", HitEffectSystem<ExBallHits>);

// Everybody in it, once.
struct ExplodeHits : HitRule<ExplodeTag> {
    // The blast can last for several frames; without this it could hurt the same target again in
    // the next one.
    static constexpr bool OncePerTarget = true;
    explicit ExplodeHits(World&) {}
    bool Strikes(const HitEffect<ExplodeTag>&) const { return true; }
};
VARNOK_SYSTEM_AS("ExplodeSystem", HitEffectSystem<ExplodeHits>);

}  // namespace
}  // namespace VK_Battle

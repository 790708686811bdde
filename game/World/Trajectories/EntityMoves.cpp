/*
 * Moves entities along arcs, straight lines and dashes, and shows beams. Bakers turn the authored
 * values into components, which the systems then advance on each update. DistanceMoveSystem steers
 * the others through IgnoreMoveTag: arcs, straight moves and beams leave out entities that have
 * it, while dashes look at IgnoreImpactTag instead. Tags change through the command buffer of
 * EndSimulation, so a system sees them after that stage has played. LaserElastic is the part of a
 * beam that lives on a scene object and reads the world from there.
 */
#include "game/World/Trajectories/EntityMoves.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Random.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Avoidance/AgentRequests.h"
#include "game/World/Effects/EcsEffectManager.h"
#include "game/World/Entities/FreezeTags.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Baker, Engine::CommandBuffer, Engine::Entity, Engine::LocalTransform, Engine::Playback,
    Engine::Query, Engine::Vector3, Engine::World;

// --- Arcs

ENGINE_REGISTER(MoveArcAuthoring, Authoring);
const Baker<MoveArcAuthoring> MoveArcBaker([](const MoveArcAuthoring& from, World& world, Entity to) {
    world.Add<MoveArcTag>(to);
    world.Add(to, MoveArcComponent{.mode = from.mode, .curve = from.curve});
});

// Swings the entity around a centre that is worked out anew on each update from where it is now.
// The baker sets just mode and curve; targetPos has to come from elsewhere.
class MoveArcSystem final : public Engine::System {
    const Query m_moving =
        All<LocalTransform, SpeedComponent, MoveArcTag, MoveArcComponent>().None<RemoveTag, IgnoreMoveTag>();
    void Create(World&) override { Require(m_moving); }
    void Update(World& world) override {
        world.EachParallel(m_moving, [&](LocalTransform& place, const SpeedComponent& speed, MoveArcComponent& arc) {
            if (arc.arrived) return;
            const Vector3 below =
                arc.mode == MoveArcMode::Vertical ? Vector3(0, arc.curve, 0) : Vector3(arc.curve, 0, 0);
            // The centre lies beside the midpoint, so that the way bulges to the other side. From
            // (0,0,0) to (10,0,0) with a vertical curve of 5 it is (5,-5,0), and halfway along
            // that arc the entity would be at about (5,2.07,0).
            const Vector3 centre = (place.Position + arc.targetPos) * 0.5f - below;
            // The speed is a part of the rest of the way, for each second.
            place.Position =
                centre
                + Engine::Slerp(place.Position - centre, arc.targetPos - centre, speed.currentMove * world.Delta());
            // Each step covers a share of what is left, for example a tenth at speed 2 and a delta
            // of 0.05, so the steps shrink and the target may never be met exactly. Within 1 unit
            // counts as arrived, and the entity then stays where it is.
            arc.arrived = glm::distance(place.Position, arc.targetPos) < 1;
        });
    }
};
VARNOK_SYSTEM(MoveArcSystem);

// --- Straight ahead

ENGINE_REGISTER(MoveLinearAuthoring, Authoring);
const Baker<MoveLinearAuthoring> MoveLinearBaker([](const MoveLinearAuthoring& from, World& world, Entity to) {
    world.Add<MoveLinearTag>(to);
    world.Add(to, MoveLinearComponent{from.accelerate});
});

class MoveLinearSystem final : public Engine::System {
    const Query m_moving =
        All<LocalTransform, SpeedComponent, MoveLinearTag, MoveLinearComponent>().None<RemoveTag, IgnoreMoveTag>();
    void Create(World&) override { Require(m_moving); }
    void Update(World& world) override {
        world.EachParallel(m_moving, [&](LocalTransform& place, SpeedComponent& speed, const MoveLinearComponent& own) {
            place.Position += Engine::Rotate(place.Rotation, Engine::Axis::Forward) * speed.currentMove * world.Delta();
            // Moving uses currentMove, while the acceleration goes into baseMove, once per update
            // and not scaled by the delta. Braking stops above zero: a baseMove of 3 with -1 goes
            // to 2, then 1, and stays there, so the move doesn't turn backwards.
            if (speed.baseMove + own.accelerate > 0) speed.baseMove += own.accelerate;
        });
    }
};
VARNOK_SYSTEM(MoveLinearSystem);

// --- Beams

ENGINE_REGISTER(LaserElastic, Engine::Component);
ENGINE_REGISTER(MoveLaserAuthoring, Authoring);
const Baker<MoveLaserAuthoring> MoveLaserBaker([](const MoveLaserAuthoring& from, World& world, Entity to) {
    world.Add<MoveLaserTag>(to);
    world.Add(to, MoveLaserComponent{.effectID = EcsEffectManager::RegisterEffect(from.effectTemplate),
                                     .showTime = from.showTime,
                                     .factor = from.factor});
});

class MoveLaserSystem final : public Engine::System {
    const Query m_lasers = All<LocalTransform, MoveLaserTag, MoveLaserComponent>().None<RemoveTag, IgnoreMoveTag>();
    void Create(World&) override { Require(m_lasers); }
    void Update(World& world) override {
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        world.Visit(m_lasers, [&](Entity entity) {
            auto& laser = world.Get<MoveLaserComponent>(entity);
            // The time starts at 0, so the first visit shows the beam, and the delta added below
            // keeps later visits from showing it again.
            if (laser.time <= 0) Show(laser, world.Get<LocalTransform>(entity).Position);
            laser.time += world.Delta();
            // With a showTime of 1 and a delta of 0.4 the time reaches 0.4, 0.8 and 1.2, so the
            // third visit marks the entity. The query leaves it out once the tag is there.
            if (laser.time >= laser.showTime) commands.Add<RemoveTag>(entity);
        });
    }
    static void Show(const MoveLaserComponent& laser, Vector3 place) {
        // The effect takes milliseconds, so 0.25 seconds become 250. The callback holds copies of
        // the laser and the place and doesn't depend on the component still being there when it
        // runs.
        EcsEffectManager::ShowEffect(laser.effectID, Engine::Truncate(laser.showTime * 1000),
                                     [laser, place](const EcsEffectManager::Object& beam) {
                                         const auto elastic = beam->AddComponent<LaserElastic>();
                                         elastic->SetScaleFactor(laser.factor);
                                         elastic->SetTarget(laser.target, laser.nullPos);
                                         beam->SetPosition(place);
                                     });
    }
};
VARNOK_SYSTEM(MoveLaserSystem);

// --- Distances

ENGINE_REGISTER(DistanceMoveAuthoring, Authoring);
const Baker<DistanceMoveAuthoring> DistanceMoveBaker([](const DistanceMoveAuthoring& from, World& world, Entity to) {
    world.Add(to, DistanceMoveComponent{from.ignoreSq, from.recoverSq});
});

// Halts an entity near its target and lets it go on further away. The two limits are squared
// distances: with ignoreSq 4 and recoverSq 9 it halts within 2 units and resumes from 3. Keep
// recoverSq the larger one, or the tag may flip from frame to frame.
class DistanceMoveSystem final : public Engine::System {
    const Query m_following =
        All<LocalTransform, TargetComponent, DistanceMoveComponent>().None<RemoveTag, MoveOutsideTag>();
    void Create(World&) override { Require(m_following); }
    void Update(World& world) override {
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        world.EachParallel(m_following, [&](Entity entity, const LocalTransform& place, const TargetComponent& target,
                                            const DistanceMoveComponent& own) {
            const auto* there = world.Find<LocalTransform>(target.entity);
            // Without a target that has a place, the tag stays as it is.
            if (!there) return;
            const Vector3 way = there->Position - place.Position;
            const float distanceSq = glm::dot(way, way);
            // The tag is added or removed only where that changes something. A frozen entity keeps
            // it at any distance, so that it doesn't start to move before FrozenTag has gone.
            if (!world.Has<IgnoreMoveTag>(entity)) {
                if (distanceSq <= own.ignoreSq) commands.Add<IgnoreMoveTag>(entity);
            } else if (distanceSq >= own.recoverSq && !world.Has<FrozenTag>(entity))
                commands.Remove<IgnoreMoveTag>(entity);
        });
    }
};
VARNOK_SYSTEM(DistanceMoveSystem);

// --- Dashes

ENGINE_REGISTER(ImpactAuthoring, Authoring);
const Baker<ImpactAuthoring> ImpactBaker([](const ImpactAuthoring& from, World& world, Entity to) {
    world.Add<ImpactTag>(to);
    world.Add(to, ImpactComponent{.arrivedSq = from.arrivedSq,
                                  .speed = from.speed,
                                  .interval = from.interval,
                                  .intervalRange = from.intervalRange});
});

// Goes through three states: without ImpactingTag it takes a goal, then it waits for the interval,
// then it dashes until it is near the goal and waits again. The goal is a fixed point, kept as
// long as the tag is there, so a dash doesn't follow a moving target.
class ImpactSystem final : public Engine::System {
    const Query m_ready = All<LocalTransform, ImpactTag, ImpactComponent>().None<RemoveTag, IgnoreImpactTag>();
    void Create(World&) override { Require(m_ready); }
    void Update(World& world) override {
        // Limits the step after a long frame: at speed 20, a frame of 0.2 seconds moves the entity
        // by 1 and not by 4, so it is less likely to jump past the goal. The waiting time is
        // slowed in the same way.
        const float delta = std::min(world.Delta(), 0.05f);
        // Drawn once before the parallel walk; each entity then derives its own number from the
        // seed and its index, without sharing a generator between jobs.
        const auto seed = Engine::SharedRandom().Next();
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        world.EachParallel(m_ready, [&](Entity entity, Engine::Place at, LocalTransform& place, ImpactComponent& dash) {
            const auto wait = [&] {
                dash.time = 0;
                dash.interval =
                    Engine::Jobs::RandomFor(seed, at.Index).Float(dash.intervalRange.x, dash.intervalRange.y);
            };
            if (!world.Has<ImpactingTag>(entity)) {
                const auto* target = world.Find<OrcaAgentTargetComponent>(entity);
                if (!target) return;
                dash.expectTarget = target->targetPosition;
                wait();
                commands.Add<ImpactingTag>(entity);
            } else if (dash.impacting) {
                const Vector3 way = dash.expectTarget - place.Position;
                if (glm::dot(way, way) <= dash.arrivedSq) {
                    // The time was reset when the dash began and didn't advance during it, so the
                    // next wait starts from 0 with the interval drawn then.
                    dash.impacting = false;
                    commands.Remove<IgnoreOrcaTag>(entity);
                } else if (const Vector3 direction = Engine::Normalize(way); direction != Vector3()) {
                    place.Rotation = Engine::LookRotation(direction);
                    place.Position += direction * dash.speed * delta;
                }
            } else if ((dash.time += delta) >= dash.interval) {
                dash.impacting = true;
                wait();
                // IgnoreOrcaTag stays on for the length of the dash and is taken off on arrival.
                commands.Add<IgnoreOrcaTag>(entity);
            }
        });
    }
};
VARNOK_SYSTEM(ImpactSystem);

}  // namespace

void LaserElastic::Update() {
    // A zero m_NullPos counts as not set yet, and the beam is left as it is even if there is a
    // target entity.
    if (m_NullPos == Vector3()) return;
    const auto* target =
        EntityWorldManager::Exists() ? EntityWorldManager::World().Find<LocalTransform>(m_TargetEntity) : nullptr;
    // If the world or the target has gone, the beam points at m_NullPos instead.
    const Vector3 end = target ? target->Position : m_NullPos, here = Object().Position();
    Object().LookAt(end);
    const Vector3 scale = Object().LocalScale();
    // Only the length along z follows the distance: 10 units with a factor of 0.1 give a scale of
    // 1. Width and height keep their values.
    Object().SetLocalScale({scale.x, scale.y, glm::distance(here, end) * m_Factor});
}

}  // namespace Varnok

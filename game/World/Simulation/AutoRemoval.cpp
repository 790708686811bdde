/*
 * Bakes the settings for entities that leave the battle by themselves and runs the systems that
 * send them off. An expired life leads either to OutsideLocateTag or, for an entity prepared to
 * leave, to the leave animation, whose end LeaveSystem waits for. LeaveSystem and
 * OutsideRemoveSystem both finish by adding PrepareRemoveTag. The systems hand an entity on
 * through tags recorded in the end-of-simulation buffer, so a tag is not there before that buffer
 * has played. Lifetimes run on server time, the leave itself on real time.
 */
#include "game/World/Simulation/AutoRemoval.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Baker, Engine::CommandBuffer, Engine::Entity, Engine::Playback, Engine::Query, Engine::World;

float RealTime() {
    return static_cast<float>(Engine::Time::Real());
}

ENGINE_REGISTER(LiveTimeAuthoring, Authoring);
ENGINE_REGISTER(PrepareLeaveAuthoring, Authoring);
ENGINE_REGISTER(OutsideRemoveAuthoring, Authoring);

const Baker<LiveTimeAuthoring> LiveTimeBaker([](const LiveTimeAuthoring& from, World& world, Entity to) {
    // Stored as a deadline, not as a duration: baked at server time 100 with a liveTime of 20,
    // overTime is 120.
    world.Add(to, TimeToLiveComponent{SynchronizationTimeManager::GetServerTime() + from.liveTime});
});
const Baker<PrepareLeaveAuthoring> PrepareLeaveBaker([](const PrepareLeaveAuthoring& from, World& world, Entity to) {
    // The two tags belong together: the first keeps the entity out of m_walking, the second lets
    // m_leaving take it once it has a lifetime as well.
    world.Add(to, Engine::TypesOf<IgnoreLiveTimeTag, PrepareLeaveTag>());
    world.Add(to, LeaveComponent{from.removeDelay, RealTime() + from.removeDelay});
});
const Baker<OutsideRemoveAuthoring> OutsideRemoveBaker([](const OutsideRemoveAuthoring& from, World& world, Entity to) {
    world.Add(to, OutsideRemoveComponent{0, from.delayTime});
});

class RemoveTimedSystem : public Engine::System {
    const Query m_all = All<TimeToLiveComponent>().None<RemoveTag>();
    const Query m_walking = m_all.None<IgnoreLiveTimeTag, DieTag>();
    const Query m_leaving = m_all.All<LeaveComponent, PrepareLeaveTag>().None<LeaveTag>();

    void Create(World&) override { Require(m_all); }
    void Update(World& world) override {
        const float now = SynchronizationTimeManager::GetServerTime(), real = RealTime();
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        world.EachParallel(m_walking, [&](Entity entity, const TimeToLiveComponent& life) {
            if (now < life.overTime) return;
            // This tag also ends the match with m_walking, so an entity is sent out of view once
            // and not in every update after its deadline.
            commands.Add<IgnoreLiveTimeTag>(entity);
            commands.Add<OutsideLocateTag>(entity);
        });
        world.EachParallel(m_leaving, [&](Entity entity, const TimeToLiveComponent& life, LeaveComponent& leave) {
            if (now < life.overTime) return;
            commands.Add<AnimStateChangeTag>(entity);
            commands.Add(entity, AnimLinkComponent{AnimStateID::Leave});
            // Written in place while LeaveTag still waits in the buffer, so the end is already set
            // when LeaveSystem first matches the entity. With a removeTime of 1 and a real time of
            // 50 it is 51.
            leave.removeRealTime = leave.removeTime + real;
            // Takes the entity out of m_leaving; without it the animation and the end time would
            // start afresh in each update.
            commands.Add<LeaveTag>(entity);
            commands.Add<IgnoreMoveTag>(entity);
            commands.Add<IgnoreFreezeTag>(entity);
            commands.Remove<ClickTag>(entity);
        });
    }
};
VARNOK_SYSTEM(RemoveTimedSystem);

class OutsideRemoveSystem : public Engine::System {
    const Query m_watched = All<Engine::LocalTransform, OutsideRemoveComponent>().None<RemoveTag, PrepareRemoveTag>();

    void Create(World&) override { Require(m_watched); }
    void Update(World& world) override {
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        const float step = world.Delta();
        world.Each(m_watched, [&](Entity entity, const Engine::LocalTransform& place, OutsideRemoveComponent& outside) {
            // The time counts up even while the entity is in view, and stops once it has passed
            // delayTime. With a delay of 5 and steps of 0.5, a time of 5.0 still gets one more
            // step, and the update after that is the first to look at the viewport. From then on,
            // being out of view once is enough.
            if (!(outside.time > outside.delayTime))
                outside.time += step;
            else if (!CameraManager::WithinViewport(place.Position))
                commands.Add<PrepareRemoveTag>(entity);
        });
    }
};
VARNOK_SYSTEM(OutsideRemoveSystem);

// Ends the leave.
class LeaveSystem : public Engine::System {
    const Query m_left = All<LeaveComponent, LeaveTag>().None<RemoveTag, PrepareRemoveTag>();

    void Create(World&) override { Require(m_left); }
    void Update(World& world) override {
        const float real = RealTime();
        CommandBuffer& commands = world.Commands(Playback::EndSimulation);
        world.EachParallel(m_left, [&](Entity entity, const LeaveComponent& leave) {
            if (real >= leave.removeRealTime) commands.Add<PrepareRemoveTag>(entity);
        });
    }
};
VARNOK_SYSTEM(LeaveSystem);

}  // namespace
}  // namespace Varnok

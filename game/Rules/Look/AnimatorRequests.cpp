/*
 * Answers tags on units by writing animation speed, state and start time into their materials, or
 * by restarting the row's clock. AnimRefreshSystem first hands requests down from the middle
 * layer, because the speed and state systems skip entities with InterlayerTag when they set
 * materials. A served tag is removed through the command buffer at the end of the simulation, so
 * that a request is carried out once. A change of speed spans many frames; AnimComponent remembers
 * in between whether it runs and when it ends.
 */
#include "game/Rules/Look/AnimatorRequests.h"

#include "engine/Core/Time.h"
#include "game/Basics/Utilities/DisplayUtils.h"
#include "game/World/Entities/ElementCommonManager.h"

namespace Varnok {
namespace {

using Engine::CommandBuffer, Engine::Entity, Engine::Material, Engine::Playback, Engine::PropertyOf, Engine::Vector4,
    Engine::World;

ENGINE_REGISTER(AnimComponentAuthoring, Authoring);
const Engine::Baker<AnimComponentAuthoring> s_baker([](const AnimComponentAuthoring& from, World& world, Entity to) {
    constexpr float mc_Offset = 0.2f;
    // The changed speed outlasts the Fresnel effect by 0.2: a duration of 1 gives a changeTime of
    // 1.2.
    world.Add(to, AnimComponent{.animLoop = from.animLoop,
                                .originSpeed = from.animOriginSpeed,
                                .changeSpeed = from.animChangeSpeed,
                                .changeTime = ShaderDataManager::GetFresnelDuration() + mc_Offset,
                                .animState = {from.animInitialState, 0}});
});

// What the shaders read.
const Engine::PropertyId AnimMultiple = PropertyOf("_AnimMultiple"), TimeOffset = PropertyOf("_TimeOffset"),
                         AnimLoop = PropertyOf("_AnimLoop"), AnimState = PropertyOf("_AnimState");

}  // namespace

void AnimTORefreshSystem::Update(World& world) {
    if (!(world.Delta() > 0)) return;
    CommandBuffer& commands = world.Commands(Playback::EndSimulation);
    world.EachParallel(m_asked, [&, now = ShaderUtils::CurrentTime()](Entity entity, AFPropertyOriginComponent& start) {
        // Only the start moves. Row and length stay, so the same animation runs again from its
        // beginning.
        start.Value = now;
        commands.Remove<AnimTORefreshTag>(entity);
    });
}

void AnimRefreshSystem::Update(World& world) {
    CommandBuffer& commands = world.Commands(Playback::EndSimulation);
    PassOn<AnimRefreshTag, IgnoreAnimTag>(world, commands);
    PassOn<AnimSpeedChangeTag, IgnoreAnimTag>(world, commands);
    PassOn<AnimStateChangeTag, AnimLinkComponent>(world, commands);
    world.Each(m_linked, [&](Entity entity, Engine::Buffer<Engine::Child> parts, const AnimLinkComponent& link) {
        for (const Engine::Child& part : parts) {
            // A part needs both the link and the tag, as AnimStateChangeSystem asks for the two
            // together.
            commands.Add(part.Value, link);
            commands.Add<AnimStateChangeTag>(part.Value);
        }
        // Without this the middle layer would match again and hand the same request down each
        // frame.
        commands.Remove<AnimStateChangeTag>(entity);
    });
}

void AnimSpeedChangeSystem::Update(World& world) {
    CommandBuffer& commands = world.Commands(Playback::EndSimulation);
    // The end is kept on this clock too, so the length of a change doesn't depend on the world's
    // delta.
    const auto now = static_cast<float>(Engine::Time::Real());
    // Must come before the visit below: a change that would end in this frame is first extended,
    // and then the visit sees the later end.
    world.EachParallel(m_refreshed, [&](Entity entity, AnimComponent& own) {
        own.endRealTime = now + own.changeTime;
        commands.Remove<AnimRefreshTag>(entity);
    });
    world.Visit(m_withParts, [&](Entity entity) {
        auto& own = world.Get<AnimComponent>(entity);
        // The flag tells the two visits that matter apart. The first finds it false and begins;
        // later ones return until the end has come, and the one after that ends the change.
        const bool begins = !own.changing;
        if (!begins && now < own.endRealTime) return;
        own.changing = begins;
        // Speed() depends on the flag set just above: changeSpeed at the beginning, originSpeed at
        // the end. With the authoring defaults that is 6, then 1.
        const auto change = [speed = own.Speed()](Material& material) { material.Set(AnimMultiple, speed); };
        const UnitLook unit{world, commands, entity};
        if (begins) {
            own.endRealTime = now + own.changeTime;
            unit.Begin(change);
        } else {
            // The tag goes only now, since it is what keeps the unit in the query while the change
            // lasts.
            commands.Remove<AnimSpeedChangeTag>(entity);
            unit.End(change);
        }
    });
}

void AnimStateChangeSystem::Update(World& world) {
    CommandBuffer& commands = world.Commands(Playback::EndSimulation);
    world.Visit(m_asked, [&, now = ShaderUtils::CurrentTime()](Entity entity) {
        const auto& own = world.Get<AnimComponent>(entity);
        // An x of 0 makes the usual state whatever y is: the shader gets four zeros, the animation
        // loops and the unit's look is ended. A state of (3, 1) is sent as (3, 1, 0, 0) and loops
        // only if animLoop says so.
        const bool isUsual = own.animState.x == 0;
        const auto change = [&](Material& material) {
            material.Set(AnimState, isUsual ? Vector4(0) : Vector4(own.animState, 0, 0));
            material.Set(TimeOffset, now);
            material.Set(AnimLoop, isUsual || own.animLoop ? 1.0f : 0.0f);
        };
        const UnitLook unit{world, commands, entity};
        isUsual ? unit.End(change) : unit.Begin(change);
        commands.Remove<AnimStateChangeTag>(entity);
    });
    world.Visit(m_linked, [&](Entity entity) {
        ElementCommonManager::TriggerLinkAnim(entity, world.Get<AnimLinkComponent>(entity).stateID);
        commands.Remove<AnimStateChangeTag>(entity);
    });
}

}  // namespace Varnok

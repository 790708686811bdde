/*
 * Turns the authored settings for dying and being hit into components, and carries out the deaths
 * of units with a DieComponent. DieSystem leads such a unit through two queries: the first finds
 * it newly declared dead, lets Dead set its times and adds DeadTag; the second then watches these
 * times, sends the event and asks for the removal. The tags go through a command buffer that is
 * played back at the end of the simulation, so a unit passes from one query to the other only
 * after that.
 */
#include "game/Rules/Life/DieComponents.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/ColorChanges.h"
#include "game/World/Entities/FishComponent.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/ElementRemoveManager.h"

namespace Varnok {
namespace {

using Engine::Baker, Engine::CommandBuffer, Engine::Entity, Engine::LocalTransform, Engine::World;

ENGINE_REGISTER(DieAuthoring, Authoring);
ENGINE_REGISTER(HitDataAuthoring, Authoring);
ENGINE_REGISTER(HitCounterAuthoring, Authoring);
ENGINE_REGISTER(SimpleHitAuthoring, Authoring);

const Baker<DieAuthoring> DieBaker([](const DieAuthoring& from, World& world, Entity to) {
    world.Add(to, DieComponent{.stopMoving = from.stopMoving,
                               .trigger = from.trigger,
                               .deathType = from.deathType,
                               .removeTime = from.removeTime,
                               .triggerTime = from.triggerTime});
});
const Baker<HitDataAuthoring> HitDataBaker([](const HitDataAuthoring& from, World& world, Entity to) {
    world.Add(to, HitComponent{.interval = from.interval});
});
const Baker<HitCounterAuthoring> HitCounterBaker([](const HitCounterAuthoring& from, World& world, Entity to) {
    world.Add(to, HitCounterComponent{.limit = from.limit, .counterTime = from.counterTime});
});
const TagBaker<SimpleHitAuthoring, SimpleHitTag> SimpleHitBaker;

void Show(CommandBuffer& commands, Entity unit, int32_t deathType) {
    constexpr int32_t Dissolve = 1, Both = 2, Animation = 3;
    // Has to return early, since the last test below would otherwise add ScaleTag here as well.
    if (deathType == Animation) {
        commands.Add<AnimStateChangeTag>(unit);
        commands.Add(unit, AnimLinkComponent{AnimStateID::Die});
        return;
    }
    if (deathType == Dissolve || deathType == Both) commands.Add<DissolveTag>(unit);
    if (deathType != Dissolve) commands.Add<ScaleTag>(unit);
}

}  // namespace

void DieComponent::Dead(float realTime) {
    // Keeps the event ahead of the removal: with 1 second to the removal and 2 to the event, the
    // event moves to 0.9. With a removal at 0 it would be -0.1, which is raised to 0 below, and
    // both fall due at once.
    if (triggerTime >= removeTime) triggerTime = removeTime - 0.1f;
    removeRealTime = realTime + std::max(removeTime, 0.0f);
    triggerRealTime = realTime + std::max(triggerTime, 0.0f);
}

void DieSystem::Create(World&) {
    Require(Engine::All<DieComponent>());
}

void DieSystem::Update(World& world) {
    static const Engine::Query declared = Engine::All<DieTag, DieComponent>().None<RemoveTag, IgnoreDieTag, DeadTag>(),
                               dying = Engine::All<DeadTag, DieComponent, UniqueIDComponent, LocalTransform>()
                                           .None<RemoveTag>();
    const auto now = static_cast<float>(Engine::Time::Real());
    CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    world.EachParallel(declared, [&](Entity unit, DieComponent& die) {
        die.Dead(now);
        commands.Remove<ClickTag>(unit);
        // DeadTag takes the unit out of the first query, so that its times are set once and don't
        // move on with each frame.
        commands.Add(unit, Engine::TypesOf<DeadTag, IgnoreFreezeTag, IgnoreHitTag>());
        if (die.stopMoving) commands.Add<IgnoreMoveTag>(unit);
        Show(commands, unit, die.deathType);
    });
    world.Visit(dying, [&](Entity unit) {
        auto& die = world.Get<DieComponent>(unit);
        // Doesn't return, because both times may have passed since the last frame, and the event
        // still has to go out then.
        if (now >= die.removeRealTime) ElementRemoveManager::Remove(unit);
        // The exchange clears the flag, so the event is sent at most once, and not at all for a
        // unit that never had it set.
        if (now < die.triggerRealTime || !std::exchange(die.trigger, false)) return;
        const auto* fish = world.Find<FishComponent>(unit);
        // The event carries -1 as the value of a unit that has no FishComponent.
        EventDispatcher::TriggerEvent(TriggerDead,
                                      {world.Get<UniqueIDComponent>(unit).identify, fish ? fish->value : -1,
                                       world.Get<LocalTransform>(unit).Position},
                                      DieEventExtraArg(die.triggerArg));
    });
}

}  // namespace Varnok

/*
 * Triggers an event for units again and again, at an interval of their own. PeriodEventBaker gives
 * them the component, PeriodEventSystem counts the time and calls the dispatcher with the event's
 * ID. PeriodEventManager listens for one such ID and answers by sending the unit to a random place
 * nearby. It hears nothing before Initialize or after Exit.
 */
#include "game/Rules/States/PeriodEvents.h"

#include "engine/Core/Random.h"
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Events/CallbackDispatcher.h"
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/Rules/States/EntityFocus.h"
#include "game/World/Entities/FreezeTags.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Movement/MovementComponents.h"

namespace Varnok {
namespace {

ENGINE_REGISTER(PeriodEventAuthoring, Authoring);
ENGINE_REGISTER(FocusAuthoring, Authoring);

const TagBaker<FocusAuthoring, FocusTag> FocusBaker;
const Engine::Baker<PeriodEventAuthoring> PeriodEventBaker([](const PeriodEventAuthoring& from, Engine::World& world,
                                                              Engine::Entity to) {
    world.Add<PeriodEventTag>(to);
    world.Add(to, PeriodEventComponent{from.eventID, from.behaviorID, 0, from.interval});
});

const Engine::Query& Periodic() {
    // Units that are frozen or outside aren't visited, so their time stands still and goes on
    // later from where it was.
    static const auto periodic = Engine::All<UniqueIDComponent, VerifyIDComponent, Engine::LocalTransform,
                                             PeriodEventTag, PeriodEventComponent>()
                                     .None<RemoveTag, MoveOutsideTag, FreezeTag>();
    return periodic;
}

}  // namespace

void PeriodEventSystem::Create(Engine::World&) {
    Require(Periodic());
}

void PeriodEventSystem::Update(Engine::World& world) {
    world.Visit(Periodic(), [&](Engine::Entity unit) {  // listeners may change what they like
        const int32_t id = world.Get<UniqueIDComponent>(unit).identify;
        const int32_t verify = world.Get<VerifyIDComponent>(unit).identify;
        auto& event = world.Get<PeriodEventComponent>(unit);
        // Units without valid IDs are left before their time is counted.
        if (id < 1 || verify < 1) return;
        event.time += world.Delta();
        if (event.time < event.interval) return;
        // Reset before the listeners are called, since they may remove the component this
        // reference belongs to. The surplus is lost: with an interval of 1 and steps of 0.4, the
        // event comes every 1.2 seconds.
        event.time = 0;
        CallbackDispatcher::Trigger(event.eventID, event.behaviorID, id, verify,
                                    world.Get<Engine::LocalTransform>(unit).Position);
    });
}

void PeriodEventManager::Initialize() {
    CallbackDispatcher::AddListener(mc_PeriodEventID, &PeriodSpecial);
}
void PeriodEventManager::Exit() {
    CallbackDispatcher::RemoveListener(mc_PeriodEventID, &PeriodSpecial);
}

void PeriodEventManager::PeriodSpecial(int32_t behaviorID, int32_t uniqueID, int32_t verifyID,
                                       Engine::Vector3 position) {
    // The random offset has a depth too, not only width and height; mc_Distance scales it.
    const Engine::Vector3 destination = position + Engine::SharedSphereRandom().InsideUnitSphere() * mc_Distance;
    NetworkMessageManager::SendAssignDestination(uniqueID, behaviorID, verifyID, destination, position);
}

}  // namespace Varnok

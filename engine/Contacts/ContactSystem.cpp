/*
 * Gathers a body from each matching entity, lets ContactWorld find the contacts and copies the
 * resulting events into the buffers of both sides. Update runs these stages in that order, and
 * HandOut relies on the step just made.
 */
#include "engine/Contacts/ContactSystem.h"

#include "engine/Core/Log.h"
#include "engine/Ecs/Transforms.h"

namespace Engine {

void ContactSystem::Update(World& world) {
    static const Query Bodies = All<Collider, LocalTransform>();
    // The pairs in m_contacts stay too, so the next step still has something to tell Enter from
    // Stay by.
    if (world.FixedSteps() == 0) return;

    std::vector<Body> bodies(static_cast<size_t>(world.Count(Bodies)));
    const Lookup<StatefulTriggerEvent> listeners(world);
    const Lookup<Parent> parents(world);
    const Lookup<LocalToWorld> matrices(world);
    world.EachParallel(Bodies, [&](Entity entity, Place at, const Collider& collider, const LocalTransform& place) {
        const LocalToWorld* matrix = parents.Has(entity) ? matrices.Find(entity) : nullptr;
        // Each entity writes to its own slot, so the parallel calls need no lock and the order of
        // the query is kept.
        Body& body = bodies[static_cast<size_t>(at.Index)];
        body = matrix ? Body(collider, matrix->Value) : Body(collider, place.Position, place.Rotation, place.Scale);
        body.Entity = entity;
        body.Listens = listeners.Has(entity);
    });
    // Erasing keeps the order, which Step needs ascending by entity index.
    std::erase_if(bodies, [](const Body& body) { return !body.IsValid(); });

    m_contacts.Step(std::move(bodies), world.FixedSteps());
    HandOut(world);
}

void ContactSystem::HandOut(World& world) {
    static const Query Listeners = All<StatefulTriggerEvent>().EvenDisabled();
    world.Each(Listeners, [](Buffer<StatefulTriggerEvent> events) { events.Clear(); });

    const Lookup<StatefulTriggerEvent> listeners(world);
    const auto add = [&](Entity entity, const StatefulTriggerEvent& event, const char* refusal) {
        const Buffer<StatefulTriggerEvent> events = listeners.Buffer(entity);
        // The test comes before adding, so a buffer can reach 129 events; the next one is refused.
        if (events.Size() <= FullBuffer) return events.Add(event);
        // An entity is logged once in the life of this system, however many events it loses.
        if (!m_refused.insert(entity).second) return;
        char text[128];
        std::snprintf(text, sizeof text, refusal, events.Size(), entity.Index, entity.Version);
        Log::Error(text);
    };
    m_contacts.EachEvent([&add](const StatefulTriggerEvent& event) {
        add(event.EntityA, event, "-----> :  %d > 128 Buffer too much entity  [%d, %d] : StatefulTriggerEvent");
        add(event.EntityB, event, "------> : %d > 128 Buffer too much entiyt  [%d, %d] : StatefulTriggerEvent");
    });
}

}  // namespace Engine

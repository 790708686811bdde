/*
 * Brings units into the avoidance. Bakers turn scene objects into single units or into a group
 * with a template; the group system later replaces the group by copies of the template spread over
 * a circle. The init system registers units that carry an OrcaAgentInitComponent as agents of
 * their side and then takes that component away, so a unit is tried once. Units need an id above 0
 * to join.
 */
#include "engine/Core/Random.h"
#include "engine/Ecs/Transforms.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Avoidance/OrcaAgentAuthoring.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Simulation/AutoRemoval.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::World, Engine::LocalTransform;

// Makes new units agents of their side, before the other systems of the frame.
class OrcaAgentInitSystem : public Engine::System {
    // Units already marked with RemoveTag are left out, so they don't become agents on their way
    // out.
    const Engine::Query m_new =
        Engine::All<LocalTransform, UniqueIDComponent, SpeedComponent, OrcaAgentInitComponent>().None<RemoveTag>();
    void Create(World&) override { Require(m_new); }
    void Update(World& world) override {
        for (const Entity entity : world.Entities(m_new)) {
            const int32_t id = world.Get<UniqueIDComponent>(entity).identify;
            // Taken by value, because the component is removed below while its settings are still
            // needed.
            const OrcaAgentInitComponent from = world.Get<OrcaAgentInitComponent>(entity);
            // Until its side is switched on, a unit waits.
            if (id > 0 && OrcaUtils::IsWaiting(from.influence)) continue;
            // Removed before the outcome is known: a unit with a bad id or one that is refused
            // isn't tried again in the next frame.
            world.Remove<OrcaAgentInitComponent>(entity);
            // Such a unit didn't wait above either, so it is marked for removal even while its
            // side is off.
            if (id < 1) {
                world.Add<PrepareRemoveTag>(entity);
                continue;
            }
            // Speed and position are read at this moment, not when the unit was made, so one that
            // waited joins from where it stands now.
            const bool joined = OrcaUtils::RegisterAgent({.influence = from.influence,
                                                          .uniqueID = id,
                                                          .classifyID = from.classifyID,
                                                          .maxNeighbors = from.maxNeighbors,
                                                          .neighborDist = from.neighborDist,
                                                          .radius = from.radius,
                                                          .annulusObst = from.annulusObst,
                                                          .timeHorizon = from.timeHorizon,
                                                          .timeObst = from.timeObst,
                                                          .arriveDist = from.arriveDist,
                                                          .maxSpeed = world.Get<SpeedComponent>(entity).currentMove,
                                                          .position = world.Get<LocalTransform>(entity).Position,
                                                          .entity = entity});
            // A unit that was refused would take the agent of another one along when it goes.
            if (!joined) continue;
            // Both are added after success, so OrcaAgentTag marks units that really have an agent.
            world.Add(entity, OrcaAgentComponent{from.syncRot, from.influence});
            world.Add<OrcaAgentTag>(entity);
        }
    }
};
VARNOK_SYSTEM(OrcaAgentInitSystem);

class OrcaAgentGroupSystem : public Engine::System {
    const Engine::Query m_groups = Engine::All<OrcaAgentGroupComponent>();
    void Create(World&) override { Require(m_groups); }
    void Update(World& world) override {
        for (const Entity entity : world.Entities(m_groups)) {
            const OrcaAgentGroupComponent group = world.Get<OrcaAgentGroupComponent>(entity);
            // The depth comes from initialZ; that of initialPosition is dropped.
            const Engine::Vector3 centre(Engine::Vector2(group.initialPosition), group.initialZ);
            size_t number = 0;
            for (const Entity unit : world.Copy(group.cellEntity, group.cellCount)) {
                // Given ids are used first, new ones after they run out: with 5 units and 3 ids,
                // the first three take them and also get IdentifyRegisterTag, and the last two get
                // generated ids.
                if (group.uniqueIDs && number < group.uniqueIDs->size()) {
                    world.Add(unit, UniqueIDComponent{(*group.uniqueIDs)[number++]});
                    world.Add<IdentifyRegisterTag>(unit);
                } else
                    world.Add(unit, UniqueIDComponent{UniqueIdentifyManager::GenerateID()});
                world.Add(unit, PlaceIn(unit, centre, group.initialRadius));
            }
            // The template goes together with its group, after the copies are made. This also ends
            // the group's match with the query, so it spawns once.
            world.Destroy(group.cellEntity);
            world.Destroy(entity);
        }
    }

    // Somewhere in the circle, and looking out of it.
    static LocalTransform PlaceIn(Entity unit, Engine::Vector3 centre, float radius) {
        Engine::XorShift32 random = Engine::Jobs::RandomFor(0, unit.Index);
        const auto next = [&] { return random.Float(-0.5f, 0.5f); };
        // Drawn one by one in separate initializers, which fixes their order; as arguments of one
        // call it would be up to the compiler.
        const float x = next(), y = next(), z = next();
        // The direction is made in three dimensions and then loses its depth, which spreads units
        // inside the circle and not just along its rim. A way of (0.6, 0, 0.8) with radius 10
        // lands 6 from the centre.
        const Engine::Vector3 way = Engine::Normalize(Engine::Vector3(x, y, z));
        const Engine::Vector3 out(way.x * radius, way.y * radius, 0);
        return {centre + out, 1, Engine::LookRotation(Engine::Normalize(out))};
    }
};
VARNOK_SYSTEM(OrcaAgentGroupSystem);

// --- Units that scenes hold

ENGINE_REGISTER(OrcaAgentAuthoring, Authoring);
ENGINE_REGISTER(OrcaAgentGroupAuthoring, Authoring);

// Prepares a single unit for the init system, which makes it an agent once it also has a
// SpeedComponent. The two time settings are not part of the authoring and keep the defaults of
// OrcaAgentInitComponent.
const Engine::Baker<OrcaAgentAuthoring> OrcaAgentBaker([](const OrcaAgentAuthoring& from, World& world, Entity to) {
    world.Add(to, OrcaAgentInitComponent{.syncRot = from.syncRot,
                                         .influence = from.influence,
                                         .classifyID = from.classifyID,
                                         .maxNeighbors = from.maxNeighbors,
                                         .neighborDist = from.neighborDist,
                                         .radius = from.radius,
                                         .annulusObst = from.annulusObst,
                                         .arriveDist = from.arriveDist});
    // An id that the unit already has is kept.
    if (!world.Has<UniqueIDComponent>(to)) world.Add(to, UniqueIDComponent{UniqueIdentifyManager::GenerateID()});
    // liveTime is a duration, while the component holds the moment on the server's clock: at 1000
    // with liveTime 60, it holds 1060.
    world.Add(to, TimeToLiveComponent{SynchronizationTimeManager::GetServerTime() + from.liveTime});
    // Position in the plane and rotation stay as the scene has them; depth and scale are set anew.
    LocalTransform place = world.Get<LocalTransform>(to);
    place.Position.z = from.z;
    place.Scale = 1;
    world.Add(to, place);
});

const Engine::Baker<OrcaAgentGroupAuthoring> OrcaAgentGroupBaker([](const OrcaAgentGroupAuthoring& from, World& world,
                                                                    Entity to) {
    // Without a template or a positive count there is nothing to spawn, so the entity is destroyed
    // and gets no group component.
    if (!from.cellPrefab || from.count <= 0) {
        LogManager::Error(from.cellPrefab ? "Orca agent group bake count <= 0!"
                                          : "Orca agent group bake data is null!");
        return EntityBakerManager::DestroyEntity(world, to);
    }
    // The values follow the order of the fields in OrcaAgentGroupComponent, so the two must change
    // together. The template is baked here, once, and copied later. An empty id list becomes null,
    // which makes the group system generate all ids.
    world.Add(to, OrcaAgentGroupComponent{
                      from.count, SynchronizationTimeManager::GetServerTime() + from.liveTime, from.z, from.radius,
                      world.Get<LocalTransform>(to).Position, Engine::Bake(world, *from.cellPrefab, true),
                      from.uniqueIDs.empty() ? nullptr : std::make_shared<const std::vector<int32_t>>(from.uniqueIDs)});
});

}  // namespace
}  // namespace Varnok

/*
 * Makes stands out of prepared units and moves them around each other. The first system swaps the
 * init component for a StandAgentComponent and registers the unit's mind. The second copies all
 * stands into a field, builds its tree, computes the results in parallel and writes them back.
 * Stand and result are matched by position in the list alone, so both walks must meet the same
 * entities in the same order.
 */
#include "game/Rules/Motion/Stands.h"

#include "engine/Ecs/Transforms.h"
#include "engine/Jobs/Jobs.h"
#include "game/Rules/Agents/SoldierStateAgentB.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {

using Engine::Entity, Engine::LocalTransform, Engine::Vector3, Engine::World;

namespace {

const Engine::Query NewStands =
    Engine::All<UniqueIDComponent, SpeedComponent, StandOrcaInitComponent>().None<RemoveTag>();
const Engine::Query Stands = Engine::All<LocalTransform, SpeedComponent, TargetComponent, StandAgentComponent>()
                                 .None<RemoveTag, GhostTag, IgnoreMoveTag>();

}  // namespace

void StandOrcaInitSystem::Create(World&) {
    Require(NewStands);
}
void StandOrcaInitSystem::Update(World& world) {
    for (const Entity entity : world.Entities(NewStands)) {
        // A copy, since the component is removed in the next line and its values are needed after
        // that. The early removal also keeps a unit with a bad id from coming up again.
        const StandOrcaInitComponent from = world.Get<StandOrcaInitComponent>(entity);
        world.Remove<StandOrcaInitComponent>(entity);
        const int32_t id = world.Get<UniqueIDComponent>(entity).identify;
        // Ids start at 1. A unit without one is marked for removal before a mind is registered for
        // it.
        if (id < 1) {
            world.Add<PrepareRemoveTag>(entity);
            continue;
        }
        // Without a controller the unit still becomes a stand, just without a mind.
        if (const auto minds = SoldierStateController::Instance())
            minds->RegisterAgent({from.influence, id, from.classifyID, entity});
        StandAgentComponent stand;
        stand.movable = true;
        stand.layerOccupation = from.layerOccupation;
        stand.layerIgnore = from.layerIgnore;
        stand.maxNeighbors = from.maxNeighbors;
        stand.neighborDist = from.neighborDist;
        stand.radius = from.radius;
        // Obstacles may get a wider berth than other agents: radius 0.5 and annulusObst 0.25 make
        // 0.75.
        stand.radiusObst = from.radius + from.annulusObst;
        if (from.timeHorizon > 0) stand.timeHorizon = from.timeHorizon;
        if (from.timeObst > 0) stand.timeHorizonObst = from.timeObst;
        world.Add(entity, stand);
        world.Add<StandOrcaComponent>(entity);
    }
}

void StandOrcaSystem::Create(World&) {
    Require(Stands);
}
void StandOrcaSystem::Update(World& world) {
    m_field.Agents.clear();
    world.Each(Stands, [&](const LocalTransform& place, const SpeedComponent& speed, const TargetComponent& aim,
                           StandAgentComponent& stand) {
        // Must come before the traits are copied into the agent below, or the field would work
        // with the speed of the last frame.
        stand.maxSpeed = speed.currentMove;
        const LocalTransform* target = stand.movable ? world.Find<LocalTransform>(aim.Target()) : nullptr;
        // Equal positions give no direction to normalize. Otherwise the wish is full speed at the
        // target: for one that is (3, 4) away on the XY plane and maxSpeed 2, it is (1.2, 1.6).
        if (target && target->Position != place.Position)
            stand.prefVelocity =
                Project(stand.axis, Engine::Normalize(target->Position - place.Position) * stand.maxSpeed);
        AgentData& agent = m_field.Agents.emplace_back();
        // Copies just the AgentTraits part of the stand; the other values follow one by one
        // because they must be projected or lie outside it.
        static_cast<AgentTraits&>(agent) = stand;
        agent.position = Project(stand.axis, place.Position);
        agent.baseline = Baseline(stand.axis, place.Position);
        agent.velocity = Project(stand.axis, stand.worldVelocity);
        agent.prefVelocity = stand.prefVelocity;
        agent.externalForce = stand.externalForce;
    });
    m_field.BuildTree();
    // One result per agent, sized before the jobs start, because they share this vector.
    m_results.resize(m_field.Agents.size());

    // The job takes two obstacle fields; both are this empty one, so stands meet no obstacles.
    static const ObstacleField none;
    const OrcaLinesJob lines{world.Delta(), world.Delta(), &m_field, {&none, &none}, &m_results};
    Engine::Jobs::For(static_cast<int>(m_results.size()), 64, [&](int index) { lines.Execute(index); });

    size_t number = 0;
    world.Each(Stands, [&](LocalTransform& place, StandAgentComponent& stand) {
        const AgentDataResult& result = m_results[number++];
        // The results are two-dimensional, so the old vector goes in along with them.
        place.Position = Unproject(stand.axis, result.position, place.Position);
        stand.worldVelocity = Unproject(stand.axis, result.velocity, stand.worldVelocity);
    });
}

}  // namespace Varnok

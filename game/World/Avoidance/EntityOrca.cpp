/*
 * Moves a crowd of units round each other and round obstacles. Agents are flattened onto the
 * crowd's plane into one array, the line job finds a result for each, and the apply job turns the
 * results into world places, which Apply hands to agents and units. Index i means the same agent
 * in the locked list, the field, the results, the places and the layers, so the locked list has to
 * stay as it is until Apply is done.
 */
#include "game/World/Avoidance/EntityOrca.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Avoidance/AgentRequests.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/GamePause.h"

namespace Varnok {

using Engine::Vector3;

// The lines come last because their Prepare fetches the fields of the other three. A deriving
// class adds its own step in its constructor, which runs after this one, so that step stands
// behind the lines.
OrcaChain::OrcaChain() {
    for (AbstractProcessor* child :
         std::initializer_list<AbstractProcessor*>{&m_StaticObstacles, &m_DynamicObstacles, &m_Agents, &m_OrcaLines})
        Add(*child);
}

void EntityAgentProvider::Prepare(AgentKdTreeJob& job, float) {
    m_field.Agents.resize(m_LockedAgents.size());
    for (size_t i = 0; i < m_LockedAgents.size(); ++i) {
        const EntityAgent& agent = *m_LockedAgents[i];
        AgentData& data = m_field.Agents[i];
        // Copies just the traits that both types share; the fields below differ, since they lie in
        // the plane and not in the world.
        static_cast<AgentTraits&>(data) = agent;
        data.baseline = Baseline(m_Plane, agent.position);
        data.position = Project(m_Plane, agent.position);
        data.prefVelocity = Project(m_Plane, agent.prefVelocity);
        data.velocity = Project(m_Plane, agent.velocity);
        data.externalForce = Project(m_Plane, agent.externalForce);
    }
    job.field = &m_field;
}

int EntityOrcaLines::Prepare(OrcaLinesJob& job, float delta) {
    AgentField& field = TryGetFirstInCompound<EntityAgentProvider>(true)->GetField();
    // Sized before the job starts, so that a worker writes to its own index and the vector never
    // grows meanwhile.
    m_Results.resize(field.Agents.size());
    job = {.deltaTime = Engine::Time::Delta(),
           .timestep = delta,
           .agents = &field,
           .obstacles = {&TryGetFirstInCompound<StaticObstacleProvider>(true)->GetField(),
                         &TryGetFirstInCompound<DynamicObstacleProvider>(true)->GetField()},
           .results = &m_Results};
    return static_cast<int>(m_Results.size());
}

void EntityOrcaApplyJob::Execute(int index) const {
    const auto i = static_cast<size_t>(index);
    const AgentDataResult& result = (*inputResults)[i];
    const float radius = (*agents)[i].radius;
    AgentPlace& place = (*places)[i];
    const std::optional<LayerAutoYZComponent>& layer = (*layerData)[i];
    const Vector3 from = place.worldPosition;
    Vector3 to = Unproject(plane, result.position, from);
    if (layer) to.z = layer->adjustMode == LayerAdjustMode::FixedZ ? layer->z : layer->ComputeZ(to.x, to.y);
    if (!layer || !(layer->bFly || layer->ignoreBlock)) {
        // Rectangles are tested at the height of the feet. With fixOffY at -0.5, a unit at y 3 is
        // tested at 2.5, and the shift is taken back after the loop.
        const float feet = layer ? layer->fixOffY : 0;
        to.y += feet;
        for (const RectObstacle& obstacle : *mRectObstacles) {
            if (!obstacle.Blocks(layer && layer->bFriend)) continue;
            // Kept to learn which way PushOut went. Pushed from x 2 to x 3, the unit ends at 2.9;
            // one that was not pushed has no direction and stays. Later rectangles work on the
            // place that earlier ones left.
            const Vector3 inside = to;
            obstacle.PushOut(to, radius);
            // Back to the border, where a unit slides on: beyond it, it would walk in again and tremble.
            to -= 0.1f * Engine::Normalize(to - inside);
        }
        to.y -= feet;

        const auto leaves = [&](Vector3 target) { return mMoveRange.CheckMoveOut(from, target, radius); };
        // At the border of the move range a unit slides instead of stopping. With the limit at x
        // 10, a step from (9, 0) to (11, 1) becomes (9, 1). If both single steps would leave, the
        // place keeps the old position and velocity from Prepare. If neither would, as can happen
        // in a circle, x wins.
        if (leaves(to)) {
            const Vector3 sideways(to.x, from.y, to.z), upright(from.x, to.y, to.z);
            if (leaves(sideways) && leaves(upright)) return;
            to = leaves(sideways) ? upright : sideways;
        }
    }
    place.worldPosition = to;
    place.worldVelocity = Unproject(plane, result.velocity, place.worldVelocity);
}

int EntityOrcaApply::Prepare(EntityOrcaApplyJob& job, float delta) {
    auto& provider = *TryGetFirstInCompound<EntityAgentProvider>(true);
    const auto& agents = provider.GetField().Agents;
    const auto& locked = provider.GetLockedAgents();
    m_timestep = delta;
    m_places.resize(agents.size());
    // Clears the layers of the pass before: the vector is kept, and an agent without the component
    // must not inherit another one's.
    m_layers.assign(agents.size(), std::nullopt);
    for (size_t i = 0; i < agents.size(); ++i) {
        m_places[i] = {locked[i]->position, locked[i]->velocity};
        if (!EntityWorldManager::Initialized()) continue;
        if (const auto* layer = EntityWorldManager::World().Find<LayerAutoYZComponent>(locked[i]->entity))
            m_layers[i] = *layer;
    }
    EntityWorldManager::CloneRectObstacles(m_rectObstacles);
    job = {m_Plane,
           &TryGetFirstInCompound<EntityOrcaLines>(true)->GetResults(),
           &agents,
           &m_places,
           &m_layers,
           &m_rectObstacles,
           EntityWorldManager::ms_MoveRange};
    return static_cast<int>(agents.size());
}

void EntityOrcaApply::Apply(EntityOrcaApplyJob&) {
    // The results of a finished job are dropped here, and agents and units stay where they were.
    if (!msEnable || !EntityWorldManager::Initialized() || GamePause::Pause()) return;
    Engine::World& world = EntityWorldManager::World();
    const auto& locked = TryGetFirstInCompound<EntityAgentProvider>(true)->GetLockedAgents();
    for (size_t i = 0; i < locked.size(); ++i) {
        EntityAgent& agent = *locked[i];
        auto* place = world.Find<Engine::LocalTransform>(agent.entity);
        // Something else moves this unit, so the agent follows it; its velocity is left alone.
        if (place && world.Has<IgnoreOrcaTag>(agent.entity)) {
            agent.position = place->Position;
            continue;
        }
        agent.position = m_places[i].worldPosition;
        agent.velocity = m_places[i].worldVelocity;
        if (!place) continue;
        place->Position = agent.position;
        const auto* component = world.Find<OrcaAgentComponent>(agent.entity);
        // A unit that wants to go nowhere has no direction to look in and keeps its rotation.
        if (!component || !component->syncRot || agent.prefVelocity == Vector3()) continue;
        const auto* speed = world.Find<SpeedComponent>(agent.entity);
        // Turns part of the way per pass: currentTurn 5 and a timestep of 0.02 give a tenth.
        // Without a speed the share is 0, and the unit doesn't turn.
        place->Rotation = Engine::Slerp(place->Rotation, Engine::LookRotation(agent.prefVelocity),
                                        speed ? speed->currentTurn * m_timestep : 0);
    }
}

}  // namespace Varnok

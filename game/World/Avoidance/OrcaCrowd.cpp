/*
 * Keeps agents in two places, the simulation's group and a map by unique id: lookups by id go
 * through the map, while ForEach walks the group. Joining, unregistering and clearing change both,
 * so that they stay in step. Obstacles go straight into one of the simulation's two groups.
 */
#include "game/World/Avoidance/OrcaCrowd.h"

#include "game/World/Avoidance/OrcaUtils.h"

namespace Varnok {

void OrcaCrowd::Clear() {
    ClearObstacles();
    ClearAgents();
    ClearRaycasts();
    // Completes a pass, and forgets the time that has been gathered for the next.
    m_Simulation.Lock();
    m_Simulation.Unlock();
}

void OrcaCrowd::ClearAgents() {
    m_Simulation.Agents.Clear();
    m_Agents.clear();
}

void OrcaCrowd::ClearObstacles() {
    // Virtual, so that a derived crowd's own version runs here, and through Clear as well.
    ClearStaticObstacles();
    ClearDynamicObstacles();
}

// The id must be free: the map's entry would be overwritten without the former agent being taken
// out of the group.
void OrcaCrowd::Join(const Agent& agent, const AgentParameter& parameter) {
    agent->position = parameter.position;
    agent->uniqueID = parameter.uniqueID;
    agent->entity = parameter.entity;
    agent->maxNeighbors = parameter.maxNeighbors;
    agent->neighborDist = parameter.neighborDist;
    agent->radius = parameter.radius;
    agent->radiusObst = parameter.radius + parameter.annulusObst;
    // A time of 0 must not get through, because the solver divides by the horizon; the agent keeps
    // the one it has.
    if (parameter.timeHorizon > 0) agent->timeHorizon = parameter.timeHorizon;
    if (parameter.timeObst > 0) agent->timeHorizonObst = parameter.timeObst;
    agent->maxSpeed = parameter.maxSpeed;
    m_Simulation.Agents.Add(agent);
    m_Agents[parameter.uniqueID] = agent;
}

void OrcaCrowd::CastRays() const {
    m_Raycasts.Cast(m_Simulation.Plane, m_Simulation.Agents, m_Simulation.StaticObstacles,
                    m_Simulation.DynamicObstacles);
}

void OrcaCrowd::UnregisterAgent(int32_t uniqueID) {
    // This copy of the pointer keeps the agent alive until it is out of both containers.
    const Agent agent = FindAgent(uniqueID);
    if (!agent) return;
    m_Simulation.Agents.Remove(*agent);
    m_Agents.erase(uniqueID);
}

OrcaCrowd::Agent OrcaCrowd::FindAgent(int32_t uniqueID) const {
    const auto found = m_Agents.find(uniqueID);
    return found == m_Agents.end() ? nullptr : found->second;
}

Engine::Entity OrcaCrowd::FindEntity(int32_t uniqueID) const {
    const Agent agent = FindAgent(uniqueID);
    return agent ? agent->entity : Engine::Entity();
}

bool OrcaCrowd::FindPosition(int32_t uniqueID, Vector3& position) const {
    const Agent agent = FindAgent(uniqueID);
    // Written for an unknown id too, so that only the returned value tells a miss from a real
    // position.
    position = agent ? agent->position : Vector3();
    return agent != nullptr;
}

AgentMoveData OrcaCrowd::GetMoveData(int32_t uniqueID) const {
    const Agent agent = FindAgent(uniqueID);
    return agent ? agent->moveData : AgentMoveData();
}

void OrcaCrowd::ForEach(const std::function<void(EntityAgent&)>& action) const {
    const std::vector<Agent> agents = m_Simulation.Agents.GetVertices();  // the action may remove some
    for (const Agent& agent : agents) action(*agent);
}

std::shared_ptr<Obstacle> OrcaCrowd::AddObstacle(const ObstacleParameter& parameter) {
    if (!parameter.IsValid()) return nullptr;
    ObstacleGroup& group = parameter.dynamic ? m_Simulation.DynamicObstacles : m_Simulation.StaticObstacles;
    // The plane is read now, so SetAxis has to come before the obstacles are added.
    return group.Add(parameter.vertices, OrcaUtils::IsInverse(m_Simulation.Plane));
}

}  // namespace Varnok

/*
 * Keeps the agents and obstacles of a crowd simulation and drives the friend and opponent crowds
 * in each frame. Both are scheduled before the World phase's own work and completed after it.
 * Agents live in the simulation and, by unique ID, in m_Agents; registering, unregistering and
 * clearing must change both together. Other code finds an agent by its ID and reads its entity,
 * position or move data from there.
 */
#include "game/DuveDez/Varnok/Avoidance/EntityOrcaController.h"

#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/Varnok/Avoidance/OrcaUtils.h"
#include "game/DuveDez/Varnok/Scenes/GameManager.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"

namespace Varnok {
namespace {

// The crowds walk while the systems of the battle run.
constexpr int BeforeWorld = -1, AfterWorld = 1;
[[maybe_unused]] const int s_schedule = Engine::Frame::Join(
    Engine::FramePhase::World,
    [] {
        OrcaFriendController::Instance().Schedule(Engine::Time::Delta());
        OrcaOpponentController::Instance().Schedule(Engine::Time::Delta());
    },
    BeforeWorld);
[[maybe_unused]] const int s_complete = Engine::Frame::Join(
    Engine::FramePhase::World,
    [] {
        // Runs even when Schedule has started nothing, for instance during a pause.
        OrcaFriendController::Instance().TryComplete();
        OrcaOpponentController::Instance().TryComplete();
    },
    AfterWorld);

}  // namespace

void EntityOrcaController::Schedule(float delta) {
    // While paused, the frame's delta isn't handed on, so the crowd doesn't catch up on that time
    // afterwards.
    if (EntityWorldManager::Initialized() && !GameManager::Pause() && m_Simulation.Agents.GetCount() > 0)
        m_Simulation.Schedule(delta);
}

void EntityOrcaController::Exit() {
    // From here on RegisterAgent and AddObstacle refuse new entries until m_Enabled is set again.
    m_Enabled = false;
    Clear();
}

void EntityOrcaController::Clear() {
    ClearObstacles();
    ClearAgents();
    // Completes a pass, and forgets the time that has been gathered for the next.
    m_Simulation.Lock();
    m_Simulation.Unlock();
}

void EntityOrcaController::ClearAgents() {
    m_Simulation.Agents.Clear();
    // The map has to go with the group, or FindAgent would return agents that are no longer
    // simulated.
    m_Agents.clear();
}

void EntityOrcaController::ClearObstacles() {
    ClearStaticObstacles();
    ClearDynamicObstacles();
}

void EntityOrcaController::ClearStaticObstacles() {
    m_Simulation.StaticObstacles.Clear();
    // These two belong to EntityWorldManager and not to this controller, so clearing one crowd's
    // static obstacles resets them for all who use them.
    EntityWorldManager::m_MainRectObstacles.clear();
    EntityWorldManager::ms_MoveRange.InitClear();
}

bool EntityOrcaController::RegisterAgent(const AgentParameter& parameter) {
    // A disabled controller and an ID already in use are both refused, with the same message.
    // Replacing an agent takes UnregisterAgent first.
    if (!m_Enabled || m_Agents.contains(parameter.uniqueID)) {
        LogManager::FormatError("EntityOrcaController repeat to register agent: {0}", parameter.uniqueID);
        return false;
    }
    const Agent agent = m_Simulation.Agents.Add(parameter.position);
    agent->uniqueID = parameter.uniqueID;
    agent->entity = parameter.entity;
    agent->maxNeighbors = parameter.maxNeighbors;
    agent->neighborDist = parameter.neighborDist;
    agent->radius = parameter.radius;
    // Obstacles can be given a wider berth than other agents: a radius of 0.5 with an annulus of
    // 0.25 makes 0.75.
    agent->radiusObst = parameter.radius + parameter.annulusObst;
    // Zero or less keeps the value that the agent was created with; the same goes for timeObst.
    if (parameter.timeHorizon > 0) agent->timeHorizon = parameter.timeHorizon;
    if (parameter.timeObst > 0) agent->timeHorizonObst = parameter.timeObst;
    agent->maxSpeed = parameter.maxSpeed;
    // The first move order is the agent's own position, so it has a valid target before anyone
    // directs it.
    agent->moveData = {EMoveState::eSetPosition, Engine::Vector2(parameter.position), 0};
    m_Agents[parameter.uniqueID] = agent;
    // The player's own entity is left out of the soldiers, though it is an agent like the others.
    if (parameter.influence == InfluenceMode::Friend && parameter.entity != PlayerSelfDatabase::entity)
        OrcaUtils::RegisterSoldier(agent, parameter.classifyID);
    return true;
}

void EntityOrcaController::UnregisterAgent(int32_t uniqueID) {
    // An unknown ID is ignored, so calling this twice does no harm.
    const Agent agent = FindAgent(uniqueID);
    if (!agent) return;
    m_Simulation.Agents.Remove(*agent);
    m_Agents.erase(uniqueID);
}

EntityOrcaController::Agent EntityOrcaController::FindAgent(int32_t uniqueID) const {
    const auto found = m_Agents.find(uniqueID);
    return found == m_Agents.end() ? nullptr : found->second;
}

Engine::Entity EntityOrcaController::FindEntity(int32_t uniqueID) const {
    const Agent agent = FindAgent(uniqueID);
    return agent ? agent->entity : Engine::Entity();
}

bool EntityOrcaController::FindPosition(int32_t uniqueID, Vector3& position) const {
    const Agent agent = FindAgent(uniqueID);
    // The position is overwritten with zeros if there is no such agent, so check the result before
    // using it.
    position = agent ? agent->position : Vector3();
    return agent != nullptr;
}

AgentMoveData EntityOrcaController::GetMoveData(int32_t uniqueID) const {
    const Agent agent = FindAgent(uniqueID);
    // An unknown ID gives default move data, which can't be told apart from an agent that holds
    // the same values.
    return agent ? agent->moveData : AgentMoveData();
}

void EntityOrcaController::ForEach(const std::function<void(EntityAgent&)>& action) {
    // Walking a copy keeps the loop valid, but an agent removed by an earlier call still gets its
    // turn.
    const std::vector<Agent> agents = m_Simulation.Agents.GetVertices();  // the action may remove some
    for (const Agent& agent : agents) action(*agent);
}

void EntityOrcaController::StopMoveAll() {
    // Clears a flag on each agent and leaves its move data alone; agents registered later aren't
    // affected.
    ForEach([](EntityAgent& agent) { agent.movable = false; });
}

std::shared_ptr<Obstacle> EntityOrcaController::AddObstacle(const ObstacleParameter& parameter) {
    if (!m_Enabled || !parameter.IsValid()) return nullptr;
    // The group chosen here decides what removes the obstacle later: ClearStaticObstacles leaves
    // dynamic ones standing.
    ObstacleGroup& group = parameter.dynamic ? m_Simulation.DynamicObstacles : m_Simulation.StaticObstacles;
    // The plane of the simulation decides whether the vertices are taken in inverse order.
    return group.Add(parameter.vertices, OrcaUtils::IsInverse(m_Simulation.Plane));
}

std::shared_ptr<Obstacle> EntityOrcaController::AddStaticObstacle(const ObstacleGroup::Points& points,
                                                                  float thickness) {
    // Goes straight to the static group, without the checks for m_Enabled and valid parameters
    // that AddObstacle makes.
    return m_Simulation.StaticObstacles.AddObstacle(points, thickness);
}

void EntityOrcaController::RemoveStaticObstacle(const std::shared_ptr<Obstacle>& obstacle) {
    // Searches the static group alone, so an obstacle added as dynamic isn't handled here.
    m_Simulation.StaticObstacles.Remove(obstacle);
}

}  // namespace Varnok

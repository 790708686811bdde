/*
 * Fills a simulation with random obstacles and agents, then steers the agents in each frame. A
 * setup's Start calls Begin first, which sets the plane, seeds the generator and places the
 * obstacles, and then adds its agents. Update schedules a pass and asks the derived class to steer
 * each agent by its index; LateUpdate takes the results if they are ready. Obstacles and agents
 * draw from one generator, so the order of the draws decides what a seed yields.
 */
#include "game/World/Avoidance/OrcaSetups.h"

#include "engine/Core/Time.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(OrcaDemonstration, Engine::Component);
ENGINE_REGISTER(OrcaSetup, OrcaDemonstration);
ENGINE_REGISTER(OrcaRingSetup, OrcaDemonstration);

void OrcaDemonstration::Begin(Vector2 min, Vector2 max) {
    m_Simulation.Plane = axis;
    m_random.Seed(static_cast<uint32_t>(seed));
    AddObstacles(m_Simulation.StaticObstacles, staticObstacleCount, min, max);
    // Seeding anew keeps the moving obstacles the same however many standing ones were drawn
    // before. The agents get no seed of their own: their draws go on from here and shift with
    // dynamicObstacleCount.
    m_random.Seed(static_cast<uint32_t>(seed) + 10);
    AddObstacles(m_Simulation.DynamicObstacles, dynamicObstacleCount, min, max);
}

// Each is a half circle with sides of any length.
void OrcaDemonstration::AddObstacles(ObstacleGroup& group, int count, Vector2 min, Vector2 max) {
    for (int i = 0; i < count; ++i) {
        // A draw of 5 gives 4 sides, each turned 45 degrees further than the last, and 5 points
        // with the starting one.
        const int sides = m_random.Int(minObstacleEdgeCount, maxObstacleEdgeCount) - 1;
        Vector2 place(m_random.Float(min.x, max.x), m_random.Float(min.y, max.y));
        const float x = m_random.Float(-2, 2), y = m_random.Float(-2, 2);
        float angle = std::atan2(y, x);
        ObstacleGroup::Points points{InPlane(place)};
        for (int side = 0; side < sides; ++side) {
            angle += Engine::Pi / static_cast<float>(sides);
            place += Vector2(std::cos(angle), std::sin(angle)) * m_random.Float(1, maxObstacleRadius);
            points.push_back(InPlane(place));
        }
        group.Add(points, axis != AxisPair::XY);
    }
}

EntityAgent& OrcaDemonstration::AddAgent(Vector2 place, bool isLargest) {
    EntityAgent& agent = *m_Simulation.Agents.Add(Object().Position() + InPlane(place));
    agent.movable = true;
    // With maxAgentRadius 5 the random radius lies between 0.5 and 5.5, so it can exceed that of
    // the "largest".
    agent.radius = isLargest ? maxAgentRadius : m_random.Float(0, maxAgentRadius) + 0.5f;
    agent.radiusObst = agent.radius + m_random.Float(0, maxAgentRadius);
    return agent;
}

void OrcaDemonstration::Update() {
    m_Simulation.Schedule(Engine::Time::Delta());
    for (int i = 0; i < Agents().GetCount(); ++i) Steer(*Agents().GetVertex(i), i);
}
void OrcaDemonstration::LateUpdate() {
    // Obstacles move only once a pass has ended, not while one is under way.
    if (!m_Simulation.TryComplete()) return;
    const float most = Engine::Time::Delta() * 50;
    for (int i = 0; i < m_Simulation.DynamicObstacles.GetCount(); ++i) {
        const float x = m_random.Float(-most, most), y = m_random.Float(-most, most);
        m_Simulation.DynamicObstacles.GetObstacle(i)->Offset({x, y, 0});
    }
}

void OrcaSetup::Start() {
    Begin(min, max);
    for (int i = 0; i < agentCount; ++i) {
        const float x = m_random.Float(0, 1), y = m_random.Float(0, 1);
        AddAgent({x, y}, false);
    }
}
void OrcaSetup::Steer(EntityAgent& agent, int number) {
    const Vector3 goal = target ? target->Position() : Vector3();
    // Agent 0 gets 0.5 and agent 999 gets 500.
    agent.maxSpeed = static_cast<float>(number + 1) * 0.5f;
    agent.prefVelocity = Engine::Normalize(goal - agent.position) * agent.maxSpeed;
}

void OrcaRingSetup::Start() {
    // The ring is 1.5 times this radius, which leaves each agent 3 * maxAgentRadius of its
    // circumference. With 100 agents of radius 5 that is about 15 units for a width of 10, so
    // neighbours start apart.
    const float radius = maxAgentRadius * static_cast<float>(agentCount) / Engine::Pi;
    Begin(Vector2(-radius), Vector2(radius));
    for (int i = 0; i < agentCount; ++i) {
        const float angle = 2 * Engine::Pi * static_cast<float>(i) / static_cast<float>(agentCount);
        // Steer looks targets up by the agent's index, so they must be stored in the order in
        // which the agents are added.
        m_Targets.push_back(
            -AddAgent(1.5f * radius * Vector2(std::sin(angle), std::cos(angle)), uniqueRadius).position);
    }
}
void OrcaRingSetup::Steer(EntityAgent& agent, int number) {
    const Vector3 way = m_Targets[static_cast<size_t>(number)] - agent.position;
    // Slows down within maxSpeed units of the target. At 10 units and a maxSpeed of 20, part is
    // 0.5: the agent wants 10, but its limit is 5. The check avoids a division by zero.
    const float part = maxSpeed > 0 ? std::min(glm::length(way) / maxSpeed, 1.0f) : 1;
    agent.maxSpeed = maxSpeed * part * part;
    agent.prefVelocity = Engine::Normalize(way) * (maxSpeed * part);
    if (number % 3 == 0) agent.timeHorizon = 0.0001f;  // only looks out when it touches somebody
}

}  // namespace Varnok

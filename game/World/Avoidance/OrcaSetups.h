#pragma once

#include "engine/Core/Random.h"
#include "engine/Scene/SceneObject.h"
#include "game/World/Avoidance/Orca.h"

// Crowds to look at, among obstacles that chance makes: the same ones for the same seed. `./play --scene Ring` shows
// one.
namespace Varnok {

class OrcaDemonstration : public Engine::Component {
public:
    void Update() override;
    void LateUpdate() override;
    const EntityAgentGroup& Agents() const { return m_Simulation.Agents; }
    const ObstacleGroup& Walls() const { return m_Simulation.StaticObstacles; }

    int32_t seed = 55555;
    AxisPair axis = AxisPair::XY;
    int32_t agentCount = 0;
    float maxAgentRadius = 5;
    int32_t staticObstacleCount = 10, dynamicObstacleCount = 20;
    int32_t minObstacleEdgeCount = 2, maxObstacleEdgeCount = 10;  // less than the second
    float maxObstacleRadius = 5;                                  // their longest side
    ENGINE_RECORD(OrcaDemonstration, seed, axis, agentCount, maxAgentRadius, staticObstacleCount, dynamicObstacleCount,
                  minObstacleEdgeCount, maxObstacleEdgeCount, maxObstacleRadius)

protected:
    using Vector2 = Engine::Vector2;
    using Vector3 = Engine::Vector3;

    Vector3 InPlane(Vector2 place) const { return Unproject(axis, place, {}); }
    // Obstacles begin in this rectangle.
    void Begin(Vector2 min, Vector2 max);
    EntityAgent& AddAgent(Vector2 place, bool isLargest);
    virtual void Steer(EntityAgent& agent, int number) = 0;  // counted from 0

    Engine::Random m_random{0};
    Orca m_Simulation;

private:
    void AddObstacles(ObstacleGroup& group, int count, Vector2 min, Vector2 max);
};

// All want to be where the target is; each is faster than the one before.
class OrcaSetup final : public OrcaDemonstration {
public:
    OrcaSetup() { agentCount = 1000; }
    void Start() override;

    Engine::Ref<Engine::SceneObject> target;  // none: the middle of the world
    Vector2 min{-100, -100}, max{100, 100};
    ENGINE_RECORD_OF(OrcaSetup, OrcaDemonstration, target, min, max)

private:
    void Steer(EntityAgent& agent, int number) override;
};

// Agents on a ring, each of which wants to be on the other side.
class OrcaRingSetup final : public OrcaDemonstration {
public:
    OrcaRingSetup() {
        agentCount = 100;
        maxObstacleEdgeCount = 50;
        maxObstacleRadius = 10;
    }
    void Start() override;

    bool uniqueRadius = false;  // all are equally large
    float maxSpeed = 20;
    ENGINE_RECORD_OF(OrcaRingSetup, OrcaDemonstration, uniqueRadius, maxSpeed)

private:
    void Steer(EntityAgent& agent, int number) override;
    std::vector<Vector3> m_Targets;
};

}  // namespace Varnok

#pragma once

#include <functional>
#include <unordered_map>

#include "game/World/Avoidance/EntityOrca.h"
#include "game/World/Avoidance/Raycasts.h"

namespace Varnok {

// With what a unit joins the avoidance.
struct AgentParameter {
    InfluenceMode influence = InfluenceMode::Neutrality;
    int32_t uniqueID = 0;
    int32_t classifyID = 0;  // its row among the soldiers or monsters
    int32_t maxNeighbors = 0;
    float neighborDist = 0;
    float radius = 0, annulusObst = 0;    // the second is added against obstacles
    float timeHorizon = 0, timeObst = 0;  // 0 for the usual ones
    float arriveDist = 0;
    float maxSpeed = 0;
    Engine::Vector3 position{};
    Engine::Entity entity{};
};

struct ObstacleParameter {
    bool dynamic = false;
    ObstacleGroup::Points vertices;
    bool IsValid() const { return vertices.size() > 1; }
};

// Agents that are known by their unique ids, and what is in their way. About an id that isn't there questions get
// nothing, and changes do nothing. Main thread only; workers see copies, so that all of this may be called at any time,
// and counts from the next pass on.
class OrcaCrowd {
public:
    using Vector3 = Engine::Vector3;
    using Agent = std::shared_ptr<EntityAgent>;
    struct SyncData {
        bool movable = false, navigation = false;
    };

    // Everybody and everything. A pass that is under way ends.
    void Clear();
    void ClearAgents();
    void ClearObstacles();
    virtual void ClearStaticObstacles() { m_Simulation.StaticObstacles.Clear(); }
    void ClearDynamicObstacles() { m_Simulation.DynamicObstacles.Clear(); }
    void SetAxis(AxisPair plane) { m_Simulation.Plane = plane; }

    void UnregisterAgent(int32_t uniqueID);
    // Null when there is none.
    Agent FindAgent(int32_t uniqueID) const;
    Engine::Entity FindEntity(int32_t uniqueID) const;
    bool FindPosition(int32_t uniqueID, Vector3& position) const;
    AgentMoveData GetMoveData(int32_t uniqueID) const;
    void ForEach(const std::function<void(EntityAgent&)>& action) const;
    int GetCount() const { return m_Simulation.Agents.GetCount(); }

    void ChangePosition(int32_t id, Vector3 position) { Set(id, &EntityAgent::position, position); }
    void ChangePrefVelocity(int32_t id, Vector3 velocity) { Set(id, &EntityAgent::prefVelocity, velocity); }
    void ChangeVelocity(int32_t id, Vector3 velocity) { Set(id, &EntityAgent::velocity, velocity); }
    void ChangeExternalForce(int32_t id, Vector3 force) { Set(id, &EntityAgent::externalForce, force); }
    void ChangeMovable(int32_t id, bool movable) { Set(id, &EntityAgent::movable, movable); }
    void ChangeSpeed(int32_t id, float speed) { Set(id, &EntityAgent::maxSpeed, speed); }
    void SetIgnoreDynamic(int32_t id, bool ignore) { Set(id, &EntityAgent::ignoreDynamic, ignore); }
    void SetCollisionEnable(int32_t id, bool enable) { Set(id, &EntityAgent::collisionEnabled, enable); }
    void SetMoveData(int32_t id, const AgentMoveData& data) { Set(id, &EntityAgent::moveData, data); }
    void ChangeData(int32_t id, const SyncData& data) {
        Set(id, &EntityAgent::movable, data.movable);
        Set(id, &EntityAgent::navigationEnabled, data.navigation);
    }

    // Null when there are too few points.
    std::shared_ptr<Obstacle> AddObstacle(const ObstacleParameter& parameter);
    void AddRaycast(const RaycastParameter& parameter) { m_Raycasts.Add(parameter, m_Simulation.Plane); }
    void ClearRaycasts() { m_Raycasts.Clear(); }
    const RaycastGroup& Raycasts() const { return m_Raycasts; }

protected:
    explicit OrcaCrowd(OrcaChain& simulation) : m_Simulation(simulation) {}
    ~OrcaCrowd() = default;

    bool Holds(int32_t uniqueID) const { return m_Agents.contains(uniqueID); }
    void Join(const Agent& agent, const AgentParameter& parameter);
    void CastRays() const;  // in each frame

    OrcaChain& m_Simulation;
    RaycastGroup m_Raycasts;

private:
    template <class Owner, class T>
    void Set(int32_t uniqueID, T Owner::*field, const T& value) {
        if (const Agent agent = FindAgent(uniqueID)) (*agent).*field = value;
    }

    std::unordered_map<int32_t, Agent> m_Agents;
};

}  // namespace Varnok

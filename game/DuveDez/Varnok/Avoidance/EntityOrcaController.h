#pragma once

#include <functional>
#include <unordered_map>

#include "game/DuveDez/Varnok/Avoidance/EntityOrca.h"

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

// A crowd whose members walk round each other and round obstacles. Its units are known by their unique ids; about an id
// that isn't there questions get nothing, and changes do nothing. Main thread only; workers see copies, so that all of
// this may be called at any time, and counts from the next pass on.
class EntityOrcaController {
public:
    using Vector3 = Engine::Vector3;
    using Agent = std::shared_ptr<EntityAgent>;
    struct SyncData {
        bool movable = false, navigation = false;
    };

    // For a battle.
    void Initialize() { m_Enabled = true; }
    void Exit();
    bool IsEnabled() const { return m_Enabled; }

    // Everybody and everything, the rectangles and the move range of the map included. A pass that is under way ends.
    void Clear();
    void ClearAgents();
    void ClearObstacles();
    void ClearStaticObstacles();
    void ClearDynamicObstacles() { m_Simulation.DynamicObstacles.Clear(); }
    void SetAxis(AxisPair plane) { m_Simulation.Plane = plane; }

    // An agent stands still until somebody makes it movable. False for an id that is taken, and while this is off.
    bool RegisterAgent(const AgentParameter& parameter);
    void UnregisterAgent(int32_t uniqueID);
    // Null when there is none.
    Agent FindAgent(int32_t uniqueID) const;
    Engine::Entity FindEntity(int32_t uniqueID) const;
    bool FindPosition(int32_t uniqueID, Vector3& position) const;
    AgentMoveData GetMoveData(int32_t uniqueID) const;
    void ForEach(const std::function<void(EntityAgent&)>& action);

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
    void StopMoveAll();  // nobody is movable any more

    // Null when this is off or there are too few points.
    std::shared_ptr<Obstacle> AddObstacle(const ObstacleParameter& parameter);
    std::shared_ptr<Obstacle> AddStaticObstacle(const ObstacleGroup::Points& points, float thickness);
    void RemoveStaticObstacle(const std::shared_ptr<Obstacle>& obstacle);

    // For each frame: before the battle world's update, and after it.
    void Schedule(float delta);
    bool TryComplete() { return m_Simulation.TryComplete(); }

private:
    template <class Owner, class T>
    void Set(int32_t uniqueID, T Owner::*field, const T& value) {
        if (const Agent agent = FindAgent(uniqueID)) (*agent).*field = value;
    }

    bool m_Enabled = false;
    std::unordered_map<int32_t, Agent> m_Agents;
    EntityOrca m_Simulation;
};

// The two crowds: the player's soldiers, and the monsters. They don't avoid each other.
template <InfluenceMode Side>
struct OrcaController {
    static EntityOrcaController& Instance() {
        static EntityOrcaController controller;
        return controller;
    }
    static void Initialize() { Instance().Initialize(); }
    static void Exit() { Instance().Exit(); }
};
using OrcaFriendController = OrcaController<InfluenceMode::Friend>;
using OrcaOpponentController = OrcaController<InfluenceMode::Opponent>;

}  // namespace Varnok

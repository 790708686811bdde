#pragma once

#include "game/Basics/Events/Hook.h"
#include "game/World/Avoidance/EntityOrcaController.h"

namespace Varnok {

// Reaches the avoidance agent of a unit through its side. What says "or both" takes InfluenceMode::All, too; otherwise
// a side that has no crowd gets nothing.
class OrcaUtils {
public:
    using Vector3 = Engine::Vector3;
    using Agent = EntityOrcaController::Agent;

    // Somebody joins the player's side, the hero, too: his agent, and his row.
    static inline Hook<const Agent&, int32_t> RegisterFriend{"RegisterFriend"};

    // This side has a crowd that nobody has switched on yet.
    static bool IsWaiting(InfluenceMode influence);
    static bool RegisterAgent(const AgentParameter& parameter);
    static void UnregisterAgent(int32_t uniqueID, InfluenceMode influence);
    static Agent FindAgent(Engine::Entity entity);
    static Agent FindAgent(int32_t uniqueID, InfluenceMode influence);
    static Engine::Entity FindAgentEntity(int32_t uniqueID, InfluenceMode influence);
    static bool FindAgentPosition(int32_t uniqueID, InfluenceMode influence, Vector3& position);
    static void ChangeData(int32_t uniqueID, InfluenceMode influence, const OrcaCrowd::SyncData& data);
    static void ChangePrefVelocity(int32_t uniqueID, InfluenceMode influence, Vector3 velocity);
    static void ChangeMovable(int32_t uniqueID, InfluenceMode influence, bool movable);
    static AgentMoveData GetMoveData(int32_t uniqueID, InfluenceMode influence);

    // For a side, or both
    static void SetMoveData(int32_t uniqueID, InfluenceMode influence, const AgentMoveData& moveData);
    static void SetMoveData(int32_t uniqueID, InfluenceMode influence, EMoveState state, Engine::Vector2 stateParam);
    static void ChangeSpeed(int32_t uniqueID, InfluenceMode influence, float speed);
    static void ChangeExternalForce(int32_t uniqueID, InfluenceMode influence, Vector3 force);
    static void SetIgnoreDynamic(int32_t uniqueID, InfluenceMode influence, bool ignore);

    // For both sides
    static void Clear();
    static void SetAxis(AxisPair plane);
    static std::vector<std::shared_ptr<Obstacle>> AddStaticObstacle(const ObstacleGroup::Points& points,
                                                                    float thickness);
    static void RemoveStaticObstacle(const std::shared_ptr<Obstacle>& obstacle);
    static void AddObstacle(const ObstacleParameter& parameter);
    static void AddObstacles(const std::vector<ObstacleParameter>& parameters);
    static void AddRaycast(const RaycastParameter& parameter);
    static void AddRaycasts(const std::vector<RaycastParameter>& parameters);
    // Whether the points of a wall go round the other way in this plane.
    static bool IsInverse(AxisPair plane) { return plane != AxisPair::XY; }

private:
    static EntityOrcaController* Of(InfluenceMode influence);
    template <class F>
    static void ForEach(InfluenceMode influence, F&& call);
};

}  // namespace Varnok

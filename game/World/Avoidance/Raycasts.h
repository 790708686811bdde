#pragma once

#include "game/World/Avoidance/EntityAgent.h"
#include "game/World/Avoidance/Obstacles.h"

namespace Varnok {

// Looks from its place in a direction, again in each frame, for the nearest agent and the nearest wall.
struct Raycast : Vertex {
    enum Filter { None = 0, Agents = 1, ObstacleStatic = 2, ObstacleDynamic = 4, Obstacles = 6, Any = 7 };

    int filter = Any;
    bool twoSided = false;  // sees walls also from their solid side
    OrcaLayer layerIgnore = OrcaLayer::None;
    float distance = 0;
    Engine::Vector3 direction;

    // What it sees
    std::shared_ptr<EntityAgent> hitAgent;
    std::shared_ptr<Obstacle> hitObstacle;
    Engine::Vector3 hitAgentLocation, hitObstacleLocation;
    bool IsAnyHit() const { return hitAgent || hitObstacle; }
};

// A ray from a random place towards a random side.
struct RaycastParameter {
    float distance = 0;
    Engine::Vector2 rangeMin{}, rangeMax{};
};

class RaycastGroup : public VertexGroup<Raycast> {
public:
    Raycast& Add(Engine::Vector3 origin, Engine::Vector3 direction, float distance, int filter = Raycast::Any);
    Raycast& Add(const RaycastParameter& parameter, AxisPair plane);
    void Cast(AxisPair plane, const VertexGroup<EntityAgent>& agents, const ObstacleGroup& staticObstacles,
              const ObstacleGroup& dynamicObstacles) const;
};

}  // namespace Varnok

#pragma once

#include "game/World/Avoidance/Obstacles.h"
#include "game/World/Avoidance/OrcaLineUtils.h"

namespace Varnok {

// The agents of a pass, and where to find them.
struct AgentField {
    struct Spot {
        Engine::Vector2 position, velocity;
        float radius, low, high;  // from the baseline up
        OrcaLayer layers;         // None when others needn't look out for it
        int32_t agent;
        Engine::Vector2 Min() const { return position; }
        Engine::Vector2 Max() const { return position; }
    };

    std::vector<AgentData> Agents;
    KdTree<Spot> Tree;

    void BuildTree();
};

// Finds each agent's next velocity and place. Every neighbour and every side of an obstacle that is near forbids it
// some velocities, so that nobody meets within the time that he looks ahead; neighbours share the work of avoiding each
// other. Of what is left the agent takes the velocity nearest to the one that it wants.
struct OrcaLinesJob {
    float deltaTime = 0;  // of the frame: for pushes and rushes
    float timestep = 0;   // since the last pass
    const AgentField* agents = nullptr;
    std::array<const ObstacleField*, 2> obstacles{};  // those that stand still, and those that move
    std::vector<AgentDataResult>* results = nullptr;  // as the agents lie

    // For the agent at this place of the tree: neighbours follow each other.
    void Execute(int index) const;

private:
    using Vector2 = Engine::Vector2;
    AgentDataResult Move(const AgentData& agent, int32_t number) const;
    Vector2 Solve(const AgentData& agent, int32_t number) const;
};

}  // namespace Varnok

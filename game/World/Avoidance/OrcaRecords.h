#pragma once

#include "game/Basics/Utilities/GeometryUtils.h"
#include "game/World/Avoidance/AvoidanceComponents.h"

// What the avoidance calculates with: plain values, which its jobs share.
namespace Varnok {

// A crowd walks in a plane. The third coordinate, the baseline, only decides who stands above whom.
inline Engine::Vector2 Project(AxisPair plane, Engine::Vector3 v) {
    return plane == AxisPair::XY ? Engine::Vector2(v.x, v.y) : Engine::Vector2(plane == AxisPair::XZ ? v.x : v.y, v.z);
}
inline float Baseline(AxisPair plane, Engine::Vector3 v) {
    return plane == AxisPair::XY ? v.z : plane == AxisPair::XZ ? v.y : v.x;
}
// The vector with its place in the plane replaced.
inline Engine::Vector3 Unproject(AxisPair plane, Engine::Vector2 p, Engine::Vector3 v) {
    return plane == AxisPair::XY   ? Engine::Vector3(p, v.z)
           : plane == AxisPair::XZ ? Engine::Vector3(p.x, v.y, p.y)
                                   : Engine::Vector3(v.x, p);
}

// A set of the layers L0 to L30. Agents and obstacles occupy some; what an agent ignores altogether isn't there for it.
enum class OrcaLayer : int32_t { None = 0, L0 = 1, L30 = 1 << 30, Any = 0x7FFFFFFF };
constexpr OrcaLayer LayerOf(int number) {
    return static_cast<OrcaLayer>(1 << number);
}
constexpr bool IsSeen(OrcaLayer occupied, OrcaLayer ignored) {
    return (static_cast<int32_t>(occupied) & ~static_cast<int32_t>(ignored)) != 0;
}

// How an agent takes part; distances are in units, times in seconds.
struct AgentTraits {
    bool ignoreDynamic = false;
    bool movable = false;
    bool navigationEnabled = true;  // looks out for others
    bool collisionEnabled = true;   // others look out for it
    OrcaLayer layerOccupation = OrcaLayer::Any, layerIgnore = OrcaLayer::None;
    int32_t maxNeighbors = 15;
    float neighborDist = 20;                        // beyond its own radius
    float timeHorizon = 5, timeHorizonObst = 1.2f;  // how far it looks ahead
    float height = 0.5f;                            // above its baseline
    float radius = 0.5f, radiusObst = 0.5f;         // for agents, and for obstacles
    float maxSpeed = 20;
    AgentMoveData moveData;
};

struct AgentDataResult {
    Engine::Vector2 position, velocity;
};

// An agent of one pass.
struct AgentData : AgentTraits {
    float baseline = 0;
    Engine::Vector2 position, prefVelocity, velocity, externalForce;
};

// A directed line: the velocities on its left are allowed.
struct OrcaLine {
    Engine::Vector2 dir, point;
};

}  // namespace Varnok

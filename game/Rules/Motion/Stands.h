#pragma once
// In reserve: for crowds that need to avoid only each other.

#include "engine/Ecs/Systems.h"
#include "game/World/Avoidance/OrcaLinesJob.h"

// Units that walk straight at their targets and round each other, within the update of the world. Other agents and
// obstacles aren't there for them. No list has the systems of this header.
namespace Varnok {

// Of a unit that is still to become a stand. It needs a unique id and a speed.
struct StandOrcaInitComponent {
    InfluenceMode influence = InfluenceMode::Neutrality;
    int32_t classifyID = 0;
    OrcaLayer layerOccupation = OrcaLayer::Any, layerIgnore = OrcaLayer::None;
    int32_t maxNeighbors = 10;
    float neighborDist = 5, radius = 0.5f;
    float annulusObst = 0;                // on top of the radius, for obstacles
    float timeHorizon = 0, timeObst = 0;  // 0: as usual
};

// A stand. Its behaviour is a SoldierStateAgentB, which its StandOrcaComponent has forgotten when it goes.
struct StandAgentComponent : AgentTraits {
    AxisPair axis = AxisPair::XY;
    Engine::Vector2 prefVelocity, externalForce;
    Engine::Vector3 worldVelocity;
};

// For FirstSystemGroup.
class StandOrcaInitSystem final : public Engine::System {
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;
};

// For PreTransformGroup.
class StandOrcaSystem final : public Engine::System {
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;

    AgentField m_field;  // of this frame
    std::vector<AgentDataResult> m_results;
};

}  // namespace Varnok

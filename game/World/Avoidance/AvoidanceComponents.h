#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"

// How an entity takes part in the crowd avoidance.
namespace Varnok {

// Whom it belongs to, and whom a rule applies to.
ENGINE_ENUM(InfluenceMode, int32_t, Neutrality = 0, Friend = 1, Opponent = 2, All = 3)

struct OrcaAgentTag {};
struct OrcaAgentComponent {
    bool syncRot = false;
    InfluenceMode influence = InfluenceMode::Neutrality;
};
// Of a unit that is still to become an agent.
struct OrcaAgentInitComponent {
    bool syncRot = false;
    InfluenceMode influence = InfluenceMode::Neutrality;
    int32_t classifyID = 0;
    int32_t maxNeighbors = 0;
    float neighborDist = 0, radius = 0, annulusObst = 0;
    float timeHorizon = 0, timeObst = 0, arriveDist = 0;
};
struct StandOrcaComponent {};

ENGINE_ENUM(EMoveState, int32_t, eNormal = 0, eRush = 1, eKnockBack = 2, eSetPosition = 3, eMoveToTarget = 4, eFly = 5,
            eFlyByMoveParam = 6)
// What overrides the ordinary movement of an agent.
struct AgentMoveData {
    EMoveState moveState = EMoveState::eNormal;
    Engine::Vector2 moveStateParam{};
    float extSpeed = 0;
};

}  // namespace Varnok

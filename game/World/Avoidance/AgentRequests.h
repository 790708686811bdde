#pragma once

#include "engine/Core/Math.h"

// What others tell the avoidance about its agents.
namespace Varnok {

struct IgnoreOrcaTag {};  // goes straight through the crowd
struct OrcaAgentTargetComponent {
    Engine::Vector3 targetPosition;  // that it heads for
};

}  // namespace Varnok

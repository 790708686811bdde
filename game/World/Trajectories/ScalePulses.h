#pragma once

#include "game/World/Simulation/Bakers.h"

// Whoever gets a ScaleTag grows and shrinks once, as the dying do. The system is in TrajectoryGroup.
namespace Varnok {

struct ScaleTag {};
struct IgnoreScaleTag {};

// Sizes are parts of its own one, which it has before its first pulse.
struct ScaleLinearParameter {
    bool shrink = false;  // it doesn't grow first
    float shrinkTime = 0.4f, expandTime = 0.1f;
    float shrinkLimit = 1, expandLimit = 2;
    ENGINE_RECORD(ScaleLinearParameter, shrink, shrinkTime, expandTime, shrinkLimit, expandLimit)
};
struct ScaleLinearComponent : ScaleLinearParameter {
    float time = 0, own = 0;
};
class ScaleLinearAuthoring final : public Authoring, public ScaleLinearParameter {
public:
    ENGINE_RECORD_OF(ScaleLinearAuthoring, ScaleLinearParameter)
};

// By the curve 0 of CurveDataManager instead, if there is one.
struct ScaleCurveComponent {
    float time = 0, limit = 0;
    float own = 0;
};

}  // namespace Varnok

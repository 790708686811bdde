#pragma once

#include "engine/Core/Math.h"
#include "game/World/Simulation/Bakers.h"

// Whoever gets a ShakeTag jitters for a moment of real time. Parts of a unit shake with it, and so does the scene
// object that shows an entity. The system is in TrajectoryGroup.
namespace Varnok {

struct ShakeTag {};
struct ShakingTag {};
struct ShakeComponent {
    bool zero = true;  // its place is zero, not where it is now
    float offset = 0.5f, shakeTime = 0.3f;
    double endRealTime = 0;
    Engine::Vector3 originPos{};
};
class ShakeAuthoring final : public Authoring {
public:
    bool zero = true;
    float offset = 0.5f, shakeTime = 0.3f;
    ENGINE_RECORD(ShakeAuthoring, zero, offset, shakeTime)
};

}  // namespace Varnok

#pragma once
// In reserve: for scenes with units that stand there from the start.

#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// With which row the object's entity starts, and the seconds of one pass through it.
class AnimFrameAuthoring final : public Authoring {
public:
    int32_t animID = 0;
    float animTime = 0;
    ENGINE_RECORD(AnimFrameAuthoring, animID, animTime)
};

}  // namespace Varnok

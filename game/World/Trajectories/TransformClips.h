#pragma once
// In reserve: for scenes whose objects keep their animated ways as entities.

#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// An object that its animator moves goes on moving as an entity: the way of the first clip is baked into samples, which
// play in a loop as a LineClipComponent.
class AnimClipAuthoring final : public Authoring {
public:
    int32_t samplesPerSecond = 30;
    ENGINE_RECORD(AnimClipAuthoring, samplesPerSecond)
};

}  // namespace Varnok

#pragma once
// In reserve: for minds and skills that change a speed outside of jobs.

#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/SpeedComponents.h"

namespace Varnok {

// How skills and minds make a unit faster or slower.
class ElementSpeedManager {
public:
    using Parameter = SpeedAdjustBufElement;
    static void AdjustSpeed(Engine::Entity entity, const Parameter& parameter) {
        EntityCommonManager::AddBufferElement(entity, parameter);
    }
};

}  // namespace Varnok

#pragma once

#include "engine/Core/Math.h"
#include "game/Framework/Data/Lifetime.h"

namespace Varnok {

// The one place that the player sends his units to.
struct DestinationManager {
    static inline Engine::Vector3& ms_Target = PerBattle();

    static void SetTarget(Engine::Vector3 target) { ms_Target = target; }
    static Engine::Vector3 GetTarget() { return ms_Target; }
    static bool ExistTarget() { return true; }
    static void ResetTarget() { ms_Target = {}; }
};

}  // namespace Varnok

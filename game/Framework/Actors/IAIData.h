#pragma once

#include "engine/Core/InterfaceRef.h"
#include "game/Framework/Actors/UnitID.h"

namespace AI {

// What a behaviour tree works for: the data of a unit, or a form that runs a tree of its own.
class IAIData {
public:
    virtual UnitID ActorID() const { return {}; }
    virtual void OnStop() {}

protected:
    ~IAIData() = default;
};
using AIDataRef = Engine::InterfaceRef<IAIData>;

}  // namespace AI

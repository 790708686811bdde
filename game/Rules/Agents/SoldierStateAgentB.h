#pragma once
// In reserve: for soldiers that are stands (Motion/Stands.h), once they have states.

#include "game/Rules/Agents/StateControllers.h"
#include "game/Rules/Agents/StatefulAgent.h"

namespace Varnok {

// The behaviour of a soldier that is a stand. There are no states for it so far, so it does nothing by itself.
class SoldierStateAgentB final : public StatefulSoldier<EntityStateAgent, SoldierStateAgentB> {};

class SoldierStateController final : public EntityStateController<SoldierStateController, SoldierStateAgentB> {
public:
    void InitInstance() override;  // agents leave with their units
};

}  // namespace Varnok

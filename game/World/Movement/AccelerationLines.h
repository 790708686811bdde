#pragma once
// In reserve: for movers whose speeds drift.

#include "engine/Ecs/Systems.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/Bakers.h"

// Entities whose own speeds drift: each at a rate of its own, as long as they are within their range.
namespace Varnok {

struct AccelerationLineComponent {
    Engine::Vector2 moveIncrement, turnIncrement;  // the slowest and the fastest change, per second
    Engine::Vector2 moveRange, turnRange;
};

class AccelerationLineAuthoring final : public Authoring {
public:
    Engine::Vector2 moveIncrement, turnIncrement, moveRange, turnRange;
    ENGINE_RECORD(AccelerationLineAuthoring, moveIncrement, turnIncrement, moveRange, turnRange)
};

// No list has it: attach it to CommonLogicGroup.
class AccelerationLineSystem final : public Engine::System {
    const Engine::Query m_drifting =
        Engine::All<AccelerationLineComponent, SpeedComponent>().None<RemoveTag, GhostTag, DieTag>();
    void Create(Engine::World&) override { Require(m_drifting); }
    void Update(Engine::World& world) override;
};

}  // namespace Varnok

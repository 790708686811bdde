#pragma once
// In reserve: for scenes whose units do something again and again.

#include "engine/Ecs/Systems.h"
#include "game/World/Simulation/Bakers.h"

// Units that raise a callback again and again.
namespace Varnok {

struct PeriodEventTag {};
struct PeriodEventComponent {
    int32_t eventID = 0;     // the callback
    int32_t behaviorID = 0;  // goes with it
    float time = 0, interval = 0;
};
class PeriodEventAuthoring : public Authoring {
public:
    int32_t eventID = 0, behaviorID = 0;
    float interval = 0;
    ENGINE_RECORD(PeriodEventAuthoring, eventID, behaviorID, interval)
};

// No list has it: attach it to CommonLogicGroup where there are such units.
class PeriodEventSystem final : public Engine::System {
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;
};

// Answers one of these callbacks: asks the server to send the unit somewhere near.
class PeriodEventManager {
public:
    static constexpr int32_t mc_PeriodEventID = 500;
    static constexpr float mc_Distance = 50;

    static void Initialize();
    static void Exit();
    static void PeriodSpecial(int32_t behaviorID, int32_t uniqueID, int32_t verifyID, Engine::Vector3 position);
};

}  // namespace Varnok

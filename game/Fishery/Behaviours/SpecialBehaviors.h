#pragma once

#include "engine/Ecs/World.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Hits/AttackElement.h"

namespace Varnok {

struct SpecialParameter {
    SeatTag tag;           // whose doing it is
    int32_t ownerID = 0;   // the element that caused it; 0 for none
    int32_t uniqueID = 0;  // to verify its hits by
    float serverTime = 0;  // when it ends
    SpecialTargetData targetData{};
    SpecialSummonData summonData{};
};

namespace FisheryEvents {
inline constexpr Event<int32_t, SpecialParameter> TriggerSpecial{Events::BehaviorEvent::TriggerSpecial};  // behaviour
}

// What happens when something special hits the water: bombs, fogs, artifacts, summoned fish. Each is a row of the table
// SpecialBehavior.json, which names one of these kinds. Whoever wants one sends the event above.
class SpecialBehaviorSet {
public:
    // Between these the event is heard.
    static void Initialize();
    static void Exit();
    static void TriggerSpecial(int32_t behaviorID, const SpecialParameter& parameter);

    static const Engine::Query& QueryDesc();  // whom they are aimed at
    static void SendHit(const HitReport& report);

private:
    static void HandleElement(SpecialBehaviorElementMode mode, int32_t uniqueID);
};

}  // namespace Varnok

#pragma once

#include "game/Framework/Triggers/TriggerBus.h"
#include "game/World/Damage/DamageRequests.h"

namespace Varnok {

struct AddBufferEffectData {
    Engine::Entity targetEntity{};
    DamageOptions type{};  // Dizziness, Cauterize or Knockback
    float time = 0;
    // Of a push: what it shows, and where that starts; then it follows the unit.
    int32_t effectID = 0;
    Engine::Vector3 skillPos{};
};

// Shows on units what they suffer. Jobs post it, since they can't make effects themselves.
struct AddEffectTrigger {
    static constexpr AI::Event<AddBufferEffectData> Event{"ADD_BUFFER_EFFECT"};

    // From any thread.
    static void AddBufferEffect(Engine::Entity target, DamageOptions type, float time) {
        AI::TriggerBus::PostTrigger(Event, {target, type, time});
    }
    static void Trigger(const AddBufferEffectData& data);
};

}  // namespace Varnok

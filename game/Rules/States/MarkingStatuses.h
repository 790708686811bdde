#pragma once
// In reserve: for rules that ask for statuses without an effect of their own.

#include "engine/Ecs/Systems.h"
#include "game/World/Damage/StatusTags.h"

// Statuses that only mark a unit: it keeps their event and tag for the rest of its life, for rules that ask for them.
// Their systems are in no list and change nothing.
namespace Varnok {

template <class Status>
struct StatusTime {
    float duration = 0, time = 0;
};
template <class Status>
class MarkingSystem final : public Engine::System {};

using BleedComponent = StatusTime<BleedStatus>;
using CauterizeComponent = StatusTime<CauterizeStatus>;
using SilenceComponent = StatusTime<SilenceStatus>;
using TurnedComponent = StatusTime<TurnedStatus>;

using BleedSystem = MarkingSystem<BleedStatus>;
using CauterizeSystem = MarkingSystem<CauterizeStatus>;
using SilenceSystem = MarkingSystem<SilenceStatus>;
using TurnedSystem = MarkingSystem<TurnedStatus>;

}  // namespace Varnok

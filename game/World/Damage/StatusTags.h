#pragma once

#include "game/World/Damage/DamageRequests.h"

// What a unit can suffer: seven statuses. Each has an event component with the values of the last one, which stays on
// the unit, and a tag while that event waits to be worked off. An ignore tag makes the unit immune.
namespace Varnok {

struct IgnoreDamageTag {};  // its requests wait until the tag is gone

struct KnockbackTag {};
struct DizzinessTag {};
struct SilenceTag {};
struct BleedTag {};
struct CauterizeTag {};
struct ChangeSpeedTag {};
struct TurnedTag {};

struct IgnoreKnockbackTag {};
struct IgnoreDizzinessTag {};
struct IgnoreSilenceTag {};
struct IgnoreBleedTag {};
struct IgnoreCauterizeTag {};
struct IgnoreChangeSpeedTag {};
struct IgnoreTurnedTag {};

template <class E, class T, class I, DamageOptions O>
struct StatusOf {
    using Event = E;
    using Tag = T;
    using Ignore = I;
    static constexpr DamageOptions Option = O;
};
using KnockbackStatus = StatusOf<KnockEventComponent, KnockbackTag, IgnoreKnockbackTag, DamageOptions::Knockback>;
using DizzinessStatus = StatusOf<DizzinessEventComponent, DizzinessTag, IgnoreDizzinessTag, DamageOptions::Dizziness>;
using SilenceStatus = StatusOf<SilenceEventComponent, SilenceTag, IgnoreSilenceTag, DamageOptions::Silence>;
using BleedStatus = StatusOf<BleedEventComponent, BleedTag, IgnoreBleedTag, DamageOptions::Bleed>;
using CauterizeStatus = StatusOf<CauterizeEventComponent, CauterizeTag, IgnoreCauterizeTag, DamageOptions::Cauterize>;
using ChangeSpeedStatus =
    StatusOf<ChangeSpeedEventComponent, ChangeSpeedTag, IgnoreChangeSpeedTag, DamageOptions::ChangeSpeed>;
using TurnedStatus = StatusOf<TurnedEventComponent, TurnedTag, IgnoreTurnedTag, DamageOptions::Turned>;

}  // namespace Varnok

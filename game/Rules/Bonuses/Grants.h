#pragma once

#include <limits>

#include "game/World/Movement/SpeedComponents.h"
#include "game/World/Records/GrowthComponents.h"

// What a skill gives to a unit for some seconds: appended to the unit, from jobs too, each adds to all others, and is
// taken back exactly.
namespace VK_Battle {

inline constexpr float Forever = std::numeric_limits<float>::infinity();
inline constexpr float AllBattle = 600;  // as long as it matters

// The six numbers of those kinds that encourage.
template <class Skill>
LimitedTimeEnhancementBuffer Grant(const Skill& skill, float seconds) {
    return {.time = seconds,
            .atk = skill.atk,
            .strikes = skill.strikes,
            .increasedDamage = skill.increasedDamage,
            .strikesDamage = skill.strikesDamage,
            .damageReduction = skill.damageReduction,
            .strikesCounteract = skill.strikesCounteract};
}
// Rates are shares: 0.2 for 20 percent.
inline Varnok::SpeedAdjustBufElement Faster(float rate, float seconds) {
    return {Varnok::SpeedAdjustMode::AccelRate, Varnok::SpeedAdjustValid::Time, rate, seconds};
}
inline Varnok::SpeedAdjustBufElement Slower(float rate, float seconds) {
    return {Varnok::SpeedAdjustMode::DecelRate, Varnok::SpeedAdjustValid::Time, rate, seconds};
}

}  // namespace VK_Battle

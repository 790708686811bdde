/*
 * Keeps the damage rates in static fields shared by the whole program and picks one for a pair of
 * occupations. Load has to find the table once before JobCounterDamage is of use, since the fields
 * start at 0; without a table it leaves them as they were.
 */
#include "game/World/Records/DamageDataRate.h"

#include "game/Tables/Config/Battle/BattleInGameConfig.h"

namespace VK_Base {

void DamageDataRate::Load() {
    const auto* rates = DamageRateConfig::Get();
    if (!rates) return;
    strikesOverflowIncreased = rates->strikesOverflowIncreased;
    antiStrikeOverflowIncreased = rates->antiStrikeOverflowIncreased;
    jobDamageIncreased = rates->jobDamageIncreased;
    jobDamagereduce = rates->jobDamagereduce;
}

float DamageDataRate::JobCounterDamage(Occupation attacker, Occupation defender) {
    // Indexed by occupation.
    static constexpr Occupation countered[] = {Occupation::Null,     Occupation::Warrior,  Occupation::Archer,
                                               Occupation::Spearman, Occupation::Knight,   Occupation::Assassin,
                                               Occupation::Magician, Occupation::Swordsman};
    // The range test comes before the lookup, so the table is read only for Knight to Magician.
    const auto counters = [](Occupation a, Occupation b) {
        return a >= Occupation::Knight && a <= Occupation::Magician && countered[static_cast<int>(a)] == b;
    };
    if (counters(attacker, defender)) return jobDamageIncreased;
    if (counters(defender, attacker)) return jobDamagereduce;
    return 1;
}

}  // namespace VK_Base

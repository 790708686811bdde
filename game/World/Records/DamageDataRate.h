#pragma once

#include "game/Tables/Config/SerializationConfigBase.h"

namespace VK_Base {

// How much more damage a unit does to the occupation that it counters, and how much less it does to the one that
// counters it. Read by workers while the main thread waits for them.
class DamageDataRate {
public:
    static inline float strikesOverflowIncreased = 0;
    static inline float antiStrikeOverflowIncreased = 0;
    static inline float jobDamageIncreased = 0;
    static inline float jobDamagereduce = 0;

    // As the table has them: at the start of the game and of each battle, since skills change them.
    static void Load();

    // 1 between occupations that don't know each other.
    static float JobCounterDamage(Occupation attacker, Occupation defender);
};

}  // namespace VK_Base

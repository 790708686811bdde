#pragma once

#include <cstdint>

#include "game/Tables/Config/SerializationConfigBase.h"

// The camp of a run over the trial island: 5 x 5 places, numbered row by row from 1, and a bag, which is place 0. The
// client and its server judge by the same rules.
namespace TrialCamp {

inline constexpr uint32_t Columns = 5, Places = 25, Bag = 0, MostStars = 3;

struct Unit {
    uint32_t Kind = 0;  // a hero or soldier; 0 for nobody
    uint32_t Star = 1;
    uint32_t Place = Bag;
};
bool IsHero(uint32_t unit);

// What becomes of a unit that is dropped on a place, where another one may stand.
enum class Drop : uint8_t {
    Back,     // he stays where he was
    Place,    // he stands there now
    Merge,    // both become one with a star more
    Swap,     // they change places
    Replace,  // he stands there, and the other one goes to the bag
    ToBag
};
Drop Judge(const Unit& dropped, uint32_t place, const Unit& there = {});

// By how much the stars of soldiers multiply what each of them has.
struct Worth {
    float Attack = 1, Health = 1;
};
Worth WorthOf(uint32_t star, Rank rank);

// How many soldiers of a kind the island's shop sells to a player in a week.
constexpr uint32_t MostPerWeek(Rank rank) {
    return rank == Rank::Epic ? 2 : rank == Rank::Rare ? 3 : 1;
}

}  // namespace TrialCamp

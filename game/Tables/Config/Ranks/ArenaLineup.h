#pragma once

#include <array>

#include "game/Tables/Config/SerializationConfigBase.h"

class BondArenaConfig;

// A line-up of the arena, as the game and its server judge it: nine places, row by row, each with a hero, a group of
// soldiers or nobody.
namespace ArenaLineup {

constexpr size_t Places = 9, Columns = 3;
using Units = std::array<int32_t, Places>;  // 0 for nobody

// Missing numbers count as 0, and further ones are left out: a server may tell anything.
template <class List>
Units From(const List& ids) {
    Units units{};
    for (size_t i = 0; i < std::min(ids.size(), Places); ++i) units[i] = static_cast<int32_t>(ids[i]);
    return units;
}

struct Counts {
    int32_t Heroes = 0, Rare = 0, Epic = 0, Legend = 0;
    bool operator==(const Counts&) const = default;
    bool FitIn(const Counts& most) const {
        return Heroes <= most.Heroes && Rare <= most.Rare && Epic <= most.Epic && Legend <= most.Legend;
    }
};
Counts Count(const Units& units);
Counts MostOfEach();  // in a line-up
Counts MostOfOne();   // places that the same unit may hold

// They stand in one place only: a further one takes them out of the first.
bool IsUnique(int32_t unit);

// Somebody is put into a place. What stood there goes.
enum class Put { Done, RankIsFull, UnitIsFull };
Put Place(Units& units, size_t place, int32_t unit);
bool IsAllowed(const Units& units);

// What callings give together: each as it has members, and two for armies that have many callings.
std::vector<const BondArenaConfig*> BondsOf(const Units& units);

}  // namespace ArenaLineup

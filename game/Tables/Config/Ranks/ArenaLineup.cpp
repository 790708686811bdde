/*
 * Judges line-ups by two sets of limits: how many units of a rank a line-up may hold, and how many
 * places one unit may take. LimitOf links a unit to its counter, and serves both for counting and
 * for looking up a limit. Place tries a single change, while IsAllowed judges a complete line-up
 * by the same numbers. BondsOf then derives the bonds from the callings of the units. Nothing is
 * kept between calls; limits are read from the parameters each time.
 */
#include "game/Tables/Config/Ranks/ArenaLineup.h"

#include <map>

#include "game/Tables/Config/ArenaIds.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace ArenaLineup {
namespace {

using VK_Base::Occupation;

const SoldierConfig* SoldierOf(int32_t unit) {
    return IdRanges::Soldiers.Has(unit) ? DataConfig::Get<SoldierDataConfig>().Find(unit, false) : nullptr;
}
Occupation CallingOf(int32_t unit) {
    if (const auto* soldier = SoldierOf(unit)) return soldier->profession;
    const auto* hero = IdRanges::Heroes.Has(unit) ? DataConfig::Get<HeroDataConfig>().Find(unit, false) : nullptr;
    return hero ? hero->profession : Occupation::Null;
}

// The number of those who share a limit with this unit. Null: it has none.
int32_t* LimitOf(Counts& counts, int32_t unit) {
    // Heroes share one counter whatever their rank, so this comes before the look at soldiers. The
    // pointer leads into the caller's counts and lasts no longer than they do.
    if (IdRanges::Heroes.Has(unit)) return &counts.Heroes;
    const SoldierConfig* soldier = SoldierOf(unit);
    switch (soldier ? soldier->rank : Rank::Default) {
        case Rank::Rare: return &counts.Rare;
        case Rank::Epic: return &counts.Epic;
        case Rank::Legend: return &counts.Legend;
        default: return nullptr;
    }
}

Counts Limits(int32_t parameter, int32_t heroes) {
    const auto ranks = ParamConfig::NewGetMap(parameter).value_or(SerializationConfigBase::IntMap());
    const auto of = [&](Rank rank) {
        const int32_t* most = ranks.Find(static_cast<int32_t>(rank));
        // A rank that the parameter leaves out gets 0, which forbids it rather than leaving it
        // free. A missing parameter does so for all three ranks.
        return most ? *most : 0;
    };
    return {heroes, of(Rank::Rare), of(Rank::Epic), of(Rank::Legend)};
}

bool HasRoom(const Units& units, int32_t unit) {
    Counts most = MostOfOne();
    const int32_t* limit = LimitOf(most, unit);
    return !limit || std::ranges::count(units, unit) < *limit;
}

}  // namespace

Counts Count(const Units& units) {
    Counts counts;
    for (const int32_t unit : units)
        if (int32_t* one = LimitOf(counts, unit)) ++*one;
    return counts;
}
Counts MostOfEach() {
    return Limits(ParamId::ArenaRanks, ParamConfig::GetInt(ParamId::ArenaHeroes));
}
Counts MostOfOne() {
    return Limits(ParamId::ArenaSoldiers, 1);
}

bool IsUnique(int32_t unit) {
    const SoldierConfig* soldier = SoldierOf(unit);
    return IdRanges::Heroes.Has(unit) || (soldier && soldier->rank == Rank::Legend);
}

Put Place(Units& units, size_t place, int32_t unit) {
    // Changes are tried on a copy, so a refusal, or the exception for a place out of range, leaves
    // the caller's line-up as it was.
    Units changed = units;
    if (IsUnique(unit)) std::ranges::replace(changed, unit, 0);
    changed.at(place) = unit;
    // Counted after the change, so whoever stood in the place no longer weighs: an epic unit put
    // over another epic one fits even when that rank is full.
    if (!Count(changed).FitIn(MostOfEach())) return Put::RankIsFull;
    if (!HasRoom(units, unit)) return Put::UnitIsFull;
    units = changed;
    return Put::Done;
}

bool IsAllowed(const Units& units) {
    if (!Count(units).FitIn(MostOfEach())) return false;
    Counts most = MostOfOne();
    return std::ranges::all_of(units, [&](int32_t unit) {
        const int32_t* limit = LimitOf(most, unit);
        // The unit is already among those counted, hence <= here where HasRoom uses <. Unique
        // units are held to one place even if the parameter grants more.
        return !limit || std::ranges::count(units, unit) <= (IsUnique(unit) ? 1 : *limit);
    });
}

std::vector<const BondArenaConfig*> BondsOf(const Units& units) {
    constexpr int32_t OneOfEach = 22, ManyPairs = 23;
    constexpr int Callings = 7, Pairs = 4;
    std::vector<const BondArenaConfig*> bonds;
    const auto add = [&](const BondArenaConfig* bond) {
        if (bond) bonds.push_back(bond);
    };
    int single = 0, several = 0;
    for (int32_t calling = 1; calling <= Callings; ++calling) {
        // The numbers of callings serve as the kinds of bonds, from Knight at 1 to Magician at 7.
        // Units with Special or Null count for none.
        const auto members =
            static_cast<int32_t>(std::ranges::count(units, static_cast<Occupation>(calling), &CallingOf));
        add(BondArenaConfig::GetBondByNum(calling, members));
        single += members == 1;
        several += members > 1;
    }
    // GetBondByNum passes over these two rows, so they are added here. They exclude each other:
    // seven callings with one member each leave none with several. Groups of 3, 2, 2 and 2 fill
    // the nine places and give ManyPairs.
    if (single == Callings) add(DataConfig::GetConfig<BondArenaConfig>(OneOfEach));
    if (several >= Pairs) add(DataConfig::GetConfig<BondArenaConfig>(ManyPairs));
    return bonds;
}

}  // namespace ArenaLineup

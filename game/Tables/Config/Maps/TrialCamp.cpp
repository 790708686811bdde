/*
 * Holds the rules of the island's camp: what a dropped unit does, and what stars are worth.
 * Nothing is changed here; callers get a verdict or factors and carry them out themselves.
 */
#include "game/Tables/Config/Maps/TrialCamp.h"

#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

namespace TrialCamp {

bool IsHero(uint32_t unit) {
    return IdRanges::Heroes.Has(static_cast<int32_t>(unit));
}

Drop Judge(const Unit& dropped, uint32_t place, const Unit& there) {
    if (place == dropped.Place || place > Places) return Drop::Back;
    if (place == Bag) return IsHero(dropped.Kind) ? Drop::Back : Drop::ToBag;  // an army needs its hero
    if (!there.Kind) return Drop::Place;
    const bool isAlike = there.Kind == dropped.Kind && there.Star == dropped.Star;
    // Two alike soldiers of 1 star merge, but two of 3 stars go on to the rules below, as do
    // heroes.
    if (isAlike && dropped.Star < MostStars && !IsHero(dropped.Kind)) return Drop::Merge;
    if (dropped.Place != Bag) return Drop::Swap;
    // Replacing would send the hero to the bag.
    return IsHero(there.Kind) ? Drop::Back : Drop::Replace;
}

Worth WorthOf(uint32_t star, Rank rank) {
    const auto factor = [star](int32_t parameter) {  // "1:1,2:1.2,3:1.5"
        const auto steps = DataConfig::ParseStringList(ParamConfig::Get(parameter));
        // The entry is chosen by position, not by the number before its colon: star 2 takes
        // "2:1.2" and gives 1.2. A star without an entry gives 1.
        const auto step =
            star >= 1 && star <= steps.size() ? DataConfig::ParseFloat(steps[star - 1]) : std::vector<float>();
        return step.size() < 2 ? 1 : step.back();
    };
    return rank == Rank::Legend ? Worth{factor(ParamId::LegendStarAttack), factor(ParamId::LegendStarHealth)}
                                : Worth{factor(ParamId::StarAttack), factor(ParamId::StarHealth)};
}

}  // namespace TrialCamp

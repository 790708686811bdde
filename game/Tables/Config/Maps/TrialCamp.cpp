#include "game/Tables/Config/Maps/TrialCamp.h"

#include "game/Tables/Config/IdRanges.h"

namespace TrialCamp {

bool IsHero(uint32_t unit) {
    return IdRanges::Heroes.Has(static_cast<int32_t>(unit));
}

Drop Judge(const Unit& dropped, uint32_t place, const Unit& there) {
    if (place == dropped.Place || place > Places) return Drop::Back;
    if (place == Bag) return IsHero(dropped.Kind) ? Drop::Back : Drop::ToBag;  // an army needs its hero
    if (!there.Kind) return Drop::Place;
    const bool isAlike = there.Kind == dropped.Kind && there.Star == dropped.Star;
    if (isAlike && dropped.Star < MostStars && !IsHero(dropped.Kind)) return Drop::Merge;
    if (dropped.Place != Bag) return Drop::Swap;
    return IsHero(there.Kind) ? Drop::Back : Drop::Replace;
}

}  // namespace TrialCamp

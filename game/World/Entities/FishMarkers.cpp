/*
 * Registers the authoring classes of the fishery markers and ties each to the tag it stands for.
 * The authoring classes have no fields or code of their own, so the type alone selects the tag.
 */
#include "game/World/Entities/FishMarkers.h"

namespace Varnok {
namespace {

ENGINE_REGISTER(BiteTargetAuthoring, Authoring);
ENGINE_REGISTER(BoidTargetAuthoring, Authoring);
ENGINE_REGISTER(BossTargetAuthoring, Authoring);
ENGINE_REGISTER(CounterTargetAuthoring, Authoring);
ENGINE_REGISTER(OtherCellAuthoring, Authoring);
ENGINE_REGISTER(PerformFishAuthoring, Authoring);
ENGINE_REGISTER(SpecialTargetAuthoring, Authoring);
ENGINE_REGISTER(StateChangeAuthoring, Authoring);

// A new marker needs a line here as well as its registration above; the template arguments are the
// only link between authoring class and tag.
const TagBaker<BiteTargetAuthoring, BiteTargetTag> BiteTargetBaker;
const TagBaker<BoidTargetAuthoring, BoidTargetTag> BoidTargetBaker;
const TagBaker<BossTargetAuthoring, BossTargetTag> BossTargetBaker;
const TagBaker<CounterTargetAuthoring, CounterTargetTag> CounterTargetBaker;
const TagBaker<OtherCellAuthoring, OtherCellTag> OtherCellBaker;
const TagBaker<PerformFishAuthoring, PerformFishTag> PerformFishBaker;
const TagBaker<SpecialTargetAuthoring, SpecialTargetTag> SpecialTargetBaker;
const TagBaker<StateChangeAuthoring, StateChangeTag> StateChangeBaker;

}  // namespace
}  // namespace Varnok

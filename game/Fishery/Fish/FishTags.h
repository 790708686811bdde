/*
 * Declares empty tags that tell kinds of fish apart and the two authoring records, one for the
 * kind and one for the value, that the bakers read.
 */
#pragma once

#include "game/Fishery/FisheryTables.h"
#include "game/World/Simulation/Bakers.h"

// What the templates of fish say of their entities.
namespace Varnok {

struct SmallFishTag {};
struct MiddleFishTag {};
struct BigFishTag {};
struct BossFishTag {};
struct SpecialFishTag {};
struct AttackFishTag {};
struct ItemFishTag {};

class FishAuthoring final : public Authoring {
public:
    // A template left at Boid gets only the common FishTag.
    FishType fishType = FishType::Boid;
    ENGINE_RECORD(FishAuthoring, fishType)
};
class FishDataAuthoring final : public Authoring {
public:
    int32_t fishValue = 0;
    ENGINE_RECORD(FishDataAuthoring, fishValue)
};

}  // namespace Varnok

/*
 * Turns what a fish template states into components of the baked entity. One baker adds the tag
 * that all fish share and then a second one chosen by the type; the other wraps the value in a
 * FishComponent. Neither reads what the other has written, so their order doesn't matter.
 */
#include "game/Fishery/Fish/FishTags.h"

#include "game/World/Entities/FishComponent.h"
#include "game/World/Entities/FishMarkers.h"

namespace Varnok {
namespace {

ENGINE_REGISTER(FishAuthoring, Authoring);
ENGINE_REGISTER(FishDataAuthoring, Authoring);

const Engine::Baker<FishAuthoring> FishBaker([](const FishAuthoring& from, Engine::World& world, Engine::Entity to) {
    world.Add<FishTag>(to);
    switch (from.fishType) {
        // A Boid gets no second tag and keeps FishTag alone, so a query for the other tags doesn't
        // find it.
        case FishType::Boid: break;
        case FishType::Small: return world.Add<SmallFishTag>(to);
        case FishType::Middle: return world.Add<MiddleFishTag>(to);
        case FishType::Big: return world.Add<BigFishTag>(to);
        case FishType::Boss: return world.Add<BossFishTag>(to);
        case FishType::Special: return world.Add<SpecialFishTag>(to);
        case FishType::BossTarget: return world.Add<BossTargetTag>(to);
        case FishType::Attack: return world.Add<AttackFishTag>(to);
        case FishType::Item: return world.Add<ItemFishTag>(to);
    }
});
const Engine::Baker<FishDataAuthoring> FishDataBaker([](const FishDataAuthoring& from, Engine::World& world,
                                                        Engine::Entity to) {
    world.Add(to, FishComponent{from.fishValue});
});

}  // namespace
}  // namespace Varnok

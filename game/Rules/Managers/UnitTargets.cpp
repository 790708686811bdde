/*
 * Clears references to targets that have lost their base tag or become ghosts, both the single
 * target of a unit and its list of targets. One system does this in a timed pass over the units
 * that are not being removed. The rest registers the authoring type and its baker for the local
 * target tag.
 */
#include "game/Rules/Managers/UnitTargets.h"

#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

// Twice a second, units forget targets that are gone or out of play. Until then they may name a dead one.
class TargetVerifySystem final : public Engine::System {
    const Engine::Query m_units = Engine::All<TargetComponent>().None<RemoveTag>();
    const Engine::Query m_lists = Engine::All<TargetBufElement>().None<RemoveTag>();
    float mTotalTime = 0;

    void Create(Engine::World&) override { Require(Engine::All<TargetComponent>()); }
    void Update(Engine::World& world) override {
        mTotalTime += world.Delta();
        if (mTotalTime < 0.5f) return;
        // The surplus is dropped: with frames of 0.3 seconds a check comes every 0.6.
        mTotalTime = 0;
        const auto isLost = [&world](Engine::Entity target) {
            return !world.Has<BaseTag>(target) || world.Has<GhostTag>(target);
        };
        // Each call writes only its own unit's target, and isLost only reads the world, which is
        // what lets the calls run in parallel.
        world.EachParallel(m_units, [&](TargetComponent& target) {
            if (!target.entity.IsNull() && isLost(target.entity)) target.entity = {};
        });
        world.EachParallel(m_lists, [&](Engine::Buffer<TargetBufElement> targets) {
            targets.RemoveIf([&](const TargetBufElement& target) { return isLost(target.entity); });
        });
    }
};
VARNOK_SYSTEM(TargetVerifySystem);

ENGINE_REGISTER(LocalTargetAuthoring, Authoring);
const TagBaker<LocalTargetAuthoring, LocalTargetTag> LocalTargetBaker;

}  // namespace
}  // namespace Varnok

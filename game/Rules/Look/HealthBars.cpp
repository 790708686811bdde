/*
 * Works out how full a unit's health bar is and whether it shows, and writes both to the unit's
 * children for the shaders. Nothing is remembered between frames, so a change of health or limit
 * is picked up on the next run with a positive delta.
 */
#include "engine/Ecs/Transforms.h"
#include "game/World/Damage/HealthBarEntityCreator.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

class HealthUISystem final : public Engine::System {
    const Engine::Query m_units =
        Engine::All<HealthUITag, HealthComponent, HealthCommonComponent, Engine::Child>().None<RemoveTag, GhostTag>();

    void Create(Engine::World&) override { Require(m_units); }
    void Update(Engine::World& world) override {
        if (world.Delta() <= 0) return;
        // A bar belongs to one unit only, so that jobs don't meet there.
        world.EachParallel(m_units, [&](const HealthComponent& health, const HealthCommonComponent& scale,
                                        Engine::Buffer<Engine::Child> children) {
            // The limit is scaled before it is compared: 200 at a rate of 1.5 plus a fix of 50
            // makes 350, and a current health of 175 then fills half the bar.
            const float full = scale.limitFix + scale.limitRate * static_cast<float>(health.limit()),
                        now = static_cast<float>(health.current);
            // Also guards the division below against a full value of zero. Health at or above the
            // limit gives exactly 1, so the bar can't overflow.
            const bool isHurt = full > 0 && full > now;
            const HPropertyHealthComponent fill{isHurt ? now / full : 1};
            // Whoever falls leaves no empty bar in the air.
            const bool shows = !health.bHideUIBar && now > 0 && (isHurt || health.fullShow);
            // An unhurt unit shows its bar only with fullShow, and bHideUIBar hides it in any
            // case.
            const HPropertyShowComponent show{shows ? 1.0f : 0.0f};
            for (const Engine::Child& child : children) {
                world.Set(child.Value, fill);
                world.Set(child.Value, show);
            }
        });
    }
};
VARNOK_SYSTEM(HealthUISystem);

}  // namespace
}  // namespace Varnok

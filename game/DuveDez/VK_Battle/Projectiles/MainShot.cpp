/*
 * Makes burning ground hurt again and again, by the interval and timer in its own
 * MainShotComponent.
 */
#include "game/DuveDez/VK_Battle/Projectiles/MainShot.h"

#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "game/DuveDez/VK_Battle/Hits/HitEffects.h"

namespace VK_Battle {
namespace {

struct MainShotHits
    : IntervalHits<MainShotComponent, &MainShotComponent::dotDamageInterval, &MainShotComponent::intervalTimer> {
    using IntervalHits::IntervalHits;

    void Change(SkillDamageDataComponent& hit, const HitEffect<MainShotComponent>& ground, Entity) const {
        // Both values replace what the hit data carried, so the ground's repeated hits don't knock
        // anybody back.
        hit.attackerSkillDamageRate = ground.Own.dotDamageRate;
        hit.isKnockBack = false;
    }
};
VARNOK_SYSTEM_AS("MainShotEffectSystem", HitEffectSystem<MainShotHits>);

}  // namespace
}  // namespace VK_Battle

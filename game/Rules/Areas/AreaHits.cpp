/*
 * Decides how blows, trampled ground, fallen stars and circling bodies hurt the units they touch.
 * Each component is tied to a rule that HitEffectSystem runs: Strikes says whether this update
 * counts, IsOncePerTarget whether a unit is spared a second hit, and Change alters the hit for one
 * target. Shield bash and trample need rules of their own; the others take shared ones. The triple
 * star first stands as a warning, whose End makes the star that hurts.
 */
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Areas/Stages.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using Engine::World;

// --- Blows

struct ShieldBashHits : BlowHits<ShieldBashComponet> {
    explicit ShieldBashHits(World& world) : BlowHits(world), m_world(world) {}

    // The extra is cut to a whole number before it is added: 2.7 adds 2, and 0.9 adds nothing.
    void Change(SkillDamageDataComponent& hit, const HitEffect<ShieldBashComponet>& bash, Entity target) const {
        if (bash.Own.isAddCriticalByTargetState && IsWeak(target))
            hit.attackerStrikes += Engine::Truncate<int32_t>(bash.Own.addCritical);
    }

private:
    // One of the three states is enough. A change of speed counts just in the mode DecelRate, so a
    // unit that was made faster isn't weak.
    bool IsWeak(Entity target) const {
        const auto* speed = m_world.Find<Varnok::ChangeSpeedEventComponent>(target);
        return m_world.Has<Varnok::DizzyingTag>(target) || m_world.Has<Varnok::CauterizeEventComponent>(target)
               || (speed && speed->mode == Varnok::SpeedAdjustMode::DecelRate);
    }
    const World& m_world;
};
VARNOK_SYSTEM_AS("ShieldBashEffectSystem", HitEffectSystem<ShieldBashHits>);
VARNOK_SYSTEM_AS("MonkeyKingBarEffectSystem", HitEffectSystem<BlowHits<MonkeyKingBarComponet>>);

// --- Ground

struct TrampleHits : HitRule<TrampleComponent> {
    static constexpr bool OncePerTarget = true;
    // The step is copied here and can't change later, so a rule object kept for longer would go on
    // counting with an old step.
    explicit TrampleHits(World& world) : m_delta(world.Delta()) {}

    // The test comes before the addition. With an interval of 0.5 and steps of 0.2 the timer goes
    // 0.2, 0.4, 0.6 without a hit, and the fourth call strikes. What is above the interval is
    // lost, as the timer starts again at 0.
    bool Strikes(const HitEffect<TrampleComponent>& area) const {
        TrampleComponent& own = area.Own;
        if (!own.isDot) return true;
        if (own.damageTimer < own.damageInterval) {
            own.damageTimer += m_delta;
            return false;
        }
        own.damageTimer = 0;
        return true;
    }
    // Without isDot, Strikes agrees in each update, and this alone keeps a unit from being hurt
    // again and again. With isDot the same unit must be open to the next interval.
    bool IsOncePerTarget(const HitEffect<TrampleComponent>& area) const { return !area.Own.isDot; }
    void Change(SkillDamageDataComponent& hit, const HitEffect<TrampleComponent>& area, Entity) const {
        if (area.Own.isDot) SetRate(hit, area.Own.dotDamageRate);
    }

private:
    const float m_delta;
};
VARNOK_SYSTEM_AS("TrampleEffectSystem", HitEffectSystem<TrampleHits>);

// --- Stars

template <class Star>
using StarHits = SingleHits<Star, &Star::isDamaged>;
VARNOK_SYSTEM_AS("StarFallEffectSystem", HitEffectSystem<StarHits<StarFallComponent>>);
VARNOK_SYSTEM_AS("StarFallClone1EffectSystem", HitEffectSystem<StarHits<StarFallClone1Component>>);
VARNOK_SYSTEM_AS("StarFallClone2EffectSystem", HitEffectSystem<StarHits<StarFallClone2Component>>);
VARNOK_SYSTEM_AS("StarFallTripleEffectSystem", HitEffectSystem<StarHits<StarFallTripleComponent>>);

VARNOK_SYSTEM_AS("StarFallTripleWarningSystem", StageSystem<StarFallTripleWarningComponent>);

// --- Bodies that circle a unit

VARNOK_SYSTEM_AS("SpiralShieldEffectSystem", HitEffectSystem<OrbitHits<SpiralShieldComponent>>);
VARNOK_SYSTEM_AS("SpiralShieldClone1EffectSystem", HitEffectSystem<OrbitHits<SpiralShieldClone1Component>>);
VARNOK_SYSTEM_AS("SpiralShieldClone2EffectSystem", HitEffectSystem<OrbitHits<SpiralShieldClone2Component>>);
VARNOK_SYSTEM_AS("SunBallEffectSystem", HitEffectSystem<OrbitHits<SunBallComponent>>);
VARNOK_SYSTEM_AS("EnchantBulletEffectSystem", HitEffectSystem<OrbitHits<EnchantBulletComponent>>);

}  // namespace

// The warning carries all that the star needs, so the skill isn't looked up again. lifeTime is
// that of the warning, effectLifeTime that of the star.
void StarFallTripleWarningComponent::End(const NextStage& next) const {
    next.Make(effectID, next.At + effectOffset, ballistiSckillsScale, StarFallTripleComponent{},
              LifeTimeComponent{.lifeTime = effectLifeTime});
}

}  // namespace VK_Battle

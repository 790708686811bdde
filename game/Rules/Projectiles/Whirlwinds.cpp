#include "engine/Core/Random.h"
#include "game/Rules/Areas/Stages.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Projectiles/ShotCasts.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/Definitions/ActiveSkills.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Simulation/SystemGroups.h"

// Whirlwinds drift away from whoever raises them.
namespace VK_Battle {
namespace {

using Engine::Vector3;

template <class Wind, class Kind>
void Raise(const Caster<Kind>& by, Vector3 way, bool looksAhead) {
    const Kind& skill = by.Skill;
    auto wind = ShotOf<Wind>(by.At, skill);
    if (!skill.hasPenetration) wind.penetration = std::numeric_limits<int32_t>::max();
    wind.isDot = skill.isDot;
    wind.dotDamageRate = skill.dotDamageRate;
    wind.dotDamageInterval = wind.damageTimer = skill.dotDamageInterval;  // it begins at once
    const Entity body = Shoot(by, skill, way, wind);
    if (looksAhead && skill.banRotate) Varnok::EntityCommonManager::AddComponent(body, Varnok::Direction2DComponent{});
}

// --- Anywhere

template <class Kind, class Wind, bool LooksAhead = true>
struct HurricaneCast : VolleyCast<Kind> {
    static constexpr bool NeedsAsking = true;
    static void Strike(const Caster<Kind>& by) {
        const float turn = Engine::SharedRandom().Float(0, 2 * glm::pi<float>());
        Raise<Wind>(by, {std::cos(turn), std::sin(turn), 0}, LooksAhead);
    }
};
struct AutoHurricaneCast : HurricaneCast<AutoHurricaneSkill, AutoHurricaneComponent> {
    static constexpr bool NeedsAsking = false, IsAttack = false, CoolsInUse = false;
};
VARNOK_SYSTEM_AS("HurricaneSystem", CasterSystem<HurricaneCast<HurricaneSkill, HurricaneComponent>>);
VARNOK_SYSTEM_AS("HurricaneClone1System",
                 CasterSystem<HurricaneCast<HurricaneClone1Skill, HurricaneClone1Component, false>>);
VARNOK_SYSTEM_AS("AutoHurricaneSystem", CasterSystem<AutoHurricaneCast>);

// --- At who is nearest

struct VortexCast : AimedCast<VortexSkill> {
    static void Strike(const Caster<VortexSkill>& by) {
        if (const auto enemy = Enemy(by)) Raise<VortexComponent>(by, enemy->Place - by.At, true);
    }
};
VARNOK_SYSTEM_AS("VortexSystem", CasterSystem<VortexCast>);

// --- What they do

// Whoever is in it, again and again.
template <class Wind>
struct WindTicks : IntervalHits<Wind, &Wind::dotDamageInterval, &Wind::damageTimer> {
    using Base = IntervalHits<Wind, &Wind::dotDamageInterval, &Wind::damageTimer>;
    using Base::Base;

    bool Strikes(const HitEffect<Wind>& wind) const { return wind.Own.isDot && Base::Strikes(wind); }
    void Change(SkillDamageDataComponent& hit, const HitEffect<Wind>& wind, Entity) const {
        SetRate(hit, wind.Own.dotDamageRate);
    }
};
template <class Wind>
using WindHits = Together<HitEffectSystem<PiercingHits<Wind>>, HitEffectSystem<WindTicks<Wind>>>;

VARNOK_SYSTEM_AS("HurricaneEffectSystem", WindHits<HurricaneComponent>);
VARNOK_SYSTEM_AS("HurricaneClone1EffectSystem", WindHits<HurricaneClone1Component>);
VARNOK_SYSTEM_AS("AutoHurricaneEffectSystem", WindHits<AutoHurricaneComponent>);

// Nobody is hurt by the mere touch of a vortex.
struct VortexFlight : PiercingHits<VortexComponent> {
    using PiercingHits::PiercingHits;
    bool Strikes(const HitEffect<VortexComponent>& vortex) const { return PiercingHits::Strikes(vortex), false; }
};
VARNOK_SYSTEM_AS("VortexEffectSystem",
                 Together<HitEffectSystem<VortexFlight>, HitEffectSystem<WindTicks<VortexComponent>>>);

}  // namespace
}  // namespace VK_Battle

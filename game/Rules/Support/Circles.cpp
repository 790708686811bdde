/*
 * Sends areas and bodies around units and decides what their touches do. CircleCast fills a
 * circle's component with its owner and skill, and the touch rules later read both from there, so
 * they must be set when it is sent. The circles' rules share CircleRule, which ends a circle while
 * the level-up form is open; their timers live in the circle's own component, since a rule object
 * keeps no count. Shields protect their owner at once and send a ring of bodies, and the dance is
 * a single area with a short life.
 */
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Bonuses/Grants.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Support/Auras.h"
#include "game/Rules/Support/Rings.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// What units without a mind have around them.
namespace VK_Battle {

// Hurts whoever it reaches when it begins.
struct CircleDanceComponent {
    bool isDone = false;
};

namespace {

using Engine::World;
using VK_Base::AttackCircleComponent;

// --- Circles that go with their owner

template <class Kind, class Body>
struct CircleCast : CastRule<Kind> {
    static void Strike(const Caster<Kind>& by) {
        const Engine::Vector3 offset = by.Skill.skillOffset;
        Body body{.fatherEntity = by.Owner, .Skill = &by.Skill};
        // Only a body with this field gets it. The healing circle keeps the attack that its owner
        // has now, and later changes do not reach it.
        if constexpr (requires { body.atkOfFatherEntity; }) body.atkOfFatherEntity = by.Attributes.atk();
        by.Send(by.At + offset, body, FakeParentComponent{by.Owner, true, offset});
    }
};
VARNOK_SYSTEM_AS("AttackCircleSystem", CircleSystem<CircleCast<AttackCircleSkill, AttackCircleComponent>>);
VARNOK_SYSTEM_AS("HealingCircleSystem", CircleSystem<CircleCast<HealingCircleSkill, HealingCircleComponent>>);
VARNOK_SYSTEM_AS("BladeArrayClone1System", CircleSystem<CircleCast<BladeArrayClone1Skill, BladeArrayClone1Component>>);

// Their owner raises another one after the player has chosen a skill.
template <class Body>
struct CircleRule : HitRule<Body> {
    static constexpr bool OncePerTarget = false;
    explicit CircleRule(World& world) : Delta(world.Delta()), m_world(world) {}

    bool Strikes(const HitEffect<Body>& circle) const {
        // The removal is only a command, so the circle may still be there for the rest of the
        // frame; returning false keeps it from acting meanwhile.
        if (IsReplaced) circle.Commands.template Add<Varnok::RemoveTag>(circle.Self);
        return !IsReplaced;
    }

protected:
    // It helps the side that sent it.
    bool IsFor(const HitEffect<Body>& circle, Entity unit) const {
        // The damage data names the side to be hit, so the sender's own side is the opposite one.
        // A circle aimed at Camp::Enemy therefore helps units that Camp::Friend passes for in this
        // check.
        const Camp own = circle.Damage.targetCamp == Camp::Friend ? Camp::Enemy : Camp::Friend;
        return SkillUtils::CanAttackTarget(m_world, own, unit);
    }
    // Each touch brings the next gift nearer, and whoever touches it then gets that, if it is for him.
    bool IsDue(float& timer, float interval) const {
        // The timer starts at 0, so the first touch is due at once. With an interval of 1 and
        // frames of 0.25, the next four touches count it down to 0 and the fifth is due. Two units
        // inside count it down twice in a frame.
        if (timer <= 0) {
            timer = interval;
            return true;
        }
        timer -= Delta;
        return false;
    }
    const float Delta;
    const World& m_world;
    // Read once when the rule is made, so all circles that this rule handles get the same answer.
    const bool IsReplaced = VK_UI::FormHooks::IsOpen("LevelUpUIForm");
};

struct AttackCircleTouches : CircleRule<AttackCircleComponent> {
    using CircleRule::CircleRule;

    bool MayHit(const HitEffect<AttackCircleComponent>& circle, Entity) const {
        return IsDue(circle.Own.addBuffTimer, circle.Own.Skill->addBuffCD);
    }
    static bool Means(const World&, Entity) { return true; }
    void Touch(const HitEffect<AttackCircleComponent>& circle, Entity unit) const {
        if (!IsFor(circle, unit)) return;
        // The bonus lasts as long as the pause between two gifts, so a unit that gets no new one
        // loses it.
        circle.Commands.Append(unit, Grant(*circle.Own.Skill, circle.Own.Skill->addBuffCD));
    }
};
VARNOK_SYSTEM_AS("AttackCircleEffectSystem", HitEffectSystem<AttackCircleTouches>);

// A part of its owner's attack, and of the life that the unit can have.
struct HealingCircleTouches : CircleRule<HealingCircleComponent> {
    using CircleRule::CircleRule;

    bool MayHit(const HitEffect<HealingCircleComponent>& circle, Entity) const {
        return IsDue(circle.Own.recoverTimer, circle.Own.Skill->recoverInterval);
    }
    // Touch reads the HealthComponent without a check and relies on this filter.
    static bool Means(const World& world, Entity touched) { return world.Has<Varnok::HealthComponent>(touched); }
    void Touch(const HitEffect<HealingCircleComponent>& circle, Entity unit) const {
        if (!IsFor(circle, unit)) return;
        const HealingCircleSkill& skill = *circle.Own.Skill;
        const bool isHero = unit == m_player || m_world.Has<VK_UI::ArenaEnemyPlayerTag>(unit);
        const float ofAttack = isHero ? skill.playerRecoverRate : skill.guardianRecoverRate;
        const float ofLife = isHero ? skill.playerRecoverPercent : skill.guardianRecoverPercent;
        // With rates of 0.5 and 0.25, an attack of 200 and a life limit of 1000, this gives 100 +
        // 250 = 350. The limit is that of the unit being healed, the attack that of the circle's
        // owner.
        const float value = ofAttack * static_cast<float>(circle.Own.atkOfFatherEntity)
                            + ofLife * static_cast<float>(m_world.Get<Varnok::HealthComponent>(unit).limit());
        // Healing for a hero names no source; for other units it names the circle's owner.
        circle.Commands.Append(unit, HPRestoredBuffer{Engine::Truncate<int32_t>(value), false,
                                                      isHero ? Entity() : circle.Own.fatherEntity});
    }

private:
    const Entity m_player = Varnok::PlayerSelfDatabase::entity;
};
VARNOK_SYSTEM_AS("HealingCircleEffectSystem", HitEffectSystem<HealingCircleTouches>);

// The two kinds of blades keep their interval in different places, one in the component and one in
// the skill. These overloads let BladeHits serve both.
float IntervalOf(const BladeArrayComponent& blades) {
    return blades.skillDamageInterval;
}
float IntervalOf(const BladeArrayClone1Component& blades) {
    return blades.Skill->skillDamageInterval;
}
template <class Blades>
struct BladeHits : CircleRule<Blades> {
    using CircleRule<Blades>::CircleRule;

    bool Strikes(const HitEffect<Blades>& blades) const {
        float& timer = blades.Own.skillDamageIntervalTimer;
        // Asked first, so that a circle about to be removed neither strikes nor counts.
        if (!CircleRule<Blades>::Strikes(blades)) return false;
        // This timer counts up, and by calls of Strikes instead of touches. With an interval of
        // 0.5 and frames of 0.25, two frames count and the third strikes, because the striking
        // frame adds no time.
        if (timer >= IntervalOf(blades.Own)) {
            timer = 0;
            return true;
        }
        // Delta belongs to a base class that depends on the template parameter, so the name is not
        // found without this->.
        timer += this->Delta;
        return false;
    }
};
VARNOK_SYSTEM_AS("BladeArrayEffectSystem", HitEffectSystem<BladeHits<BladeArrayComponent>>);
VARNOK_SYSTEM_AS("BladeArrayClone1EffectSystem", HitEffectSystem<BladeHits<BladeArrayClone1Component>>);

// --- Bodies that circle their owner, and shield him

// Some of them end with him: they have a FakeParentComponent.
template <class Kind, class Body, class... Parts>
struct ShieldCast : CastRule<Kind> {
    static constexpr bool IsAttack = false;
    static void Strike(const Caster<Kind>& by) {
        const Kind& skill = by.Skill;
        // Limited by the cooldown, so that a shield does not outlast the pause before the next: a
        // duringTime of 8 with a cd of 5 gives 5. The protection and the bodies get the same
        // value.
        const float life = std::min(skill.duringTime, skill.cd);
        Shield(by.Owner, life, skill.damageReduceRate);
        SendRound<Body>(by, skill, {skill.amount, skill.distance, skill.distance, skill.speed, life, by.Owner},
                        Parts{by.Owner}...);
    }
};
VARNOK_SYSTEM_AS("SpiralShieldClone1System",
                 CasterSystem<ShieldCast<SpiralShieldClone1Skill, SpiralShieldClone1Component, FakeParentComponent>>);
VARNOK_SYSTEM_AS("SpiralShieldClone2System",
                 CasterSystem<ShieldCast<SpiralShieldClone2Skill, SpiralShieldClone2Component>>);

// --- A whirl whenever another skill of the unit gets ready

struct CircleDanceCast : CastRule<CircleDanceWhenAttackSkill> {
    static constexpr bool NeedsAsking = true, IsAttack = false;
    static void Strike(const Caster<CircleDanceWhenAttackSkill>& by) {
        by.Send(by.At, CircleDanceComponent{}, LifeTimeComponent{.lifeTime = by.Skill.lifeTime});
    }
};
VARNOK_SYSTEM_AS("CircleDanceSystem", CasterSystem<CircleDanceCast>);
VARNOK_SYSTEM_AS("CircleDanceEffectSystem",
                 HitEffectSystem<SingleHits<CircleDanceComponent, &CircleDanceComponent::isDone>>);

}  // namespace
}  // namespace VK_Battle

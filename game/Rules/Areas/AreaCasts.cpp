/*
 * Lets units leave a swamp when they die, draw a circle at a target, drop rings of stars, and roar
 * to strengthen themselves. The last three are rules that CasterSystem runs, with the state of a
 * cast kept in by.Cast; the swamp has a system of its own because HPZeroTag starts it. Swamp,
 * circle and stars are sent as entities with a hit component and a lifetime. From then on the hit
 * systems work on those entities, so cast and hit share nothing but that component.
 */
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Areas/Hands.h"
#include "game/Rules/Bonuses/Grants.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/States/Enchantment.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Skills on places that units use without a mind of their own.
namespace VK_Battle {

using Engine::Vector2, Engine::Vector3, Engine::World;
using Manager = Varnok::EntityCommonManager;

// The circle looks from the sender towards the place, flat on the ground: from (2, 0) to (2, 3)
// the way is (0, 1). With banRotate the way is zero, which has no direction, so (1, 0) stands in
// for it.
void DrawMagicalCircle(const Sender& by, const MagicalCircleSkill& skill, Vector3 place) {
    const Vector2 way = skill.banRotate ? Vector2(0) : Unit(Vector2(place - by.At));
    by.Send(place, Engine::LocalTransform{place, by.Scale, Facing(IsZero(way) ? Vector2(1, 0) : way)},
            MagicalCircleComponet{.penetration = skill.penetration}, LifeTimeComponent{.lifeTime = skill.aniTime});
}

namespace {

// --- Where its owner dies

struct DeathSwampComponent {
    float dotDamageInterval = 0, timer = 0;
};
VARNOK_SYSTEM_AS("DeathSwampEffectSystem",
                 HitEffectSystem<IntervalHits<DeathSwampComponent, &DeathSwampComponent::dotDamageInterval,
                                              &DeathSwampComponent::timer>>);

class DeathSwampSystem final : public Engine::System {
    using Cast = SkillCast<DeathSwampSkill>;
    const Engine::Query m_dying = Detail::Casters<DeathSwampSkill>().All<HPZeroTag>();

    void Create(World&) override { Require(m_dying); }
    void Update(World& world) override {
        for (const Entity unit : world.Entities(m_dying)) {
            Cast& cast = world.Get<Cast>(unit);
            // The unit can match the query again in later updates while it keeps the tag. The flag
            // is set in the same step that tests it, so those passes make no second swamp.
            if (std::exchange(cast.IsUsed, true)) continue;  // only one
            const DeathSwampSkill& skill = *cast.Skill;
            Sender by(cast.skillBaseData, unit);
            by.Scale = 1;
            by.Send(by.At + skill.offset, DeathSwampComponent{.dotDamageInterval = skill.dotDamageInterval},
                    LifeTimeComponent{.lifeTime = skill.effectDuringTime});
        }
    }
};
VARNOK_SYSTEM(DeathSwampSystem);

// --- Where the target stood as it began

struct MagicalCircleCast : CastRule<MagicalCircleSkill> {
    using By = Caster<MagicalCircleSkill>;

    // A distance of exactly atkDis is still near enough. The place is stored once both checks have
    // passed, and Strike reads it from there, so the circle doesn't follow a target that walks on.
    static bool MayBegin(const By& by) {
        Varnok::TargetComponent target;
        Manager::QueryComponent(by.Owner, target);
        const auto place = Aim::At(Aim::OrHero(target.entity, by.Owner));
        if (!place || glm::distance(*place, by.At) > by.Skill.atkDis) return false;
        by.Cast.Target = *place;
        return true;
    }
    static void Strike(const By& by) { DrawMagicalCircle(by, by.Skill, by.Cast.Target); }
    static void Finish(const By& by) {
        // A cast that ends before its first strike leaves the owner alive. The tag is the one
        // DeathSwampSystem waits for, so an owner with that skill, too, leaves a swamp behind.
        if (by.Skill.canSelfDestruct && by.Cast.Strikes > 0) Manager::AddTag<HPZeroTag>(by.Owner);
    }
};
VARNOK_SYSTEM_AS("MagicalCircleSystem", CasterSystem<MagicalCircleCast>);
VARNOK_SYSTEM_AS("MagicalCircleEffectSystem", HitEffectSystem<BlowHits<MagicalCircleComponet>>);

// --- Stars around it, where it stands at each wave

struct StarFallCast : CastRule<StarFallClone1Skill> {
    using By = Caster<StarFallClone1Skill>;

    // Counts the waves. How many stars stand in one of them is skill.amount, which goes to Ring.
    static int32_t Amount(const By& by) { return by.Skill.wave; }
    static float Interval(const StarFallClone1Skill& skill) { return skill.interval; }
    static Vector3 Centre(const By& by) { return by.At + Vector3(by.Skill.skillBornOffset, 0); }

    // Marks the same ring that Strike uses, but around where the owner stands now. If it moves
    // during attackStartupTime, the stars fall beside their marks.
    static void Prepare(const By& by) {
        if (!by.Skill.hasWarning) return;
        for (const RingPlace& star : Ring(Centre(by), by.Skill.dis, by.Skill.amount))
            by.Show(by.Skill.warningEffectID, star.Place, LifeTimeComponent{.lifeTime = by.Skill.attackStartupTime});
    }
    static void Strike(const By& by) {
        // A copy, because the push has to come from the middle of the ring, skillBornOffset
        // included, and by itself can't be changed.
        Sender stars = by;
        stars.PushFrom = Centre(by);
        for (const RingPlace& star : Ring(stars.PushFrom, by.Skill.dis, by.Skill.amount))
            stars.Send(star.Place, StarFallClone1Component{}, LifeTimeComponent{.lifeTime = by.Skill.lifeTime});
    }
};
VARNOK_SYSTEM_AS("StarFallClone1System", CasterSystem<StarFallCast>);

// --- Makes itself stronger, and enchants the player's hero

struct EnchantRoarCast : CastRule<EnchantRoarSkill> {
    static constexpr bool CoolsInUse = false;

    static void Strike(const Caster<EnchantRoarSkill>& by) {
        const EnchantRoarSkill& skill = by.Skill;
        const float seconds = skill.duringTime;
        if (skill.speed > 0 && seconds > 0) Manager::AddBufferElement(by.Owner, Faster(skill.SpeedUp(), seconds));
        Manager::AddBufferElement(by.Owner, Grant(skill, seconds));
        EnchantPlayer(skill.enchantBuffTime);
        // A negative effect drops just the picture. The owner's bonuses and the hero's enchantment
        // are already given, so this check has to stay below them.
        if (by.Effect < 0) return;
        Sender roar = by;
        roar.Scale = 1;
        roar.Show(roar.Effect, by.At + skill.offset, FakeParentComponent{by.Owner, true, {}},
                  LifeTimeComponent{.lifeTime = seconds});
    }
};
VARNOK_SYSTEM_AS("EnchantRoarSystem", CasterSystem<EnchantRoarCast>);

}  // namespace
}  // namespace VK_Battle

/*
 * Runs flames that stay beside a unit, and offers the helpers that other casts of this kind share.
 * SpitfireCast speeds its unit up while preparing, then sends one flame or two opposite ones and
 * protects the unit. The flames are entities of their own with a life time and a timer, and the
 * effect systems hurt at the flame's interval. SpitfireHits can also limit the number of hits and
 * pass a skill on to the target.
 */
#include "game/Rules/Projectiles/Flames.h"

#include "game/Rules/Bonuses/Grants.h"
#include "game/Rules/Effects/Followers.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Support/UnitSkills.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Effects/EffectReverts.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {

using Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

// The buffer entry holds how long, the tag that it holds now; both are set together.
void Protect(Entity unit, float seconds) {
    Manager::AddBufferElement(unit, invincibleBuffer{.time = seconds});
    Manager::AddTag<InvincibleTag>(unit);
}

void Hasten(Entity unit, float rate, float seconds) {
    // Zero or negative values mean no speedup, so callers can pass their table values unchecked.
    if (rate > 0 && seconds > 0) Manager::AddBufferElement(unit, Faster(rate, seconds));
}

void ShowSteered(int32_t picture, const Sender& by, float distance, float size, float seconds) {
    const auto pool = Varnok::EffectPoolManager::DefaultPool();
    if (!pool) return;
    // The callback gets copies of owner and place, since the sender is a reference that may be
    // gone when the picture arrives.
    pool->Borrow(picture, [=, owner = by.Owner, place = by.At](const auto& flame) {
        flame->SetPosition(place);
        flame->SetLocalScale(Vector3(size));
        // Pictures come from a pool, so what an earlier user has set is overwritten here. A
        // picture without this part just stays at the place.
        if (const auto follower = flame->template GetComponent<FollowTargetEntityByJoyStick>()) {
            follower->targetEntity = owner;
            follower->radius = distance;
        }
        // The delay is in milliseconds: 1.5 seconds become 1500.
        if (const auto end = flame->template GetComponent<Varnok::EffectRevert>())
            end->SetRevertDelay(Engine::Truncate<uint32_t>(seconds * 1000));
    });
}

namespace {

// --- Units without a mind breathe fire

struct SpitfireCast : CastRule<SpitfireClone1Skill> {
    static void Prepare(const Caster<SpitfireClone1Skill>& by) {
        Hasten(by.Owner, by.Skill.SpeedUp(), by.Skill.speedUpTime);
    }
    static void Strike(const Caster<SpitfireClone1Skill>& by) {
        const SpitfireClone1Skill& skill = by.Skill;
        if (skill.hasGOEffect) ShowSteered(skill.GOEffectID, by, skill.GODistance, 1, skill.lifeTime);
        Burn(by, 0);
        // Half a turn from the first flame, so the unit burns in front and behind.
        if (skill.hasReverseEffect) Burn(by, 180);
    }

private:
    // The sender is taken by value, so setting its scale doesn't reach the caster or the second
    // flame.
    static void Burn(Sender by, const SpitfireClone1Skill& skill, float angle) {
        by.Scale = 1;
        by.Send(by.At, Steered(by.Owner, skill.distanceWhenFollowJoyStick, angle),
                LifeTimeComponent{.lifeTime = skill.lifeTime}, SpitfireClone1Component{skill.fireDamageInterval});
        Protect(by.Owner, skill.invincibleTime);
    }
    static void Burn(const Caster<SpitfireClone1Skill>& by, float angle) { Burn(by, by.Skill, angle); }
};
VARNOK_SYSTEM_AS("SpitfireClone1System", CasterSystem<SpitfireCast>);

// --- What burns

template <class Flame>
using BurningHits = IntervalHits<Flame, &Flame::fireDamageInterval, &Flame::timer>;

VARNOK_SYSTEM_AS("SpitfireClone1EffectSystem", HitEffectSystem<BurningHits<SpitfireClone1Component>>);
VARNOK_SYSTEM_AS("GoldenCarEffectSystem", HitEffectSystem<BurningHits<GoldenCarComponent>>);

struct SpitfireHits : BurningHits<SpitfireComponent> {
    using IntervalHits::IntervalHits;

    // A flame with bUsePenetration and a penetration of 2 goes to 1 and then 0 in Change, and a
    // third hit is refused here. Without the flag the count is ignored.
    bool MayHit(const HitEffect<SpitfireComponent>& flame, Entity) const {
        return !flame.Own.bUsePenetration || flame.Own.penetration > 0;
    }
    void Change(SkillDamageDataComponent& hit, const HitEffect<SpitfireComponent>& flame, Entity target) const {
        if (flame.Own.bUsePenetration) --flame.Own.penetration;
        if (flame.Own.addBuffer > 0)
            Engine::Jobs::Post([target, id = flame.Own.addBuffer, parent = hit.skill, attacker = hit.attacker] {
                Infect(target, id, parent, attacker);
            });
    }

private:
    // The job runs after the hit, so the target may have died or gone by then. Existence is tested
    // before the tags are asked for. An id without a config does nothing, and friendly monsters
    // are spared.
    static void Infect(Entity target, int32_t id, int32_t parent, Entity attacker) {
        const SkillConfig* skill = SkillConfig::Get(id);
        if (!skill || !Manager::ExistEntity(target) || Manager::HasTag<Varnok::RemoveTag>(target)
            || Manager::HasTag<HPZeroTag>(target) || Manager::HasTag<Varnok::FriendMonsterTag>(target))
            return;
        UnitSkills::Infect(target, *skill, parent, attacker);
    }
};
VARNOK_SYSTEM_AS("SpitfireEffectSystem", HitEffectSystem<SpitfireHits>);

}  // namespace
}  // namespace VK_Battle

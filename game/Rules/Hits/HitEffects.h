#pragma once

#include <algorithm>

#include "engine/Contacts/ContactEvent.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Systems.h"
#include "engine/Ecs/Transforms.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"

// "This body touches somebody, and then": the systems that turn what the effects of a skill touch into hits. Each is an
// instance of HitEffectSystem with a rule, which is one of the forms below and says where it differs:
//
//     struct FierceHits : PiercingHits<FierceComponent> {
//         using PiercingHits::PiercingHits;
//         void Change(SkillDamageDataComponent& hit, const HitEffect<FierceComponent>& effect, Entity target) const;
//     };
//     VARNOK_SYSTEM_AS("FierceEffectSystem", HitEffectSystem<FierceHits>);
//
// Where a touch is no hit but does something else, the rule says whom it means and what happens to them; sides don't
// count then:
//     bool Means(const Engine::World& world, Entity touched) const;
//     void Touch(const HitEffect<E>& effect, Entity touched) const;
namespace VK_Battle {

using Engine::Entity;

// One effect, as the rules see it. Workers handle effects side by side: a rule writes to Own, and reads everything else
// or records commands.
template <class E>
struct HitEffect {
    Entity Self;
    E& Own;
    const Engine::LocalTransform& Place;
    const SkillDamageDataComponent& Damage;
    Engine::Buffer<Engine::StatefulTriggerEvent> Touched;
    Engine::Buffer<AttackedTargetBuffer> Attacked;  // whom it has hit; none for rules that hit again and again
    Engine::CommandBuffer& Commands;

    bool Touches(Entity unit) const {
        return std::ranges::any_of(Touched, [&](const auto& contact) { return contact.GetOtherEntity(Self) == unit; });
    }
};

// How hard it hits whomever it is about to hit, in place of the rates in the row of its skill.
inline void SetRate(SkillDamageDataComponent& hit, float rate) {
    hit.attackerSkillDamageRate = hit.attackerSkillDamageRateForPlayer = rate;
    hit.attackerSkillDamageRateForBoss = 0;
}

// What a rule may say beside its form.
template <class E>
struct HitRule {
    using Effect = E;
    // Whether it hits each unit only once; for rules that keep count.
    bool IsOncePerTarget(const HitEffect<E>&) const { return true; }
    // Beside its side, its life and earlier hits.
    bool MayHit(const HitEffect<E>&, Entity /*target*/) const { return true; }
    void Change(SkillDamageDataComponent& /*hit*/, const HitEffect<E>&, Entity /*target*/) const {}
    // After a hit: whether it strikes others, too.
    bool GoesOn(const HitEffect<E>&) const { return true; }
};

// Flies, hits each unit once, and ends when it has gone through as many as it can, or as far: in the plane, where depth
// doesn't count.
template <class E, bool InPlane = false>
struct PiercingHits : HitRule<E> {  // with penetration, distance, lastPos and moveDis
    static constexpr bool OncePerTarget = true;

    explicit PiercingHits(Engine::World&) {}  // made anew for each frame

    // Before its contacts are looked at: whether it strikes now.
    bool Strikes(const HitEffect<E>& effect) const {
        E& own = effect.Own;
        Engine::Vector3 way = effect.Place.Position - own.lastPos;
        if (InPlane) way.z = 0;
        own.moveDis += glm::length(way);
        own.lastPos = effect.Place.Position;
        if (own.moveDis < static_cast<float>(own.distance) && own.penetration > 0) return true;
        effect.Commands.template Add<Varnok::RemoveTag>(effect.Self);
        return false;
    }
    bool GoesOn(const HitEffect<E>& effect) const { return --effect.Own.penetration > 0; }
};

// Stays, and hits everybody in it each time that the interval is over. Something else ends it.
template <class E, float E::*Interval, float E::*Timer>
struct IntervalHits : HitRule<E> {
    static constexpr bool OncePerTarget = false;

    explicit IntervalHits(Engine::World& world) : Delta(world.Delta()) {}

    bool Strikes(const HitEffect<E>& effect) const {
        float& timer = effect.Own.*Timer;
        if (timer >= effect.Own.*Interval) {
            timer = 0;
            return true;
        }
        timer += Delta;
        return false;
    }

    float Delta;
};

// Strikes in one moment only: the first in which it reaches anybody.
template <class E>
struct BlowHits : HitRule<E> {  // with isDamaged, and penetration: how many it strikes then
    static constexpr bool OncePerTarget = true;

    explicit BlowHits(Engine::World&) {}

    bool Strikes(const HitEffect<E>& effect) const { return !effect.Own.isDamaged; }
    bool GoesOn(const HitEffect<E>& effect) const {
        effect.Own.isDamaged = true;
        return --effect.Own.penetration > 0;
    }
};

// Goes round and round: hits again who has left it and comes back.
template <class E>
struct OrbitHits : HitRule<E> {
    static constexpr bool OncePerTarget = true;

    explicit OrbitHits(Engine::World&) {}

    bool Strikes(const HitEffect<E>& effect) const {
        effect.Attacked.RemoveIf([&](const AttackedTargetBuffer& hit) { return !effect.Touches(hit.attackedEntity); });
        return !effect.Touched.IsEmpty();
    }
};

// Stays, too, but acts once: in the first frame that knows who is in it.
template <class E, bool E::*IsDone>
struct SingleHits : HitRule<E> {
    static constexpr bool OncePerTarget = false;

    explicit SingleHits(Engine::World& world) : IsKnown(world.FixedSteps() > 0) {}

    bool Strikes(const HitEffect<E>& effect) const { return IsKnown && !std::exchange(effect.Own.*IsDone, true); }

    bool IsKnown;
};

template <class Rule>
class HitEffectSystem final : public Engine::System {
    using Effect = typename Rule::Effect;
    using Touched = Engine::Buffer<Engine::StatefulTriggerEvent>;
    using Attacked = Engine::Buffer<AttackedTargetBuffer>;

    static Engine::Query Effects() {
        const auto effects =
            Engine::All<Effect, Engine::LocalTransform, SkillDamageDataComponent, Engine::StatefulTriggerEvent>()
                .template None<Varnok::RemoveTag, Varnok::GhostTag>();
        return Rule::OncePerTarget ? effects.template All<AttackedTargetBuffer>() : effects;
    }
    const Engine::Query m_effects = Effects();

    static constexpr bool IsTouch = requires(const Rule& rule, const HitEffect<Effect>& effect) {
        rule.Touch(effect, effect.Self);
    };
    static bool IsMeant(const Engine::World& world, const Rule& rule, const HitEffect<Effect>& effect, Entity target,
                        const Attacked& attacked) {
        if constexpr (IsTouch)
            return !SkillUtils::IsListed(attacked, target) && rule.Means(world, target);
        else
            return SkillUtils::CanAttackTarget(world, effect.Damage.targetCamp, target, attacked);
    }

    void Create(Engine::World&) override { Require(m_effects); }

    void Update(Engine::World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        const Rule rule(world);
        const auto handle = [&](const HitEffect<Effect>& effect) {
            if (!rule.Strikes(effect)) return;
            const Attacked attacked = rule.IsOncePerTarget(effect) ? effect.Attacked : Attacked();
            for (const Engine::StatefulTriggerEvent& contact : effect.Touched) {
                const Entity target = contact.GetOtherEntity(effect.Self);
                if (!rule.MayHit(effect, target) || !IsMeant(world, rule, effect, target, attacked)) continue;
                if (attacked) commands.Append(effect.Self, AttackedTargetBuffer{target});
                if constexpr (IsTouch) {
                    rule.Touch(effect, target);
                } else {
                    HitBuffer hit{effect.Damage, effect.Place.Position};
                    rule.Change(hit.skillDamageDataComponent, effect, target);
                    commands.Append(target, hit);
                }
                if (!rule.GoesOn(effect)) return;
            }
        };
        if constexpr (Rule::OncePerTarget) {
            world.EachParallel(m_effects,
                               [&](Entity self, Effect& own, const Engine::LocalTransform& place,
                                   const SkillDamageDataComponent& damage, Touched touched, Attacked attacked) {
                                   handle({self, own, place, damage, touched, attacked, commands});
                               });
        } else {
            world.EachParallel(m_effects, [&](Entity self, Effect& own, const Engine::LocalTransform& place,
                                              const SkillDamageDataComponent& damage, Touched touched) {
                handle({self, own, place, damage, touched, {}, commands});
            });
        }
    }
};

}  // namespace VK_Battle

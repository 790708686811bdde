#pragma once

#include "engine/Ecs/Systems.h"
#include "game/DuveDez/Varnok/Damage/HealthComponents.h"
#include "game/DuveDez/Varnok/Damage/StatusComponents.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"
#include "game/DuveDez/VK_Battle/Hits/Sender.h"
#include "game/DuveDez/VK_Battle/Records/LifeMarks.h"
#include "game/DuveDez/VK_Battle/Records/SkillCast.h"

// "Ready, start-up, strike, recover": the systems that use a skill for whoever carries its SkillCast. Each is an
// instance of CasterSystem with a rule that says what a strike is, and where it differs:
//
//     struct HandCast : CastRule<GhostHandSkill> {
//         static void Strike(const Caster<GhostHandSkill>& by) { by.Send(by.At, ...); }
//     };
//     VARNOK_SYSTEM_AS("GhostHandSystem", CasterSystem<HandCast>);
//
// A unit uses one such skill at a time. The player's hero needs no start-up and no rest: he goes on walking.
namespace VK_Battle {

// A unit that uses its skill, and sends things out.
template <class Kind>
struct Caster : Sender {
    Caster(SkillCast<Kind>& cast, Entity unit) : Sender(cast.skillBaseData, unit), Skill(*cast.Skill), Cast(cast) {}
    const Kind& Skill;
    SkillCast<Kind>& Cast;
};

// Lets a unit use its skill now: a button was pressed, or another skill asks for it.
template <class Kind>
void AskCast(Entity unit) {
    auto& world = Varnok::EntityWorldManager::World();
    if (world.Exists(unit))
        if (auto* cast = world.Find<SkillCast<Kind>>(unit)) cast->IsAsked = true;
}

template <class K>
struct CastRule {
    using Kind = K;
    static constexpr bool NeedsAsking = false;  // otherwise it begins by itself after each cool-down
    // Beside the cool-down.
    static bool MayBegin(const Caster<K>&) { return true; }
    static void Prepare(const Caster<K>&) {}  // as the start-up begins: warnings
    // Strikes of one use, and the seconds between them.
    static int32_t Amount(const Caster<K>&) { return 1; }
    static float Interval(const K&) { return 0; }

protected:
    // For skills with a limit: the unit has lost enough life.
    static bool IsLow(Entity unit, bool hasLimit, float limit) {
        Varnok::HealthComponent health;
        return !hasLimit || !Varnok::EntityCommonManager::QueryComponent(unit, health)
               || static_cast<float>(health.current) < limit * static_cast<float>(health.limit());
    }
};

namespace Detail {
// What all of them do, without their kind.
void BeginAttack(Entity unit, const SkillBaseData& skill);
void Sound(const SkillBaseData& skill);
void EndAttack(Entity unit, bool isHero);
}  // namespace Detail

template <class Rule>
class CasterSystem final : public Engine::System {
    using Kind = typename Rule::Kind;
    using Cast = SkillCast<Kind>;
    const Engine::Query m_casters = Engine::All<Cast, AttributeDataComponent, Engine::LocalTransform>()
                                        .template None<Varnok::RemoveTag, HPZeroTag, Varnok::GhostTag>();

    void Create(Engine::World&) override { Require(m_casters); }

    void Update(Engine::World& world) override {
        // A list first: strikes make entities.
        for (const Entity unit : world.Entities(m_casters)) {
            Cast& cast = world.Get<Cast>(unit);
            if (cast.IsUsed)
                Use(world, unit, cast);
            else
                Wait(world, unit, cast);
        }
    }

    static bool IsBusy(const Engine::World& world, Entity unit) {
        const auto* state = world.Find<SkillStateTypeComponent>(unit);
        return state && state->isAttacking;
    }

    void Wait(Engine::World& world, Entity unit, Cast& cast) {
        SkillBaseData& skill = cast.skillBaseData;
        if (Rule::NeedsAsking) {
            if (!cast.IsAsked) return;
        } else if (skill.timer >= 0) {
            skill.timer -= world.Delta();
            return;
        }
        if (IsBusy(world, unit) || !Rule::MayBegin(Caster<Kind>(cast, unit))) return;
        cast.IsAsked = false;
        cast.IsUsed = true;
        cast.Strikes = 0;
        cast.SinceStrike = Rule::Interval(*cast.Skill);
        skill.timer = skill.cd;
        skill.attackStartupTimer = skill.attackRecoveryTimer = 0;
        skill.isChangeAni = false;
        if (!world.Has<Varnok::PlayerTag>(unit))
            if (auto* state = world.Find<SkillStateTypeComponent>(unit)) state->isAttacking = true;
    }

    void Use(Engine::World& world, Entity unit, Cast& cast) {
        SkillBaseData& skill = cast.skillBaseData;
        const bool isHero = world.Has<Varnok::PlayerTag>(unit);
        const float delta = world.Delta();
        if (world.Has<Varnok::DizzyingTag>(unit)) return End(world, unit, cast, isHero);
        if (!std::exchange(skill.isChangeAni, true)) {
            if (!isHero) Detail::BeginAttack(unit, skill);
            Detail::Sound(skill);
            Rule::Prepare(Caster<Kind>(cast, unit));
        }
        if (!isHero && skill.attackStartupTimer < skill.attackStartupTime) {
            skill.attackStartupTimer += delta;
            return;
        }
        const int32_t amount = Rule::Amount(Caster<Kind>(cast, unit));
        if (cast.Strikes < amount) {
            cast.SinceStrike += delta;
            if (cast.SinceStrike < Rule::Interval(*cast.Skill)) return;
            cast.SinceStrike = 0;
            ++cast.Strikes;
            Rule::Strike(Caster<Kind>(cast, unit));
            return;
        }
        if (!isHero && skill.attackRecoveryTimer < skill.attackRecoveryTime) {
            skill.attackRecoveryTimer += delta;
            return;
        }
        End(world, unit, cast, isHero);
    }

    static void End(Engine::World& world, Entity unit, Cast& cast, bool isHero) {
        cast.IsUsed = false;
        Detail::EndAttack(unit, isHero);
        if (auto* state = world.Find<SkillStateTypeComponent>(unit); state && !isHero) state->isAttacking = false;
    }
};

}  // namespace VK_Battle

#pragma once

#include "engine/Ecs/Systems.h"
#include "game/Account/State/FormHooks.h"
#include "game/Rules/Hits/Sender.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Records/SkillCast.h"
#include "game/World/Units/UnitComponents.h"

// "Ready, start-up, strike, recover": the systems that use a skill for whoever carries its SkillCast. Each is an
// instance of CasterSystem with a rule that says what a strike is, and where it differs:
//
//     struct HandCast : CastRule<GhostHandSkill> {
//         static void Strike(const Caster<GhostHandSkill>& by) { by.Send(by.At, ...); }
//     };
//     VARNOK_SYSTEM_AS("GhostHandSystem", CasterSystem<HandCast>);
//
// What is sent out follows Rules/Hits/Sender.h: a strike that differs in something copies its caster, a Sender, and
// changes the copy. CircleSystem below is for what is raised around the unit and stays.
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
    // An attack has a start-up and a rest, with their animations, and a unit makes one at a time; a stun ends it. All
    // else strikes at once and beside what the unit does. So do the attacks of the player's hero: he goes on walking.
    static constexpr bool IsAttack = true;
    static constexpr bool NeedsAsking = false;  // otherwise it begins by itself after each cool-down
    static constexpr bool CoolsInUse = true;    // the cool-down runs from the beginning of a use, not from its end
    // Beside the cool-down, and a limit of life if the kind has one: somebody is in reach.
    static bool MayBegin(const Caster<K>&) { return true; }
    static void Prepare(const Caster<K>&) {}  // as the start-up begins: warnings, and Cast.Target for the strike
    // Strikes of one use, and the seconds between them.
    static int32_t Amount(const Caster<K>&) { return 1; }
    static float Interval(const K&) { return 0; }
    static void Finish(const Caster<K>&) {}  // also after a stun
};

namespace Detail {
// What all of them do, without their kind.
void BeginAttack(Entity unit, const SkillBaseData& skill);
void Sound(const SkillBaseData& skill);
bool IsLow(const Engine::World& world, Entity unit, float limit);  // it has less than this share of its life

template <class Kind>
Engine::Query Casters() {
    return Engine::All<SkillCast<Kind>, AttributeDataComponent, Engine::LocalTransform>()
        .template None<Varnok::RemoveTag, Varnok::GhostTag>();
}
}  // namespace Detail

template <class Rule>
class CasterSystem final : public Engine::System {
    using Kind = typename Rule::Kind;
    using Cast = SkillCast<Kind>;
    const Engine::Query m_casters = Detail::Casters<Kind>();

    void Create(Engine::World&) override { Require(m_casters); }

    void Update(Engine::World& world) override {
        // A list first: strikes make entities.
        for (const Entity unit : world.Entities(m_casters)) {
            Cast& cast = world.Get<Cast>(unit);
            const bool isUsed = cast.IsUsed;  // a use begins in the frame after the decision
            if (!world.Has<HPZeroTag>(unit)) Wait(world, unit, cast);
            if (isUsed) Use(world, unit, cast);  // the dying end what they have begun
        }
    }

    static void Wait(Engine::World& world, Entity unit, Cast& cast) {
        SkillBaseData& skill = cast.skillBaseData;
        if constexpr (Rule::NeedsAsking) {
            if (!cast.IsAsked) return;
        } else {
            if (cast.IsUsed && !Rule::CoolsInUse) return;
            if constexpr (requires { cast.Skill->hasHpLimit; })
                if (cast.Skill->hasHpLimit && !Detail::IsLow(world, unit, cast.Skill->hpLimit)) return;
            if (skill.timer >= 0) {
                skill.timer -= world.Delta();
                return;
            }
        }
        auto* state = Rule::IsAttack ? world.Find<SkillStateTypeComponent>(unit) : nullptr;
        if (cast.IsUsed || (state && state->isAttacking) || !Rule::MayBegin(Caster<Kind>(cast, unit))) return;
        if (state && !world.Has<Varnok::PlayerTag>(unit)) state->isAttacking = cast.IsHolding = true;
        cast.IsAsked = false;
        cast.IsUsed = true;
        cast.Strikes = 0;
        cast.SinceStrike = Rule::Interval(*cast.Skill);
        skill.timer = skill.cd;
        skill.attackStartupTimer = skill.attackRecoveryTimer = 0;
        skill.isChangeAni = false;
    }

    static void Use(Engine::World& world, Entity unit, Cast& cast) {
        SkillBaseData& skill = cast.skillBaseData;
        const bool isAtOnce = !Rule::IsAttack || world.Has<Varnok::PlayerTag>(unit);
        if (Rule::IsAttack && world.Has<Varnok::DizzyingTag>(unit)) return End(unit, cast, isAtOnce, true);
        const Caster<Kind> by(cast, unit);
        if (!std::exchange(skill.isChangeAni, true)) {
            if (!isAtOnce) {
                Detail::BeginAttack(unit, skill);
                Detail::Sound(skill);
            }
            Rule::Prepare(by);
        }
        if (!isAtOnce && Counts(skill.attackStartupTimer, skill.attackStartupTime, world)) return;

        const int32_t amount = Rule::Amount(by);
        if (cast.Strikes < amount && !Counts(cast.SinceStrike, Rule::Interval(*cast.Skill), world)) {
            cast.SinceStrike = 0;
            ++cast.Strikes;
            if (world.Has<Varnok::PlayerTag>(unit)) Detail::Sound(skill);
            Rule::Strike(by);
        }
        // The rest begins with the first strike.
        const bool isResting = !isAtOnce && Counts(skill.attackRecoveryTimer, skill.attackRecoveryTime, world);
        if (!isResting && cast.Strikes >= amount) End(unit, cast, isAtOnce, false);
    }

    static bool Counts(float& timer, float time, const Engine::World& world) {
        if (timer >= time) return false;
        timer += world.Delta();
        return true;
    }

    static void End(Entity unit, Cast& cast, bool isAtOnce, bool isStunned) {
        cast.IsUsed = cast.IsHolding = false;
        Rule::Finish(Caster<Kind>(cast, unit));
        if (!isAtOnce) EndAttack(unit, isStunned);
    }
};

// Raises something around the unit that stays there. More of it comes only after the player has chosen a new skill. Its
// rule has a Strike, and perhaps a MayBegin.
template <class Rule>
class CircleSystem final : public Engine::System {
    using Cast = SkillCast<typename Rule::Kind>;
    const Engine::Query m_casters =
        Engine::All<Cast, AttributeDataComponent, Engine::LocalTransform>().template None<Varnok::RemoveTag>();

    void Create(Engine::World&) override { Require(m_casters); }
    void Update(Engine::World& world) override {
        const bool isChoosing = VK_UI::FormHooks::IsOpen("LevelUpUIForm");
        for (const Entity unit : world.Entities(m_casters)) {
            Cast& cast = world.Get<Cast>(unit);
            const bool hasFallen = world.Has<Varnok::GhostTag>(unit);  // it ends with him, and comes back with him
            if (isChoosing || hasFallen) cast.IsUsed = false;
            if (cast.IsUsed || hasFallen || world.Has<HPZeroTag>(unit)) continue;
            if (cast.skillBaseData.timer >= 0) {
                cast.skillBaseData.timer -= world.Delta();
                continue;
            }
            const Caster<typename Rule::Kind> by(cast, unit);
            if (!Rule::MayBegin(by)) continue;
            cast.skillBaseData.timer = cast.skillBaseData.cd;
            cast.IsUsed = true;
            Rule::Strike(by);
        }
    }
};

}  // namespace VK_Battle

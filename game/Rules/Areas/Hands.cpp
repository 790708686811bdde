/*
 * Casts and resolves hands and witchcraft that strike at a place chosen beforehand. Prepare picks
 * the place, keeps it in Cast.Target and shows the marks; Strike later sends the effect to that
 * same place. The hit rules then act on the effect that was sent: HandHits can heal the attacker,
 * and GhostHandHits moves its hand up, down and away by a timer of its own.
 */
#include "game/Rules/Areas/Hands.h"

#include "game/Account/Tools/RandomTools.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/States/Enchantment.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {

using Engine::Vector3, Engine::World;
using Varnok::PlayerSelfDatabase;

// The hero's position is read at the moment of the call; whoever needs the place later must keep
// it, as PlacedCast does.
Vector3 PlaceFor(const PlacedStrike& skill) {
    if (!skill.isSpawnedInCamera) return PlayerSelfDatabase::Position();
    return VK_UI::VKTools::GetRandomPosInScreen(skill.isYawAbsolute, skill.isRowAbsolute, {skill.minX, skill.minY},
                                                {skill.maxX, skill.maxY});
}
// The mark lives as long as the startup of the attack. An effect ID of 0 or less shows nothing.
void MarkPlace(const Sender& by, const PlacedStrike& skill, Vector3 place) {
    if (skill.warningEffectID > 0)
        by.Show(skill.warningEffectID, place, LifeTimeComponent{.lifeTime = skill.attackStartupTime});
}

namespace {

template <class Hand>
struct HandHits : SingleHits<Hand, &Hand::isDamaged> {
    explicit HandHits(World& world) : SingleHits<Hand, &Hand::isDamaged>(world), m_world(world) {}

    // Heals as a side effect and answers true on every path, so the healing never ends the strike.
    // The amount is a share of the attacker's own limit, not of the damage done: a rate of 0.25
    // with a limit of 1250 restores 312.
    bool GoesOn(const HitEffect<Hand>& hand) const {
        const Entity owner = hand.Damage.attacker;
        // The attacker's health is not even looked up unless the skill heals him; an attacker
        // without that component gets nothing.
        const auto* health = hand.Own.canHealingSelf ? m_world.Find<Varnok::HealthComponent>(owner) : nullptr;
        if (!health) return true;
        const float value = hand.Own.healingRate * static_cast<float>(health->limit());
        hand.Commands.Append(owner, HPRestoredBuffer{Engine::Truncate<int32_t>(value), false, owner});
        return true;
    }

private:
    const World& m_world;
};
VARNOK_SYSTEM_AS("KrakenHandEffectSystem", HitEffectSystem<HandHits<KrakenHandComponent>>);
VARNOK_SYSTEM_AS("WitchcraftEffectSystem", HitEffectSystem<HandHits<WitchcraftComponent>>);

// Prepare must come before Strike, which reads the place from Cast.Target. A hero who walks on
// after the mark was shown doesn't draw the strike after him.
template <class Skill>
struct PlacedCast : CastRule<Skill> {
    static void Prepare(const Caster<Skill>& by) {
        by.Cast.Target = PlaceFor(by.Skill);
        if (by.Skill.hasWarning) MarkPlace(by, by.Skill, by.Cast.Target);
    }
    static void Strike(const Caster<Skill>& by) { Raise(by, by.Skill, by.Cast.Target); }
};
struct KrakenHandCast : PlacedCast<KrakenHandSkill> {
    using By = Caster<KrakenHandSkill>;

    // The extra hand stands at an offset from the caster, not from the chosen place. It isn't kept
    // in Cast.Target, so Prepare and Strike each work it out from by.At.
    static Vector3 BesideIt(const By& by) { return by.At + Vector3(by.Skill.selfWarningOffset, 0); }
    static void Prepare(const By& by) {
        // This Prepare hides the one of the base, so the base must be named; a plain call would
        // call itself for ever.
        PlacedCast::Prepare(by);
        if (by.Skill.hasWarning && by.Skill.hasExtraHand) MarkPlace(by, by.Skill, BesideIt(by));
    }
    static void Strike(const By& by) {
        PlacedCast::Strike(by);
        if (by.Skill.hasExtraHand) Raise(by, by.Skill, BesideIt(by));
    }
};
struct WitchcraftCast : PlacedCast<WitchcraftSkill> {
    static void Strike(const Caster<WitchcraftSkill>& by) {
        // The enchantment starts with the strike itself and doesn't ask whether anybody is hit.
        if (by.Skill.isOpposite) EnchantPlayer(by.Skill.attackStartupTime);
        PlacedCast::Strike(by);
    }
};
VARNOK_SYSTEM_AS("KrakenHandSystem", CasterSystem<KrakenHandCast>);
VARNOK_SYSTEM_AS("WitchcraftSystem", CasterSystem<WitchcraftCast>);

// --- A hand that comes out of the ground and goes back

struct GhostHandComponent {
    float upTime = 0, downTime = 0, timer = 0;
    bool speedChanged = false;  // it goes down
};

struct GhostHandCast : CastRule<GhostHandSkill> {
    using By = Caster<GhostHandSkill>;

    // Only x is random, between minX and maxX: the y that comes back is replaced by yawLimit.
    static void Prepare(const By& by) {
        const GhostHandSkill& skill = by.Skill;
        Vector3& place = by.Cast.Target;
        place = VK_UI::VKTools::GetRandomPosInScreen(false, skill.isRowAbsolute, {skill.minX, 0}, {skill.maxX, 0});
        place.y = skill.yawLimit;
        // A copy, so that the marks on the ground have a scale of 1 while the hand sent by Strike
        // keeps the caster's.
        Sender ground = by;
        ground.Scale = 1;
        const float wait = skill.attackStartupTime;
        // The first mark outlasts the hand's way up and down: with 1 second of startup, 0.5 up and
        // 0.5 down it stays for 2 seconds. The second one ends with the startup.
        ground.Show(skill.startEffectID, place, LifeTimeComponent{.lifeTime = skill.upTime + wait + skill.downTime});
        ground.Show(skill.transEffectID, place, LifeTimeComponent{.lifeTime = wait});
    }
    static void Strike(const By& by) {
        by.Send(by.Cast.Target, Straight({0, 1, 0}, by.Skill.speed, true),
                GhostHandComponent{.upTime = by.Skill.upTime, .downTime = by.Skill.downTime});
    }
};
VARNOK_SYSTEM_AS("GhostHandSystem", CasterSystem<GhostHandCast>);

struct GhostHandHits : HitRule<GhostHandComponent> {
    // Strikes answers true in every frame, so it is this flag that stands for one hit per unit.
    static constexpr bool OncePerTarget = true;
    explicit GhostHandHits(World& world) : m_world(world) {}

    // Also moves the hand along. With upTime and downTime of 1 and frames of 0.25, it turns at
    // 1.25 and gets its RemoveTag at 2.25, since both limits must be passed, not just reached.
    bool Strikes(const HitEffect<GhostHandComponent>& hand) const {
        GhostHandComponent& own = hand.Own;
        own.timer += m_world.Delta();
        // The exchange lets the turn happen once; later calls fall through to the check for the
        // end. A single long frame that passes both limits still turns the hand first and removes
        // it on the next call.
        if (own.timer > own.upTime && !std::exchange(own.speedChanged, true)) {
            if (auto* flight = m_world.Find<VK2DMoveComponent>(hand.Self)) flight->direction = {0, -1, 0};
        } else if (own.timer > own.upTime + own.downTime) {
            hand.Commands.Add<Varnok::RemoveTag>(hand.Self);
        }
        return true;
    }
    static void Change(SkillDamageDataComponent& hit, const HitEffect<GhostHandComponent>&, Entity target) {
        // The player's hero is hurt like others but not disabled; other targets keep the time that
        // the hit came with.
        if (target == PlayerSelfDatabase::entity) hit.disableTime = 0;
    }

private:
    World& m_world;
};
VARNOK_SYSTEM_AS("GhostHandEffectSystem", HitEffectSystem<GhostHandHits>);

}  // namespace
}  // namespace VK_Battle

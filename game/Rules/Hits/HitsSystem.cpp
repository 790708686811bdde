/*
 * Works off the hits that skills have left on units. Each hit becomes an attack, whose damage
 * DamagesSystem works out later, and may add a burn or another element, a push, a stun and a
 * slowdown. Attacks, elements and statistics go through the command buffer, while status requests
 * are written straight into the unit's own buffer. HitWork reads the hero's conversion tags once
 * per frame and shares them with all workers, which handle units side by side. An attacker with
 * additional effects causes one more hit, which comes back through the same path.
 */
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Systems.h"
#include "game/Battle/InGamingData.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using namespace AI::SkillAI;
using namespace Varnok;
using Engine::Buffer, Engine::Entity;

// Works off the hits of one frame.
class HitWork {
public:
    explicit HitWork(Engine::World& world)
        : m_world(world), m_commands(world.Commands(Engine::Playback::EndSimulation)) {
        // These hold for the whole frame. The pointers are null if the hero lacks the component,
        // which turns that conversion off; they point into the world, so a HitWork must not be
        // kept beyond its update.
        const Entity hero = PlayerSelfDatabase::entity;
        m_friendsConvert = world.Find<AllFriendKnockbackConvertToDamageTag>(hero);
        m_immuneConvert = world.Find<IgnoreKnockbackAfterConvertToDamageTag>(hero);
        m_friendsPush = !world.Has<NoKnockbackAfterConvertToDamageTag>(hero);
    }

    void Take(Entity unit, const HitBuffer& hit, const Buffer<DamageBufElement>& requests) const {
        const SkillDamageDataComponent& data = hit.skillDamageDataComponent;
        const bool byFriend = m_world.Has<FriendTag>(data.attacker);
        const bool resists = m_world.Has<NegativeStatesResistanceTag>(unit);

        AddEffects(unit, hit);
        // Recorded even for a unit that resists negative states: resistance spares it the push,
        // stun and slowdown below, not the damage. The converted push is added to the increased
        // damage in percent: a force of 8 at a rate of 5 adds 40, which DamageWork turns into 0.4
        // more in its factor.
        m_commands.Append(unit, AttackBuffer{.attacker = data.attacker,
                                             .attackEffect = data.attackEffect,
                                             .skill = data.skill,
                                             .attackerAtk = Absorb(unit, data),
                                             .attackerStrikes = data.attackerStrikes,
                                             .attackerIncreasedDamage = data.attackerIncreasedDamage
                                                                        + PushAsDamage(unit, data, byFriend, resists),
                                             .attackerStrikesDamage = data.attackerStrikesDamage,
                                             .attackerSkillDamageRate = data.attackerSkillDamageRate,
                                             .attackerSkillDamageRateForPlayer = data.attackerSkillDamageRateForPlayer,
                                             .attackerBossDamageRate = data.attackerSkillDamageRateForBoss,
                                             .attackerOccupation = data.attackerOccupation,
                                             .beheadedHpRate = data.beheadedHpRate});
        // Stands before the check for resistance, so elements such as fire are passed on to
        // resisting units as well.
        if (data.skillDamageBuff != SkillDamageBuff::None)
            m_commands.Append(unit, AddElementBuffer{data.skillDamageBuff, data.skill, data.attacker, data.totalTime,
                                                     data.damageInterval, data.damagePerInterval});
        if (resists) return;

        // Keeps only the push from a flying unit; a stun or slowdown in the same hit is still
        // requested.
        const bool overTheHead = m_world.Has<FlyTag>(unit) && data.attackType == AttackType::auto_;
        if (data.isKnockBack && (m_friendsPush || !byFriend) && !overTheHead)
            requests.Add({{.options = DamageOptions::Knockback,
                           .knockData = {.duration = data.knockbackDuringTime,
                                         .force = data.knockbackMaxForce * PushFactor(data.attacker),
                                         .attackerPos = data.attackerPos,
                                         .skillPos = hit.pos,
                                         .type = data.KnockbackType}}});
        if (data.canDisable) {
            requests.Add({{.options = DamageOptions::Dizziness, .dizzinessData = {data.disableTime}}});
            // Credits the friend with the time the hit asks for, not with the time the unit really
            // stays stunned.
            if (byFriend) m_commands.Append(data.attacker, StatisticalBuffer{.disAbleControl = data.disableTime});
        }
        if (data.canSlow) {
            requests.Add({{.options = DamageOptions::ChangeSpeed,
                           .changeSpeedData = {SpeedAdjustMode::DecelRate, SpeedAdjustValid::Time, data.slowRate,
                                               data.slowTime}}});
            if (byFriend) m_commands.Append(data.attacker, StatisticalBuffer{.slowTime = data.slowTime});
        }
    }

private:
    // The attack that is left; a shot that is absorbed ends here.
    int32_t Absorb(Entity unit, const SkillDamageDataComponent& data) const {
        const auto* absorbs = m_world.Find<RemoteBallisticAbsorptionComponent>(unit);
        // Only passive attacks are absorbed; others keep their full attack value.
        if (!absorbs || data.attackType != AttackType::passive) return data.attackerAtk;
        // The effect can be the attacker itself, which must not be removed along with its hit.
        if (m_world.Exists(data.attackEffect) && m_world.Exists(data.attacker) && data.attackEffect != data.attacker)
            m_commands.Add<RemoveTag>(data.attackEffect);
        // The rate is the share that gets through: 0.3 of an attack of 101 is 30.3, cut to 30.
        return Engine::Truncate<int32_t>(absorbs->rate * static_cast<float>(data.attackerAtk));
    }

    // What the attacker's hits do beside comes as another hit in the next frame.
    void AddEffects(Entity unit, const HitBuffer& hit) const {
        const SkillDamageDataComponent& data = hit.skillDamageDataComponent;
        // Recognises the hits made below, which set neither skill nor effect. Without this check
        // each of them would cause another one, frame after frame.
        const bool isSuchAHit = data.skill == 0 && data.attackEffect.IsNull();
        const auto* more = m_world.Find<EffectsAdditionalComponent>(data.attacker);
        if (!more || isSuchAHit || data.skillDamageBuff == SkillDamageBuff::Fire) return;

        SkillDamageDataComponent extra{.attacker = data.attacker, .attackerAtk = data.attackerAtk};
        // The tag marks the unit as stunned this way before, so that hits in later frames don't
        // stun it again through this effect.
        if (more->isDisable && !m_world.Has<FirstDisableTag>(unit)) {
            m_commands.Add<FirstDisableTag>(unit);
            extra.canDisable = true;
            extra.disableTime = more->disableTime;
        }
        if (more->isFire) {
            extra.skillDamageBuff = SkillDamageBuff::Fire;
            extra.totalTime = more->fireTime;
            extra.damageInterval = more->fireDamageInterval;
            extra.damagePerInterval = Engine::Truncate<int32_t>(more->fireDamageRate);
        }
        if (more->isSlow) {
            extra.canSlow = true;
            extra.slowRate = more->slowRate;
            extra.slowTime = more->slowTime;
        }
        // Goes through the commands because the unit's hits are being looped over right now, and
        // are cleared afterwards: added directly, it would disturb the loop or be lost.
        m_commands.Append(unit, HitBuffer{extra, hit.pos});
    }

    // In percent.
    float PushAsDamage(Entity unit, const SkillDamageDataComponent& data, bool byFriend, bool resists) const {
        // Comes first and returns, so the two conversions never add up. This one asks for an
        // opponent that ignores knockback, the other for a friend's push against a unit without
        // resistance.
        if (m_immuneConvert && m_world.Has<OpponentTag>(unit) && m_world.Has<IgnoreKnockbackTag>(unit))
            return data.knockbackMaxForce * m_immuneConvert->convertRate;
        if (m_friendsConvert && byFriend && data.isKnockBack && !resists)
            return data.knockbackMaxForce * m_friendsConvert->convertRate;
        return 0;
    }

    // Scales the force of a push by the mode of play. It is 1 for an attacker without the
    // component and outside both modes; the trial is asked about first.
    float PushFactor(Entity attacker) const {
        const auto* reduced = m_world.Find<KnockbackReduceComponent>(attacker);
        if (!reduced) return 1;
        if (VK_Base::InGamingData::InTrialGame()) return reduced->trialValue;
        return VK_Base::InGamingData::InArenaGame() ? reduced->pkValue : 1;
    }

    const Engine::World& m_world;
    Engine::CommandBuffer& m_commands;
    const AllFriendKnockbackConvertToDamageTag* m_friendsConvert;
    const IgnoreKnockbackAfterConvertToDamageTag* m_immuneConvert;
    bool m_friendsPush;
};

// Turns what has hit a unit into attacks, burns and statuses. Who has no life keeps his hits until he gets up again.
class HitsSystem final : public Engine::System {
    const Engine::Query m_HitQuery =
        Engine::All<HitBuffer, DamageBufElement, AttributeDataComponent>().None<HPZeroTag, RemoveTag, GhostTag>();

    void Create(Engine::World&) override { Require(m_HitQuery); }
    void Update(Engine::World& world) override {
        const HitWork work(world);
        // Each worker changes only the buffers of the unit it has been given; whatever concerns an
        // attacker or an effect is recorded as a command.
        world.EachParallel(m_HitQuery, [&](Entity unit, Buffer<HitBuffer> hits, Buffer<DamageBufElement> requests) {
            for (const HitBuffer& hit : hits) work.Take(unit, hit, requests);
            // Every hit counts once. The extra hits from AddEffects are played back after this,
            // and so survive until the next frame.
            hits.Clear();
        });
    }
};
VARNOK_SYSTEM(HitsSystem);

}  // namespace
}  // namespace VK_Battle

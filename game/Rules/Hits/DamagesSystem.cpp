/*
 * Turns the attacks waiting on each unit into requests to take or restore life. One DamageWork is
 * built per frame with the table of attack kinds, the boss bonus and a random seed; workers then
 * go through the units side by side, read the world and record most changes as commands. The
 * damage of an attack grows step by step: base, strike, occupation, place and, for a boss, the
 * bonus of the side. The sum over a unit's attacks then decides whether one of them beheads it,
 * and its list is emptied last.
 */
#include "game/Rules/Hits/DamagesSystem.h"

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Systems.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/InGamingData.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/DamageDataRate.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using namespace AI::SkillAI;
using namespace Varnok;
using Engine::Buffer, Engine::Entity;
using VK_Base::DamageDataRate, VK_Base::InGamingData;

// What the hero's talents and gear add to the damage of his whole side to bosses.
float MoreAgainstBosses() {
    // Without details of the hero the bonus is 0, and the factor in Take is 1. Rates are
    // fractions: 0.1 from the talent and 0.05 from one other source make 0.15, so a boss takes
    // 1.15 times the damage.
    const auto hero = VK_Base::Data::AccountInfo::GetInstance().FindHeroDetail(PlayerSelfDatabase::heroID);
    float sum = hero ? hero->TalentAttribute->talentAddBossDamageRate : 0;
    if (hero)
        for (const auto& source : hero->GetAllExtraAttributes()) sum += source->addDamageRateToBoss;
    return sum;
}

// Works off the attacks of one frame.
class DamageWork {
public:
    explicit DamageWork(Engine::World& world)
        : m_world(world), m_commands(world.Commands(Engine::Playback::EndSimulation)) {}

    void Take(Entity unit, const AttributeDataComponent& own, const HealthComponent& health,
              const Buffer<AttackBuffer>& attacks, int place) const {
        if (attacks.IsEmpty()) return;
        const bool isBoss = m_world.Has<BossTag>(unit), flies = m_world.Has<FlyTag>(unit);
        // All units share the seed but differ in place, so each has its own generator and the
        // workers needn't share one.
        Engine::XorShift32 random = Engine::Jobs::RandomFor(m_seed, place);
        float sum = 0;
        for (const AttackBuffer& attack : attacks) {
            // Null for a skill that isn't in the table: such an attack reaches flying units and
            // gets no place factor.
            const AttackType* kind = m_kinds.Find(attack.skill);
            if (flies && kind && *kind == AttackType::auto_) continue;  // passes below it

            // 45 strikes against 15 counteracted make a chance of 30: rolls of 0 to 29 strike,
            // higher ones don't. It isn't clamped, because Base uses what lies beyond 100 or below
            // 0.
            const int32_t chance = attack.attackerStrikes - own.strikesCounteract();
            const bool isStrike = static_cast<int32_t>(random.Float() * 100) < chance;
            float damage = Base(attack, own, chance, RateOf(attack, unit, isBoss));
            if (isStrike) damage = attack.attackerStrikesDamage * 0.01f * damage;
            damage *= DamageDataRate::JobCounterDamage(attack.attackerOccupation, own.occupation);
            if (kind && InGamingData::IsNeedAffectDamage && m_world.Has<FriendTag>(attack.attacker))
                damage = std::trunc(damage * PlaceFactor(*kind));
            sum += damage;

            if (m_world.Has<AntiInjuryComponent>(unit))
                AI::TriggerBus::PostTrigger(ReflectDamage, {unit, attack.attacker});
            // The sum is taken before this bonus, which makes no difference: it is used only for
            // units that aren't bosses. The life that the attacker drains does grow with the
            // bonus.
            if (isBoss) damage *= m_moreAgainstBosses + 1;
            const auto* more = m_world.Find<EffectsAdditionalComponent>(attack.attacker);
            if (more && more->isVamp && damage > 0)
                m_commands.Append(attack.attacker,
                                  HPRestoredBuffer{Whole(damage * (static_cast<float>(more->vampRate) * 0.01f)), false,
                                                   attack.attacker});
            m_commands.Append(unit, HPReductionBuffer{attack.attacker, attack.skill, Whole(damage),
                                                      isStrike ? DamageType::Strike : DamageType::Nomal});
        }
        // Judged once, by what all attacks of the frame leave, and before the list is cleared,
        // since Behead reads it again.
        if (!isBoss && !m_world.Has<EliteTag>(unit))
            Behead(unit, static_cast<float>(health.current) - sum, health, attacks);
        attacks.Clear();
    }

private:
    static int32_t Whole(float value) { return Engine::Truncate<int32_t>(value); }

    float RateOf(const AttackBuffer& attack, Entity unit, bool isBoss) const {
        // A boss rate of 0 means that none is given, and the ordinary rates apply. SetRate relies
        // on this when it replaces the rates of a skill.
        if (isBoss && attack.attackerBossDamageRate > 0) return attack.attackerBossDamageRate;
        return unit == m_player ? attack.attackerSkillDamageRateForPlayer : attack.attackerSkillDamageRate;
    }

    // Of a normal hit. A chance of a strike beyond 100 % makes all hits harder, one below 0 makes them weaker.
    static float Base(const AttackBuffer& attack, const AttributeDataComponent& own, int32_t chance, float rate) {
        const auto percent = static_cast<float>(chance);
        const float over = chance > 100 ? DamageDataRate::strikesOverflowIncreased * (percent - 100) * 0.01f : 0;
        const float under = chance <= 0 ? percent * DamageDataRate::antiStrikeOverflowIncreased * -0.01f : 0;
        // Percentages are added up before they multiply anything: 50 increased and 20 reduced at a
        // chance of 40 give 0.5 + 1 - 0.2 = 1.3.
        const float factor = attack.attackerIncreasedDamage * 0.01f + 1 - own.damageReduction() * 0.01f - under + over;
        // A quarter is left however strong the reduction: 90 reduced and nothing increased would
        // give 0.1, so 0.25 counts, and an attack of 200 at rate 1 does 50.
        return std::max(factor, 0.25f) * static_cast<float>(attack.attackerAtk) * rate;
    }

    static float PlaceFactor(AttackType kind) {
        const int32_t percent =
            kind == AttackType::auto_ ? InGamingData::mTotalJinZanDamageRate : InGamingData::mTotalYanZanDamageRate;
        return static_cast<float>(percent) * 0.01f + 1;
    }

    // Some attacks kill whoever has little life left; those that don't wear out the shot. HpSystem counts the kill.
    void Behead(Entity unit, float left, const HealthComponent& health, const Buffer<AttackBuffer>& attacks) const {
        for (const AttackBuffer& attack : attacks) {
            if (attack.beheadedHpRate <= 0.001f) continue;
            // With a limit of 1000 and a rate of 20, a unit with 200 or less left dies. The first
            // attack that manages it takes the whole current life and ends the search, so there is
            // one beheading per unit and frame at most.
            if (left <= attack.beheadedHpRate * 0.01f * static_cast<float>(health.limit())) {
                m_commands.Append(unit, HPReductionBuffer{attack.attacker, attack.skill, health.current,
                                                          DamageType::Strike, false, true});
                return;
            }
            if (const auto* shot = m_world.Find<PenetrationComponent>(attack.attackEffect))
                m_commands.Set(attack.attackEffect, PenetrationComponent{shot->penetration - 1});
        }
    }

    const Engine::World& m_world;
    Engine::CommandBuffer& m_commands;
    const Engine::OrderedMap<int32_t, AttackType>& m_kinds = DataConfig::Get<SkillDataConfig>().AttackTypes;
    const Entity m_player = PlayerSelfDatabase::entity;
    const float m_moreAgainstBosses = MoreAgainstBosses();
    // Drawn while the object is built, before the workers start, so that they never touch the
    // shared generator.
    const uint32_t m_seed = Engine::SharedRandom().Next();
};

// Turns the attacks on a unit into life to take. For the invincible they wait, until they are forgotten.
class DamagesSystem final : public Engine::System {
    const Engine::Query m_DealDamageJobQuery =
        Engine::All<AttackBuffer, AttributeDataComponent, HealthComponent>().None<RemoveTag, InvincibleTag, GhostTag>();

    void Create(Engine::World&) override { Require(m_DealDamageJobQuery); }
    void Update(Engine::World& world) override {
        const DamageWork work(world);
        world.EachParallel(m_DealDamageJobQuery,
                           [&](Entity unit, const AttributeDataComponent& own, const HealthComponent& health,
                               Buffer<AttackBuffer> attacks,
                               Engine::Place place) { work.Take(unit, own, health, attacks, place.Index); });
    }
};
VARNOK_SYSTEM(DamagesSystem);

}  // namespace
}  // namespace VK_Battle

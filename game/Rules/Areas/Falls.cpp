/*
 * Takes what falls from its warning through the fall to the blast, and settles whom the blast
 * hurts, slows or heals. One Fall record is copied from stage to stage: FallWarning makes a
 * FallingBody, and that makes an entity with the record itself, on which BlastHits counts strikes
 * and time. The functions for extra rain and swamp at the end merely set flags in a unit's cast;
 * the caster systems act on them later.
 */
#include "game/Rules/Areas/Falls.h"

#include "engine/Core/Random.h"
#include "game/Rules/Areas/Stages.h"
#include "game/Rules/Bonuses/Grants.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Hits/Sounds.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {

using Engine::Vector3, Engine::World;
using Varnok::PlayerSelfDatabase;

// The reach is half the size of the rectangle: centre (10, 4) and reach (3, 1) give x from 7 to 13
// and y from 3 to 5. z stays as it is. Two separate variables fix the order of the draws, which
// arguments of one call would not.
Vector3 Around(Vector3 centre, Engine::Vector2 reach) {
    auto& chance = Engine::SharedRandom();
    const float x = chance.Float(-reach.x, reach.x), y = chance.Float(-reach.y, reach.y);
    return centre + Vector3(x, y, 0);
}

// --- Stages

template <class Fall>
struct FallingBody {
    Fall Next;
    Vector3 Landing{};  // where it is meant to; frames may carry it farther
    float timer = 0;
    float Time() const { return Next.flyTime; }
    void End(const NextStage& next) const;
};

// An ID or a count below 1 means that nobody comes with the blast.
static void Summon(const Falling& blast, Vector3 place) {
    if (blast.summonMonsterID < 1 || blast.summonMonsterCount < 1) return;
    Varnok::MonsterCreateElement order;
    order.monsterID = blast.summonMonsterID;
    order.bornCount = blast.summonMonsterCount;
    order.bornRadius = blast.summonMonsterRadius;
    order.bornPos = place;
    order.parameter = blast.summonMonsterParameter;
    VK_Base::SummonManager::CreateMonster(order, nullptr);
}

template <class Fall>
void FallWarning<Fall>::End(const NextStage& next) const {
    // What doesn't fly still passes through the FallingBody stage, so its blast comes after
    // flyTime, too; it just stands still and makes no flying sound. The test for flyTime also
    // guards the division below.
    if (!Next.needFlying || Next.flyTime <= 0) {
        next.Make(Next.effectId, next.At, Next.ballistiSckillsScale, FallingBody<Fall>{Next, next.At},
                  VK2DMoveComponent{.moveType = MoveType::Stop});
        return;
    }
    // With the place at y 0, offsetYDis 10, boomYOffset 1, WarningEffectOffset.y 2 and flyTime 2,
    // the body appears at 11 and falls at speed 6. After 2 seconds it has gone 12 down and is at
    // -1, which is the Landing worked out here as 1 - 2. Change one of the three formulas and the
    // others must follow.
    const FallingBody<Fall> body{Next, next.At + Vector3(0, Next.boomYOffset - Next.WarningEffectOffset.y, 0)};
    const float speed = (Next.offsetYDis + Next.WarningEffectOffset.y) / Next.flyTime;
    next.Make(Next.effectId, next.At + Vector3(0, Next.offsetYDis + Next.boomYOffset, 0), Next.ballistiSckillsScale,
              body, Straight({0, -1, 0}, speed));
    SoundAfter(Next.flySoundDelay, Next.flySound);
}

// The blast stands at Landing and not where the body is, so its place doesn't depend on the length
// of a frame. Monsters appear at Landing as well, without boomOffsetY.
template <class Fall>
void FallingBody<Fall>::End(const NextStage& next) const {
    Fall blast = Next;
    blast.dotDamageTimer = blast.dotDamageInterval;  // it goes on hurting right after the blast
    next.Make(blast.boomEffectId, Landing + Vector3(0, blast.boomOffsetY, 0), blast.ballistiSckillsScale, blast,
              LifeTimeComponent{.lifeTime = blast.boomTime});
    SoundAfter(blast.boomSoundDelay, blast.boomSound);
    Summon(blast, Landing);
}

namespace {

template <class Fall>
struct BlastHits : HitRule<Fall> {
    static constexpr bool OncePerTarget = true;
    using Blast = HitEffect<Fall>;

    explicit BlastHits(const World& world) : m_world(world) {}

    // The first strike waits for an update with a physics step. Without hasDot it stays the only
    // one. Otherwise the timer starts out full, so the next update strikes again; after that, an
    // interval of 1 with steps of 0.5 means two updates of counting and a strike in the third.
    bool Strikes(const Blast& blast) const {
        Fall& own = blast.Own;
        if (own.strikes == 0) {
            if (m_world.FixedSteps() == 0) return false;  // nobody knows yet who is in it
        } else if (!own.hasDot) {
            return false;
        } else if (own.dotDamageTimer < own.dotDamageInterval) {
            own.dotDamageTimer += m_world.Delta();
            return false;
        } else {
            own.dotDamageTimer = 0;
            // Healing belongs to the lasting part: the first blast heals nobody, and neither does
            // one that isn't aimed at enemies.
            if (blast.Damage.targetCamp == Camp::Enemy) Heal(blast);
        }
        ++own.strikes;
        return true;
    }
    // Strikes has already raised the count when this is asked, so the first blast is 1 and not 0.
    static bool IsFirst(const Blast& blast) { return blast.Own.strikes == 1; }
    bool IsOncePerTarget(const Blast& blast) const { return IsFirst(blast); }

    // The first blast hits with its full values. Later strikes use the dot rate, and slow for just
    // one interval: who stays is slowed anew by the next strike, and who leaves is soon free of
    // it.
    void Change(SkillDamageDataComponent& hit, const Blast& blast, Entity target) const {
        const Fall& own = blast.Own;
        if (IsFirst(blast)) return;
        SetRate(hit, own.dotDamageRate);
        if (own.speedRate > 0) blast.Commands.Append(target, Slower(own.speedRate, own.dotDamageInterval));
    }
    // Units are counted in the first blast alone: a penetration of 3 goes to 2, 1 and then 0,
    // which ends it. Later strikes don't touch the count and reach everybody.
    bool GoesOn(const Blast& blast) const { return !IsFirst(blast) || --blast.Own.penetration > 0; }

private:
    // The hero gets a part of the attack and no fixed value. With an attack of 200, a rate of 0.1
    // heals him by 20, while a fixed value of 5 and a rate of 0.05 heal others by 15. Results of 0
    // or less are left out.
    void Heal(const Blast& blast) const {
        const Fall& own = blast.Own;
        const auto attack = static_cast<float>(blast.Damage.attackerAtk);
        for (const Engine::StatefulTriggerEvent& contact : blast.Touched) {
            const Entity unit = contact.GetOtherEntity(blast.Self);
            if (!SkillUtils::CanAttackTarget(m_world, Camp::Friend, unit)) continue;
            const auto value = Engine::Truncate<int32_t>(
                unit == m_hero ? own.healingRateForPlayer * attack : own.healingFixedValue + own.healingRate * attack);
            if (value > 0) blast.Commands.Append(unit, HPRestoredBuffer{value, false, blast.Damage.attacker});
        }
    }

    const World& m_world;
    const Entity m_hero = PlayerSelfDatabase::entity;
};

template <class Fall>
using FallSystem =
    Together<StageSystem<FallWarning<Fall>>, StageSystem<FallingBody<Fall>>, HitEffectSystem<BlastHits<Fall>>>;
VARNOK_SYSTEM_AS("FireRainEffectSystem", FallSystem<FireRainComponent>);
VARNOK_SYSTEM_AS("ToxSwampEffectSystem", FallSystem<ToxSwampComponent>);
VARNOK_SYSTEM_AS("ExtraRainEffectSystem", FallSystem<ExtraRainComponent>);
VARNOK_SYSTEM_AS("ExtraSwampEffectSystem", FallSystem<ExtraSwampComponent>);

// --- More of it, on the player's hero, while a unit uses its fire rain or its swamp

template <class Skill, class Fall>
struct ExtraCast : CastRule<Skill> {
    static constexpr bool IsAttack = false, NeedsAsking = true;

    // The hero's position is read at each strike, so a long extra rain follows him from one fall
    // to the next.
    static void Strike(const Caster<Skill>& by) {
        Announce(by, by.Skill.earlyWarringEffectId, PlayerSelfDatabase::Position(),
                 FallOf<Fall>(by.Skill, by.Skill.extraRainEarlyWariingTime));
    }
};
struct ExtraRainCast : ExtraCast<ExtraRainSkill, ExtraRainComponent> {
    static int32_t Amount(const Caster<ExtraRainSkill>&) { return std::numeric_limits<int32_t>::max(); }  // until told
    static float Interval(const ExtraRainSkill& skill) { return skill.fireInterval; }
};
VARNOK_SYSTEM_AS("ExtraRainSystem", CasterSystem<ExtraRainCast>);
VARNOK_SYSTEM_AS("ExtraSwampSystem", CasterSystem<ExtraCast<ExtraSwampSkill, ExtraSwampComponent>>);

template <class Skill>
SkillCast<Skill>* FindCast(Entity unit) {
    World& world = Varnok::EntityWorldManager::World();
    // Null for a unit that is gone or lacks the skill. The functions below rely on it and do
    // nothing then, so callers needn't check.
    return world.Exists(unit) ? world.Find<SkillCast<Skill>>(unit) : nullptr;
}
template <class Skill>
void AskExtra(Entity unit) {
    auto* cast = FindCast<Skill>(unit);
    if (!cast) return;
    const Skill& skill = *cast->Skill;
    // This assigns, and doesn't merely switch on: asking for a unit whose life is above the limit
    // takes back an earlier request.
    cast->IsAsked =
        !skill.hasHealthLimit || Detail::IsLow(Varnok::EntityWorldManager::World(), unit, skill.HealthLimit());
}

}  // namespace

void BeginExtraRain(Entity unit) {
    AskExtra<ExtraRainSkill>(unit);
}
void EndExtraRain(Entity unit) {
    // IsUsed is cleared together with the request, so that the cast doesn't still count as used
    // when the next fire rain asks for it.
    if (auto* cast = FindCast<ExtraRainSkill>(unit)) cast->IsAsked = cast->IsUsed = false;
}
void AddExtraSwamp(Entity unit) {
    AskExtra<ExtraSwampSkill>(unit);
}

}  // namespace VK_Battle

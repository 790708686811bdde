/*
 * Follows a hit through the battle systems, one frame for each stage: a contact fills HitBuffer, a
 * hit becomes an AttackBuffer entry and requests for statuses, and an attack becomes a loss of
 * life. The tests enter this chain at different points by filling one buffer, run a frame, and
 * read the next buffer, often as a short text that is compared as a whole. Because cases share the
 * same three units, results are taken out of the buffers, and what a case adds to a unit is either
 * removed again or meant to last into the next one.
 */
#include <set>

#include "game/Rules/Hits/DamagesSystem.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Records/DamageDataRate.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace VK_Battle;
using namespace AI::SkillAI;
using Engine::Format, Engine::Vector3;
using VK_Base::DamageDataRate, VK_Base::InGamingData, VK_Base::Occupation;

namespace {

// A hero, his soldier and a monster that is hit.
class HitsTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        // Two rows are enough to tell blows from shots: 11 is the blow and 12 the shot wherever a
        // skill is named below.
        Write("SkillDataConfig", R"([
{"id": 11, "attackType": "auto"},
{"id": 12, "attackType": "passive"}
])");
        Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Battle);
        Varnok::PlayerSelfDatabase::heroID = 10001;
        Varnok::PlayerSelfDatabase::entity = m_hero = Hero();
        m_soldier = Soldier();
        m_monster = Monster(Order(30001));
        World().Get<Engine::LocalTransform>(m_monster).Position = {50, 0, 0};  // nobody is near
        World().Set(m_monster, Varnok::HealthComponent{.current = 1000000, .limitValue = 1000000});
        Frame();  // what they are made of is complete
    }

    template <class T>
    static Engine::Buffer<T> List(Entity unit) {
        return World().Buffer<T>(unit);
    }
    // Empties the buffer after copying it, so that the next frame neither works on these entries
    // nor mixes them with its own.
    template <class T>
    static std::vector<T> Take(Entity unit) {
        const auto list = List<T>(unit);
        std::vector<T> taken(list.begin(), list.end());
        list.Clear();
        return taken;
    }

    Entity m_hero, m_soldier, m_monster;
};

TEST_F(HitsTest, AHitIsWorkedOffInTheFramesAfterItsContact) {
    // The ball appears exactly where the monster stands and stays there, yet only the first of the
    // three frames below may show a hit.
    const Entity ball = VK_Base::SummonManager::CreateEffectEntity(2, {50, 0, 0}, false, 1, false);
    Frame();
    World().Add(ball, FireBallComponent{.penetration = 1, .distance = 9, .lastPos = {50, 0, 0}});
    World().AddBuffer<AttackedTargetBuffer>(ball);
    World().Add(ball, SkillDamageDataComponent{.attacker = m_soldier,
                                               .attackerAtk = 40,
                                               .attackerSkillDamageRate = 2,
                                               .targetCamp = Camp::Enemy,
                                               .canDisable = true,
                                               .disableTime = 3});
    // 80 is the attack of 40 times the skill rate of 2. Damage and dizziness come out in the same
    // frame, though they travel in separate buffers.
    for (const char* expected : {"1 hit", "1 attack, 1 request", "80 to lose, dizzy for 3 s"}) {
        Frame();
        std::string seen;
        const auto say = [&seen](const std::string& what) { seen += (seen.empty() ? "" : ", ") + what; };
        // The buffers are only read here, not emptied. A stage that left its input behind would
        // show up in the text of the next frame.
        if (const int hits = List<HitBuffer>(m_monster).Size()) say(Format("{0} hit", hits));
        if (const int attacks = List<AttackBuffer>(m_monster).Size()) say(Format("{0} attack", attacks));
        if (const int requests = List<Varnok::DamageBufElement>(m_monster).Size()) say(Format("{0} request", requests));
        for (const auto& loss : List<HPReductionBuffer>(m_monster)) say(Format("{0} to lose", loss.value));
        if (World().Has<Varnok::DizzinessTag>(m_monster))
            say(Format("dizzy for {0} s", Get<Varnok::DizzinessEventComponent>(m_monster).duration));
        EXPECT_EQ(seen, expected);
    }
}

TEST_F(HitsTest, WhatAHitSetsOffDependsOnWhoHitsWhom) {
    using Data = SkillDamageDataComponent;
    constexpr auto Melee = AttackType::auto_, Shot = AttackType::passive;
    const Data plain{.skill = 11, .attackType = Melee, .attackerAtk = 101};
    Data push = plain, all = plain;
    push.isKnockBack = true, push.knockbackMaxForce = 5;
    all = push, all.canDisable = all.canSlow = true, all.disableTime = 2, all.slowRate = 0.5f;
    all.skillDamageBuff = SkillDamageBuff::Fire;
    // Data comes in by value, so the caller's hit keeps its own type.
    const auto as = [](Data data, AttackType type) { return data.attackType = type, data; };

    const struct {
        const char* Name;
        Data Hit;
        std::function<void()> Prepare;
        // The text lists what one frame makes of the hit, in the fixed order in which it is put
        // together below. Resistance takes away push, stun and slow but neither the attack nor the
        // burn. Absorption halves 101 to 50, without the fraction, and only for a shot. A flying
        // monster is still attacked by a blow but not pushed by it.
        std::string Expected;
    } cases[] = {
        {"plain", plain, {}, "attack 101"},
        {"with everything", all, {}, "attack 101, burn, push 5, stun 2, slow 0.5, counted 2 0"},
        {"on one who resists", all, [&] { World().Add<NegativeStatesResistanceTag>(m_monster); }, "attack 101, burn"},
        {"a shot that is absorbed", as(plain, Shot),
         [&] { World().Add(m_monster, RemoteBallisticAbsorptionComponent{0.5f}); }, "attack 50, shot gone"},
        {"a blow that isn't", plain, [&] { World().Add(m_monster, RemoteBallisticAbsorptionComponent{0.5f}); },
         "attack 101"},
        {"a push on a flying one", push, [&] { World().Add<FlyTag>(m_monster); }, "attack 101"},
        {"a shot pushes it", as(push, Shot), [&] { World().Add<FlyTag>(m_monster); }, "attack 101, push 5"},
        {"pushes become damage", push, [&] { World().Add(m_hero, AllFriendKnockbackConvertToDamageTag{2}); },
         "attack 101 +10%, push 5"},
        {"and push no more", push,
         [&] {
             // The push turns into extra damage in percent: a force of 5 times 2 gives 10. By
             // itself this leaves the push in place; the tag on the next line is what removes it.
             World().Add(m_hero, AllFriendKnockbackConvertToDamageTag{2});
             World().Add<NoKnockbackAfterConvertToDamageTag>(m_hero);
         },
         "attack 101 +10%"},
        {"on one who can't be pushed", push,
         [&] {
             // This factor counts only against a target that can't be pushed: 5 × 3 gives 15 %.
             // The push is still requested, since this stage doesn't refuse it.
             World().Add(m_hero, IgnoreKnockbackAfterConvertToDamageTag{3});
             World().Add<Varnok::IgnoreKnockbackTag>(m_monster);
         },
         "attack 101 +15%, push 5"},
        {"in an arena", push,
         [&] {
             // The first value is for the arena, 5 × 0.5 = 2.5, the second for the trial, 5 × 0.2
             // = 1.
             World().Add(m_soldier, KnockbackReduceComponent{0.5f, 0.2f});
             InGamingData::mMapType = MapType::Arena;
         },
         "attack 101, push 2.5"},
        {"in a trial", push,
         [&] {
             World().Add(m_soldier, KnockbackReduceComponent{0.5f, 0.2f});
             InGamingData::mMapType = MapType::Trial;
         },
         "attack 101, push 1"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        if (one.Prepare) one.Prepare();
        // Each case needs a shot of its own, because absorption does away with it.
        const Entity shot = World().Create();
        HitBuffer hit{one.Hit};
        hit.skillDamageDataComponent.attacker = m_soldier;
        hit.skillDamageDataComponent.attackEffect = shot;
        // Only the first entry is read below, so an old one would be taken for the result of this
        // hit.
        List<StatisticalBuffer>(m_soldier).Clear();
        List<HitBuffer>(m_monster).Add(hit);
        Frame();

        std::string seen;
        for (const AttackBuffer& attack : Take<AttackBuffer>(m_monster)) {
            seen += Format("attack {0}", attack.attackerAtk);
            if (attack.attackerIncreasedDamage != 0) seen += Format(" +{0}%", attack.attackerIncreasedDamage);
        }
        if (!Take<AddElementBuffer>(m_monster).empty()) seen += ", burn";
        for (const auto& [request] : Take<Varnok::DamageBufElement>(m_monster)) {
            if (request.options == Varnok::DamageOptions::Knockback)
                seen += Format(", push {0}", request.knockData.force);
            if (request.options == Varnok::DamageOptions::Dizziness)
                seen += Format(", stun {0}", request.dizzinessData.duration);
            if (request.options == Varnok::DamageOptions::ChangeSpeed)
                seen += Format(", slow {0}", request.changeSpeedData.rate);
        }
        if (const auto counted = Take<StatisticalBuffer>(m_soldier); !counted.empty())
            seen += Format(", counted {0} {1}", counted[0].disAbleControl, counted[0].slowTime);
        // A shot counts as gone whether it is destroyed already or only marked for removal.
        if (!World().Exists(shot) || World().Has<Varnok::RemoveTag>(shot)) seen += ", shot gone";
        EXPECT_EQ(seen, one.Expected);

        InGamingData::mMapType = MapType::MainLevel;
        // These three calls undo what the Prepare functions add. A case that adds another
        // component needs it in the list here, or the cases after it change.
        World().Remove(m_monster, Engine::TypesOf<NegativeStatesResistanceTag, RemoteBallisticAbsorptionComponent,
                                                  FlyTag, Varnok::IgnoreKnockbackTag>());
        World().Remove(m_hero, Engine::TypesOf<AllFriendKnockbackConvertToDamageTag, NoKnockbackAfterConvertToDamageTag,
                                               IgnoreKnockbackAfterConvertToDamageTag>());
        World().Remove<KnockbackReduceComponent>(m_soldier);
    }
}

TEST_F(HitsTest, AdditionalEffectsComeOnceForEachHitAndStunOnlyOnce) {
    // The soldier's extra effects come as a second hit, which is found in the buffer once the real
    // one has been worked off.
    World().Add(m_soldier, EffectsAdditionalComponent{.isSlow = true, .slowRate = 0.5f, .isDisable = true});
    const HitBuffer hit{{.attacker = m_soldier, .skill = 11}};
    for (const char* expected : {"1 stun slow", "0", "1 slow", "0", "0"}) {
        // The first character of the expected text also says whether the soldier hits in this
        // round. The rounds with 0 show that an extra hit doesn't bring forth another one. In the
        // third round the slow comes again but the stun doesn't.
        if (expected[0] == '1') List<HitBuffer>(m_monster).Add(hit);
        Frame();
        std::string seen = std::to_string(List<HitBuffer>(m_monster).Size());
        for (const HitBuffer& extra : List<HitBuffer>(m_monster)) {
            if (extra.skillDamageDataComponent.canDisable) seen += " stun";
            if (extra.skillDamageDataComponent.canSlow) seen += " slow";
        }
        EXPECT_EQ(seen, expected);
    }
}

TEST_F(HitsTest, TheDamageFormula) {
    const auto boss = [&] { World().Add<Varnok::BossTag>(m_monster); };
    // This refers to the account's own data, so what a case adds to the talents or the gear stays
    // there for the cases after it.
    const auto& hero = VK_Base::Data::AccountInfo::GetInstance().accountHeroAttributeDetails[0];
    const struct {
        const char* Name;
        // The usual result is 1000 × 1.5 × (1 + (20 − 10) / 100) = 1650, and a strike makes 150 %
        // of it, 2475. Fractions are dropped at the end: 2812.5 becomes 2812. However high the
        // reduction, a quarter is left: 90 % would leave 100 of 1000, but 250 is expected.
        std::string Expected;  // all that can come out of it; ! marks a strike
        // The difference is the chance of a strike in percent, here 20. What lies beyond 100 or
        // below 0 isn't lost but changes the damage, as the overflow rates further down show. Most
        // cases set both to 10, so that no strike disturbs them.
        int32_t Strikes = 30, Counteract = 10;
        float Increased = 20, Reduction = 10, Rate = 1.5f, BossRate = 0;
        Occupation Attacker = Occupation::Null, Target = Occupation::Null;
        int32_t Skill = 0;
        // Nothing is undone between the cases. The monster still flies when the shot hits it, and
        // the bonus of the place still counts, which is why that shot makes 1815 and not 1650.
        std::function<void()> Prepare = {};
    } cases[] = {
        {"some hits are strikes", "1650 2475!"},
        {"more than certain", "2700!", 130},
        {"still more", "2812!", 130, 0},
        {"less than impossible", "1500", 0, 20},
        {"armour leaves a quarter", "250", 0, 0, 0, 90, 1},
        {"counters the target", "1980", 10, 10, 20, 10, 1.5f, 0, Occupation::Knight, Occupation::Warrior},
        {"is countered", "1320", 10, 10, 20, 10, 1.5f, 0, Occupation::Warrior, Occupation::Knight},
        {"a shot in a place that favours them",
         "1815",
         10,
         10,
         20,
         10,
         1.5f,
         0,
         {},
         {},
         12,
         [] { InGamingData::IsNeedAffectDamage = true, InGamingData::mTotalYanZanDamageRate = 10; }},
        {"below a flying one", "", 10, 10, 20, 10, 1.5f, 0, {}, {}, 11, [&] { World().Add<FlyTag>(m_monster); }},
        {"a shot hits it", "1815", 10, 10, 20, 10, 1.5f, 0, {}, {}, 12},
        {"a boss, for whom talents and gear are made",
         "2475",
         10,
         10,
         20,
         10,
         1.5f,
         0,
         {},
         {},
         0,
         [&] {
             // Talents and gear add 25 % each, and 1650 × 1.5 is 2475. Both still count in the
             // last case, where the rate of 2 for bosses stands in place of 1.5: 1000 × 2 × 1.1 ×
             // 1.5 = 3300.
             boss(), hero->TalentAttribute->talentAddBossDamageRate = 0.25f;
             VK_Base::Data::AddAttribute(*hero->EquipmentAttribute, 51, 25);
         }},
        {"a rate for bosses", "3300", 10, 10, 20, 10, 1.5f, 2, {}, {}, 0, boss},
    };
    // With a fixed seed the number of strikes is the same in each run.
    Engine::SharedRandom().Seed(1);
    // Half of the overflow counts. A chance of 130 − 10 = 120 adds 10 to the increase, so 1000 ×
    // 1.5 × 1.2 × 1.5 = 2700. A chance of 0 − 20 takes 10 away, so 1000 × 1.5 × 1.0 = 1500.
    DamageDataRate::strikesOverflowIncreased = DamageDataRate::antiStrikeOverflowIncreased = 0.5f;
    DamageDataRate::jobDamageIncreased = 1.2f, DamageDataRate::jobDamagereduce = 0.8f;
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        if (one.Prepare) one.Prepare();
        World().Set(m_monster, AttributeDataComponent{.occupation = one.Target,
                                                      .damageReductionValue = one.Reduction,
                                                      .strikesCounteractValue = one.Counteract});
        // One frame works off 500 equal attacks, enough for both outcomes to turn up and for their
        // share to be measured.
        for (int i = 0; i < 500; ++i)
            List<AttackBuffer>(m_monster).Add({.attacker = m_soldier,
                                               .attackEffect = {},
                                               .skill = one.Skill,
                                               .attackerAtk = 1000,
                                               .attackerStrikes = one.Strikes,
                                               .attackerIncreasedDamage = one.Increased,
                                               .attackerStrikesDamage = 150,
                                               .attackerSkillDamageRate = one.Rate,
                                               .attackerBossDamageRate = one.BossRate,
                                               .attackerOccupation = one.Attacker});
        Frame();
        // The set folds the 500 losses into their distinct values and sorts them as text, which
        // puts 1650 before 2475!.
        std::set<std::string> values;
        int strikes = 0;
        // Taken out before another frame can subtract them: 500 losses of 2700 are 1350000, more
        // than the monster's million.
        for (const HPReductionBuffer& loss : Take<HPReductionBuffer>(m_monster)) {
            const bool isStrike = loss.damageType == DamageType::Strike;
            strikes += isStrike;
            values.insert(std::to_string(loss.value) + (isStrike ? "!" : ""));
        }
        std::string seen;
        for (const std::string& value : values) seen += (seen.empty() ? "" : " ") + value;
        EXPECT_EQ(seen, one.Expected);
        // Only the case with a chance between 0 and 100 has two values. The margin of 30 is more
        // than three standard deviations, which are about 9 each.
        if (values.size() == 2) {
            EXPECT_NEAR(strikes, 100, 30);  // 20 % of 500
        }
    }
    // The flag is static and would raise the damage in other tests.
    InGamingData::IsNeedAffectDamage = false;
}

TEST_F(HitsTest, AttacksStealLifeAndAreReflected) {
    World().Add(m_soldier, EffectsAdditionalComponent{.isVamp = true, .vampRate = 10});
    World().Add<AntiInjuryComponent>(m_monster);
    // Default attributes reduce nothing, so the whole 1650 arrives.
    World().Set(m_monster, AttributeDataComponent{});
    std::vector<Entity> reflected;
    const auto trigger = AI::TriggerBus::AddTrigger(ReflectDamage, [&](const ReflectDamageNiceData& data) {
        reflected = {data.attacker, data.target};
    });
    List<AttackBuffer>(m_monster).Add(
        {.attacker = m_soldier, .attackEffect = {}, .attackerAtk = 1650, .attackerSkillDamageRate = 1});
    Frame();
    const auto healed = Take<HPRestoredBuffer>(m_soldier);
    ASSERT_EQ(healed.size(), 1u);
    // The rate is a percentage, so the soldier gets back about a tenth of what he dealt.
    EXPECT_EQ(healed[0].value, 164);
    AI::TriggerBus::Process();
    // The roles are swapped: the monster that was hit is now the attacker. The trigger is heard
    // only once the bus has been processed.
    EXPECT_EQ(reflected, (std::vector{m_monster, m_soldier}));
    AI::TriggerBus::RemoveTrigger(trigger);
}

TEST_F(HitsTest, ABeheadingKillsWhoHasLittleLeft) {
    const struct {
        const char* Name;
        // Two attacks of 1000 leave 499 of 2499, which is less than 5 % of 10000, and a third loss
        // over the whole 2499 follows. From 2500 exactly 500 are left, and that isn't less.
        int32_t Life;
        std::string Expected;  // life to lose; ! for a beheading
        // Below the limit the shot keeps all 5, even with the elite monster that isn't beheaded.
        // Above it two attacks in one frame cost 1 together, not 2.
        int32_t Penetration;   // that is left of 5
        std::function<void()> Prepare = {};
    } cases[] = {
        {"less than 5 %", 2499, "1000 1000 2499!", 5},
        {"more", 2500, "1000 1000", 4},  // twice from the same value
        {"an elite", 2499, "1000 1000", 5, [&] { World().Add<Varnok::EliteTag>(m_monster); }},
    };
    World().Set(m_monster, AttributeDataComponent{});
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        if (one.Prepare) one.Prepare();
        const Entity shot = World().Create();
        World().Add(shot, PenetrationComponent{5});
        World().Set(m_monster, Varnok::HealthComponent{.current = one.Life, .limitValue = 10000});
        const AttackBuffer attack{.attacker = m_soldier,
                                  .attackEffect = shot,
                                  .attackerAtk = 1000,
                                  .attackerSkillDamageRate = 1,
                                  .beheadedHpRate = 5};
        for (int i = 0; i < 2; ++i) List<AttackBuffer>(m_monster).Add(attack);
        Frame();
        std::string seen;
        for (const HPReductionBuffer& loss : Take<HPReductionBuffer>(m_monster))
            seen += (seen.empty() ? "" : " ") + std::to_string(loss.value) + (loss.bBeheaded ? "!" : "");
        EXPECT_EQ(seen, one.Expected);
        EXPECT_EQ(Get<PenetrationComponent>(shot).penetration, one.Penetration);
    }
}

TEST_F(HitsTest, TheInvincibleTakeNoDamageUntilTheLastReasonHasEnded) {
    const auto frame = [] { Varnok::EntityWorldManager::Update(0.5f, 1); };
    World().Add(m_soldier, Varnok::ColorChangedComponent{{0, 1, 0, 1}});
    World().Add<InvincibleTag>(m_soldier);
    // Only the two reasons added next may count, not one that came with the tag or the soldier.
    List<invincibleBuffer>(m_soldier).Clear();
    for (const float time : {0.5f, 1.5f}) List<invincibleBuffer>(m_soldier).Add({.time = time});
    List<AttackBuffer>(m_soldier).Add(
        {.attacker = {}, .attackEffect = {}, .attackerAtk = 5, .attackerSkillDamageRate = 1});
    // The longer time decides: 1.5 s last three updates of 0.5 s, and the end is noticed in the
    // fourth. Until then the soldier is white instead of green and the waiting attack costs him
    // nothing.
    for (int i = 0; i < 3; ++i) {
        frame();
        EXPECT_EQ(Get<Varnok::AFPropertyColorComponent>(m_soldier).Value, Engine::Vector4(1, 1, 1, 1));
        EXPECT_FALSE(World().Has<InvincibleCompleteTag>(m_soldier));
        EXPECT_EQ(List<HPReductionBuffer>(m_soldier).Size(), 0);
    }
    frame();
    EXPECT_TRUE(World().Has<InvincibleCompleteTag>(m_soldier));
    EXPECT_EQ(Get<Varnok::AFPropertyColorComponent>(m_soldier).Value, Engine::Vector4(0, 1, 0, 1));
}

TEST_F(HitsTest, FiresBurnSideBySide) {
    const auto burn = [&](float interval) {
        List<AddElementBuffer>(m_monster).Add({SkillDamageBuff::Fire, 11, m_soldier, 2, interval, 7});
    };
    // An entry without a kind of fire must leave no trace in the ticks below.
    List<AddElementBuffer>(m_monster).Add({SkillDamageBuff::None, 11, m_soldier, 2, 0, 7});
    burn(0.5f);
    burn(1.5f);
    std::string ticks;
    int frame = 0;
    // The list of fires is still empty before the first update, so the loop can't test it in the
    // first round.
    for (; frame == 0 || !List<BurnDamageBuffer>(m_monster).IsEmpty(); ++frame) {
        ASSERT_LT(frame, 100);
        Varnok::EntityWorldManager::Update(0.1f, 1);
        for (const HPReductionBuffer& loss : Take<HPReductionBuffer>(m_monster))
            ticks += Format("{0}:{1} ", frame + 1, loss.value);
    }
    // The fire with 0.5 s ticks in updates 6, 12 and 18, since five steps of 0.1 s fill the
    // interval and the next one ticks. The fire with 1.5 s ticks once, in 16. Neither delays the
    // other, and both end after their 2 s, in update 21.
    EXPECT_EQ(ticks, "6:7 12:7 16:7 18:7 ");
    EXPECT_EQ(frame, 21);
}

}  // namespace

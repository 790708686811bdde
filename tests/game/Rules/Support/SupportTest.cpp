/*
 * Skills that help, hurt or mark whole groups of units are tried on a hero, a soldier and two
 * monsters standing together. Give hands a skill to a unit and Effect puts an effect's component
 * into the world; Pass then runs the battle systems for some frames. The outcome is read with
 * Grants, which adds up the attack bonuses, Asked, which lists and removes the requests for speed,
 * healing and hits, and Red, which shows the tint. As Asked empties the buffers, each call tells
 * of what has come since the one before.
 */
#include "game/Minds/Skills/SkillWays.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/States/Eclipses.h"
#include "game/Rules/States/Enchantment.h"
#include "game/Rules/States/RandomStun.h"
#include "game/Rules/Support/Auras.h"
#include "game/Rules/Support/Roars.h"
#include "game/Tables/Skills/Definitions/ActiveSkills.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Movement/SpeedComponents.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace VK_Battle;
using Engine::Vector3;
using Varnok::PlayerSelfDatabase;

namespace {

// The hero, a soldier and two monsters, all at one place.
class SupportTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Battle);
        m_hero = Hero();
        m_soldier = Soldier();
        m_monster = Monster(Order(30001));
        m_other = Monster(Order(30001));
        // Standing at one point puts them all in each other's reach, so whoever gets nothing is
        // left out for his side or kind and not for his distance.
        for (const Entity unit : {m_hero, m_soldier, m_monster, m_other})
            World().Get<Engine::LocalTransform>(unit).Position = {};
        Pass(0.02f);
    }
    // Tests replace this hook to pretend that a form is open. It's global, so a test that fails
    // halfway must not leave it to the next.
    void TearDown() override {
        VK_UI::FormHooks::IsOpen = m_isOpen;
        UnitTest::TearDown();
    }
    static void Pass(float seconds, int frames = 1) {
        for (; frames > 0; --frames) Varnok::EntityWorldManager::Update(seconds, 1);
    }
    template <class Kind>
    static void Give(Entity unit, const Kind& skill) {
        AI::AddCast(skill, AI::SkillUnit{unit});
    }
    // The new effect has already lived through one frame of 0.02 when the caller gets it, which
    // counts where a test measures short times.
    template <class E>
    static Entity Effect(const E& own) {
        const Entity effect = VK_Base::SummonManager::CreateEffectEntity(2, {}, false, 1, false);
        Varnok::EntityCommonManager::AddComponent(effect, own);
        Pass(0.02f);
        return effect;
    }
    // The attack that all grants add up to.
    static int32_t Grants(Entity unit) {
        int32_t sum = 0;
        for (const auto& grant : World().Buffer<LimitedTimeEnhancementBuffer>(unit)) sum += grant.atk;
        return sum;
    }
    // What the last frame has asked for: "faster 0.2 1.5".
    static std::string Asked(Entity unit) {
        std::string text;
        const auto add = [&](const char* what, auto... values) {
            text += (text.empty() ? "" : ", ") + std::string(what);
            ((text += Engine::Format(" {0}", values)), ...);
        };
        for (const auto& speed : World().Buffer<Varnok::SpeedAdjustBufElement>(unit))
            add(speed.adjustMode == Varnok::SpeedAdjustMode::AccelRate ? "faster" : "slower", speed.adjustValue,
                speed.duration);
        for (const auto& heal : World().Buffer<HPRestoredBuffer>(unit)) add("heal", heal.value);
        // Both arrive as hits; canDisable tells a stun, of which the time matters, from a blow, of
        // which the attack does.
        for (const auto& [hit, place] : World().Buffer<HitBuffer>(unit))
            hit.canDisable ? add("stun", hit.disableTime) : add("blow", hit.attackerAtk);
        // Taking the requests away also keeps them from being carried out later, so a unit whose
        // requests are read isn't healed or hurt by them.
        World().Buffer<Varnok::SpeedAdjustBufElement>(unit).Clear();
        World().Buffer<HPRestoredBuffer>(unit).Clear();
        World().Buffer<HitBuffer>(unit).Clear();
        return text;
    }
    static float Red(Entity unit) { return Get<Varnok::AFPropertyColorComponent>(unit).Value.x; }

    Entity m_hero, m_soldier, m_monster, m_other;
    // It's copied when the fixture is constructed, before a test can replace the hook.
    const std::function<bool(const std::string&)> m_isOpen = VK_UI::FormHooks::IsOpen;
};

TEST_F(SupportTest, AurasOfMonstersAddUp) {
    MonsterBuffSkill skill;
    skill.effectId = 2;
    skill.cd = 0.1f;
    skill.atk = 10;
    skill.speed = 20;
    const auto expect = [&](int32_t monster, int32_t other) {
        Pass(0.02f, 12);
        EXPECT_EQ(Grants(m_monster), monster);
        EXPECT_EQ(Grants(m_other), other);
        EXPECT_EQ(Get<AttributeDataComponent>(m_monster).atkFixValue, static_cast<float>(monster));
        EXPECT_EQ(Grants(m_hero) + Grants(m_soldier), 0);
    };
    // Each monster's aura gives 10 to both of them, the caster included, which makes 20 each. The
    // soldier has the same skill, and yet neither he nor the hero gets anything from it.
    Give(m_monster, skill);
    Give(m_other, skill);
    Give(m_soldier, skill);
    expect(20, 20);  // both at once

    // A single frame with the level-up form open makes the skills cast anew. The cast of m_other
    // is removed before it can do so, and the grants it gave earlier remain: 20 + 10 = 30.
    VK_UI::FormHooks::IsOpen = [](const std::string& form) { return form == "LevelUpUIForm"; };
    Pass(0.02f);
    VK_UI::FormHooks::IsOpen = m_isOpen;
    AI::RemoveCast<MonsterBuffSkill>(skill, AI::SkillUnit{m_other});
    expect(30, 30);  // one more, of the one that still can

    AI::RemoveCast<MonsterBuffSkill>(skill, AI::SkillUnit{m_monster});
    Pass(0.02f, 3);
    // A newcomer has no grants from before, so an aura that was still working would show on him at
    // once.
    const Entity late = Monster(Order(30001));
    World().Get<Engine::LocalTransform>(late).Position = {};
    Pass(0.02f, 3);
    EXPECT_EQ(Grants(late), 0) << "auras end with the skill";
}

TEST_F(SupportTest, CirclesGoWithTheirOwnerUntilThePlayerChoosesASkill) {
    HealingCircleSkill healing;
    healing.effectId = 2;
    healing.playerRecoverRate = 0.5f;
    healing.guardianRecoverPercent = 0.1f;
    AttackCircleSkill courage;
    courage.effectId = 2;
    courage.atk = 10;
    courage.addBuffCD = 99;
    Give(m_soldier, healing);
    Give(m_soldier, courage);
    Pass(0.02f, 6);
    // The hero gets half of the soldier's attack, the soldier a tenth of his own full health. The
    // share is cut to a whole number, not rounded.
    const auto part = [](float share, int32_t all) {
        return Engine::Format("heal {0}", Engine::Truncate<int32_t>(share * static_cast<float>(all)));
    };
    EXPECT_EQ(Asked(m_hero), part(0.5f, Get<AttributeDataComponent>(m_soldier).atk()));
    EXPECT_EQ(Asked(m_soldier), part(0.1f, Get<Varnok::HealthComponent>(m_soldier).limit()));
    EXPECT_EQ(Asked(m_monster), "");
    // The sum of both is 10, so a single grant went to one of the two. With an addBuffCD of 99 no
    // second one can come within these few frames.
    EXPECT_EQ(Grants(m_hero) + Grants(m_soldier), 10) << "one of them, in all that time";

    // A removed circle may exist for some time with its RemoveTag, and such a one no longer
    // counts.
    const auto circles = [] { return World().Count(Engine::All<HealingCircleComponent>().None<Varnok::RemoveTag>()); };
    VK_UI::FormHooks::IsOpen = [](const std::string& form) { return form == "LevelUpUIForm"; };
    Pass(0.02f);
    VK_UI::FormHooks::IsOpen = m_isOpen;
    EXPECT_EQ(circles(), 0);
    Pass(0.02f, 6);
    EXPECT_EQ(circles(), 1);

    Give(m_monster, healing);
    Pass(0.02f, 6);
    EXPECT_EQ(Asked(m_other), part(0.1f, Get<Varnok::HealthComponent>(m_other).limit())) << "an enemy's helps enemies";
}

TEST_F(SupportTest, MonstersInTheDarkAreFaster) {
    World().Get<Engine::LocalTransform>(m_other).Position = {2, 0, 0};
    World().Add(
        m_hero,
        EclipsesComponent{
            .duringTime = 1, .eclipsesZeroTime = 0.5f, .speedRate = 0.4f, .addInterval = 0.25f, .area = {2, 1}});
    std::string pulses;
    // The monster at the hero's own place gets nothing, the one at a distance of 2 does. Six
    // quarters of a second are 1.5, as much as duringTime and eclipsesZeroTime together, and each
    // request lasts just until the next one, 0.25. After that the component is gone.
    for (int frame = 0; frame < 8; ++frame) {
        Pass(0.25f);
        EXPECT_EQ(Asked(m_monster), "") << "it stands in the light";
        pulses += Asked(m_other) == "faster 0.4 0.25" ? '+' : '-';
    }
    EXPECT_EQ(pulses, "-++++++-");
    EXPECT_FALSE(World().Has<EclipsesComponent>(m_hero));
}

TEST_F(SupportTest, EnchantmentsOfThePlayerAddUp) {
    EnchantPlayer(0.5f);
    EXPECT_EQ(PlayerSelfDatabase::dirSignal, -1);
    Pass(0.25f);
    // A quarter of a second is left of the first enchantment, and this one adds another, so two
    // more frames pass before the third ends it. If it replaced the rest instead, the signal would
    // turn back a frame earlier.
    EnchantPlayer(0.25f);
    Pass(0.25f, 2);
    EXPECT_EQ(PlayerSelfDatabase::dirSignal, -1);
    EXPECT_FLOAT_EQ(Red(m_hero), 0.7f);
    Pass(0.25f);
    EXPECT_EQ(PlayerSelfDatabase::dirSignal, 1);
    EXPECT_EQ(Red(m_hero), 1);

    EnchantPlayer(9);
    // Becoming invincible ends an enchantment that is already running, and the next call shows
    // that a new one doesn't begin either.
    World().Add<InvincibleTag>(m_hero);
    Pass(0.02f);
    EXPECT_EQ(PlayerSelfDatabase::dirSignal, 1);
    EnchantPlayer(9);
    EXPECT_EQ(PlayerSelfDatabase::dirSignal, 1);
    EXPECT_FALSE(World().Has<EnchantTimeComponent>(m_hero));
}

TEST_F(SupportTest, WhoStandsStillSleepsAndRecovers) {
    ShadowSleepSkill skill;
    skill.cd = 0.5f;
    skill.recoverPercent = 0.1f;
    skill.recoverPercentPlayer = 0.2f;
    skill.maxLevelExPercentPlayer = 0.1f;
    skill.recoverInterval = 0.25f;
    const int32_t life = Get<Varnok::HealthComponent>(m_hero).limit(),
                  his = Get<Varnok::HealthComponent>(m_soldier).limit();
    // In frames of a quarter of a second: who is healed, in percent.
    const auto run = [&](int frames) {
        std::string text;
        for (; frames > 0; --frames) {
            Pass(0.25f);
            const std::string hero = Asked(m_hero), soldier = Asked(m_soldier);
            EXPECT_EQ(soldier, hero.empty() ? "" : Engine::Format("heal {0}", his / 10));
            text += hero.empty()                                        ? "."
                    : hero == Engine::Format("heal {0}", life / 5)      ? "2"
                    : hero == Engine::Format("heal {0}", life * 3 / 10) ? "3"
                                                                        : hero;
        }
        return text;
    };
    Give(m_hero, skill);
    World().Get<SkillCast<ShadowSleepSkill>>(m_hero).skillBaseData.timer = 0.5f;
    EXPECT_EQ(run(9), ".....2..2");
    PlayerSelfDatabase::joystickDir = {1, 0, 0};
    EXPECT_EQ(run(6), "......") << "he walks";
    // The cast isn't given again: the change counts because it reads this very object, which
    // therefore has to outlive it. The extra 0.1 makes 0.3 of the hero's life.
    skill.isMaxLevel = true;
    PlayerSelfDatabase::joystickDir = {};
    EXPECT_EQ(run(6), "...3..");
    PlayerSelfDatabase::joystickDir = {1, 0, 0};
    // At the highest level walking no longer wakes him, but he gets the plain fifth without the
    // extra share.
    EXPECT_EQ(run(3), "2..") << "he walks in his sleep";
}

TEST_F(SupportTest, AngerComesWithAButtonOrWithWounds) {
    WarriorsAngerSkill anger;
    anger.atk = 5;
    anger.time = 1;
    anger.color = {0.5f, 0, 0, 1};
    const Entity warrior = Soldier();
    World().Get<AttributeDataComponent>(warrior).occupation = VK_Base::Occupation::Warrior;
    Give(m_hero, anger);
    // The hero and the warrior are expected to get the same. The ordinary soldier is the
    // counterpart who must be left alone, with no grant and a red of 1.
    const auto expect = [&](int32_t grants, float red) {
        for (const Entity unit : {m_hero, warrior}) {
            EXPECT_EQ(Grants(unit), grants);
            EXPECT_EQ(Red(unit), red);
        }
        EXPECT_EQ(Grants(m_soldier), 0);
        EXPECT_EQ(Red(m_soldier), 1);
    };
    Pass(0.25f);
    expect(0, 1);
    AskCast<WarriorsAngerSkill>(m_hero);
    Pass(0.25f, 3);
    expect(5, 0.5f);
    EXPECT_EQ(Get<AttributeDataComponent>(warrior).atkFixValue, 5);
    // Asking again while the anger lasts neither doubles the 5 nor prolongs it. The colour goes in
    // this frame, the grant within the next two; a second anger would still be there then.
    AskCast<WarriorsAngerSkill>(m_hero);
    Pass(0.25f);
    expect(5, 1);
    Pass(0.25f, 2);
    expect(0, 1);
    EXPECT_EQ(Get<AttributeDataComponent>(warrior).atkFixValue, 0);

    BerserkerWrathSkill wrath;
    wrath.atk = 7;
    wrath.triggerPercent = 0.5f;
    wrath.color = anger.color;
    Give(m_monster, wrath);
    auto& health = World().Get<Varnok::HealthComponent>(m_monster);
    // It starts at half of the life, not just above it. Once begun it stays, even at full health,
    // and a deeper wound doesn't add another 7.
    for (const auto& [life, grants] : {std::pair(0.51f, 0), {0.5f, 7}, {1.f, 7}, {0.1f, 7}}) {
        health.current = Engine::Truncate<int32_t>(life * static_cast<float>(health.limit()));
        Pass(0.02f);
        EXPECT_EQ(Grants(m_monster), grants) << life;
        EXPECT_EQ(Red(m_monster), grants ? 0.5f : 1);
    }
}

TEST_F(SupportTest, OneOfFourThingsHappensToTheArmy) {
    RandomDebuffSkill skill;
    skill.interval = 0.04f;
    skill.healingRate = 0.1f;
    skill.damageRateOfHealth = 0.2f;
    skill.accelRate = 0.3f, skill.accelRateTime = 3;
    skill.decelRate = 0.4f, skill.decelRateTime = 4;
    Give(m_monster, skill);
    const int32_t life = Get<Varnok::HealthComponent>(m_soldier).limit();
    std::set<std::string> seen;
    // Two frames of 0.02 fill the interval of 0.04, so something happens in each odd one: 30 draws
    // in all, in which each of the four has to turn up.
    for (int i = 0; i < 60; ++i) {
        Pass(0.02f);
        EXPECT_EQ(Asked(m_hero) + Asked(m_monster), "");
        // insert returns the element in the set whether it's new or was there already, so the
        // check works for repeated outcomes too.
        EXPECT_EQ(seen.insert(Asked(m_soldier)).first->empty(), i % 2 == 0);
    }
    EXPECT_EQ(seen, (std::set<std::string>{"", Engine::Format("heal {0}", life / 10),
                                           Engine::Format("blow {0}", life / 5), "faster 0.3 3", "slower 0.4 4"}));

    // The blow takes exactly that, whatever the unit's armour.
    skill.healingRate = 0;
    World().Get<AttributeDataComponent>(m_soldier).damageReductionFixValue = 30;
    const auto& health = Get<Varnok::HealthComponent>(m_soldier);
    World().Get<Varnok::HealthComponent>(m_soldier).current = life;
    // Asked isn't called here, so that the blow really lands. Healing by 0 and changes of speed
    // leave the life as it is, and the loop goes on until the blow comes up.
    for (int i = 0; i < 60 && health.current == life; ++i) Pass(0.02f);
    EXPECT_EQ(health.current, life - life / 5);
}

TEST_F(SupportTest, WhatEffectsDoToThoseWhomTheyTouch) {
    const Entity stun = Effect(RandomStunComponent{.interval = 0.03f, .stunnedTime = 2});
    std::string waves;
    // An interval of 0.03 is reached in every second frame of 0.02. Hero and monster are asked for
    // the same, as this effect takes no side.
    for (int frame = 0; frame < 6; ++frame) {
        Pass(0.02f);
        const std::string asked = Asked(m_hero);
        EXPECT_EQ(Asked(m_monster), asked);
        waves += asked == "stun 2" ? '+' : '-';
    }
    EXPECT_EQ(waves, "-+-+-+");
    // Its stuns would otherwise mix with what the roars below ask for.
    World().Destroy(stun);

    for (const bool isHeard : {true, false}) {
        const Entity roar = Effect(VK_Base::WolfRoarComponent{.effectDuringTime = 0.05f,
                                                              .duringTime = 3,
                                                              .speed = 0.5f,
                                                              .fatherEntity = m_other,
                                                              .isAttachedToOtherMonster = isHeard});
        Varnok::EntityWorldManager::Update(0.01f, 0);  // nobody knows yet who is near
        EXPECT_EQ(Asked(m_monster), "");
        Pass(0.02f);
        EXPECT_EQ(Asked(m_monster), isHeard ? "faster 0.5 3" : "");
        EXPECT_EQ(Asked(m_hero), "");
        // Taking the tag off shows that the end of the roar puts it on again, even where the other
        // monsters weren't to hear it.
        World().Remove<WolfRoarDoneTag>(m_other);
        Pass(0.02f, 4);
        EXPECT_EQ(Asked(m_monster), "") << "only once";
        EXPECT_TRUE(World().Has<WolfRoarDoneTag>(m_other));
        EXPECT_TRUE(World().Has<Varnok::RemoveTag>(roar) || !World().Exists(roar));
    }
}

TEST_F(SupportTest, EffectsThatGoWithAUnit) {
    World().Add<HPZeroTag>(m_monster);
    World().Add<Varnok::GhostTag>(m_soldier);
    // In how many frames of half a second it is marked to go.
    const auto frames = [](const auto& own) {
        const Entity effect = World().Create();
        World().Add(effect, own);
        int count = 0;
        // The frame that marks the effect is counted too, so 1 means that it goes at once. The
        // loop ends only when the effect is marked or gone.
        for (; World().Exists(effect) && !World().Has<Varnok::RemoveTag>(effect); ++count) Pass(0.5f);
        return count;
    };
    // With a living owner a roar of one second is marked in the fourth frame and a rush in the
    // third. Both go in the first frame when the owner is dead or a ghost, and so does a rush
    // without an owner.
    EXPECT_EQ(frames(BerserkerRoarComponent{1, m_hero}), 4);
    EXPECT_EQ(frames(BerserkerRoarComponent{1, m_monster}), 1);
    EXPECT_EQ(frames(RushEffectComponent{.duringTime = 1, .fatherEntity = m_hero}), 3);
    EXPECT_EQ(frames(RushEffectComponent{.duringTime = 1, .fatherEntity = m_soldier}), 1);
    EXPECT_EQ(frames(RushEffectComponent{.duringTime = 1}), 1);
}

}  // namespace

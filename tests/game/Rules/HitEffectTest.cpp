/*
 * Effects of many kinds are laid over units that share one spot, and each test reads from the
 * units' buffers who was hit or healed in which frame. Effect gives an entity its own component
 * and the common damage data, and Hits runs one frame, turns the hit buffers into text and empties
 * them. Since the units stay in place, differences between frames come from the effect's own
 * timers, its penetration and its memory of whom it has hit. Effects live on from one check to the
 * next unless they are spent or destroyed.
 */
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Areas/ForestRain.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Rules/Projectiles/Flames.h"
#include "game/Rules/Projectiles/MainShot.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace VK_Battle;
using Engine::Vector3;

namespace {

// The hero and two monsters in a row, which one effect covers.
class HitEffectTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Battle);
        m_hero = Hero();
        m_first = Monster(Order(30001));
        m_second = Monster(Order(30001));
        // All stand at the origin, where Effect creates its entities too, so position leaves
        // nobody out unless a test moves something.
        for (const Entity unit : {m_hero, m_first, m_second}) Place(unit, {});
        Frame();  // what they are made of is complete
    }
    static void Place(Entity thing, Vector3 where) { World().Get<Engine::LocalTransform>(thing).Position = where; }

    template <class E>
    static Entity Effect(const E& own, Camp targets) {
        const Entity effect = VK_Base::SummonManager::CreateEffectEntity(2, {}, false, 1, false);
        // This frame passes before the effect has its own component, so its first working frame is
        // the one the test runs next.
        Frame();
        World().Add(effect, own);
        World().AddBuffer<AttackedTargetBuffer>(effect);
        // The two rates differ so that the text shows which one was used: 1 for monsters, 2 for
        // the hero.
        World().Add(effect, SkillDamageDataComponent{.attackerSkillDamageRate = 1,
                                                     .attackerSkillDamageRateForPlayer = 2,
                                                     .targetCamp = targets,
                                                     .isKnockBack = true});
        return effect;
    }
    // Who is hit in the next frame, and at which rate: "first 1, second 1".
    std::string Hits() {
        // Units are listed in the fixed order hero, first, second, not in the order of the hits.
        // Emptying the buffers makes each call report its own frame alone.
        Frame();
        std::string text;
        const std::pair<const char*, Entity> units[] = {{"hero", m_hero}, {"first", m_first}, {"second", m_second}};
        for (const auto& [name, unit] : units) {
            const auto hits = World().Buffer<HitBuffer>(unit);
            for (const auto& [hit, place] : hits)
                text +=
                    Engine::Format("{0}{1} {2}", text.empty() ? "" : ", ", name,
                                   unit == m_hero ? hit.attackerSkillDamageRateForPlayer : hit.attackerSkillDamageRate);
            hits.Clear();
        }
        return text;
    }

    Entity m_hero, m_first, m_second;
};

TEST_F(HitEffectTest, APiercingEffectHitsEachUnitOnceUntilItIsSpent) {
    // Stays where it was created and isn't among the units Hits reads, so a ball meant for it must
    // leave the texts empty.
    const Entity far = Monster(Order(30001));
    const struct {
        const char* Name;
        FireBallComponent Ball;
        Camp Targets;
        std::vector<std::string> Frames;
        // Whether the ball has been removed, or is marked for it, after the listed frames.
        bool Goes;
    } cases[] = {
        {"goes through all", {.penetration = 5, .distance = 9}, Camp::Enemy, {"first 1, second 1", "", ""}, false},
        {"is spent on one", {.penetration = 1, .distance = 9}, Camp::Enemy, {"first 1", "", ""}, true},
        {"has come to its end", {.penetration = 5, .distance = 2, .moveDis = 2}, Camp::Enemy, {"", ""}, true},
        {"means somebody else", {5, 9, {}, 0, true, far}, Camp::Enemy, {"", ""}, false},
        {"means one of them", {5, 9, {}, 0, true, m_second}, Camp::Enemy, {"second 1"}, false},
        {"hits the player at a rate of its own", {5, 9}, Camp::Friend, {"hero 2", ""}, false},
        {"is on no side", {.penetration = 5, .distance = 9}, Camp::Neutrality, {""}, false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        const Entity ball = Effect(one.Ball, one.Targets);
        for (const std::string& hits : one.Frames) EXPECT_EQ(Hits(), hits);
        EXPECT_EQ(World().Has<Varnok::RemoveTag>(ball) || !World().Exists(ball), one.Goes);
        // A ball left over would hit again during the next case.
        if (World().Exists(ball)) World().Destroy(ball);
    }
}

TEST_F(HitEffectTest, ALightHealsWhomItReaches) {
    // Returns the amounts m_first receives in one frame, with a note if the healer is recorded as
    // the hero. The effect gets its place and attacker before that frame, as it heals right away.
    const auto heals = [&](const auto& light, Vector3 from) {
        const Entity effect = Effect(light, Camp::Friend);
        Place(effect, from);
        auto& by = World().Get<SkillDamageDataComponent>(effect);
        by.attacker = m_hero;
        by.attackerAtk = 101;
        by.attackerSkillDamageRate = 1.5f;
        Frame();
        std::string text;
        const auto heals = World().Buffer<HPRestoredBuffer>(m_first);
        for (const auto& heal : heals)
            text += std::to_string(heal.value) + (heal.healer == m_hero ? " by the hero" : "");
        heals.Clear();
        World().Destroy(effect);
        return text;
    };
    // The amount is 101 * 1.5 = 151.5, cut to 151. A distance of 1 still counts and 1.1 doesn't.
    // This kind ignores the height of 4, while the one without startup measures it, and leaves the
    // healer unset.
    const HealingSpellComponent light{m_first, 1};
    EXPECT_EQ(heals(light, {1, 0, 4}), "151 by the hero");
    EXPECT_EQ(heals(light, {1.1f, 0, 0}), "");
    EXPECT_EQ(heals(HealingSpellNoneStartupComponent{light}, {1, 0, 4}), "");
    EXPECT_EQ(heals(HealingSpellNoneStartupComponent{light}, {1, 0, 0}), "151");
}

TEST_F(HitEffectTest, LightsAndRainHealTheSideThatSentThem) {
    const auto healed = [this](Entity effect) {
        Frame();
        World().Destroy(effect);
        std::string names;
        const std::pair<const char*, Entity> units[] = {{"hero ", m_hero}, {"first ", m_first}, {"second ", m_second}};
        for (const auto& [name, unit] : units) {
            const auto heals = World().Buffer<HPRestoredBuffer>(unit);
            if (!heals.IsEmpty()) names += name;
            heals.Clear();
        }
        return names;
    };
    using Rain = AI::SkillAI::ForestRainDotComponent;
    // The camp in the data is the one an effect is aimed at, so healing goes to the other: an
    // effect against Camp::Enemy heals the hero. The rain has an interval of 9 but heals in its
    // first frame, so it doesn't wait for the interval to pass once.
    for (const auto& [targets, own] : {std::pair(Camp::Enemy, "hero "), std::pair(Camp::Friend, "first second ")}) {
        EXPECT_EQ(healed(Effect(SpiralHealingComponent(), targets)), own);
        EXPECT_EQ(healed(Effect(Rain{.heroHealing = 0.1f, .soldierHealing = 0.1f, .healingInterval = 9}, targets)),
                  own);
    }
}

TEST_F(HitEffectTest, BurningGroundHitsAllInItAtEachInterval) {
    // A unit already at zero health must not be hit, which is why second appears in none of the
    // texts below.
    World().Add<HPZeroTag>(m_second);
    const MainShotComponent fire{.dotDamageRate = 0.5f, .dotDamageInterval = 0.03f};
    const Entity friendly = Effect(fire, Camp::Enemy);
    // The interval of 0.03 s is longer than one frame, and the hits fall in the third and the
    // sixth. The ground hits the same unit again and again, at its own rate of 0.5 in place of the
    // 1 from the common data.
    for (const char* hits : {"", "", "first 0.5", "", "", "first 0.5"}) EXPECT_EQ(Hits(), hits);  // frames of 0.02 s
    World().Destroy(friendly);
    // The hero too is hit at 0.5, not at the player's rate of 2.
    Effect(fire, Camp::Friend);
    for (const char* hits : {"", "", "hero 0.5"}) EXPECT_EQ(Hits(), hits);
}

TEST_F(HitEffectTest, SomeArrowsLeaveBurningGroundBehindThem) {
    // The arrow's data keeps a pointer to this local, so it has to outlive the frames below.
    MainShotSkill skill;
    skill.spawnDis = 2, skill.lifeTime = 9;
    ArcherShotComponent flight;
    flight.penetration = 9, flight.distance = 99;
    const Entity arrow = Effect(flight, Camp::Enemy);
    World().Add(arrow, MainShotDataComponent{&skill, {.effectId = 2}});
    std::string pieces;
    // With a piece every 2, five are due by way 10. Two lie there at way 3, so the jump to 10
    // leaves three outstanding; they come in three frames, and the last frame adds none.
    for (const float way : {0, 1, 2, 3, 10, 10, 10, 10}) {
        Place(arrow, {way, 0, 0});
        Frame();
        pieces += std::to_string(World().Count(Engine::All<MainShotComponent>()));
    }
    EXPECT_EQ(pieces, "01123455") << "one a frame, until it has caught up";
}

TEST_F(HitEffectTest, WhirlwindsHitAtTheTouchAndHurtOnWhoIsInThem) {
    HurricaneComponent wind;
    wind.penetration = wind.distance = 9, wind.isDot = true;
    // The timer starts at the full interval, so the lasting damage begins in the first frame,
    // together with the touch at rate 1. After that only the 0.5 returns, three frames later.
    wind.dotDamageRate = 0.5f, wind.dotDamageInterval = wind.damageTimer = 0.03f;
    Effect(wind, Camp::Enemy);
    for (const char* hits : {"first 1, first 0.5, second 1, second 0.5", "", "", "first 0.5, second 0.5"})
        EXPECT_EQ(Hits(), hits);
}

TEST_F(HitEffectTest, WhatIsParticularAboutSomeShots) {
    PercentBallComponent ball;
    ball.penetration = 1, ball.distance = 9, ball.hasExtraPercentDamage = true, ball.damagePercent = 0.1f;
    ball.damageLimit = 1000;
    Effect(ball, Camp::Enemy);
    EXPECT_EQ(Hits(), "first 1, first 1") << "the extra hit comes first, and costs nothing";

    ExBallComponent bomb;
    // It starts at the end of its way, 1 of 1, and so hits nobody by touch. The explosion reaches
    // both units in the third frame, once.
    bomb.distance = 1, bomb.moveDis = 1, bomb.explodeID = 2, bomb.boomTime = 1;
    Effect(bomb, Camp::Enemy);
    for (const char* hits : {"", "", "first 1, second 1", ""}) EXPECT_EQ(Hits(), hits);

    // Penetration 1 doesn't limit this one: it hits both units, and only its memory of them stops
    // it from hitting again, until the timer set below clears that memory.
    const Entity spear = Effect(GungnirComponent{.penetration = 1}, Camp::Enemy);
    EXPECT_EQ(Hits(), "first 1, second 1");
    EXPECT_EQ(Hits(), "");
    World().Get<GungnirComponent>(spear).attackedBufferRestoreTimer = 1;
    EXPECT_EQ(Hits(), "first 1, second 1") << "it has forgotten them";
    // It isn't used up by its hits and could mix into the next texts.
    World().Destroy(spear);

    // This one remembers nobody and hits anew in each frame until its penetration is used up: two
    // units in the first frame and one in the second make 3.
    Effect(SpitfireComponent{.penetration = 3, .bUsePenetration = true}, Camp::Enemy);
    for (const char* hits : {"first 1, second 1", "first 1", ""}) EXPECT_EQ(Hits(), hits);
}

}  // namespace

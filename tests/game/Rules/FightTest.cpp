/*
 * Fire balls are thrown between units, and the consequences are followed through the buffers and
 * marks of the units hit. A blow travels from HitBuffer to AttackBuffer to HPReductionBuffer and
 * ends in marks, one stage a frame, so the number of calls of Pass between two checks is part of
 * what is tested. The second test plays a larger fight twice and compares the written records,
 * which must not depend on the number of workers.
 */
#include "game/Account/State/FormHooks.h"
#include "game/Rules/Motion/Flights.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Rules/Life/LifeFixture.h"
#include "tests/Workers.h"

using namespace VK_Battle;
using VK_Base::InGamingData;

namespace {

// All that happens between units, from the first contact on.
class FightTest : public LifeTest {
protected:
    // Builds the ball by hand instead of casting a skill. It starts where the thrower stands and
    // flies towards where the target stands now, so a target that moves later can be missed. The
    // camp to hit is the one opposite to the thrower's, told by its FriendTag, and penetration 1
    // lets the ball hit a single unit.
    static void Throw(Entity thrower, Entity target, float damageRate) {
        const auto from = Get<Engine::LocalTransform>(thrower).Position;
        const auto way = Get<Engine::LocalTransform>(target).Position - from;
        const Entity ball = VK_Base::SummonManager::CreateEffectEntity(2, from, false, 1, false);
        World().Add(ball, FireBallComponent{.penetration = 1, .distance = 50, .lastPos = from});
        World().Add(ball, VK2DMoveComponent{.speed = 15, .moveType = MoveType::Direction, .direction = way});
        World().AddBuffer<AttackedTargetBuffer>(ball);
        World().Add(ball, SkillDamageDataComponent{
                              .attacker = thrower,
                              .attackEffect = ball,
                              .attackerAtk = Get<AttributeDataComponent>(thrower).atk(),
                              .attackerStrikes = 30,
                              .attackerStrikesDamage = 150,
                              .attackerSkillDamageRate = damageRate,
                              .targetCamp = World().Has<Varnok::FriendTag>(thrower) ? Camp::Enemy : Camp::Friend,
                              .isKnockBack = true,
                              .knockbackDuringTime = 0.1f,
                              .knockbackMaxForce = 0.2f,
                              .attackerPos = from});
    }
    static void Place(Entity unit, Engine::Vector3 place) {
        World().Get<Engine::LocalTransform>(unit).Position = place;
    }
};

TEST_F(FightTest, FromContactToLootAndVictory) {
    Write("ItemInGameDataConfig", R"([
{"id": 101, "itemInGameType": "ExpStone", "effectId": 2}
])");
    Replace(VK_Battle::LifeParts::LastBossFell, [this](int64_t) { Note("won"); });
    const Entity hero = Hero(), boss = Monster(Order(30003));
    World().Add(boss, VK_Base::FinalBossComponent{30003});
    // Item 101 is the one written to the table above; the single entry leads to the single
    // ItemComponent counted at the end.
    World().Buffer<MonsterDropBuffer>(boss).Add({101, 1});
    Place(boss, {20, 0, 0});
    Place(hero, {18, 0, 0});
    InGamingData::msBattleState = EBattleState::eStarted;
    InGamingData::totalBossNum = 1;
    Pass();

    Throw(hero, boss, 1000);
    // The flight takes several frames, so this stops at the very frame in which the hit arrives,
    // with 20 as the limit for a ball that misses. One frame too many would shift all the stages
    // checked below.
    for (int i = 0; i < 20 && !World().Buffer<HitBuffer>(boss).Size(); ++i) Pass();
    ASSERT_EQ(World().Buffer<HitBuffer>(boss).Size(), 1);
    Pass();
    EXPECT_EQ(World().Buffer<AttackBuffer>(boss).Size(), 1);
    Pass();
    EXPECT_EQ(World().Buffer<HPReductionBuffer>(boss).Size(), 1);
    Pass();
    EXPECT_EQ(Marks(boss), "zero");
    // Health at zero doesn't win the battle yet: death, loot and victory all follow in the next
    // frame.
    EXPECT_EQ(InGamingData::msBattleState, EBattleState::eStarted);
    Pass();
    EXPECT_EQ(Marks(boss), "zero processed declared dying");
    EXPECT_EQ(World().Count(Engine::All<ItemComponent>()), 1);
    EXPECT_EQ(InGamingData::msBattleState, EBattleState::eWin);
    Pass(3);
    EXPECT_EQ(Marks(boss), "gone");
    EXPECT_THAT(Notes(), testing::HasSubstr("won"));
}

TEST_F(FightTest, ADuelOfTwoSidesRepeatsWithAnyNumberOfWorkers) {
    const auto fight = [&](int workers) {
        const Workers several(workers);
        // Both fights must draw the same random numbers, so the shared generator is seeded anew
        // for each.
        Engine::SharedRandom() = Engine::Random(7);
        std::vector<Entity> sides[2];
        for (int i = 0; i < 12; ++i) {
            const float height = 1.5f * static_cast<float>(i);
            sides[0].push_back(Soldier());
            sides[1].push_back(Monster(Order(30001)));
            Place(sides[0].back(), {40, height, 0});
            Place(sides[1].back(), {43, height, 0});
        }
        std::string story;
        for (int frame = 0; frame < 150; ++frame) {
            // Volleys fly in frames 1, 26, 51 and so on, each a frame after the units were
            // recorded. As 26 % 12 = 2 and 51 % 12 = 3, the targets shift by one more place with
            // each volley.
            if (frame % 25 == 1)
                for (int i = 0; i < 12; ++i)
                    for (const int side : {0, 1}) {
                        const Entity thrower = sides[side][i], target = sides[1 - side][(i + frame) % 12];
                        // Units that are dying or gone have marks and neither throw nor serve as
                        // targets.
                        if (Marks(thrower).empty() && Marks(target).empty()) Throw(thrower, target, 5);
                    }
            Pass();
            if (frame % 25 == 0)
                for (const auto& side : sides)
                    for (const Entity unit : side)
                        story += World().Exists(unit) ? Engine::Format("{0}@{1} ", Life(unit),
                                                                       Get<Engine::LocalTransform>(unit).Position)
                                                      : "gone ";
        }
        // The next fight uses the same World, so the units go first, and one more frame lets their
        // removal take effect.
        for (const auto& side : sides)
            for (const Entity unit : side) World().Destroy(unit);
        Pass();
        return story;
    };
    const std::string alone = fight(1);
    // Without a death in it, the record would say nothing about whether removals too come out
    // alike.
    EXPECT_THAT(alone, testing::HasSubstr("gone"));
    EXPECT_EQ(fight(8), alone);
}

}  // namespace

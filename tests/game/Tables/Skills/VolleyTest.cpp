/*
 * Lets skills play out over simulated time and checks what they send, whom they hurt and how they
 * end. The fixture puts a hero in view of a camera with two very tough monsters beside him; a test
 * writes its skill as row 1, starts it, lets time pass and reads entities and lives. The first
 * test goes through a list of volleys in one world, and the later ones each follow a single
 * behaviour, such as a shield, a guard, minions or a splitting boss.
 */
#include <unordered_set>

#include "engine/App/WorldView.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Tables/Skills/SkillFixture.h"

// A skill kind defined for the swordsmen test, which names it as the class in its row. It keeps
// the behaviour of its base and differs in the runtime given below.
struct SwordsmenSkill : AddTimeLimitSkillToSoliderWithNoneAISkill {
    SKILL_KIND
};
SKILL(SwordsmenSkill, AddTimeLimitSkillToSoliderWithNoneAISkill) {
    return {.Runtime = "Skill::AutoSkillNoStartupAI"};
}

namespace {

using Engine::Vector3;
using Varnok::HealthComponent, VK_Battle::SkillDamageDataComponent;

// A hero in the middle of the view, with two monsters close to him.
class VolleyTest : public SkillTest {
protected:
    // The base goes first, and the camera becomes the main one before any unit is made.
    void SetUp() override {
        SkillTest::SetUp();
        const auto camera = Engine::SceneObject::Create("Camera")->AddComponent<Engine::CameraView>();
        camera->Size = 5;
        Varnok::CameraManager::SetMainCamera(camera);
        hero = Hero();
        World().Get<Engine::LocalTransform>(hero).Position = {0, 0, 0};
        for (Entity& monster : monsters) {
            auto order = Order(30001);
            // The monsters have to outlive a whole list of volleys, because their lives are
            // compared before and after each.
            order.parameter.hpRate = 10000;
            monster = Monster(order);
            World().Get<Engine::LocalTransform>(monster).Position = {0.5f, 0, 0};
        }
        Mind(hero);
        Frame();
    }
    // Replaces the skill table with a single row of id 1. The fields must begin with the class and
    // end without a comma, and must not repeat id, damageRate or cd. The cd of 9 seconds sets the
    // waits in the guard test.
    void Row(const std::string& fields) {
        Write("SkillDataConfig", "[\n{" + fields + R"(, "id": 1, "damageRate": 1, "cd": 9}
])");
    }
    static int32_t Life(Entity unit) { return Get<HealthComponent>(unit).current; }

    Entity hero, monsters[2];
};

// Bodies that can hurt somebody, until three seconds after the skill was used; and whom they have hurt.
TEST_F(VolleyTest, WhatEachSendsOut) {
    // The number of bodies follows from the fields: the arrow rain sends 2 arrows 3 times, which
    // makes 6, and the kraken sends 2 volleys of 3, one in the middle and one on each side, which
    // makes 6 as well. The second number counts hurt monsters, not hits, so 2 is the most it can
    // be.
    const struct {
        const char* Fields;
        const char* Expected;
    } cases[] = {
        {R"("class": "ArrowRainSkill", "effectId": 2, "amount": 2, "attackTimes": 3, "spawnInterval": 0.5,
            "fireInterval": 0.1, "speed": 20, "distance": 30, "penetration": 2)",
         "6 bodies, hurt: 2"},
        {R"("class": "ShadowDestructionSkill", "effectId": 2, "amount": 3, "lockAttackTime": true,
            "lockAttackTimeCount": 2, "spawnInterval": 0.4, "speed": 20, "distance": 30, "penetration": 2)",
         "12 bodies, hurt: 2"},
        {R"("class": "AsuraRoadSkill", "effectId": 2, "amount": 4, "speed": 20, "distance": 30, "penetration": 2)",
         "4 bodies, hurt: 2"},
        {R"("class": "KrakenBulletSkill", "effectId": 2, "amount": 2, "amountOneSide": 1, "angle": 20, "speed": 9,
            "distance": 9, "penetration": 1)",
         "6 bodies, hurt: 1"},
        {R"("class": "HeroLuckAssassinSkill", "effectId": 2, "amount": 2, "speed": 9, "accSpeed": 9)",
         "2 bodies, hurt: 2"},
        {R"("class": "HeroLuckSwordsmanSkill", "effectId": 2, "amount": 2, "speed": 3, "r": 0.5, "flyTime": 1)",
         "2 bodies, hurt: 2"},
        {R"("class": "EnchantBulletSkill", "effectId": 2, "amount": 4, "speed": 90, "distance": 1, "duringTime": 1)",
         "4 bodies, hurt: 2"},
        {R"("class": "FireRainSkill", "isCompleteImmediately": true, "effectId": 2, "boomEffectId": 2,
            "earlyWarringEffectId": 83002, "amount": 2, "fireInterval": 0.2, "boomTime": 0.5, "penetration": 2)",
         "9 bodies, hurt: 2"},  // three fall, in three stages each
        {R"("class": "FireRainSkill", "isStone": true, "effectId": 2, "boomEffectId": 2, "xCount": 3, "yCount": 1,
            "xSpace": 9, "earlyWarringEffectId": 83002, "boomTime": 0.5, "penetration": 2)",
         "9 bodies, hurt: 2"},
        {R"("class": "TianconSwordSkill", "effectId": 2, "interval": 0.2, "lifeTime": 1)", "1 bodies, hurt: 2"},
        {R"("class": "ChaoticSkill", "rankLimit": "Rare", "effectId": 83002, "warningEffectID": 83002, "boomEffectID": 2, "hasSecTarget": true,
            "lifeTime": 1, "warningEffectLifeTime": 0.2, "boomEffectLifeTime": 0.5)",
         "6 bodies, hurt: 2"},
        {R"("class": "DisloyalSkill", "effectId": 83002, "warningEffectID": 83002, "bulletEffectID": 2, "speed": 9,
            "lifeTime": 1, "warningEffectLifeTime": 0.2, "distance": 9, "penetration": 2)",
         "6 bodies, hurt: 2"},
        {R"("class": "SlimeFallSkill", "useLimitByHp": 100, "flySecondTime": 0.2, "flySpeed": 20, "flyBackSpeed": 20,
            "skillAnimTime": 0.1, "spatterEffectID": 2, "spatterEffectLifeTime": 0.5, "poolEffectID": 2, "poolLifeTime": 1,
            "poolDamageRate": 1, "poolDamageInterval": 0.2)",
         "2 bodies, hurt: 2"},
        {R"("class": "SlimeFallSkill", "useLimitByHp": 50, "flySecondTime": 0.2, "spatterEffectID": 2)",
         "0 bodies, hurt: 0"},  // he has too much life
    };
    for (const auto& one : cases) {
        Row(one.Fields);
        // Taken anew for each case, since the lives keep falling from one case to the next.
        const int before[] = {Life(monsters[0]), Life(monsters[1])};
        World().Get<Varnok::TargetComponent>(hero).entity = monsters[0];
        AI::AIManager::RunOnceSkill(hero, 1);
        // A set, because the same body is met at many steps and must count once.
        std::unordered_set<Entity> bodies;
        // 150 steps of 20 ms make the three seconds. Looking after each step also finds bodies
        // that are gone long before the end.
        for (int i = 0; i < 150; ++i) {
            Pass(20);
            World().Each(Engine::All<SkillDamageDataComponent>(),
                         [&](Entity body, const SkillDamageDataComponent& damage) {
                             // Leaves out bodies whose attacker is somebody else.
                             if (damage.attacker == hero) bodies.insert(body);
                         });
        }
        const int hurt = (Life(monsters[0]) < before[0]) + (Life(monsters[1]) < before[1]);
        EXPECT_EQ(Engine::Format("{0} bodies, hurt: {1}", int(bodies.size()), hurt), one.Expected) << one.Fields;
        // Bodies left over would be counted in the next case and could hurt the monsters there.
        World().DestroyAll(Engine::All<SkillDamageDataComponent>());
    }
}

// The hero uses the skill, but the blades must belong to the swordsman. They turn by 90 degrees
// from throw to throw, so four of them point in the four directions.
TEST_F(VolleyTest, SwordsmenTurnAndThrowWhoeverCalls) {
    Write("SkillDataConfig", R"([
{"class": "SwordsmenSkill", "id": 1, "addSkillID": 2052},
{"class": "BladeWorldSkill", "id": 2052, "effectId": 2, "amount": 4, "fireInterval": 0.2, "angle": 90, "speed": 0.1,
  "distance": 9, "penetration": 9}
])");
    const Entity swordsman = Soldier(), archer = Soldier();
    World().Get<VK_Battle::AttributeDataComponent>(swordsman).occupation = VK_Base::Occupation::Swordsman;
    World().Get<VK_Battle::AttributeDataComponent>(archer).occupation = VK_Base::Occupation::Archer;
    // Both get the same target, so only the occupation can explain why one throws and the other
    // doesn't.
    for (const Entity soldier : {swordsman, archer}) World().Set(soldier, Varnok::TargetComponent{monsters[0]});
    AI::AIManager::RunOnceSkill(hero, 1);
    // Four throws 0.2 s apart are done by then, and at a speed of 0.1 the blades are still far
    // from their distance of 9.
    Pass(1500);
    std::vector<std::string> ways;
    World().Each(Engine::All<SkillDamageDataComponent>(), [&](Entity blade, const SkillDamageDataComponent& damage) {
        const Vector3 way = Get<VK_Battle::VK2DMoveComponent>(blade).direction;
        // Rounding hides small errors of the turned directions. A blade of anyone else gets a
        // prefix that matches no expected text.
        ways.push_back(Engine::Format("{0}{1} {2}", damage.attacker == swordsman ? "" : "not his: ",
                                      int(std::lround(way.x)), int(std::lround(way.y))));
    });
    // The order in which the world lists the blades doesn't matter.
    EXPECT_THAT(ways, testing::UnorderedElementsAre("0 1", "1 0", "0 -1", "-1 0"));
}

TEST_F(VolleyTest, AShieldTakesShotsOfTheOtherSideButNotThoseOfBosses) {
    Row(R"("class": "ShieldSkillConfig", "effectId": 2, "skillOffset": "3,0,0")");
    SkillConfig::Get(1)->executeSkill(hero, -1);
    Pass(100);
    // Sends a shot from the place that the row's skillOffset gives the shield, and tells whether
    // it still exists 200 ms later.
    const auto shots = [&](Entity shooter) {
        VK_Battle::Sender by(VK_Battle::SkillBaseData{.effectId = 2}, shooter);
        const Entity shot = by.Send({3, 0, 0}, VK_Battle::Straight({1, 0, 0}, 0.1f));
        Pass(200);
        return World().Exists(shot);
    };
    EXPECT_FALSE(shots(monsters[0]));
    EXPECT_TRUE(shots(hero));
    World().Add<Varnok::BossTag>(monsters[1]);
    EXPECT_TRUE(shots(monsters[1]));
    SkillConfig::Get(1)->RemoveSkill(hero);
    Pass(100);
    // The same shooter as in the first check, now without the shield. That his shot lasts shows
    // that the shield took the first one, and not a short life of the shot.
    EXPECT_TRUE(shots(monsters[0]));
}

// The guard must be there at first, be gone a second after a hit that also costs the attacker
// life, and be back once the cd is over.
TEST_F(VolleyTest, AGuardBreaksAtAHitAndComesBackAfterItsRest) {
    Row(R"("class": "YataMirrorSkill", "effectId": 83002, "attackEffectId": 2, "speed": 9, "dis": 9, "penetration": 1)");
    SkillConfig::Get(1)->executeSkill(hero, -1);
    Pass(100);
    const int before = Life(monsters[0]);
    const auto isGuarded = [&] { return World().Has<AI::SkillAI::ResistDamageComponent>(hero); };
    EXPECT_TRUE(isGuarded());
    // The smallest damage will do, as any hit should break the guard.
    Manager::AddBufferElement(hero, VK_Battle::HPReductionBuffer{.attacker = monsters[0], .value = 1});
    Pass(1000);
    EXPECT_FALSE(isGuarded());
    EXPECT_LT(Life(monsters[0]), before);
    // With the second before it this makes 9.5 s, just past the cd of 9 that Row sets.
    Pass(8500);
    EXPECT_TRUE(isGuarded());
}

TEST_F(VolleyTest, AMarkedEnemyBurstsWhenHeDies) {
    Row(R"("class": "SelfBoomSkill", "effectId": 2, "lifeTime": 0.5)");
    SkillConfig::Get(1)->executeSkill(hero, -1);
    Pass(200);
    // The mark shows as colour: a low green value means red.
    const auto isRed = [](Entity unit) { return Get<Varnok::AFPropertyColorComponent>(unit).Value.y < 0.5f; };
    // Exactly one of the two must be red. Which one is left open, so the lines below find it by
    // its colour, and they would mean nothing if both or neither were marked.
    ASSERT_NE(isRed(monsters[0]), isRed(monsters[1]));
    const Entity marked = monsters[isRed(monsters[0]) ? 0 : 1], other = monsters[isRed(monsters[0]) ? 1 : 0];
    const int before = Life(other);
    Manager::AddTag<VK_Battle::HPZeroTag>(marked);
    Pass(300);
    EXPECT_LT(Life(other), before);
}

// The first deadly hit costs the minion its life and leaves the leader with some of his; the
// second finds no minion and kills him.
TEST_F(VolleyTest, AMinionDiesForItsLeader) {
    auto& account = VK_Base::Data::AccountInfo::GetInstance();
    account.accountSoldierAttributeDetails = {SoldierConfig::Get(20001)->GetSoldierAttributeDetail()};
    Row(R"("class": "SummonMonkeyMinionsSkill", "summonCount": 1, "baseHp": 0.5, "extraSkill": true, "healHp": 0.3)");
    const Entity leader = Soldier();
    Mind(leader);
    SkillConfig::Get(1)->executeSkill(leader, -1);
    Pass(200);
    // Those already tagged for removal don't count, though they may still exist.
    const auto minions = [&] {
        return World().Count(Engine::All<AI::SkillAI::MonkeyMinionsTag>().None<Varnok::RemoveTag>());
    };
    const auto kill = [&] {
        Manager::AddBufferElement(leader, VK_Battle::HPReductionBuffer{.attacker = monsters[0], .value = 99999});
        Pass(400);
    };
    ASSERT_EQ(minions(), 1);
    kill();
    EXPECT_EQ(minions(), 0);
    // The 300 are the row's healHp of 0.3 taken from a full life of 1000.
    EXPECT_EQ(Life(leader), 300);
    kill();
    // Either tag will do, depending on how far his dying has come after 400 ms.
    EXPECT_TRUE(World().Has<VK_Battle::HPZeroTag>(leader) || World().Has<Varnok::GhostTag>(leader));
}

TEST_F(VolleyTest, ArmourRaisesASoldierOnceWithASquad) {
    auto& account = VK_Base::Data::AccountInfo::GetInstance();
    account.accountSoldierAttributeDetails = {SoldierConfig::Get(20001)->GetSoldierAttributeDetail()};
    Row(R"("class": "ThousandArmorSkill", "effectId": 83002, "soliderId": 20001, "count": 2, "lifeTime": 1)");
    const Entity soldier = Soldier();
    Mind(soldier);
    SkillConfig::Get(1)->executeSkill(soldier, -1);
    Pass(100);
    // Counts soldiers that are neither dead nor on their way out, as the dead may stay in the
    // world for a while.
    const auto living = [&] {
        return World().Count(
            Engine::All<Varnok::SoldierTag>().None<Varnok::RemoveTag, Varnok::GhostTag, VK_Battle::HPZeroTag>());
    };
    std::string counts;
    // Kills him twice and counts 0.5 s and 2 s after each hit.
    for (int i = 0; i < 2; ++i) {
        Manager::AddBufferElement(soldier, VK_Battle::HPReductionBuffer{.attacker = monsters[0], .value = 99999});
        for (const int wait : {500, 1500}) {
            Pass(wait);
            counts += std::to_string(living()) + " ";
        }
    }
    // After the first hit nobody lives, then he is back with 2 others, which makes 3. After the
    // second hit the 2 others remain, and he doesn't return.
    EXPECT_EQ(counts, "0 3 2 2 ");
}

TEST_F(VolleyTest, ASplitFinalBossHandsOnTheEndOfTheLevel) {
    Row(R"("class": "SlimeSplitSkill", "count": 2, "summonID": 30001, "summonMonsterParameter": {"level": 1, "hpRate": 1})");
    const Entity slime = monsters[0];
    World().Add(slime, VK_Base::FinalBossComponent{30001});
    // Set by hand to match the one boss tagged above, as the count afterwards builds on it.
    VK_Base::InGamingData::totalBossNum = 1;
    Mind(slime);
    SkillConfig::Get(1)->executeSkill(slime, -1);
    Pass(100);
    // Far more than the soldiers get, because the monsters have 10000 times the life rate.
    Manager::AddBufferElement(slime, VK_Battle::HPReductionBuffer{.attacker = hero, .value = 99999999});
    Pass(400);
    // The dead boss is no longer counted and his two parts are: with him it would be 3. While they
    // live the battle must not be won.
    EXPECT_EQ(VK_Base::InGamingData::totalBossNum, 2);
    EXPECT_EQ(World().Count(Engine::All<VK_Base::FinalBossComponent>()), 2);
    EXPECT_NE(VK_Base::InGamingData::msBattleState, EBattleState::eWin);
}

}  // namespace

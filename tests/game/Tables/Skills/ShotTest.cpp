/*
 * Uses shot and fire skills in a running battle and judges them by what they leave in the world:
 * damage bodies, lost health, targets and state flags. The tests with a world write their own
 * SkillDataConfig rows, give a unit the skill or lend it for one use, then pass frames and read
 * the components again. The order matters: rows before SkillConfig::Get, and a mind before a use
 * through AIManager. The last test needs no world and checks the directions of a fan alone.
 */
#include <unordered_set>

#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Rules/Projectiles/Flames.h"
#include "game/Rules/Support/SkillButtons.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Tables/Skills/SkillFixture.h"

namespace {

using namespace Varnok;
using Engine::Vector3;

class ShotTest : public SkillTest {
protected:
    Entity Enemy(Vector3 place) {
        auto order = Order(30001);
        order.bornPos = place;
        order.parameter.hpRate = 1000;
        return Monster(order);
    }
};

TEST_F(ShotTest, FireBallsFlyToTheTargetAndHurtItOnce) {
    Write("SkillDataConfig", R"([
{"class": "FireBallOneSkill", "id": 1, "effectId": 2, "amount": 2, "fireInterval": 0.1, "speed": 10, "distance": 9, "penetration": 1, "damageRate": 1}
])");
    const Entity hero = Hero(), enemy = Enemy({5, 0, 0});
    Mind(hero);
    Frame();
    ASSERT_TRUE(AI::AIManager::RunOnceSkill(hero, 1));
    const auto life = [&] { return Get<HealthComponent>(enemy).current; };
    const int before = life();
    int most = 0;
    for (int i = 0; i < 100; ++i) {
        Pass(20);
        most = std::max(most, World().Count(Engine::All<VK_Battle::FireBallComponent>()));
    }
    EXPECT_EQ(most, 2);
    EXPECT_LT(life(), before);
}

// Each is used once, by the hero, beside an enemy: by its button, by a system, or by his mind.
TEST_F(ShotTest, WhatEachSkillSendsOut) {
    static constexpr const char *Shot = R"("speed": 9, "distance": 9, "penetration": 9, "fireInterval": 0.1, )",
                                *Fire = R"("lifeTime": 0.5, "fireDamageInterval": 0.1, "invincibleTime": 1, )";
    // Bodies is the number of different entities that aim at the Enemy camp within a second. For
    // ShotgunClone1Skill a middle way and one on either side make 3, and an amount of 2 for each
    // gives 6.
    const struct {
        const char *Kind, *Common, *Row;
        size_t Bodies;
    } cases[] = {
        {"HurricaneSkill", Shot, R"("amount": 3)", 3},
        {"HurricaneClone1Skill", Shot, R"("amount": 2, "hasPenetration": true)", 2},
        {"AutoHurricaneSkill", Shot, R"("amount": 2)", 2},
        {"VortexSkill", Shot, R"("amount": 2, "isDot": true, "dotDamageRate": 1)", 2},
        {"ShotgunClone1Skill", Shot, R"("amount": 2, "amountOneSide": 1, "angle": 15)", 6},
        {"GungnirAutoSkill", Shot, R"("amount": 1)", 1},
        {"AsuraRoadClone1Skill", Shot, R"("amount": 3)", 3},
        {"ArcherAttackSkill", Shot, R"("amount": 2)", 2},
        {"SpitfireClone1Skill", Fire, R"("hasReverseEffect": true)", 2},
        {"GoldenCarSkill", Fire, R"("speedUpRate": 20, "speedUpTime": 1)", 1},
        {"SpiralShieldClone1Skill", "", R"("amount": 3, "duringTime": 1, "distance": 1, "speed": 90)", 3},
        {"BladeArrayClone1Skill", "", R"("skillDamageInterval": 0.1)", 1},
        {"FierceSkill", Shot, R"("amount": 4, "warningEffectID": 2)", 8},  // with their warnings
        {"FierceBulletSkill", Shot, R"("amount": 1, "warningEffectID": 2)", 8},
        {"SpearAttackSkill", Fire, R"("attackDis": 9, "offset": 0.5, "hasReverseEffect": true)", 2},
        {"SpitfireSkill", Fire, R"("hasReverseEffect": true)", 2},
        {"SpitfireSkill", Fire, R"("skillType": "special")", 1},
    };
    std::string rows;
    int32_t id = 100;  // nobody has these
    // The id grows before it is written, so the rows get 101, 102 and so on; the loop below starts
    // from 100 again and must walk the cases in the same order.
    for (const auto& one : cases)
        rows += Engine::Format(R"({0}{{"class": "{1}", "id": {2}, "effectId": 2, "damageRate": 1, "cd": 99, {3}{4}}})",
                               rows.empty() ? "" : ",\n", one.Kind, ++id, one.Common, one.Row);
    Write("SkillDataConfig", "[\n" + rows + "\n]");

    const Entity hero = Hero(), archer = Soldier();
    World().Get<VK_Battle::AttributeDataComponent>(archer).occupation = VK_Base::Occupation::Assassin;
    Mind(hero);
    PlayerSelfDatabase::touchPos = {2, -1, 0};
    // Whoever asks for a point gets the enemy's place at once, so no skill hangs waiting for a
    // player's finger.
    AI::SkillButtons::ChoosePoint.Fill([](const std::function<void(Vector3)>& chosen) { chosen({2, -1, 0}); });
    const auto bodies = Engine::All<VK_Battle::SkillDamageDataComponent>();
    id = 100;
    for (const auto& one : cases) {
        const SkillConfig& skill = *SkillConfig::Get(++id);
        SCOPED_TRACE(one.Kind);
        const Entity enemy = Enemy({2, -1, 0});
        Pass(40);
        const int before = Get<HealthComponent>(enemy).current;
        skill.executeSkill(hero, -1);
        const auto buttons = AI::SkillButtons::All();
        const bool isBuffer = skill.skillType == SkillConfig::SkillType::special;
        if (!buttons.empty()) buttons[0].Use();
        // The check is also the act: for a skill with no button, a Runtime and no special type,
        // RunOnceSkill is called here and nowhere else. The other cases stop at an earlier
        // condition, having been used by their button or working without a use.
        EXPECT_TRUE(!buttons.empty() || !skill.Kind().Runtime || isBuffer || AI::AIManager::RunOnceSkill(hero, id));
        // A body is met again in many frames and may be gone before the last, so entities are
        // gathered in a set.
        std::unordered_set<Entity> seen;
        for (int i = 0; i < 50; ++i) {
            Pass(20);
            for (const Entity body : World().Entities(bodies))
                if (Get<VK_Battle::SkillDamageDataComponent>(body).targetCamp == VK_Battle::Camp::Enemy)
                    seen.insert(body);
        }
        EXPECT_EQ(seen.size(), one.Bodies);
        EXPECT_LT(Get<HealthComponent>(enemy).current, before);
        // The hero is shared by the cases: what remains of this skill, its bodies or its enemy
        // could be counted or hit in the next.
        skill.RemoveSkill(hero);
        for (const Entity body : World().Entities(bodies)) World().Destroy(body);
        World().Destroy(enemy);
    }
}

TEST_F(ShotTest, SomeBladesFlyToTheNearestWhoeverIsTheTarget) {
    Write("SkillDataConfig", R"([
{"class": "ShurikenSkill", "id": 1, "effectId": 2, "amount": 1, "speed": 20, "distance": 20, "penetration": 1,
  "alwaysRefreshTarget": true, "damageRate": 1}
])");
    const Entity hero = Hero(), target = Enemy({1, 9, 0}), nearest = Enemy({5, -1, 0});
    Mind(hero);
    Pass(20);
    // The target is set by hand to the other enemy, after a first frame; the skill has to pass it
    // over for the nearest.
    World().Set(hero, TargetComponent{target});
    const int before = Get<HealthComponent>(target).current;
    AI::AIManager::RunOnceSkill(hero, 1);
    Pass(1500);
    EXPECT_LT(Get<HealthComponent>(nearest).current, before);
    EXPECT_EQ(Get<HealthComponent>(target).current, before);
}

TEST_F(ShotTest, AMonsterThatStompsRunsAtTheOtherSide) {
    Write("SkillDataConfig", R"([
{"class": "TrampleSkill", "id": 1, "effectId": 2, "amount": 3, "interval": 0.3, "lifeTime": 0.1, "damageRate": 1}
])");
    const Entity hero = Hero(), monster = Enemy({5, 0, 0});
    // A fellow monster one unit away shows that the choice goes by side and not by distance alone.
    Enemy({6, 0, 0});
    Mind(monster);
    Pass(20);
    World().Set(monster, TargetComponent{});
    AI::AIManager::RunOnceSkill(monster, 1);
    Pass(500);
    EXPECT_EQ(Get<TargetComponent>(monster).entity, hero);
}

TEST_F(ShotTest, WhoLosesASkillInTheMiddleOfItMayAttackAgain) {
    Write("SkillDataConfig", R"([
{"class": "ShotgunClone1Skill", "id": 1, "effectId": 2, "amount": 1, "speed": 9, "distance": 9, "attackStartupTime": 5}
])");
    const Entity soldier = Soldier();
    Enemy({6, 0, 0});
    const auto isAttacking = [&] { return Get<VK_Battle::SkillStateTypeComponent>(soldier).isAttacking; };
    SkillConfig::Get(1)->executeSkill(soldier, -1);
    // At 0.2 s of a startup of 5 s the soldier is still winding up. The flag must fall within
    // RemoveSkill itself, as no frame passes before the check.
    Pass(200);
    EXPECT_TRUE(isAttacking());
    SkillConfig::Get(1)->RemoveSkill(soldier);
    EXPECT_FALSE(isAttacking());
}

TEST_F(ShotTest, AnotherSkillGivesTheGoldenCarItsCompany) {
    Write("SkillDataConfig", R"([
{"class": "GoldenCarSkill", "id": 101, "effectId": 2, "lifeTime": 9},
{"class": "GoldenCarLevelUpSkill", "id": 102, "effectId": 2, "setAll": true, "lifeTime": 0.2, "childCarNum": 4, "childDis": 2}
])");
    const Entity hero = Hero();
    const auto cars = [] { return World().Count(Engine::All<VK_Battle::GoldenCarComponent>()); };
    SkillConfig::Get(102)->executeSkill(hero, -1);  // waits for the car
    Pass(100);
    SkillConfig::Get(101)->executeSkill(hero, -1);
    Pass(100);
    AI::SkillButtons::All().at(0).Use();
    Pass(100);
    // One car and its 4 children. The life of 0.2 s from row 102 has replaced the 9 s of row 101,
    // so after 0.4 s none is left.
    EXPECT_EQ(cars(), 5);
    Pass(300);
    EXPECT_EQ(cars(), 0) << "the better car has its own time";
}

TEST(ShotWayTest, AFanOpensToBothSides) {
    const auto degrees = [](const Vector3& way) { return std::lround(glm::degrees(std::atan2(way.y, way.x))); };
    std::string ways;
    // Two a side make 1 + 2 * 2 = 5 ways: the middle first, then each step of 15 degrees to the
    // left and to the right.
    for (const Vector3& way : Skill::Fan({1, 0, 0}, 2, 15)) ways += std::to_string(degrees(way)) + " ";
    EXPECT_EQ(ways, "0 15 -15 30 -30 ");
}

}  // namespace

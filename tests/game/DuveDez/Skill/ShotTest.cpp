/*
 * Fires a real skill from a hero at an enemy, and checks the directions of a fan of shots by
 * themselves. The first test needs a mind on the hero and one frame before the skill can run, then
 * lets time pass in small steps.
 */
#include "game/DuveDez/AI/Skills/Shots/Shots.h"
#include "game/DuveDez/VK_Battle/Projectiles/FireBalls.h"
#include "tests/game/DuveDez/Skill/SkillFixture.h"

namespace {

using namespace Varnok;
using Engine::Vector3;

class ShotTest : public SkillTest {
protected:
    Entity Enemy(Vector3 place) {
        auto order = Order(30001);
        order.bornPos = place;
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
    // 100 steps of 20 ms are two seconds; a ball with speed 10 needs half a second for the 5 units
    // to the enemy. Counting after each step catches balls that are gone by the end.
    for (int i = 0; i < 100; ++i) {
        Pass(20);
        most = std::max(most, World().Count(Engine::All<VK_Battle::FireBallComponent>()));
    }
    EXPECT_EQ(most, 2);
    EXPECT_LT(life(), before);
}

TEST(ShotWayTest, AFanOpensToBothSides) {
    const auto degrees = [](const Vector3& way) { return std::lround(glm::degrees(std::atan2(way.y, way.x))); };
    std::string ways;
    // Two steps of 15 degrees give five ways: the middle one, then 15 and 30 to either side.
    for (const Vector3& way : Skill::Fan({1, 0, 0}, 2, 15)) ways += std::to_string(degrees(way)) + " ";
    EXPECT_EQ(ways, "0 15 -15 30 -30 ");
}

}  // namespace

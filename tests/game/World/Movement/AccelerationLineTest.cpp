/*
 * Lets a unit's move and turn speeds drift over several frames and checks that each changes at a
 * steady rate from its range until it reaches its limit.
 */
#include "game/World/Movement/AccelerationLines.h"

#include "tests/game/World/Effects/EffectFixture.h"

using namespace Varnok;

TEST_F(EffectTest, SpeedsDriftWithinTheirRange) {
    const Entity unit = World().Create();
    World().Add(unit, SpeedComponent{.baseMove = 1, .baseTurn = 5});
    World().Add(unit, AccelerationLineComponent{{0.5f, 0.5f}, {-4, -2}, {0, 2}, {3, 9}});
    Engine::Systems systems(World(), {""});
    systems.Attach(std::vector{Engine::SystemRow::Of<AccelerationLineSystem>("")});
    const auto turn = [&] { return Get<SpeedComponent>(unit).baseTurn; };
    systems.Update(0.5f);
    const float step = turn() - 5;
    EXPECT_TRUE(step >= -2 && step <= -1) << step;
    EXPECT_EQ(Get<SpeedComponent>(unit).baseMove, 1.25f);
    systems.Update(0.5f);
    EXPECT_FLOAT_EQ(turn(), std::max(5 + 2 * step, 3 + step));  // at the same rate in each frame
    for (int i = 0; i < 10; ++i) systems.Update(0.5f);
    EXPECT_EQ(Get<SpeedComponent>(unit).baseMove, 2);
    // The last step isn't cut at the limit, so the turn may end below 3, but by less than one
    // step. The move speed meets its limit of 2 exactly, after four steps of 0.25.
    EXPECT_TRUE(turn() <= 3 && turn() > 3 + step) << turn();
}

/*
 * Effects are made as scene components, driven frame by frame on the test clock and then judged by
 * where they stand. Some follow an entity of the World until it is destroyed; another comes down
 * on a fixed point and reports its burst through a callback.
 */
#include "game/Rules/Effects/BattleMarks.h"
#include "game/Rules/Effects/OathEffects.h"
#include "tests/game/Tables/Skills/SkillFixture.h"

namespace {

using Engine::Ref, Engine::SceneObject, Engine::Vector2, Engine::Vector3;

class FollowerTest : public SkillTest {
protected:
    template <class T>
    static Ref<T> Make() {
        return SceneObject::Create("effect")->AddComponent<T>();
    }
    void Run(int milliseconds) {
        // Each round is one frame of 0.02 s, so Run(1000) makes 50 frames, and a rest below 20 ms
        // still costs a whole frame.
        for (; milliseconds > 0; milliseconds -= 20) {
            m_clock.Advance(0.02);
            Engine::Frame::Run();
        }
    }
};

TEST_F(FollowerTest, EffectsFollowWhomTheyBelongTo) {
    const Entity unit = World().Create();
    Engine::LocalTransform place;
    place.Position = {3, 4, 0};
    World().Add(unit, place);
    const auto trail = Make<FollowTargetEntity>();
    trail->InitReset(unit, {0, 1, 0}, -1);
    const auto flight = Make<FlyEntity>();
    flight->InitReset(unit, {}, 5, {2, 0, 0});
    const auto circle = Make<CircleMoveEffect>();
    // At 90 degrees a second from angle 0 it has made a quarter turn after one second, which puts
    // it 2 above the unit: y = 4 + 2 = 6.
    circle->Init({.speed = 90, .radius = 2, .currentAngle = 0, .parentEntity = unit}, 9);
    Run(1000);
    EXPECT_EQ(trail->Object().Position(), Vector3(3, 5, 0));
    EXPECT_NEAR(flight->Object().Position().x, 5, 0.2);
    EXPECT_NEAR(circle->Object().Position().y, 6, 0.1);

    World().Destroy(unit);
    Run(40);
    EXPECT_FALSE(trail->IsEnabled());
}

TEST_F(FollowerTest, ABladeComesDownOnItsPointAndBurstsOnce) {
    const auto blade = Make<FlyAndSmash>();
    int bursts = 0;
    blade->Init(0.5f, {0, 0}, {4, 1}, 0.4f, 0.2f, 10, [&] { ++bursts; });
    Run(1300);
    EXPECT_GT(blade->Object().Position().y, 8) << "it has appeared, and is high up";
    EXPECT_EQ(bursts, 0);
    Run(600);
    EXPECT_EQ(Vector2(blade->Object().Position()), Vector2(4, 1));
    Run(600);
    EXPECT_EQ(bursts, 1);
}

}  // namespace

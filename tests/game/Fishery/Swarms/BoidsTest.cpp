/*
 * Sends groups of entities along a line and checks where their middle is after a known time. Come
 * builds what a group needs, a cell to copy, a leader with the line and the group itself, and the
 * systems make the units from it in the next frame. Pass then moves the manual clock and the world
 * together in steps of 0.02 seconds. Places and Middle read the result from whatever carries
 * BoidTag, so a test that sends several groups destroys the old units before the next one comes.
 */
#include "game/Fishery/Swarms/Boids.h"

#include "engine/Core/Time.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/FishComponent.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

namespace {

class BoidsTest : public Battle {
protected:
    BoidsTest() {
        for (const char* group : {"TrajectoryGroup", "SwarmGroup"}) SystemGroups::Attach(group);
    }

    static LineRef Line(std::vector<Vector3> points) {
        // The length is taken first because the points are moved away in the next statement.
        const float length = TrajectoryUtils::CalculateLineLength(points);
        return std::make_shared<const LineSingle>(0, length, std::move(points));
    }
    // In the plane, at a speed of 10.
    void Come(int count, const LineRef& line, BoidMode mode, Entity leader, BoidComponent kind = {}) {
        Engine::World& world = World();
        const Entity cell = world.Create(Engine::TypesOf<LocalTransform>());
        // These three fields overwrite what the caller passed in kind; its other fields, such as
        // obstacleDistance, are kept.
        kind.classify = 7;
        kind.moveAxis = BoidMovementAxis::XY;
        kind.neighbourDistance = 3;
        world.Add(cell, kind);
        world.Add(cell, BoidMoveCellComponent{.moveAxis = BoidMovementAxis::XY, .mode = mode});
        const Entity group = world.Create();
        world.Add(group,
                  BoidLeaderComponent{.time = Engine::Time::Real(), .speed = 10, .leadEntity = leader, .blob = line});
        auto properties = std::make_shared<BoidGroupProperties>();
        // Ids and values belong together by position: the unit with id 12 gets the value 6, which
        // the first test looks up.
        properties->identifies = {11, 12};
        properties->values = {5, 6};
        world.Add(group, BoidGroupComponent{.cellCount = count,
                                            .initialRadius = 8,
                                            .initialPosition = line->GetPoints().front(),
                                            .cellEntity = cell,
                                            .ownsCell = true,
                                            .properties = properties});
    }
    void Pass(float seconds) {
        // 50 steps make a second. Pass(0.02f) is therefore a single frame, just enough for a group
        // to appear.
        for (int i = 0; i < seconds * 50; ++i) {
            m_clock.Advance(0.02);
            Frame();
        }
    }
    static std::vector<Vector3> Places() {
        std::vector<Vector3> places;
        World().Each(Engine::All<BoidTag, LocalTransform>(),
                     [&](const LocalTransform& place) { places.push_back(place.Position); });
        return places;
    }
    static Vector3 Middle() {
        Vector3 sum{};
        const std::vector<Vector3> places = Places();
        for (const Vector3& place : places) sum += place;
        return sum / static_cast<float>(places.size());
    }

    Engine::Time::Manual m_clock;
};

}  // namespace

TEST_F(BoidsTest, AGroupComesWithItsIdsAndFollowsItsLine) {
    for (const BoidMode mode :
         {BoidMode::FocusTarget, BoidMode::FocusTargetFast, BoidMode::ScatterTarget, BoidMode::ScatterTargetFast}) {
        SCOPED_TRACE(Engine::ToText(mode));
        // The two Focus modes get an entity as their leader, while the Scatter modes get an empty
        // one and must follow the line all the same.
        const bool hasLeader = mode == BoidMode::FocusTarget || mode == BoidMode::FocusTargetFast;
        Come(60, Line({{0, 0, 4}, {60, 0, 4}, {60, 90, 4}}), mode, hasLeader ? World().Create() : Entity());
        Pass(0.02f);
        ASSERT_EQ(Places().size(), 60u);
        const auto second = ElementCommonManager::GetElement(12);
        ASSERT_TRUE(second);
        EXPECT_EQ(World().Get<FishComponent>(second->GetEntity()).value, 6);
        // At a speed of 10 the line has been followed for about 60 after six seconds, which is its
        // corner at x 60. Six more seconds lead 60 up the second leg of 90. The limits are loose
        // because the flock trails behind and spreads.
        Pass(6);
        EXPECT_GT(Middle().x, 35);
        EXPECT_NEAR(Middle().y, 0, 10);
        Pass(6);
        EXPECT_GT(Middle().y, 25);
        for (const Vector3& place : Places()) EXPECT_FLOAT_EQ(place.z, 4) << "they stay in their plane";
        // The next mode uses the ids 11 and 12 again, so both the entities and the register have
        // to be emptied.
        World().DestroyAll(Engine::Any<BoidTag, LineOnceTag>());
        ElementCommonManager::Clear();
    }
}

TEST_F(BoidsTest, TheyPartBeforeAnObstacleThatConcernsThem) {
    // Returns how many units were seen at the obstacle for each one seen passing beside it. The
    // units are of class 7, so an obstacle for 1 and 8 does not concern them, but one for 1 and 7
    // does.
    const auto shareAt = [&](int32_t classOfObstacle) {
        const Entity rock = World().Create();
        World().Add<BoidObstacleTag>(rock);
        World().Add(rock, LocalTransform{{50, 0, 0}, 1, {}});
        World().Add(rock, BoidObstacleComponent{
                              .idBlob = std::make_shared<const std::vector<int32_t>>(std::vector{1, classOfObstacle})});
        Come(200, Line({{0, 0, 0}, {200, 0, 0}}), BoidMode::ScatterTargetFast, {}, {.obstacleDistance = 12});
        int at = 0, above = 0, below = 0;
        for (int i = 0; i < 60; ++i) {
            Pass(0.2f);
            // Looks at a strip of 4 around x 50. A unit within 5 of the axis counts as at the
            // obstacle, others as above or below it. One that stays in the strip for several looks
            // is counted each time.
            for (const Vector3& place : Places())
                if (std::abs(place.x - 50) < 2) ++(std::abs(place.y) < 5 ? at : place.y > 0 ? above : below);
        }
        // Both sides need a fair number, which shows that the flock parts and keeps the divisor
        // below from being zero.
        EXPECT_GT(std::min(above, below), 20);
        EXPECT_GT(Middle().x, 80) << "they go on behind it";
        World().DestroyAll(Engine::Any<BoidTag, BoidObstacleTag>());
        return static_cast<float>(at) / static_cast<float>(above + below);
    };
    EXPECT_GT(shareAt(8), 0.3f);
    EXPECT_LT(shareAt(7), 0.1f);
}

TEST_F(BoidsTest, AnyNumberOfWorkersMovesThemAlike) {
    const auto swim = [&](int workers) {
        Engine::Jobs::SetWorkers(workers);
        // The job settings outlast this call, so they are put back before it returns; otherwise
        // later tests would run with them.
        Engine::Jobs::SetLeastShared({});
        Come(500, Line({{0, 0, 0}, {60, 0, 0}, {60, 90, 0}}), BoidMode::ScatterTargetFast, {});
        Pass(4);
        const std::vector<Vector3> places = Places();
        World().DestroyAll(Engine::All<BoidTag>());
        Engine::Jobs::SetLeastShared(Engine::Jobs::UsualLeastShared);
        Engine::Jobs::SetWorkers(1);
        return places;
    };
    // Compares the floats exactly and in order, so neither the starting places nor the sums over
    // neighbours may depend on how the work is divided.
    EXPECT_EQ(swim(1), swim(5));
}

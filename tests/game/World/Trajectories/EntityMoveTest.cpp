/*
 * Checks the systems that move entities: arcs, dashes, paths, wandering, shakes and pulses of
 * scale. The fixture attaches the TrajectoryGroup; a test then makes a mover, adds the components
 * of one kind of movement and steps the clock. Most expected places and times follow from speed
 * times time. Two of the tests work on plain functions and components without any entity.
 */
#include "game/World/Trajectories/EntityMoves.h"

#include "engine/App/WorldView.h"
#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Avoidance/AgentRequests.h"
#include "game/World/Entities/FreezeTags.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Movement/PathFinding.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Trajectories/Inclines.h"
#include "game/World/Trajectories/Paths.h"
#include "game/World/Trajectories/ScalePulses.h"
#include "game/World/Trajectories/Shakes.h"
#include "game/World/Trajectories/Wander.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

namespace {

class EntityMoveTest : public Battle {
protected:
    EntityMoveTest() { SystemGroups::Attach("TrajectoryGroup"); }

    // Makes a mover of scale 1 that isn't turned. A speed of 0 is for those that a test places
    // itself.
    static Entity Put(Vector3 place, float speed) {
        const Entity mover = World().Create();
        World().Add(mover, LocalTransform{place, 1, {1, 0, 0, 0}});
        World().Add(mover, SpeedComponent{.currentMove = speed, .currentTurn = 10, .baseMove = speed});
        return mover;
    }
    static Vector3& At(Entity mover) { return World().Get<LocalTransform>(mover).Position; }
    // Until it is there; the seconds that it took, and 0 when it never came.
    float Arrives(Entity mover, Vector3 goal, float near, float most = 20) {
        // The distance is tested before each step, so a mover that is there from the start gives 0
        // as well. Callers have to ask for more than 0.
        for (float time = 0; time < most; time += 0.125f, Step())
            if (glm::distance(At(mover), goal) <= near) return time;
        return 0;
    }
    // The manual clock and the frame get the same delta, so what reads the time and what adds up
    // deltas agree. An eighth of a second has no rounding error in binary, which allows exact
    // comparisons below.
    void Step(float delta = 0.125f) {
        m_time.Advance(delta);
        Frame(delta);
    }

    Engine::Time::Manual m_time;
};

}  // namespace

TEST_F(EntityMoveTest, AnArcBulgesAndStopsAtItsEnd) {
    const Entity mover = Put({}, 2);
    World().Add<MoveArcTag>(mover);
    World().Add(mover, MoveArcComponent{.curve = 5, .targetPos = {10, 0, 0}});
    Step();
    // Start and target both have y 0, so height can come only from the curve.
    EXPECT_GT(At(mover).y, 0.3f);
    EXPECT_GT(Arrives(mover, {10, 0, 0}, 1), 0.5f);
    // The goal was met within a distance of 1, so the mover gets one more step before it has to
    // stand still.
    Step();
    const Vector3 end = At(mover);
    Step();
    EXPECT_EQ(At(mover), end);
}

TEST_F(EntityMoveTest, WhoIsNearItsTargetWaitsUntilThatIsFarAway) {
    const Entity target = Put({}, 0), follower = Put({}, 0);
    World().Add(follower, TargetComponent{target});
    // These are squares: the follower waits from a distance of 2 on and goes again at 4.
    World().Add(follower, DistanceMoveComponent{4, 16});
    // Each case goes on from the one before. At 3 the follower keeps what it was doing: it doesn't
    // wait at first (9 is more than 4), but after it has been at 2 it still does (9 is less than
    // 16). At 4 it would go, except while it is frozen.
    const struct {
        float Distance;
        bool Frozen, Waits;
    } cases[] = {{3, false, false}, {2, false, true}, {3, false, true}, {4, true, true}, {4, false, false}};
    for (const auto& each : cases) {
        At(target).x = each.Distance;
        each.Frozen ? World().Add<FrozenTag>(follower) : World().Remove(follower, Engine::TypesOf<FrozenTag>());
        Step();
        EXPECT_EQ(World().Has<IgnoreMoveTag>(follower), each.Waits) << each.Distance << each.Frozen;
    }
}

TEST_F(EntityMoveTest, ADashWaitsAndThenGoesThroughEverybody) {
    const Entity mover = Put({}, 1);
    World().Add<ImpactTag>(mover);
    World().Add(mover, OrcaAgentTargetComponent{{3, 0, 0}});
    // Equal ends make the wait exactly 1 second, and arrivedSq is the square of 0.5, the tolerance
    // of the last check.
    World().Add(mover, ImpactComponent{.arrivedSq = 0.25f, .speed = 10, .intervalRange = {1, 1}});
    float waits = 0, dashes = 0;
    for (; At(mover).x == 0 && waits < 9; waits += 0.05f) Step(0.05f);
    // The wait of 1 second and about two frames of 0.05 around it.
    EXPECT_NEAR(waits, 1.1f, 0.06f);
    EXPECT_TRUE(World().Has<IgnoreOrcaTag>(mover));
    for (; World().Has<IgnoreOrcaTag>(mover) && dashes < 9; dashes += 0.05f) Step(0.05f);
    // A way of 3 at speed 10 takes 0.3 seconds.
    EXPECT_NEAR(dashes, 0.3f, 0.06f);
    EXPECT_NEAR(At(mover).x, 3, 0.5f);
}

TEST_F(EntityMoveTest, APathLeadsAroundWhatIsInItsWay) {
    struct Cell final : IPathNode {
        Cell(int32_t x, int32_t y) : X(x), Y(y) {}
        // The column x = 1 is a wall with one gap at y = 2, so the way from (0, 0) to (2, 0) has
        // to go through the last row.
        bool IsWalkable() const override { return X != 1 || Y == 2; }
        int32_t GetGridX() const override { return X; }
        int32_t GetGridY() const override { return Y; }
        // Row by row in a grid 3 wide, which gives each cell a number of its own from 0 to 8.
        int32_t GetNodeIndex() const override { return Y * 3 + X; }
        int32_t X, Y;
    };
    using Cells = Grid<std::shared_ptr<Cell>>;
    PathFindManager::SetPathGrid(
        Cells(3, 3, 1, {}, [](Cells&, int32_t x, int32_t y) { return std::make_shared<Cell>(x, y); }));
    const Entity mover = Put({0.5f, 0, 0.5f}, 2);
    World().Add(mover, PathFindComponent{{0, 0}, {2, 0}});
    float furthest = 0;
    for (int i = 0; i < 40; ++i, Step()) furthest = std::max(furthest, At(mover).z);
    // Cells are 1 wide and y of the grid is z of the world, so the middle of the last row is at
    // 2.5.
    EXPECT_FLOAT_EQ(furthest, 2.5f);
    EXPECT_EQ(At(mover), Vector3(2.5f, 0, 0.5f));
    EXPECT_FALSE(World().Has<PathMoveTag>(mover));
}

TEST_F(EntityMoveTest, PositionsOnAWayStayWithinIt) {
    // Comparisons with NaN are false, so it would slip through simple tests of a range; here it
    // has to end at the limit.
    const float nothing = std::numeric_limits<float>::quiet_NaN();
    const struct {
        float Position, Limit;
        bool Loop;
        float Result;
    } cases[] = {{-0.5f, 4, true, 3.5f}, {7.25f, 4, true, 3.25f}, {7.25f, 4, false, 4}, {-1, 4, false, 0},
                 {2, 0, true, 0},        {nothing, 4, false, 4},  {nothing, 4, true, 4}};
    for (const auto& each : cases)
        EXPECT_EQ(PathWayUtils::StandardizePosition(each.Position, each.Limit, each.Loop), each.Result)
            << each.Position;
    EXPECT_EQ(PathWayUtils::StandardizeDistance(3, 0.5f, false), 0);
}

TEST_F(EntityMoveTest, AWandererTurnsAndWalksOnceItsPlaceIsSettled) {
    const Entity mover = Put({}, 2);
    World().Add<RandomLinearMoveTag>(mover);
    RandomLinearMoveComponent own;
    own.turnInterval = 0.5f;
    own.moveAnimID = AnimStateID::Moving;
    World().Add(mover, own);
    Step();
    // No destination has been settled yet, so the mover has to stay although it has a speed.
    EXPECT_EQ(At(mover), Vector3());
    World().Get<RandomLinearMoveComponent>(mover).SyncDestination({}, {3, 0, 0}, 1);
    // Three steps are 0.375 seconds, less than the turnInterval of 0.5. The fourth completes it
    // and already walks 2 * 0.125 = 0.25.
    for (int i = 0; i < 3; ++i) Step();
    EXPECT_EQ(At(mover), Vector3()) << "it turns first";
    EXPECT_GT((World().Get<LocalTransform>(mover).Rotation * Vector3(0, 0, 1)).x, 0.5f);
    Step();
    EXPECT_EQ(At(mover), Vector3(0.25f, 0, 0));
    EXPECT_EQ(World().Get<AnimLinkComponent>(mover).stateID, AnimStateID::Moving);
    for (int i = 0; i < 20; ++i) Step();
    // Twenty steps would carry it 5 further, but it has to stop exactly at its destination.
    EXPECT_EQ(At(mover), Vector3(3, 0, 0));

    own.findAxis = MovementAxis::XZ;
    own.findRangeX = own.findRangeZ = {10, 20};
    // A range far from 0 for the axis that XZ leaves out: y must stay 0 all the same.
    own.findRangeY = {50, 60};
    const Vector3 next = own.LocateEligibleDestination();
    EXPECT_TRUE(next.x >= 10 && next.z >= 10 && next.y == 0);
}

TEST_F(EntityMoveTest, AShakeEndsWhereItBegan) {
    const Entity whole = Put({5, 0, 0}, 0), part = Put({2, 0, 0}, 0), stiff = Put({2, 0, 0}, 0);
    // The tag is on the parent alone, and its shake has to reach the children that have a
    // ShakeComponent.
    World().Add(whole, Engine::TypesOf<InterlayerTag, ShakeTag>());
    for (const Entity each : {part, stiff}) {
        World().Add(each, ShakeComponent{.zero = false, .offset = 1, .shakeTime = 0.5f});
        World().Add(each, Engine::Parent{whole});
    }
    World().Add<IgnoreShakeTag>(stiff);
    float furthest = 0;
    // Ten steps are 1.25 seconds, well beyond the shakeTime of 0.5, so the last ones show that the
    // part is back in its place.
    for (int i = 0; i < 10; ++i, Step()) {
        furthest = std::max(furthest, glm::distance(At(part), {2, 0, 0}));
        EXPECT_EQ(At(stiff), Vector3(2, 0, 0));
    }
    EXPECT_TRUE(furthest > 0.1f && furthest <= 1) << furthest;
    EXPECT_EQ(At(part), Vector3(2, 0, 0));
    EXPECT_FALSE(World().Has<ShakeTag>(part));
}

TEST_F(EntityMoveTest, APulseEndsAtItsSizeHoweverLongTheFrames) {
    // The long frame steps over the peak and the end, so both have to be held exactly at 1 and 0.5
    // instead of being passed.
    for (const float frame : {0.05f, 0.3f}) {
        const Entity mover = Put({}, 0);
        float& size = World().Get<LocalTransform>(mover).Scale;
        size = 0.5f;
        World().Add(mover, ScaleLinearComponent());
        World().Add<ScaleTag>(mover);
        float greatest = 0;
        for (int i = 0; i < 20; ++i, Step(frame)) greatest = std::max(greatest, size);
        EXPECT_EQ(greatest, 1) << frame;
        EXPECT_EQ(size, 0.5f) << frame;
        EXPECT_FALSE(World().Has<ScaleTag>(mover));
    }
}

TEST_F(EntityMoveTest, AFigureLeansToTheSideThatItTurnsTo) {
    InclineComponent incline;
    incline.interval = 0;
    Engine::Quaternion part(1, 0, 0, 0);
    // A heading is compared with the last one that counted. The turn by 0.3 is too small and isn't
    // kept, so 0.6 is measured from 0 and leans right. The same heading again is no turn, and -20
    // leans left.
    const struct {
        float Heading;
        InclineMode Mode;
    } looks[] = {
        {0.3f, InclineMode::None}, {0.6f, InclineMode::Right}, {0.6f, InclineMode::None}, {-20, InclineMode::Left}};
    for (const auto& look : looks) {
        incline.Look(Engine::FromEuler({0, look.Heading, 0}), 1);
        EXPECT_EQ(incline.mode, look.Mode) << look.Heading;
    }
    part = incline.Roll(part, 1);
    // The last look was to the left, which is a positive roll about z.
    EXPECT_NEAR(Engine::ToEuler(part).z, 30, 0.01f);
}

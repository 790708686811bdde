/*
 * Moves entities along a line three units long, one second at a time, and compares the places they
 * pass, written as a string, with the way expected. Put makes a mover that either loops or runs
 * once, Second steps the clocks and runs one frame, and Way reads x after each such frame. The
 * tests cover three clock modes, movers that are held or have no speed, and clips. The centre time
 * is static state, so the fixture sets it back to 0 when it goes.
 */
#include "game/World/Trajectories/LineMoves.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

namespace {

class LineMoveTest : public Battle {
protected:
    LineMoveTest() { SystemGroups::Attach("TrajectoryGroup"); }
    ~LineMoveTest() override { SynchronizationTimeManager::SynchronizationCenterTime(0); }

    template <class T>
    static Entity Put(const T& move, bool loop) {
        const Entity mover = World().Create();
        World().Add(mover, LocalTransform{});
        World().Add(mover, SpeedComponent{.currentMove = 1, .currentTurn = 1});
        World().Add(mover, move);
        loop ? World().Add<LineLoopTag>(mover) : World().Add<LineOnceTag>(mover);
        return mover;
    }
    void Second() {
        // Both clocks step before the frame runs, and the frame itself lasts as long, so a mover
        // gains one unit whichever time its mode reads.
        m_time.Advance(1);
        SynchronizationTimeManager::SynchronizationCenterTime(SynchronizationTimeManager::GetCenterTime() + 1);
        Frame(1);
    }
    // Its way along the line in the next seconds: "1 2 3"; "-" once it is gone.
    std::string Way(Entity mover, int seconds) {
        std::string way;
        for (int i = 0; i < seconds; ++i) {
            Second();
            way += World().Exists(mover) ? Engine::ToText(World().Get<LocalTransform>(mover).Position.x) : "-";
        }
        return way;
    }

    // Three long, with a point on the way.
    const LineRef m_line = std::make_shared<LineSingle>(0, 3.0f, std::vector<Vector3>{{0, 0, 0}, {1, 0, 0}, {3, 0, 0}});
    Engine::Time::Manual m_time;
};

}  // namespace

TEST_F(LineMoveTest, AllClocksLeadToTheEndAndLoopsBeginAgain) {
    // One mark for each second. In real time a loop shows the end, 3, before it begins again at 0;
    // with the other two clocks it is back at 0 in the second in which it would reach 3. Without a
    // loop the mover rests at the end for a while, and then its entity is gone.
    const struct {
        LineMoveMode Mode;
        bool Loop;
        const char* Way;
    } cases[] = {{LineMoveMode::RealTime, true, "123012"},   {LineMoveMode::RealTime, false, "12333-"},
                 {LineMoveMode::DeltaTime, true, "120120"},  {LineMoveMode::DeltaTime, false, "1233--"},
                 {LineMoveMode::CenterTime, true, "120120"}, {LineMoveMode::CenterTime, false, "1233--"}};
    for (const auto& each : cases) {
        const double start = LineMoveManager::CalculateInitialTime(each.Mode, 0);
        const Entity mover = Put(LineMoveComponent{{each.Mode, 0, start, start, {}, m_line}}, each.Loop);
        EXPECT_EQ(Way(mover, 6), each.Way) << int(each.Mode) << each.Loop;
        World().Destroy(mover);
    }
}

TEST_F(LineMoveTest, WhoWasHeldGoesOnFromWhereItStands) {
    const double now = Engine::Time::Real();
    const Entity mover = Put(LineMoveComponent{{LineMoveMode::RealTime, 0, now, now, {}, m_line}}, true);
    EXPECT_EQ(Way(mover, 1), "1");
    World().Add<IgnoreMoveTag>(mover);
    EXPECT_EQ(Way(mover, 3), "111");
    World().Remove<IgnoreMoveTag>(mover);
    World().Get<SpeedComponent>(mover).currentMove = 0;
    EXPECT_EQ(Way(mover, 3), "111");
    // Six seconds have passed at x = 1, three under the tag and three without speed. The next
    // place is 2, so the lost time isn't made up.
    World().Get<SpeedComponent>(mover).currentMove = 1;
    EXPECT_EQ(Way(mover, 1), "2");
}

TEST_F(LineMoveTest, AClipTakesAsLongForEachOfItsParts) {
    // The parts are 1 and 2 long and take two seconds each: 0, 0.5, then 1, 2, then 0 again.
    const Entity loop = Put(LineClipComponent{1, 0.5f, 0, m_line}, true);
    EXPECT_EQ(Way(loop, 6), "00.51200.5");
    // With 1 as the third value the way begins at the second point, x = 1.
    const Entity once = Put(LineClipComponent{1, 0.5f, 1, m_line}, false);
    EXPECT_EQ(Way(once, 4), "1233");
}

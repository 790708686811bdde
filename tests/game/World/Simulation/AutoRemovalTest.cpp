/*
 * Checks how entities go when their time is over or they are out of view, and how deadlines are
 * fitted to the server's clock. Entities are baked from authoring objects, and the battle systems
 * move and remove them during Frame(). The manual clock lets a test stop just before and just
 * after a deadline. The last test needs no entities and works on the static clock and timers
 * alone.
 */
#include "game/World/Simulation/AutoRemoval.h"

#include "engine/App/WorldView.h"
#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::SceneObject;

namespace {

class AutoRemovalTest : public Battle {
protected:
    // Without this group none of the systems that watch live times and views would run.
    AutoRemovalTest() { SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle); }
    Engine::Time::Manual m_time;
};

}  // namespace

TEST_F(AutoRemovalTest, WhoseTimeIsOverWalksOutOrLeavesOnTheSpot) {
    const auto camera = SceneObject::Create("Camera");
    camera->AddComponent<Engine::CameraView>()->Size = 5;
    camera->AddComponent<CameraCenterLocator>();
    const auto object = SceneObject::CreateParked("Fish");
    // Baking takes the components the object has at that moment: these two get only the live time,
    // while the crab below also gets the delay for leaving.
    object->AddComponent<LiveTimeAuthoring>()->liveTime = 3;
    const Entity fish = Engine::Bake(World(), *object), dying = Engine::Bake(World(), *object);
    // An entity that is already dying must be passed over when its live time ends.
    World().Add<DieTag>(dying);
    object->AddComponent<PrepareLeaveAuthoring>()->removeDelay = 1.5f;
    const Entity crab = Engine::Bake(World(), *object);
    World().Add<ClickTag>(crab);

    m_time.Advance(2.9);
    Frame();
    EXPECT_TRUE(World().IsEmpty(Engine::Any<OutsideLocateTag, LeaveTag>()));
    // Just past the 3 seconds; the small surplus keeps rounding from deciding the check.
    m_time.Advance(0.1001);
    Frame();
    // The fish has no delay for leaving and is sent out of view. The crab leaves on the spot: it
    // no longer moves or freezes, and can't be clicked.
    EXPECT_EQ(World().Entities(Engine::All<OutsideLocateTag>()), std::vector{fish});
    EXPECT_EQ(World().Entities(Engine::All<LeaveTag, IgnoreMoveTag, IgnoreFreezeTag>().None<ClickTag>()),
              std::vector{crab});
    EXPECT_EQ(World().Get<AnimLinkComponent>(crab).stateID, AnimStateID::Leave);

    // 1.4 of the 1.5 seconds of its delay are over, so the crab must still be there; the next 0.2
    // pass the limit.
    m_time.Advance(1.4);
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_TRUE(World().Exists(crab));
    m_time.Advance(0.2);
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_FALSE(World().Exists(crab));

    float seen = 0;
    // Keeps the last distance from the middle before the fish is gone. It must exceed 5, the size
    // of the camera. The limit of 40 frames ends the loop if the fish never goes.
    for (int i = 0; i < 40 && World().Exists(fish); ++i, Frame(0.25f))
        seen = glm::length(Engine::Vector2(World().Get<Engine::LocalTransform>(fish).Position));
    EXPECT_FALSE(World().Exists(fish));
    EXPECT_GT(seen, 5) << "it was still to be seen";
    EXPECT_TRUE(World().Exists(dying));
}

TEST_F(AutoRemovalTest, WhatIsOutOfViewGoesAfterItsGracePeriod) {
    SceneObject::Create("Camera")->AddComponent<Engine::CameraView>()->Size = 5;
    const auto put = [](float x, float delay) {
        const auto object = SceneObject::CreateParked("Bullet");
        object->SetLocalPosition({x, 0, 10});
        object->AddComponent<OutsideRemoveAuthoring>()->delayTime = delay;
        return Engine::Bake(World(), *object);
    };
    // x = 0 is in view and x = 100 far outside; the second number is the grace period in seconds.
    const Entity seen = put(0, 0), lost = put(100, 0), late = put(100, 1);
    // By the sum of the steps the entity without grace goes at 1.75 seconds and the one with a
    // second of grace at 1.95.
    const struct {
        float Step;
        bool Lost, Late;
    } frames[] = {{0.5f, true, true},  {0.5f, true, true},  {0.25f, true, true},
                  {0.5f, false, true}, {0.1f, false, true}, {0.1f, false, false}};
    for (const auto& frame : frames) {
        Frame(frame.Step);
        EXPECT_TRUE(World().Exists(seen));
        EXPECT_EQ(World().Exists(lost), frame.Lost);
        EXPECT_EQ(World().Exists(late), frame.Late);
    }
}

TEST_F(AutoRemovalTest, DeadlinesFollowTheServersClock) {
    using Clock = SynchronizationTimeManager;
    EventDispatcher::Initialize();
    int jumps = 0;
    const ListenerOf<> jumped = [&] { ++jumps; };
    EventDispatcher::AddEventListener(Events::NetworkEvent::SyncServerTime, jumped);
    const float local = Clock::GetServerTime();
    // A correction of 9 seconds is taken over quietly; only a large jump raises the event.
    Clock::SynchronizationTime(local + 9);
    EXPECT_EQ(jumps, 0);
    Clock::SynchronizationTime(1000);
    EXPECT_EQ(jumps, 1);
    EXPECT_NEAR(Clock::GetServerTime(), 1000, 0.01);
    EventDispatcher::RemoveEventListener(Events::NetworkEvent::SyncServerTime, jumped);

    // The server's time is 1000. A stamp of 997 is 3 seconds old, so the begin of 1 becomes 4 and
    // the end of 5 becomes 2. At 994 the end is -1 and it no longer runs. A stamp from the future
    // leaves both numbers as they are and doesn't run either.
    const struct {
        float Stamp, Begin, End;
        bool Runs;
    } cases[] = {{1000, 1, 5, true}, {997, 4, 2, true}, {994, 7, -1, false}, {1003, 1, 5, false}};
    for (const auto& [stamp, begin, end, runs] : cases) {
        float syncedBegin, syncedEnd;
        EXPECT_EQ(Clock::SyncBeginEndTime(stamp, 1, 5, syncedBegin, syncedEnd), runs) << stamp;
        EXPECT_NEAR(syncedBegin, begin, 0.01);
        EXPECT_NEAR(syncedEnd, end, 0.01);
    }
    // The clock is static, so it goes back to where it was.
    Clock::SynchronizationTime(local);

    std::string told;
    const auto say = [&](const char* word) { return [&told, word] { told += word; }; };
    // Equal times leave nothing to wait for: both words come at once and the result is false. In
    // the next call 0.0625 seconds lie between them, so the second word waits for a timer.
    EXPECT_FALSE(SynchronizationBehaviorManager::SyncBehavior(2, 2, 50, say("a"), say("b")));
    EXPECT_TRUE(SynchronizationBehaviorManager::SyncBehavior(2.0625f, 2, 0, say("c"), say("d")));
    EXPECT_EQ(told, "abc");
    for (int step = 0; step < 3; ++step) TimerManager::FrameTick();
    EXPECT_EQ(told, "abc");  // 60 of 62 ms
    // A tick is 20 ms, so the fourth reaches 80 and passes the 62.
    TimerManager::FrameTick();
    EXPECT_EQ(told, "abcd");
    TimerManager::Clear();
}

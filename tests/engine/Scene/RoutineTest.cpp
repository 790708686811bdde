/*
 * Checks routines and repeated calls of a component against a clock moved by hand. Door walks
 * through one wait of each kind and writes down each step it reaches, so a test can tell from
 * Steps where the routine stands. A default frame lasts 1/64 second, so 64 of them make a second.
 */
#include "tests/engine/Scene/SceneFixture.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

class Door : public Component {
public:
    Routine Open() {
        Steps.push_back("first");
        co_yield Wait::Frame();
        Steps.push_back("next frame");
        co_yield Wait::ForSeconds(1);
        Steps.push_back("game second");
        co_yield Wait::Until([this] { return Unlocked; });
        Steps.push_back("unlocked");
        co_yield Wait::ForRealSeconds(1);
        Steps.push_back("real second");
        // An exception ends the routine. It must not come out of the frame that runs this step.
        throw std::runtime_error("the hinge broke");
    }
    void Tick() {
        ++Ticks;
        // Cancelling from inside the call is the case that the last test is after.
        if (Ticks == StopAt) CancelInvoke("Tick");
    }
    std::vector<std::string> Steps;
    bool Unlocked = false;
    int Ticks = 0, StopAt = 1000;
};
// InvokeRepeating and CancelInvoke find the method by this name.
ENGINE_REGISTER(Door, Component).Method("Tick", &Door::Tick);

class RoutineTest : public SceneTest {
protected:
    Ref<Door> TheDoor = SceneObject::Create("door")->AddComponent<Door>();
};

}  // namespace

TEST_F(RoutineTest, StepsThroughItsWaitsOnTheClockThatEachNames) {
    const RoutineHandle handle = TheDoor->StartRoutine(TheDoor->Open(), "Open");
    // StartRoutine runs the body up to its first wait before it returns.
    EXPECT_THAT(TheDoor->Steps, ElementsAre("first"));
    Frames(1);
    EXPECT_EQ(TheDoor->Steps.back(), "next frame");
    // With the scale at 0, 70 frames pass more than a real second but no game time, so ForSeconds
    // doesn't end. ForRealSeconds does, further down, under the same scale.
    Time::SetScale(0);
    Frames(70);
    EXPECT_EQ(TheDoor->Steps.back(), "next frame");
    Time::SetScale(1);
    Frames(65);
    EXPECT_EQ(TheDoor->Steps.back(), "game second");
    TheDoor->Unlocked = true;
    Frames(1);
    EXPECT_EQ(TheDoor->Steps.back(), "unlocked");
    Time::SetScale(0);
    Frames(65);
    EXPECT_EQ(TheDoor->Steps.back(), "real second");
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(RoutineTest, EndsByHandleByNameWithItsHostAndWhenTheObjectSleeps) {
    const auto start = [&] { return TheDoor->StartRoutine(TheDoor->Open(), "Open"); };
    // Destroying must come last, because there is no door to start again afterwards. Sleeping is
    // undone at the top of the loop.
    const std::vector<std::function<void(RoutineHandle&)>> ends = {
        [](RoutineHandle& handle) { handle.Stop(); },
        [&](RoutineHandle&) { TheDoor->StopRoutine("Open"); },
        [&](RoutineHandle&) { TheDoor->Object().SetActive(false); },
        [&](RoutineHandle&) { TheDoor->Object().DestroyNow(); },
    };
    for (const auto& end : ends) {
        TheDoor->Object().SetActive(true);
        RoutineHandle handle = start();
        Frames(1);
        TheDoor->Steps.clear();
        EXPECT_TRUE(handle.IsRunning());
        end(handle);
        EXPECT_FALSE(handle.IsRunning());
        // The routine was in its wait of one second. 70 frames are longer than that, so a routine
        // still alive would have added a step.
        Frames(70);
        EXPECT_THAT(TheDoor->Steps, ElementsAre());
    }
}

TEST_F(RoutineTest, RepeatedCallsCatchUpAfterALongFrameAndCanBeCancelledFromWithin) {
    TheDoor->InvokeRepeating("Tick", 1, 0.02);
    // 63 frames are 63/64 second, just short of the first call at 1 second.
    Frames(63);
    EXPECT_EQ(TheDoor->Ticks, 0);
    Frames(1);
    EXPECT_EQ(TheDoor->Ticks, 1);
    Frames(1, 0.1);
    // A frame of 0.1 holds five intervals of 0.02, which makes 1 + 5 calls.
    EXPECT_EQ(TheDoor->Ticks, 6);
    TheDoor->StopAt = 8;
    // The first of these frames would bring the count from 6 to 11. The call that reaches 8
    // cancels, and the calls still due in the same frame are dropped too.
    Frames(10, 0.1);
    EXPECT_EQ(TheDoor->Ticks, 8);
}

/*
 * Drives the frame loop with a manual clock and counts the fixed steps each frame yields, at
 * normal speed, paused, at double speed and after a stall.
 */
#include "engine/Core/Time.h"

using namespace Engine;

namespace {
int RunFrame(Time::Manual& clock, double seconds) {
    clock.Advance(seconds);
    Time::BeginFrame();
    int steps = 0;
    while (Time::TakeFixedStep()) ++steps;
    Time::EndFixedSteps();
    return steps;
}
}  // namespace

TEST(Time, FixedStepsFollowGameTimeThroughPauseSpeedAndStalls) {
    Time::Manual clock;
    int steps = 0;
    for (int i = 0; i < 60; ++i) steps += RunFrame(clock, 1.0 / 60);
    // One second gives 50 steps of 0.02 s, so some of the 60 frames have none.
    EXPECT_EQ(steps, 50);
    EXPECT_NEAR(Time::Game(), 1, 1e-9);

    Time::SetScale(0);
    EXPECT_EQ(RunFrame(clock, 5), 0);
    EXPECT_NEAR(Time::Game(), 1, 1e-9);
    EXPECT_NEAR(Time::Real(), 6, 1e-9);

    Time::SetScale(2);
    // 0.1 s at double speed is 0.2 s of game time, or ten steps.
    EXPECT_EQ(RunFrame(clock, 0.1), 10);
    EXPECT_FLOAT_EQ(Time::Delta(), 0.2f);

    // A stall neither leaps nor piles up steps for later frames.
    EXPECT_LE(RunFrame(clock, 100), 17);
    EXPECT_LE(RunFrame(clock, 0.01), 1);
    EXPECT_LT(Time::Game(), 2);
}

/*
 * Checks the small time helpers on a clock moved by hand: regulators and switchers, tags that
 * group timers, the stopwatch and the timeline assistant. Time passes when a test advances the
 * clock and begins a frame. Setting the scale to 0 stops game time and so tells which helpers
 * follow real time.
 */
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "game/Basics/Timers/TagTimer.h"
#include "game/Basics/Timers/TimeLineAssistant.h"
#include "game/Basics/Timers/TimeRegulator.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Basics/Timers/TimeWatcher.h"

using namespace Varnok;

namespace {

class TimeUtilitiesTest : public testing::Test {
protected:
    // Starts at one second, so that nothing is measured from time zero.
    TimeUtilitiesTest() { Pass(1); }
    void Pass(double seconds) {
        Clock.Advance(seconds);
        Engine::Time::BeginFrame();
    }
    // How often it is ready in the next second, asked every 0.1 s.
    template <class T>
    std::string Answers(T& asked) {
        std::string answers;
        for (int i = 0; i < 10; ++i) {
            answers += asked.IsReady() ? 'y' : '-';
            // Slightly over 0.1, so that rounding can't delay an answer: five steps make 0.5005
            // and surely reach a period of 0.5.
            Pass(0.1001);
        }
        return answers;
    }
    Engine::Time::Manual Clock;
};

TEST_F(TimeUtilitiesTest, RegulatorsAndSwitchersLetThroughInTime) {
    // With 0.5 s, every fifth question is let through; a period of zero lets all through and a
    // negative one none.
    TimeRegulator half(0.5f), always(0.0f), never(-3.0f), real(true, 0.3f);
    EXPECT_EQ(Answers(half), "y----y----");
    EXPECT_EQ(Answers(always), "yyyyyyyyyy");
    EXPECT_EQ(Answers(never), "----------");
    Engine::Time::SetScale(0);
    // A reset regulator is ready at once, which explains the single y although time stands still.
    half.Reset();
    EXPECT_EQ(Answers(half), "y---------") << "game time stands still";
    EXPECT_EQ(Answers(real), "y--y--y--y");
    // The period is set in milliseconds and read in seconds.
    real.SetPeriod(250);
    EXPECT_EQ(real.Period(), 0.25f);

    TimeSwitcher delay(true);
    EXPECT_TRUE(delay.IsReady());
    delay.Delay(0.4f);
    // A negative delay doesn't shorten the 0.4 s already set, so the first yes comes after four
    // steps.
    delay.Delay(-1);
    EXPECT_EQ(Answers(delay), "----yyyyyy");
}

TEST_F(TimeUtilitiesTest, TagsEndTheirTimersOnBothClocks) {
    TimerManager::Clear();
    std::string calls;
    const auto note = [&](char name) { return [&calls, name] { calls += name; }; };
    TagTimer::RegisterTag(TagTimer::Effect, TimerManager::AddTimer(0, note('a')));
    TagTimer::RegisterFrameTag(TagTimer::Effect, TimerManager::AddFrameTimer(0, note('b')));
    TagTimer::RegisterFrameTag(TagTimer::Battle, TimerManager::AddFrameTimer(0, note('c')));
    TagTimer::RegisterTag(TagTimer::Lua, TimerManager::AddTimer(0, note('d')));
    // 0 is what AddTimer returns when it gets no handler, so it has to be bearable as an id.
    TagTimer::RegisterTag(TagTimer::Lua, 0);
    TagTimer::ClearTimer(TagTimer::Effect);
    // Clear forgets the tags but leaves their timers running. ClearTimer then finds nothing under
    // Lua, and d is still called, as is c.
    TagTimer::Clear();
    TagTimer::ClearTimer(TagTimer::Lua);
    TimerManager::Tick();
    Pass(0.1);
    TimerManager::Tick();
    TimerManager::FrameTick();
    EXPECT_EQ(calls, "dc");
    TimerManager::Clear();
}

TEST_F(TimeUtilitiesTest, WatchersMeasureOutsideOfReleaseBuilds) {
    // The switch is global, so its state is remembered and put back at the end.
    const bool release = SystemSwitch::ReleaseMode();
    SystemSwitch::ReleaseOff();
    TimeWatcher watcher;
    watcher.Begin();
    Pass(0.25);
    EXPECT_EQ(watcher.End(), 250);
    Pass(1);
    watcher.Begin();
    Pass(0.5);
    // Watch adds the running stretch to the finished one: 250 and 500 ms. The second between End
    // and Begin isn't counted.
    EXPECT_EQ(watcher.Watch(), 750);
    SystemSwitch::ReleaseOn();
    EXPECT_EQ(watcher.End(), -1);
    if (!release) SystemSwitch::ReleaseOff();
}

TEST_F(TimeUtilitiesTest, ATimelineWaitsUntilItIsPlayed) {
    const auto object = Engine::SceneObject::Create("Show");
    const auto player = object->AddComponent<Engine::TimelinePlayer>();
    const auto assistant = object->AddComponent<TimeLineAssistant>();
    const auto frame = [&] {
        Clock.Advance(0.25);
        Engine::Frame::Run();
    };
    frame();
    EXPECT_EQ(player->Time, 0);
    Engine::Time::SetScale(0);
    assistant->Play(2);
    frame();
    frame();
    // Play(2) starts at two seconds, and two frames of 0.25 s follow even though game time is
    // stopped.
    EXPECT_NEAR(player->Time, 2.5, 1e-6);
    assistant->Stop();
    frame();
    EXPECT_EQ(player->Time, 0);
    Engine::Scenes::Reset();
}

}  // namespace

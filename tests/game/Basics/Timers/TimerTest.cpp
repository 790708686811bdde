/*
 * Checks the timer controllers and the manager in front of them: when calls come, in what order,
 * and what handlers and other threads may do meanwhile. The common controller measures real time,
 * here a manual clock, between its ticks; the frame controller moves 20 ms with each tick.
 * Handlers run inside the tick, on the thread that calls it.
 */
#include <thread>

#include "engine/Core/Log.h"
#include "engine/Core/Time.h"
#include "engine/Core/Value.h"
#include "game/Basics/Timers/TimerManager.h"
#include "tests/LogLines.h"

using namespace Varnok;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A real-time clock that tests move by hand.
class TimerTest : public testing::Test {
protected:
    // The first tick gives the controller its starting point, and Pass moves on from there.
    TimerTest() { Clock.Tick(); }
    void Pass(double milliseconds) {
        Time.Advance(milliseconds / 1000);
        Clock.Tick();
    }
    // A handler that notes a name.
    auto Note(std::string name) {
        return [this, name] { Calls.push_back(name); };
    }

    // Declared before Clock, so the manual time is in place when the controller is made.
    Engine::Time::Manual Time;
    TimerCommonController Clock;
    std::vector<std::string> Calls;
};

TEST_F(TimerTest, CallsComeAtTheirTimesOnBothClocks) {
    struct Case {
        const char* What;
        uint32_t Start;
        int32_t Interval, Count;
        bool Loop;
        std::vector<int> Due;  // milliseconds of the clock
    };
    // A call comes 1 ms after its start: 100 gives 101, then 151 and 201 with an interval of 50.
    // Without an interval even a loop calls once. The last case would call again at 320, past the
    // end.
    const std::vector<Case> cases = {
        {"once, a little later", 0, 0, 0, false, {1}},
        {"once", 100, 0, 0, false, {101}},
        {"three calls", 100, 50, 3, false, {101, 151, 201}},
        {"no count is one call", 100, 50, 0, false, {101}},
        {"one call", 100, 50, 1, false, {101}},
        {"no interval, no loop", 30, 0, 5, true, {31}},
        {"until it is removed", 139, 60, 0, true, {140, 200, 260}},
    };
    constexpr int End = 300;
    for (const Case& each : cases) {
        SCOPED_TRACE(each.What);
        std::vector<int> real, frame;
        TimerCommonController common;
        common.Tick();
        int now = 0;
        common.AddTimer(
            each.Start, [&] { real.push_back(now); }, each.Interval, each.Count, each.Loop);
        while (now < End) {
            ++now;
            Time.Advance(0.001);
            common.Tick();
        }
        EXPECT_EQ(real, each.Due);

        // The same in steps of 20 ms: each call comes with the first step that reaches it.
        TimerFrameController fixed;
        now = 0;
        fixed.AddTimer(
            each.Start, [&] { frame.push_back(now); }, each.Interval, each.Count, each.Loop);
        while (now < End) {
            now += 20;
            fixed.Tick();
        }
        std::vector<int> steps;
        // Rounds up to the next step: 101 becomes 120, while 140 is on a step and stays.
        for (const int due : each.Due) steps.push_back((due + 19) / 20 * 20);
        EXPECT_EQ(frame, steps);
    }
}

TEST_F(TimerTest, RealTimeLosesNothingInShortFrames) {
    Clock.AddTimer(99, Note("call"));
    // 250 frames make 97.5 ms, too early for the call at 100; ten more make 101.4. If the
    // fractions were dropped in each frame, the clock would never move.
    for (int frame = 0; frame < 250; ++frame) Pass(0.39);
    EXPECT_THAT(Calls, IsEmpty());
    for (int frame = 0; frame < 10; ++frame) Pass(0.39);
    EXPECT_THAT(Calls, ElementsAre("call"));
}

TEST_F(TimerTest, ALateTickCatchesUpInTheOrderOfTime) {
    Clock.AddTimer(25, Note("once"));
    Clock.AddTimer(9, Note("loop"), 10, 0, true);
    Clock.AddTimer(14, Note("twice"), 10, 2);
    // One tick covers it all. The loop is due at 10, 20, 30 and 40, twice at 15 and 25, and once
    // at 26, and the calls are sorted by these times across the timers.
    Pass(40);
    EXPECT_THAT(Calls, ElementsAre("loop", "twice", "loop", "twice", "once", "loop", "loop"));
}

TEST_F(TimerTest, HandlersMayDoWhatTheyLikeWithTimers) {
    uint32_t self = 0, other = 0;
    self = Clock.AddTimer(
        0,
        [&] {
            Calls.push_back("self");
            // The second call comes at 11 ms, when other is due as well. It removes other just
            // before its turn, and itself while it runs.
            if (Calls.size() == 2) {
                Clock.RemoveTimer(self);
                Clock.RemoveTimer(other);
                Clock.AddTimer(0, Note("added"));
            }
        },
        10, 0, true);
    other = Clock.AddTimer(10, Note("other"), 10, 0, true);
    Pass(11);
    EXPECT_THAT(Calls, ElementsAre("self", "self")) << "neither the removed timer nor the one added in this tick";
    Pass(100);
    EXPECT_THAT(Calls, ElementsAre("self", "self", "added"));
}

TEST_F(TimerTest, AFailingHandlerIsLoggedAndStopsNothing) {
    LogLines errors{Engine::LogKind::Exception};
    Clock.AddTimer(
        0, [] { throw std::runtime_error("broken handler"); }, 10, 0, true);
    Clock.AddTimer(5, Note("good"));
    // The failing loop is due at 1, 11 and 21 ms, hence three logged errors.
    Pass(25);
    EXPECT_THAT(Calls, ElementsAre("good"));
    EXPECT_EQ(errors.Take().size(), 3u);
}

TEST_F(TimerTest, OtherThreadsAddAndRemoveWhileItTicks) {
    constexpr int Threads = 4, Timers = 2000;
    std::atomic<int> ended = 0;
    // Needs no atomic, since the handlers run in the ticks of this thread and not where they were
    // added.
    int calls = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < Threads; ++i)
        threads.emplace_back([&] {
            for (int k = 0; k < Timers; ++k) {
                Clock.AddTimer(0, [&] { ++calls; });
                Clock.RemoveTimer(Clock.AddTimer(1000000, [&] { calls += 1000000; }));
            }
            ++ended;
        });
    while (ended < Threads) Pass(1);
    for (std::thread& thread : threads) thread.join();
    // Reaches the timers that were added after the last tick of the loop.
    Pass(1);
    EXPECT_EQ(calls, Threads * Timers);
    // Goes past the start of the removed timers. One that was left would add a million.
    Pass(2000000);
    EXPECT_EQ(calls, Threads * Timers);
}

TEST_F(TimerTest, TakesArguments) {
    std::string heard;
    Clock.AddTimer<int, std::string>(
        0, [&](int number, const std::string& text) { heard += text + std::to_string(number); }, 7, "seven");
    for (const size_t count : {0, 2, 8, 9})
        Clock.AddLuaTimer(
            count, [&](const std::vector<Engine::Value>& args) { heard += " " + std::to_string(args.size()); }, 0, 0,
            false, std::vector<Engine::Value>(count, 1));
    Pass(20);
    // The count is also the start time, which puts 2 and 8 last. The empty list is due together
    // with seven7 and comes first, though it was added later.
    EXPECT_EQ(heard, " 0seven7 2 8") << "a list of nine is refused";
}

TEST(TimerManagerTest, KeepsTwoClocksApart) {
    // The manager is shared by the whole process, so timers and ids of other tests have to go
    // first.
    TimerManager::Clear();
    std::vector<std::string> calls;
    const auto note = [&](const char* name) { return [&, name] { calls.push_back(name); }; };
    EXPECT_EQ(TimerManager::AddTimer(0, nullptr), 0u);
    const uint32_t real = TimerManager::AddTimer(1000000, note("real"), 10, 0, true);
    const uint32_t frame = TimerManager::AddFrameTimer(1000, note("frame"));
    // Both clocks count their ids from 1, so an id means nothing without its clock.
    EXPECT_EQ(real, 1u);
    EXPECT_EQ(frame, 1u);

    // Fifty ticks of 20 ms make exactly 1000, and the call comes with the first tick after that.
    for (int step = 0; step < 50; ++step) TimerManager::FrameTick();
    EXPECT_THAT(calls, IsEmpty());
    TimerManager::FrameTick();
    EXPECT_THAT(calls, ElementsAre("frame"));

    // The id 1 belongs to a frame timer that has already run, so nothing is called. The next line
    // calls the real one at once, long before its time, and the repeat finds it gone.
    TimerManager::RemoveAndDoFrameTimer(real);
    TimerManager::RemoveAndDoTimer(real);
    TimerManager::RemoveAndDoTimer(real);
    EXPECT_THAT(calls, ElementsAre("frame", "real"));

    TimerManager::AddFrameTimer(0, note("dropped"));
    TimerManager::Clear();
    TimerManager::FrameTick();
    EXPECT_EQ(calls.size(), 2u);
    // Clear also starts the ids again from 1.
    EXPECT_EQ(TimerManager::AddFrameTimer(0, note("new")), 1u);
    TimerManager::Clear();
}

}  // namespace

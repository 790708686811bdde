/*
 * Tests the frame loop: the order of its steps, and how processes, timers and triggers behave when
 * they fail, stop or are added while it runs. Callbacks note short words, frames move a manual
 * clock by 10 ms each, and the collected line is compared with the expected order. Timers and
 * posted triggers wait for a frame, while triggers posted with a last argument of true are
 * delivered within the call. The managers are static and shared, so the fixture resets them around
 * each test.
 */
#include "tests/game/Framework/FrameFixture.h"

#include <thread>

#include "game/Framework/Timers/AITimer.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace {

using AI::Timer;
using AI::TriggerBus;
using AITIME::AITimer;

// Both steps make the same call, so the list the object is appended to decides when it runs.
class Ticking : public Engine::Counted, public Logic::IProcess, public Logic::ILateUpdate {
public:
    explicit Ticking(std::function<void()> call) : m_call(std::move(call)) {}
    void Process() override { m_call(); }
    void LateUpdate() override { m_call(); }

private:
    std::function<void()> m_call;
};

struct Starting : Engine::Counted, AITIME::IWaitStart {
    explicit Starting(std::function<void()> call) : Call(std::move(call)) {}
    void StartOnTime() override { Call(); }
    std::function<void()> Call;
};

TEST_F(FrameTest, OneFrameRunsProcessesThenClocksThenTheBus) {
    auto& main = *Logic::MainManager::Instance;
    const auto process = Engine::Make<Ticking>(Noting("process"));
    const auto late = Engine::Make<Ticking>(Noting("late"));
    main.Append(process);
    main.AppendLateUpdate(late);

    TriggerBus::AddTrigger<int32_t>("NEWS", [&](int32_t number) {
        Note("trigger" + std::to_string(number));
        // The condition keeps this from posting forever, as the trigger receives its own message
        // too.
        if (number == 1) TriggerBus::PostTrigger("NEWS", 2);  // taken by the same drain
    });
    TriggerBus::PostTrigger("NEWS", 1);
    // The second start is added while the first one runs, and still gets its turn in the same
    // frame, after tree-game.
    AITimer::AppendWaitStart(Engine::Make<Starting>([&] {
        Note("start");
        AITimer::AppendWaitStart(Engine::Make<Starting>(Noting("start2")));
    }));
    // The real-time timer is added first but runs after the game-time one, so the order of the two
    // clocks counts here, not the order of adding.
    AITimer::WaitSecond(0, Noting("tree-real"), true);
    AITimer::WaitSecond(0, Noting("tree-game"));
    Timer::WaitSecond(0, Noting("real"), true);
    // Game timers run before real ones. A real timer added from here therefore still runs in this
    // frame, while a game timer added from here waits for the next one.
    Timer::WaitSecond(0, [&] {
        Note("game");
        Timer::WaitSecond(0, Noting("next-frame"));
        Timer::WaitSecond(0, Noting("same-frame"), true);
    });
    Timer::WaitLateSecond(0, Noting("late-game"));

    Frame();
    EXPECT_EQ(Notes(),
              "process game real same-frame start tree-game start2 tree-real trigger1 trigger2 late late-game");
    // The one-off timers and starts are used up; the processes and the timer added in the first
    // frame remain.
    Frame();
    EXPECT_EQ(Notes(), "process next-frame late");
}

TEST_F(FrameTest, AFailureDisturbsNobodyElse) {
    const auto fail = [&] {
        Note("fail");
        throw std::runtime_error("on purpose");
    };
    // The failing process is added first, so the second one runs only if the exception is caught
    // for each process separately.
    const auto first = Engine::Make<Ticking>(fail);
    Logic::MainManager::Instance->Append(first);
    const auto second = Engine::Make<Ticking>(Noting("process"));
    Logic::MainManager::Instance->Append(second);
    AITimer::WaitSecond(0, fail);
    AITimer::WaitSecond(0, Noting("timer"));
    // The first frame is at 10 ms, so this timer fires at 20 and 40 ms, in the second and fourth
    // frame. That it fires twice shows that a failure doesn't end it.
    const auto repeated = Timer::StartUpdate(20, [&](auto&) { fail(); });
    TriggerBus::AddTrigger<int32_t>("NEWS", [&](int32_t) { fail(); });
    TriggerBus::AddTrigger<int32_t>("NEWS", Noting("trigger"));
    TriggerBus::PostTrigger("NEWS", 1);

    Frame();
    EXPECT_EQ(Notes(), "fail process fail timer fail trigger");
    Frames(3);
    EXPECT_EQ(Notes(), "fail process fail fail process fail process fail");
}

TEST_F(FrameTest, ProcessesComeAndGoDuringThePass) {
    auto& main = *Logic::MainManager::Instance;
    // Declared before it is made, because its own callback needs it for the removal.
    Engine::Ref<Ticking> leaving;
    const auto added = Engine::Make<Ticking>(Noting("added"));
    leaving = Engine::Make<Ticking>([&] {
        Note("leaving");
        // The process removes itself in the middle of the pass, and the next one must not be
        // skipped. The one added here joins the same pass at its end.
        main.Remove(leaving);
        main.Append(added);
    });
    const auto other = Engine::Make<Ticking>(Noting("other"));
    main.Append(leaving);
    main.Append(other);
    // Appending twice has no effect: "other" is noted once a frame.
    main.Append(other);
    Frames(2);
    EXPECT_EQ(Notes(), "leaving other added other added");
}

TEST_F(FrameTest, RepeatedTimers) {
    Timer::StartUpdate(20, Noting("a"), true);
    Frames(5);
    EXPECT_EQ(Notes(), "a a a");  // at once, then after 20 and 40 ms
    // Drops the running timer, which would otherwise add its notes to the next part.
    Logic::MainManager::Reset();

    // Fires at 100, 200, 300 and 400 ms. The limit of 450 ms comes before the fifth time, though
    // the frames go on to 600 ms.
    const auto ending = Timer::StartUpdate(100, Noting("b"), false, false, 450);
    Frames(60);
    EXPECT_EQ(Notes(), "b b b b");
    EXPECT_TRUE(ending->IsStop());

    const auto everyFrame = Timer::StartUpdate(0, Noting("real"), false, true);
    // Even with an interval of 0 this timer is silent while game time stands still.
    const auto everyTen = Timer::StartUpdate(0, Noting("game"));
    Engine::Time::SetScale(0);  // the pause counts from the next frame on
    Frames(2);
    EXPECT_EQ(Notes(), "real real");
    everyFrame->Stop();
    everyTen->Stop();
    // The scale belongs to the engine's time and not to one timer, so it is put back before more
    // timers start.
    Engine::Time::SetScale(1);

    // These calls take seconds, while Timer counts in milliseconds. Three times 0.05 s are over
    // well within the 300 ms that follow.
    const auto counted = AITimer::ExStartUpdateTimes(0.05f, Noting("c"), false, 3);
    AITimer::ExWaitSecond(0.5f, Noting("never"));
    Frames(30);
    // Called at 300 ms, before the other timer is due at 500 ms. The next 30 frames pass that
    // moment to show that it is really gone.
    AITimer::ExClearAllTimer();
    Frames(30);
    EXPECT_EQ(Notes(), "c c c");
}

TEST_F(FrameTest, TimersInDueOrderWithoutTheStoppedOnes) {
    std::vector<Engine::Ref<Timer>> timers;
    for (int i = 0; i < 100; ++i) {
        // Spreads the timers over 0 to 9 ms out of order, all due within one frame. The note
        // carries both numbers: i = 63 is due at 1 and gives 163.
        const int due = (i * 37) % 10;
        timers.push_back(Timer::WaitSecond(due, [this, due, i] { Note(std::to_string(due * 100 + i)); }));
    }
    // Keeps the multiples of 9, which are twelve timers.
    for (int i = 0; i < 100; ++i)
        if (i % 9) timers[static_cast<size_t>(i)]->Stop();
    // Timer 99 is due at 3 ms, after this one, so 399 must be missing although both are handled in
    // the same frame. Timers due at the same time run in the order they were made, as 0 and 90
    // show.
    Timer::WaitSecond(0, [&] { timers[99]->Stop(); });  // due in the same frame
    Frame();
    EXPECT_EQ(Notes(), "0 90 163 236 309 472 545 618 781 854 927");
    // A one-off timer that has run counts as stopped.
    EXPECT_TRUE(timers[0]->IsStop());
}

TEST_F(FrameTest, OtherThreadsHandOver) {
    // The thread is joined before any frame runs, so everything it posted is already waiting. The
    // callbacks run inside the frames, on the test's own thread, and can therefore write notes
    // without a lock.
    std::thread([&] {
        Timer::WaitMainThread(15, Noting("timer"));
        for (int i = 0; i < 3; ++i) TriggerBus::PostTrigger("NEWS", i);
    }).join();
    // Added after the posts, yet it gets all three, because the receivers are looked up when the
    // frame delivers them. The timer needs 15 ms and so comes in the second frame.
    TriggerBus::AddTrigger<int32_t>("NEWS", [&](int32_t i) { Note(std::to_string(i)); });
    Frames(3);
    EXPECT_EQ(Notes(), "0 1 2 timer");
}

// Answers when the test lets it.
struct Slow : Engine::Counted, AI::ITrigger {
    std::string GetTriggerName() const override { return "NEWS"; }
    Engine::Task<bool> Trigger(std::shared_ptr<NiceData>) override { return Answer.Wait(); }
    void OnRemove() override { Removed = true; }
    bool IsTriggerOnce() const override { return true; }
    // A delivery that reaches this trigger stays open until the test settles this.
    Engine::Completion<bool> Answer;
    bool Removed = false;
};

TEST_F(FrameTest, TheBusAsksOneTriggerAfterTheOther) {
    // With nobody listening, the result is false and there at once.
    EXPECT_FALSE(TriggerBus::PostEvent("NEWS", nullptr).Result());

    const auto slow = Engine::Make<Slow>();
    TriggerBus::AppendTrigger(slow);
    TriggerBus::AppendTrigger(slow);
    TriggerBus::AddTrigger<int32_t>("NEWS", Noting("second"), true);
    const auto delivery = TriggerBus::PostEvent("NEWS", std::make_shared<AI::TriggerEventData<int32_t>>(1));
    Frame();
    // The second trigger isn't asked while the first still owes its answer, even after a whole
    // frame.
    EXPECT_EQ(Notes(), "");
    // Settling continues the delivery within this call, so the note and the result are there
    // without another frame.
    slow->Answer.Settle(true);
    EXPECT_EQ(Notes(), "second");
    EXPECT_TRUE(delivery.Result());
    EXPECT_TRUE(slow->Removed);
    EXPECT_FALSE(TriggerBus::PostEvent("NEWS", nullptr).Result());  // both have left
}

TEST_F(FrameTest, TypedTriggersGetExactlyTheirType) {
    TriggerBus::AddTrigger<float>("NEWS", [&](float value) { Note(std::to_string(value)); });
    // An int isn't converted to float: this message finds no taker and leaves no note.
    TriggerBus::PostTrigger("NEWS", 1, true);
    TriggerBus::PostTrigger("NEWS", 1.5f, true);
    // A value wrapped in Engine::Value is matched by the type it holds.
    TriggerBus::PostTrigger("NEWS", Engine::Value(2.5f), true);
    TriggerBus::AddTrigger<std::string>("TEXT", [&](const std::string& text) { Note(text); });
    // A literal reaches the trigger for std::string, although its own type is a character array.
    TriggerBus::PostTrigger("TEXT", "text", true);
    EXPECT_EQ(Notes(), "1.500000 2.500000 text");
}

}  // namespace

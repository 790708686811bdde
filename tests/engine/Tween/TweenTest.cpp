/*
 * Checks tweens, which move a value over time, against a clock moved by hand. Move starts one on
 * the node and writes its name into Ended when it completes, so the tests compare the node's value
 * and the list of names after each frame. A frame here advances the clock, begins the frame and
 * then advances the tweens, in this order. Tweens are held in one place for the whole program, so
 * the fixture clears them when a test ends.
 */
#include "engine/Tween/Tween.h"

#include "engine/Core/Time.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

// Destroying only marks the node. A Ref to it still keeps it in memory, so its value can be read
// afterwards.
struct Node : Counted {
    void Destroy() { MarkDestroyed(); }
    float Value = 0;
};

class TweenTest : public testing::Test {
protected:
    ~TweenTest() override { Tweens::Clear(); }

    void Frame(double seconds) {
        m_clock.Advance(seconds);
        Time::BeginFrame();
        Tweens::Advance();
    }
    // Moves the node's value and notes the name at the end.
    Tween Move(float to, float seconds, const std::string& name, TweenOptions options = {},
               TweenClock clock = TweenClock::Real) {
        // Whatever OnComplete the caller put into the options is replaced here.
        options.OnComplete = [this, name] { Ended.push_back(name); };
        // The node is the target, so the tween ends with it. The setter holds a bare pointer,
        // which adds no reference to the node, and one test counts the references.
        return Tweens::Start(
            m_node, m_node->Value, to, seconds, clock, [node = m_node.Get()](float v) { node->Value = v; }, options);
    }

    Time::Manual m_clock;
    Ref<Node> m_node = Make<Node>();
    std::vector<std::string> Ended;
};

}  // namespace

TEST_F(TweenTest, EndsOnTimeInFramesOfAnyLength) {
    struct Case {
        double Frame;
        int Until;  // frames to the end of one second
    };
    // Each case gives the frame length and the frame in which one second is reached. Ten steps of
    // 0.1 must be enough in spite of rounding, 0.3 needs four, and a frame of 7 seconds ends the
    // tween at its target and not beyond.
    for (const Case& c : {Case{0.1, 10}, {1.0 / 60, 60}, {0.0004, 2500}, {1, 1}, {7, 1}, {0.3, 4}}) {
        SCOPED_TRACE(c.Frame);
        Ended.clear();
        m_node->Value = 5;
        Move(5, 1, "same");  // to the value already held, and yet for its full time
        Move(9, 1, "move");
        for (int i = 1; i < c.Until; ++i) {
            Frame(c.Frame);
            // A frame in which no time passes must neither move nor end anything.
            Frame(0);
        }
        EXPECT_THAT(Ended, ElementsAre());
        EXPECT_LT(m_node->Value, 9);
        Frame(c.Frame);
        EXPECT_THAT(Ended, ElementsAre("same", "move"));
        EXPECT_FLOAT_EQ(m_node->Value, 9);
        EXPECT_EQ(Tweens::Count(), 0);
    }
}

TEST_F(TweenTest, NewestWinsAndOlderOnesStillComplete) {
    Move(100, 1, "old", {.Ease = Ease::Linear});
    Move(-100, 2, "new", {.Ease = Ease::Linear});
    Frame(0.5);
    // After half a second the old one alone would give 50. The new one has done a quarter of its
    // way to -100, so -25 shows that it writes last.
    EXPECT_FLOAT_EQ(m_node->Value, -25);
    Frame(0.5);
    EXPECT_THAT(Ended, ElementsAre("old"));
    EXPECT_FLOAT_EQ(m_node->Value, -50);

    // Restarted on every fixed step, moves come and go without piling up.
    Tweens::Clear();
    m_node->Value = 0;
    for (int step = 0; step < 200; ++step) {
        // Each move starts from the value reached so far. 200 are started, but each leaves after
        // its second, so far fewer exist at a time.
        Move(1, 1, "step");
        Frame(Time::FixedStep);
    }
    EXPECT_LE(Tweens::Count(), 50);
    EXPECT_GT(m_node->Value, 0.9f);
}

TEST_F(TweenTest, DestroyedTargetEndsItsTweensSilently) {
    Move(1, 1, "never");
    Move(1, 1, "nor this", {.Passes = TweenOptions::Endless});
    Frame(0.5);
    const float value = m_node->Value;
    m_node->Destroy();
    Frame(5);
    EXPECT_THAT(Ended, ElementsAre());
    EXPECT_EQ(m_node->Value, value);
    EXPECT_EQ(Tweens::Count(), 0);
    // Only the test's own reference is left, so the ended tweens have let go of their target.
    EXPECT_EQ(m_node->ReferenceCount(), 1);
}

TEST_F(TweenTest, WhoeverWaitsForItGoesOnWhateverEndsIt) {
    const std::pair<const char*, std::function<void(const Tween&)>> ends[] = {
        {"its time", [this](const Tween&) { Frame(0.5); }},
        {"somebody", [](const Tween& tween) { tween.Kill(); }},
        {"the end of its target", [this](const Tween&) { m_node->Destroy(); }}};
    for (const auto& [what, end] : ends) {
        // The last way destroys the node, so each round gets a new one.
        m_node = Make<Node>();
        const Tween tween = Move(1, 1, what);
        const Task<> first = tween.Wait(), second = tween.Wait();
        Frame(0.5);
        EXPECT_FALSE(first.IsDone()) << what;
        end(tween);
        // A frame without any time is enough for those waiting to go on, even where the target was
        // destroyed. Waiting for a tween that has already ended is done at once.
        Frame(0);
        EXPECT_TRUE(first.IsDone() && second.IsDone() && tween.Wait().IsDone()) << what;
    }
}

TEST_F(TweenTest, CompletionMayStartTheNextAndDestroyTheTarget) {
    Tweens::Call(m_node, 1, TweenClock::Real, [this] {
        Ended.push_back("first");
        // Enough to move all tweens in memory while this one runs.
        for (int i = 0; i < 100; ++i) Move(1, 1, "next");
        Tweens::Call(m_node, 0.5f, TweenClock::Real, [this] {
            Ended.push_back("second");
            m_node->Destroy();
            m_node = nullptr;
        });
    });
    Frame(3);
    // The call was due after 1 of the 3 seconds. What it starts doesn't use up the other 2, so
    // neither the moves nor the second call has ended yet.
    EXPECT_THAT(Ended, ElementsAre("first"));
    Frame(0.4);
    Frame(0.1);
    Frame(3);
    // After 0.4 and 0.1 the second call is due. It destroys the target, so the hundred moves of
    // one second end without completing.
    EXPECT_THAT(Ended, ElementsAre("first", "second"));
    EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(TweenTest, GameTimeStandsStillInAPauseAndRealTimeDoesNot) {
    Move(1, 0.2f, "game", {}, TweenClock::Game);
    Move(1, 0.2f, "real");
    Time::SetScale(0);
    for (int i = 0; i < 10; ++i) Frame(0.1);
    EXPECT_THAT(Ended, ElementsAre("real"));
    Time::SetScale(2);
    // At a scale of 2 a frame of 0.1 gives 0.2 of game time, the whole length of the tween that
    // stood still.
    Frame(0.1);
    EXPECT_THAT(Ended, ElementsAre("real", "game"));
}

TEST_F(TweenTest, TimeSpentInTheFrameOfTheStartDoesNotCount) {
    Frame(0.1);
    Move(1, 0.3f, "opened");
    m_clock.Advance(5);  // building the form
    // The frame in which the tween was started doesn't move it, though that frame's own length was
    // 0.1.
    Tweens::Advance();
    EXPECT_EQ(m_node->Value, 0);
    // This frame takes in the 5 seconds without advancing the tweens. The 0.2 and 0.1 that follow
    // make up the full 0.3.
    Time::BeginFrame();
    Frame(0.2);
    EXPECT_THAT(Ended, ElementsAre());
    Frame(0.1);
    EXPECT_THAT(Ended, ElementsAre("opened"));
}

TEST_F(TweenTest, LoopsRepeatReturnOrAddUp) {
    struct Case {
        TweenLoop Loop;
        int Passes;
        std::vector<float> Values;  // after each half second
    };
    constexpr int endless = TweenOptions::Endless;
    // The end of a pass already counts as the start of the next: Restart shows 0 after one second.
    // After the last pass the end value stays: 360 for Restart, 0 for the way back, and 720 for
    // two passes of Add.
    for (const Case& c : {Case{TweenLoop::Restart, 2, {180, 0, 180, 360, 360}},
                          {TweenLoop::BackAndForth, 2, {180, 360, 180, 0, 0}},
                          {TweenLoop::BackAndForth, endless, {180, 360, 180, 0, 180}},
                          {TweenLoop::Add, endless, {180, 360, 540, 720, 900}},
                          {TweenLoop::Add, 2, {180, 360, 540, 720, 720}}}) {
        m_node->Value = 0;
        Move(360, 1, "", {.Ease = Ease::Linear, .Passes = c.Passes, .Loop = c.Loop});
        for (const float value : c.Values) {
            Frame(0.5);
            EXPECT_NEAR(m_node->Value, value, 0.01f) << static_cast<int>(c.Loop) << " x " << c.Passes;
        }
        // An endless tween would go on writing during the next case.
        Tweens::Kill(m_node);
    }
}

TEST_F(TweenTest, KillAndFinishActOnOneOrOnAllOfATarget) {
    const Tween killed = Move(1, 1, "killed");
    const Tween finished = Move(2, 1, "finished");
    Move(3, 1, "all");
    // Kill leaves the value where it is and notes nothing. Finish jumps to the end value and
    // completes, and a second Finish does nothing.
    killed.Kill();
    finished.Finish();
    finished.Finish();
    EXPECT_THAT(Ended, ElementsAre("finished"));
    EXPECT_FLOAT_EQ(m_node->Value, 2);
    EXPECT_FALSE(killed.IsRunning() || finished.IsRunning());

    // With false, the end values are set but no completion runs, so "all" is missing from the
    // list.
    Tweens::Finish(m_node, false);
    EXPECT_FLOAT_EQ(m_node->Value, 3);
    EXPECT_FALSE(Tweens::IsRunning(m_node));
    // A tween of no length sets its value and completes inside the call, without a frame.
    Move(4, 0, "at once");
    EXPECT_FLOAT_EQ(m_node->Value, 4);
    EXPECT_THAT(Ended, ElementsAre("finished", "at once"));
}

TEST_F(TweenTest, SetterMayEndItsOwnTweenAndOneThatFailsEndsAlone) {
    int writes = 0;
    Tween self;
    self = Tweens::Start(m_node, 0.0f, 1.0f, 1, TweenClock::Real, [&](float) {
        ++writes;
        // Ending the tween from its own setter must not call the setter again, neither through
        // Finish nor through Kill.
        self.Finish();
        Tweens::Kill(m_node);
    });
    // There is no target here, so only its time or a failure ends this tween.
    Tweens::Start(nullptr, Vector3(), Vector3(1), 1, TweenClock::Real, [&](Vector3) {
        ++writes;
        throw std::runtime_error("no such node");
    });
    Tweens::Call(nullptr, 0.2f, TweenClock::Real, [&] { Ended.push_back("other"); });
    for (int i = 0; i < 3; ++i) Frame(0.1);
    // Each setter ran once in three frames: one ended itself, the other was dropped after it
    // threw. The call due at 0.2 still came.
    EXPECT_EQ(writes, 2);
    EXPECT_THAT(Ended, ElementsAre("other"));
}

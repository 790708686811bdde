/*
 * Moves animator, particle, trail and video players on by calling Advance with chosen times, so
 * the results don't depend on a clock. The tests look at the borders: the end of a clip or a life,
 * steps of no length, and listeners who come late.
 */
#include "engine/Animation/AnimatorPlayer.h"
#include "engine/Animation/Line.h"
#include "engine/Animation/ParticlePlayer.h"
#include "engine/Animation/VideoPlayer.h"

using namespace Engine;
using testing::ElementsAre;

TEST(AnimatorPlayer, FiresEventsInOrderAndGoesOnToTheNextClip) {
    const std::vector<AnimatorClip> clips = {
        {.Name = "Show", .Length = 1, .Next = "Shine", .Events = {{0, "begin"}, {1, "end"}}},
        {.Name = "Shine", .Length = 0.5f, .Loop = true, .Events = {{0.25f, "flash"}}},
        {.Name = "Hide", .Length = 1}};
    // The same two seconds in coarse and fine frames must give the same events. Show takes one
    // second, then Shine runs twice: "begin" at 0, "end" at 1, "flash" at 1.25 and 1.75.
    for (const float frame : {2.0f, 0.25f, 0.1f, 0.01f}) {
        SCOPED_TRACE(frame);
        AnimatorPlayer player(clips);
        std::vector<std::string> events;
        player.Event.Add([&](const std::string& name) { events.push_back(name); });
        for (int i = 0; i < std::lround(2 / frame); ++i) {
            player.Advance(frame);
            // A step of no length must not fire an event at the present moment again.
            player.Advance(0);
        }
        EXPECT_THAT(events, ElementsAre("begin", "end", "flash", "flash"));
        EXPECT_EQ(player.Clip().Name, "Shine");
        // One second in a clip of half a second makes two passes.
        EXPECT_NEAR(player.NormalizedTime(), 2, 0.001);

        // Neither an unknown trigger nor one taken back before the next step changes the clip.
        // After that the hash works in place of the name, and Hide ends since it has no next clip.
        player.SetTrigger("Nothing");
        player.Advance(0);
        player.SetTrigger("Hide");
        player.ResetTrigger("Hide");
        player.Advance(0);
        EXPECT_EQ(player.Clip().Name, "Shine");
        player.SetTrigger(AnimatorId("Hide").Hash);
        player.Advance(3);
        EXPECT_TRUE(player.HasEnded());
        EXPECT_EQ(player.Clip().Name, "Hide");
    }
}

TEST(ParticlePlayer, EmitsForItsDurationAndEndsByItself) {
    const auto run = [](bool loop, int frames) {
        ParticlePlayer player("Effect/Sparks");
        player.Loop = loop;
        player.Play();
        for (int i = 0; i < frames; ++i) player.Advance(0.05f);
        return player;
    };
    ParticlePlayer one = run(false, 15), same = run(false, 15);
    ASSERT_GT(one.Particles().size(), 10u);
    // Two players moved alike must agree, so whatever chance there is in the particles has to
    // repeat.
    EXPECT_EQ(one.Particles().back().Position, same.Particles().back().Position);
    one.Clear();
    EXPECT_TRUE(one.Particles().empty() && one.IsAlive());
    EXPECT_FALSE(run(false, 41).IsAlive());

    ParticlePlayer endless = run(true, 100);
    // Stopping ends the emission, not the particles already there: the player lives until they are
    // gone.
    endless.Stop();
    EXPECT_FALSE(endless.Particles().empty());
    endless.Advance(0.01f);
    EXPECT_TRUE(endless.IsAlive());
    endless.Advance(1);
    EXPECT_FALSE(endless.IsAlive());
}

TEST(Trail, KeepsThePointsOfItsLife) {
    Trail trail;
    for (int i = 0; i < 20; ++i) trail.Advance({i * 0.5f, 0, 0}, 0.1f);
    EXPECT_NEAR(trail.Shape().Points.size(), 5, 1);
    EXPECT_EQ(trail.Shape().Points.back(), Vector3(9.5f, 0, 0));
    // Standing still for 0.6 seconds outlasts the older points and adds none, so one is left.
    for (int i = 0; i < 6; ++i) trail.Advance({9.5f, 0, 0}, 0.1f);
    EXPECT_EQ(trail.Shape().Points.size(), 1u);
}

TEST(VideoPlayer, PassesThroughItsStatesAndCallsLateAskersAtOnce) {
    VideoPlayer video;
    std::vector<std::string> calls;
    const auto note = [&](const char* name) { return [&calls, name] { calls.emplace_back(name); }; };
    video.Prepared.Then(note("prepared"));
    video.Prepared.Then([&] { video.Play(); });
    video.Ended.Then(note("ended"));
    EXPECT_THAT(calls, ElementsAre());
    // The first step only prepares, however long it is: the frame is still -1 after a whole
    // second.
    video.Advance(1);
    EXPECT_THAT(calls, ElementsAre("prepared"));
    EXPECT_EQ(video.Frame(), -1);
    video.Advance(0.05f);
    EXPECT_EQ(video.Frame(), 1);
    for (int i = 0; i < 30; ++i) video.Advance(0.1f);
    EXPECT_FALSE(video.IsPlaying());
    // Both have happened already, so these are called without another step.
    video.Prepared.Then(note("late"));
    video.Ended.Then(note("later"));
    EXPECT_THAT(calls, ElementsAre("prepared", "ended", "late", "later"));
}

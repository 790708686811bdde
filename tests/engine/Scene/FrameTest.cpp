/*
 * Checks how the time since the last picture is divided into frames. A callback in the World phase
 * notes the length of each frame and can use up clock time as slow work would, while one in the
 * Draw phase notes how many frames had run when it was called. Each case advances the clock once
 * and runs one picture.
 */
#include <numeric>

#include "engine/Scene/Pictures.h"
#include "tests/engine/Scene/SceneFixture.h"

using namespace Engine;

TEST_F(SceneTest, ATimeWithoutAPictureIsDividedIntoFramesOfWhichTheLastOneDraws) {
    double work = 0;  // seconds that each frame takes
    std::vector<double> frames;
    std::string pictures;
    const int joined[] = {Frame::Join(FramePhase::World,
                                      [&] {
                                          frames.push_back(Time::UnscaledDelta());
                                          Clock.Advance(work);
                                      }),
                          Frame::Join(FramePhase::Draw, [&] { pictures += std::to_string(frames.size()) + " "; })};
    // A fifth of a second becomes six frames of 0.0333. From 0.39 to 0.41 the result falls from
    // twelve frames to one, so a long gap isn't worked off in pieces. With 0.03 of work per frame
    // only three run: two of 0.0333 and a last one of about 0.133.
    const struct {
        double Passed, Work;
        size_t Frames;
    } cases[] = {
        {1.0 / 60, 0, 1}, {0.036, 0, 1}, {0.05, 0, 2}, {0.2, 0, 6},
        {0.39, 0, 12},    {0.41, 0, 1},  {60, 0, 1},   {0.2, 0.03, 3},  // a slow processor: the last one takes the rest
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Passed);
        frames.clear(), pictures.clear();
        work = test.Work;
        Clock.Advance(test.Passed);
        Frame::RunPicture();
        EXPECT_EQ(frames.size(), test.Frames);
        // A single number here means that drawing happened once, after the last frame.
        EXPECT_EQ(pictures, std::to_string(test.Frames) + " ");
        EXPECT_NEAR(std::accumulate(frames.begin(), frames.end(), 0.0), test.Passed, 1e-5);
        EXPECT_NEAR(frames.front(), test.Passed / (test.Work ? 6 : double(test.Frames)), 1e-5);
    }
    // The callbacks refer to variables of this test and must be gone before those are.
    for (const int id : joined) Frame::Leave(id);
}

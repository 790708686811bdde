/*
 * Runs the application without a window and judges its screenshot by how much of certain areas is
 * painted, then checks how the command line is read. The picture travels through a temporary
 * folder, which serves as the content folder while it is loaded. Areas are compared by shares and
 * not pixel by pixel, so small differences in drawing don't matter.
 */
#include "engine/App/Application.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Time.h"
#include "engine/Render/Picture.h"
#include "game/Bootstrap/Greeting.h"
#include "game/Bootstrap/Options.h"

using namespace Engine;

namespace {

// The share of pixels in an area, in pixels from the upper left, that aren't black.
float Painted(const Pixels& picture, int x, int y, int width, int height) {
    int painted = 0;
    for (int row = y; row < y + height; ++row)
        for (int column = x; column < x + width; ++column) {
            // Four bytes to a pixel, row after row. The cast makes the multiplication run in
            // size_t.
            const uint8_t* pixel = &picture.Rgba[4 * (size_t(row) * picture.Width + column)];
            // Adds 1 for a pixel whose channels sum to more than 24, so a nearly black (8, 8, 8)
            // still counts as black.
            painted += pixel[0] + pixel[1] + pixel[2] > 24;
        }
    return float(painted) / float(width * height);
}

}  // namespace

TEST(Start, AHeadlessRunPaintsTheSpriteAndBothLanguages) {
    const auto folder = std::filesystem::temp_directory_path() / ("start" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    const Time::Manual clock;  // stands still, so the sprite does too
    Bootstrap::RegisterGreeting();
    const int status = Application::Run({.Headless = true, .Frames = 2, .Screenshot = (folder / "shot.png").string()},
                                        [] { EXPECT_TRUE(Assets::LoadSceneNow("Greeting")); });
    // Without a successful run there may be no file to load, so the test stops here.
    ASSERT_EQ(status, 0);
    Content::SetFolder(folder);
    const Pixels shot = Picture::Load("shot.png")->Make();
    Content::SetFolder({});
    std::filesystem::remove_all(folder);
    ASSERT_EQ(shot.Width, 1280);
    ASSERT_EQ(shot.Height, 720);
    // The area has 80 * 80 = 6400 pixels, of which more than 5760 must be painted. Letters leave
    // gaps, hence the lower share for the two texts.
    EXPECT_GT(Painted(shot, 860, 270, 80, 80), 0.9f);
    EXPECT_GT(Painted(shot, 365, 520, 170, 40), 0.1f);
    EXPECT_GT(Painted(shot, 560, 520, 350, 40), 0.1f);
    EXPECT_EQ(Painted(shot, 0, 0, 1280, 150), 0);
}

TEST(Start, SwitchesAreReadAndMistakesNamed) {
    const auto parse = [](std::vector<const char*> words) {
        std::vector<char*> arguments;
        // Parse takes char* as main does, while the literals are const.
        for (const char* word : words) arguments.push_back(const_cast<char*>(word));
        return Bootstrap::Options::Parse(arguments);
    };
    const auto options = parse({"--headless", "--frames", "300", "--screenshot", "a b.png", "--scene", "Gallery"});
    EXPECT_EQ(options.Error, "");
    EXPECT_TRUE(options.Headless);
    EXPECT_EQ(options.Frames, 300);
    EXPECT_EQ(options.Screenshot, "a b.png");
    EXPECT_EQ(parse({"--frames", "12x"}).Error, "--frames needs a number above 0, not \"12x\".");
    EXPECT_EQ(parse({"--scene"}).Error, "--scene needs a value.");
    EXPECT_EQ(parse({"--fast"}).Error, "Unknown switch --fast; --help lists them.");
}

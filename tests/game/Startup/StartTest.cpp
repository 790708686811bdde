/*
 * Runs the program without a window and checks what it leaves behind: a picture of its first
 * frames, its exit status and its log files. The switches of the command line are tested apart
 * from that, by parsing lists of words. The log test plays the game in a child process, which
 * shares a folder with the parent through an environment variable, and the parent reads the files
 * once the child has ended.
 */
#include "engine/App/Application.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Core/Time.h"
#include "engine/Core/Unicode.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "engine/Render/Picture.h"
#include "game/Startup/Greeting.h"
#include "game/Startup/Options.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/ProjectRoot.h"

using namespace Engine;

namespace {

// The share of pixels in an area, in pixels from the upper left, that aren't black.
float Painted(const Pixels& picture, int x, int y, int width, int height) {
    int painted = 0;
    for (int row = y; row < y + height; ++row)
        for (int column = x; column < x + width; ++column) {
            // Pixels lie row by row with four bytes each. In a picture 1280 wide, the one at 860,
            // 270 starts at byte 4 * (270 * 1280 + 860) = 1385840.
            const uint8_t* pixel = &picture.Rgba[4 * (size_t(row) * picture.Width + column)];
            // The comparison adds 1 or 0. Red, green and blue together must exceed 24, so nearly
            // black counts as black, and alpha is ignored.
            painted += pixel[0] + pixel[1] + pixel[2] > 24;
        }
    return float(painted) / float(width * height);
}

}  // namespace

TEST(Start, AHeadlessRunPaintsTheSpriteAndBothLanguages) {
    // The process number keeps runs at the same time out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("start" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    const Time::Manual clock;  // stands still, so the sprite does too
    Bootstrap::RegisterGreeting();
    const int status = Application::Run({.Headless = true, .Frames = 2, .Screenshot = (folder / "shot.png").string()},
                                        [] { EXPECT_TRUE(Assets::LoadSceneNow("Greeting")); });
    ASSERT_EQ(status, 0);
    Content::SetFolder(folder);
    // The pixels are taken here because the file is deleted two lines further on.
    const Pixels shot = Picture::Load("shot.png")->Make();
    Content::SetFolder({});
    std::filesystem::remove_all(folder);
    // Painted doesn't check its bounds, so the size must be right before any area is read.
    ASSERT_EQ(shot.Width, 1280);
    ASSERT_EQ(shot.Height, 720);
    EXPECT_GT(Painted(shot, 860, 270, 80, 80), 0.9f);
    // Letters cover far less of their area than the sprite does, so a tenth is enough here.
    EXPECT_GT(Painted(shot, 365, 520, 170, 40), 0.1f);
    EXPECT_GT(Painted(shot, 560, 520, 350, 40), 0.1f);
    EXPECT_EQ(Painted(shot, 0, 0, 1280, 150), 0);
}

TEST(Start, TheFirstSceneLeadsToTheLogoAndQuittingWritesTheLastLines) {
    // The log is closed for good when the game quits, so it runs in a process of its own. That one comes by here too.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    std::optional<TestFolder> folder;
    // The child runs this test from the top and inherits the variable. It therefore makes no
    // folder of its own and writes into that of its parent.
    if (!std::getenv("START_TEST_FOLDER")) setenv("START_TEST_FOLDER", folder.emplace().Path.c_str(), 1);
    const auto play = [] {
        Files::SetPersistentFolder(std::getenv("START_TEST_FOLDER"));
        Content::SetFolder(ProjectRoot() + "/content");
        // The status of the run becomes that of the process, which is what EXPECT_EXIT looks at.
        std::exit(Application::Run({.Headless = true, .Silent = true, .Frames = 12}, [] {
            ASSERT_TRUE(Assets::LoadSceneNow("Start"));
            Log::Error("early trouble");
        }));
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
    unsetenv("START_TEST_FOLDER");

    // A missing file is read as an empty text, so the patterns below fail instead of an exception
    // ending the test.
    const auto text = [&](const std::string& name) { return DecodeText(Files::Read(*folder / name).value_or("")); };
    EXPECT_THAT(text("Start.txt"), testing::ContainsRegex("] Error: early trouble\r\n.+(.+\n)*"
                                                          "\\[[0-9:]+] T: \\[1] Init CrashReporter ok\n$"));
    EXPECT_THAT(text("GameRun.txt"),
                testing::ContainsRegex("GameRun.txt\n.*MainRoot 首次Update ...\n.*ActorManager 单例被释放\n$"));
    const auto logs = Files::List(*folder / "Log");
    // More than one file would mean that a single run had split its log.
    ASSERT_EQ(logs.size(), 1u);
    EXPECT_THAT(text("Log/" + logs[0]),
                testing::ContainsRegex("-----Game Initialize\\( [0-9.]+ \\)-----\n(.*\n)*"
                                       ".*-----Game Quit\\( [0-9.]+ \\)-----\n.*exit: 0\n.*save switch file.*\n$"));
}

TEST(Start, SwitchesAreReadAndMistakesNamed) {
    const auto parse = [](std::vector<const char*> words) {
        std::vector<char*> arguments;
        // The words are literals, so the cast holds only as long as Parse doesn't write to them.
        for (const char* word : words) arguments.push_back(const_cast<char*>(word));
        return Bootstrap::Options::Parse(arguments);
    };
    const auto options = parse({"--headless", "--frames", "300", "--screenshot", "a b.png", "--scene", "Gallery",
                                "--server", "ws://10.0.0.1:9000"});
    EXPECT_EQ(options.Error, "");
    EXPECT_TRUE(options.Headless);
    EXPECT_EQ(options.Frames, 300);
    EXPECT_EQ(options.Screenshot, "a b.png");
    EXPECT_EQ(options.Server, "10.0.0.1:9000");
    EXPECT_EQ(parse({"--server", "home"}).Error, "--server needs an address like ws://10.0.0.1:9000, not \"home\".");
    EXPECT_EQ(parse({"--frames", "12x"}).Error, "--frames needs a number above 0, not \"12x\".");
    EXPECT_EQ(parse({"--scene"}).Error, "--scene needs a value.");
    EXPECT_EQ(parse({"--fast"}).Error, "Unknown switch --fast; --help lists them.");
}

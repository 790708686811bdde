/*
 * Tests the log at three levels: LogWriter, which takes lines from many threads and clears out old
 * files, LogManager, whose mask decides which levels are shown, and LOG, which writes the log of
 * one run as UTF-16. The tests share a fixture that gives them a folder on disk and afterwards
 * undoes their changes to the static mask.
 */
#include <fstream>

#include "engine/Core/Log.h"
#include "engine/Core/Unicode.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Log/LogWriter.h"
#include "tests/LogLines.h"

using Varnok::LogHideMode;
using Varnok::LogManager;

namespace {

std::string ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

struct Costly {
    // Counts the conversions to text. It is a pointer, so copies made on the way to the formatter
    // still count in the same place.
    mutable int* Formatted;
    friend std::string ToText(const Costly& costly) {
        ++*costly.Formatted;
        return "costly";
    }
};

class LogTest : public testing::Test {
protected:
    LogTest() { std::filesystem::create_directories(m_folder); }
    ~LogTest() override {
        // The mask is static, so without this the tests that follow would run with whatever
        // HideLog set last.
        LogManager::currentLogLevels = LogManager::LogLevel(56);
        std::filesystem::remove_all(m_folder);
    }
    // The process id keeps test runs that go on at the same time out of each other's folders.
    std::filesystem::path m_folder = std::filesystem::temp_directory_path() / ("log" + std::to_string(getpid()));
};

}  // namespace

TEST_F(LogTest, LinesOfManyThreadsAllArriveAndEachThreadsKeepTheirOrder) {
    constexpr int Threads = 4, Lines = 25000;
    Varnok::LogWriter writer(m_folder);
    std::vector<std::thread> threads;
    for (int t = 0; t < Threads; ++t)
        threads.emplace_back([&, t] {
            for (int i = 0; i < Lines; ++i) writer.WriteLog(std::to_string(t) + " " + std::to_string(i));
        });
    for (auto& thread : threads) thread.join();
    // The threads are joined first, so each line counted below was handed over before Release.
    writer.Release();
    writer.WriteLog("too late");

    std::ifstream file(writer.File());
    // Holds the number expected next from each thread. Lines such as "2 0" and "2 1" may have
    // lines of other threads between them, but within one thread no number may be skipped or
    // swapped. The final counts show that no line is missing at the end.
    int next[Threads] = {}, thread = 0, line = 0;
    while (file >> thread >> line) ASSERT_EQ(line, next[thread]++);
    for (const int count : next) EXPECT_EQ(count, Lines);
}

TEST_F(LogTest, TheLogsOfTheLastRunsStay) {
    const auto folder = m_folder / "Log";
    std::filesystem::create_directories(folder);
    for (int run = 10; run < 40; ++run)
        std::ofstream(folder / ("log_20250101_12" + std::to_string(run) + ".txt")) << "lines";
    Varnok::LogWriter(m_folder).Release();
    std::set<std::string> left;
    for (const auto& file : std::filesystem::directory_iterator(folder)) left.insert(file.path().filename());
    // The 30 old files carry the numbers 10 to 39. The newest 20 of them stay, 20 to 39, and the
    // file of the new writer makes 21.
    EXPECT_EQ(left.size(), 21u);
    EXPECT_EQ(*left.begin(), "log_20250101_1220.txt");
}

TEST_F(LogTest, TheMaskDecidesWhatIsShownAndSavesTheFormatting) {
    LogLines shown;
    int formatted = 0;
    const auto logAll = [&] {
        LogManager::FormatDebug("{0}", Costly{&formatted});
        LogManager::FormatWarning("{0}", Costly{&formatted});
        LogManager::Info("info");
        LogManager::Error("error");
        LogManager::Critical("critical");
        return shown.Take();
    };
    EXPECT_THAT(logAll(), testing::ElementsAre("info", "error", "critical"));
    LogManager::LevelHideError();
    EXPECT_THAT(logAll(), testing::ElementsAre("info", "critical"));
    // Neither the spaces around the name nor its capitals matter. The new mode replaces the one
    // before, so errors are shown again.
    LogManager::HideLog("  HideWarning ");
    EXPECT_THAT(logAll(), testing::ElementsAre("error", "critical")) << "errors come through";
    LogManager::HideLog("hidedebug");
    LogManager::HideLog("anything");
    EXPECT_THAT(logAll(), testing::ElementsAre("info", "error", "critical"));
    // Debug and warning lines were hidden in each of the four rounds, so their arguments were not
    // even turned into text.
    EXPECT_EQ(formatted, 0);

    EXPECT_EQ(LogManager::ConvertHideMode(LogHideMode(7)), "none");
    EXPECT_EQ(LogManager::ConvertHideMode(" HIDEINFO"), LogHideMode::Info);
}

TEST_F(LogTest, TheRunLogIsWrittenAnewInUtf16) {
    // Each round opens the log again, so only the second text may be left. Its "{0}" has no
    // argument and has to come through as it is.
    for (const char* text : {"old", "\xE8\x8B\xB1\xE9\x9B\x84 {0}"}) {
        LOG::Init(m_folder.string());
        LOG::logError(text);
    }
    const std::string bytes = ReadFile(m_folder / "GameRun.txt");
    // The byte order mark of little-endian UTF-16.
    EXPECT_EQ(bytes.substr(0, 2), "\xFF\xFE");
    EXPECT_THAT(
        Engine::DecodeText(bytes),
        testing::MatchesRegex("\\[..:..:..:[0-9]+\\] [^\n]*GameRun.txt\n\\[..:..:..:[0-9]+\\] Error: T: \\[[0-9]+\\] "
                              "\xE8\x8B\xB1\xE9\x9B\x84 \\{0\\}\n"));
    // The log is static and would otherwise outlive the folder, which the fixture removes.
    LOG::msLogicLog = nullptr;
}

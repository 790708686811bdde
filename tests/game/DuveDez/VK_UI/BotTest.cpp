/*
 * Plays whole battles with a bot and compares what they write down. Each runs in a child process
 * of a death test, writes its notes to a folder named by the BOT variable and exits; the parent
 * then reads the notes and judges them. Statics and worker threads of one battle therefore can't
 * touch the next.
 */
#include <fstream>

#include "engine/Assets/Content.h"
#include "engine/Files/Folders.h"
#include "engine/Jobs/Jobs.h"
#include "tests/bot/Battles.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/ProjectRoot.h"

namespace {

// Battles are played in processes of their own, which meet in a folder.
class BotTest : public testing::Test {
protected:
    BotTest() {
        // In this style the child starts the program again and runs the test from its beginning,
        // constructor included, instead of going on from a fork of a process with threads.
        GTEST_FLAG_SET(death_test_style, "threadsafe");
        // The child inherits BOT and so keeps to the parent's folder. Only the process that set
        // the variable owns the folder, and only that one unsets it.
        if (!std::getenv("BOT")) setenv("BOT", m_folder.emplace().Path.c_str(), 1);
    }
    ~BotTest() override {
        if (m_folder) unsetenv("BOT");
    }

    static void Play(int workers, const std::function<void(Bot::Game&, std::ostream& notes)>& story) {
        const std::string folder = std::getenv("BOT");
        // One folder for each number of workers, so the second battle doesn't start from the first
        // one's saved files.
        Engine::Files::SetPersistentFolder(folder + "/" + std::to_string(workers));
        Engine::Content::SetFolder(ProjectRoot() + "/content");
        Engine::Jobs::SetWorkers(workers);
        Engine::Jobs::SetLeastShared({});
        std::ofstream notes(Notes(workers));
        Bot::Run([&](Bot::Game& game) { story(game, notes); });
        // _Exit runs no destructors, so the notes have to be closed by hand or their last lines
        // could be lost.
        notes.close();
        std::_Exit(0);
    }
    static std::string Notes(int workers) { return std::getenv("BOT") + ("/notes" + std::to_string(workers)); }
    static std::string Read(int workers) {
        std::ifstream notes(Notes(workers));
        return {std::istreambuf_iterator<char>(notes), {}};
    }

private:
    std::optional<TestFolder> m_folder;
};

TEST_F(BotTest, ANewPlayerWinsTheFirstLevelAndTheBattleRepeatsWithAnyNumberOfWorkers) {
    const auto battle = [](Bot::Game& game, std::ostream& notes) {
        const Bot::Outcome outcome = game.Play({.Level = 1, .IsNew = true});
        notes << (outcome.Won ? "won" : "lost") << ", " << outcome.Kills << " kills, " << outcome.Story;
    };
    EXPECT_EXIT(Play(1, battle), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(Play(8, battle), testing::ExitedWithCode(0), "");
    EXPECT_THAT(Read(1), testing::StartsWith("won"));
    // The notes hold result, kills and story, so equal notes mean that one worker and eight led to
    // the same battle.
    EXPECT_EQ(Read(8), Read(1));
}

// ./test --levels --again 50 1 plays whole ones.
TEST_F(BotTest, BattlesLeaveNothingBehind) {
    EXPECT_EXIT(Play(1,
                     [](Bot::Game& game, std::ostream& notes) {
                         // The first three battles may fill caches and pools. What remains after
                         // the third is the measure for what remains after five more.
                         constexpr int First = 3, Last = 8;
                         Bot::Remains before;
                         for (int battle = 1; battle <= Last; ++battle) {
                             game.Play({.Level = 1}, [](float seconds) { return seconds < 12; });
                             if (battle == First) before = Bot::LeftBehind();
                         }
                         const Bot::Remains after = Bot::LeftBehind();
                         // Memory may grow by 40,000 bytes over the five battles, but tasks and
                         // components must match exactly, and no entity may be left at all. Each
                         // breach adds its words to the notes.
                         if (after.Bytes > before.Bytes + 40'000) notes << after.Bytes - before.Bytes << " bytes ";
                         if (after.Tasks != before.Tasks) notes << "tasks ";
                         if (after.Components != before.Components) notes << "components ";
                         if (after.Entities != 0) notes << "entities ";
                     }),
                testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "");
}

// Levels bring what makes stronger, and that wins levels which were too hard.
TEST_F(BotTest, WhatALevelBringsWinsTheNextOnes) {
    constexpr int32_t Level = 4;
    EXPECT_EXIT(Play(1,
                     [](Bot::Game& game, std::ostream& notes) {
                         // Level 4 is played without growth and then with a growth of 3, the
                         // levels before it.
                         for (const int32_t growth : {0, Level - 1}) {
                             int victories = 0;  // some are a matter of luck
                             for (const uint32_t seed : {1, 2, 3})
                                 victories += game.Play({.Level = Level, .Growth = growth, .Seed = seed}).Won;
                             // Two victories out of the three seeds count as won, so one unlucky
                             // battle doesn't decide.
                             notes << (victories >= 2 ? "won " : "lost ");
                         }
                     }),
                testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "lost won ");
}

}  // namespace

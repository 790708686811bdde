#include "tests/bot/BotTest.h"

namespace {

TEST_F(BotTest, ANewPlayerWinsTheFirstLevelAndTheBattleRepeatsWithAnyNumberOfWorkers) {
    const auto battle = [](Bot::Game& game, std::ostream& notes) {
        const Bot::Outcome outcome = game.Play({.Level = 1, .Who = Bot::Manner::New});
        notes << (outcome.Won ? "won" : "lost") << ", " << outcome.Kills << " kills, " << outcome.Story;
    };
    EXPECT_EXIT(Play(1, battle), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(Play(8, battle), testing::ExitedWithCode(0), "");
    EXPECT_THAT(Read(1), testing::StartsWith("won"));
    EXPECT_EQ(Read(8), Read(1));
}

// ./test --levels --again 50 1 plays whole ones.
TEST_F(BotTest, BattlesLeaveNothingBehind) {
    EXPECT_EXIT(Play(1,
                     [](Bot::Game& game, std::ostream& notes) {
                         constexpr int First = 3, Last = 8;
                         Bot::Remains before;
                         for (int battle = 1; battle <= Last; ++battle) {
                             game.Play({.Level = 1}, [](float seconds) { return seconds < 12; });
                             if (battle == First) before = Bot::LeftBehind();
                         }
                         const Bot::Remains after = Bot::LeftBehind();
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
                         for (const int32_t growth : {0, Level - 1}) {
                             int victories = 0;  // some are a matter of luck
                             for (const uint32_t seed : {1, 2, 3})
                                 victories += game.Play({.Level = Level, .Growth = growth, .Seed = seed}).Won;
                             notes << (victories >= 2 ? "won " : "lost ");
                         }
                     }),
                testing::ExitedWithCode(0), "");
    EXPECT_EQ(Read(1), "lost won ");
}

}  // namespace

/*
 * Plays thirty days in a row and demands steady progress, with something still left to reach at
 * the end.
 */
#include "server/Answer.h"
#include "tests/bot/Days.h"

// ./test --days shows the days one by one.
TEST(GrowthTest, WhoPlaysEachDayAndPaysNothingReachesSomethingForAMonth) {
    Server::Beginning::WithPlenty = false;
    const auto days = Bot::PlayDays(30);
    const auto steps = [&](size_t day) {
        const Bot::Day& one = days[day];
        return one.Story + one.Resources + one.Bosses + one.City + one.LineUp + one.Talents;
    };
    // Days count from 0, so the messages add 1. Each day is compared with the one two before,
    // which allows one idle day.
    for (size_t day = 2; day < days.size(); ++day) {
        EXPECT_GT(steps(day), steps(day - 2)) << "nothing new for two days, until day " << day + 1;
        EXPECT_GT(days[day].Stars, days[day - 1].Stars) << "day " << day + 1;
    }
    EXPECT_NE(days.back().Next, "") << "nothing is left to reach";
}

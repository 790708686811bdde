/*
 * Checks fields that go back to their start value when a battle or a player's session ends. The
 * fields are references to storage handed out by PerBattle and PerSession, and Lifetime resets
 * that storage behind them.
 */
#include <gmock/gmock.h>

#include "game/Framework/Data/Lifetime.h"

namespace {

struct State {
    static inline int32_t& Kills = PerBattle();
    static inline float& Speed = PerSession(1);
    static inline std::vector<std::string>& Names = PerSession(std::vector<std::string>{"Maren"});
    static inline std::shared_ptr<int>& Record = PerBattle([] { return std::make_shared<int>(5); });
};

}  // namespace

TEST(LifetimeTest, FieldsStartAnewWithTheirBattleOrTheirPlayer) {
    // A copy of the pointer, not of the number: the reset puts a new object with 5 into the field
    // and leaves this one alone.
    const auto record = State::Record;
    const auto change = [&] {
        State::Kills = 7;
        State::Speed = 2;
        State::Names.push_back("Ole");
        *State::Record = 9;
    };
    change();
    Lifetime::EndBattle();
    EXPECT_EQ(State::Kills, 0);
    EXPECT_EQ(State::Speed, 2);
    EXPECT_EQ(*State::Record, 5);
    EXPECT_EQ(*record, 9) << "whoever still holds the old record keeps it";
    change();
    // Ending the session resets the battle's fields too: Kills goes from 7 to 0.
    Lifetime::EndSession();
    EXPECT_EQ(State::Kills, 0);
    EXPECT_EQ(State::Speed, 1);
    EXPECT_THAT(State::Names, testing::ElementsAre("Maren"));
}

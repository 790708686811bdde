/*
 * Checks how player numbers, seat numbers and directions on the screen fit together. Seat numbers
 * are fixed for the table, while directions are relative to the player himself. The later tests
 * set seats either directly in the player data or through the seat data, which tells its events by
 * the dispatcher.
 */
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Framework/Data/Lifetime.h"
#include "tests/LogLines.h"

using namespace Varnok;
using enum SeatDirection;

namespace {

class SeatsTest : public testing::Test {
protected:
    SeatsTest() { EventDispatcher::Initialize(); }
    ~SeatsTest() override {
        EventDispatcher::Exit();
        Lifetime::EndSession();
    }
    // Writes the seat number straight into the player data, without entering through
    // GlobalSeatData. Tag 0 means the player himself.
    static void Sit(int32_t tag, int32_t seat) { GlobalPlayerData::GetPlayer(tag)->seatID = seat; }
    static SeatDirection Seen(SeatTag tag) {
        SeatDirection direction;
        EXPECT_TRUE(GlobalSeatData::FindDirectionByTag(tag, direction));
        return direction;
    }
    LogLines m_log{Engine::LogKind::Error};
};

}  // namespace

// Own number and zero are one tag: on the wire 100 becomes 0, and Own turns 0 back into 100. Other
// numbers such as 7 pass unchanged.
TEST_F(SeatsTest, ThePlayerIsKnownByHisNumberAndAsZero) {
    EXPECT_FALSE(SeatTag::Self().IsValid());
    GlobalPlayerData::RegisterSelf(100);
    EXPECT_EQ(SeatTag(0), SeatTag(100));
    EXPECT_EQ(SeatTag(100).Wire(), 0);
    EXPECT_EQ(SeatTag(0).Own(), 100);
    EXPECT_EQ(SeatTag(7).Wire(), 7);
    EXPECT_EQ(GlobalPlayerData::GetPlayer(0), GlobalPlayerData::GetSelf());

    const auto other = GlobalPlayerData::GetPlayer(7);  // he is new
    EXPECT_EQ(other->playerID, 7);
    EXPECT_THAT(GlobalPlayerData::GetOpponents(), testing::ElementsAre(other));
    EXPECT_FALSE(GlobalPlayerData::GetPlayer(-1));
    EXPECT_THAT(m_log.Take(), testing::ElementsAre("GlobalPlayerData get player -1 is invalid!"));
}

TEST_F(SeatsTest, EachPlayerSeesHimselfAtTheBottomAndTheOthersInOneOrder) {
    GlobalPlayerData::RegisterSelf(100);
    struct Case {
        int32_t Self;
        SeatDirection First, Second, Third;
    };
    // The next seat number, wrapping from 3 to 1, is on the left. For a player on seat 2 that puts
    // seat 3 left and seat 1 right.
    for (const auto& [self, first, second, third] :
         {Case{1, Bottom, Left, Right}, {2, Right, Bottom, Left}, {3, Left, Right, Bottom}}) {
        const SeatDirection seen[] = {first, second, third};
        Sit(0, self);
        for (int32_t seat = 1; seat <= 3; ++seat) {
            // One other player is enough, as he is moved to each remaining seat in turn.
            if (seat != self) Sit(7, seat);
            EXPECT_EQ(Seen(seat == self ? 0 : 7), seen[seat - 1]);
        }
    }
    SeatDirection direction;
    EXPECT_FALSE(GlobalSeatData::FindDirectionByTag(8, direction));  // he stands
    EXPECT_THAT(m_log.Take(), testing::ElementsAre("GlobalSeatData can't find the player direction: 8"));
}

TEST_F(SeatsTest, WhoeverLeavesIsStillSeatedWhenThisIsTold) {
    int32_t leaving = -1;
    // Looks the seat up while the event runs. Were it cleared before the event, the number 7 could
    // no longer be found.
    EventDispatcher::AddEventListener(FisheryEvents::SeatExit,
                                      [&](SeatDirection direction) { leaving = GlobalSeatData::IDOfSeat(direction); });
    SeatDirection empty;
    GlobalSeatData::Enter(Left, 7);
    EXPECT_TRUE(GlobalSeatData::FindEmptyDirection(empty));
    EXPECT_EQ(empty, Right);
    GlobalSeatData::Enter(Right, 8);
    EXPECT_FALSE(GlobalSeatData::FindEmptyDirection(empty));  // the one at the bottom is the player's own
    GlobalSeatData::Leave(Left);
    EXPECT_EQ(leaving, 7);
    EXPECT_EQ(GlobalSeatData::Count(), 1);
}

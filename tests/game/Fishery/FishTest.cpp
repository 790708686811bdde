/*
 * Checks how fish come into the water, how hits on them are judged and paid for, and how fish and
 * swarms are cleared away. Announced fish wait in FishManager until its ticks let them in. Hits go
 * out as a network message and take effect once the host has ticked.
 */
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "tests/game/Fishery/FisheryFixture.h"

using namespace Varnok;
using Engine::Entity;

namespace {

class FishTest : public Fishery {};

}  // namespace

TEST_F(FishTest, AnnouncedFishComeOneAFrameAndAsSoonAsTheyAreDue) {
    Kind(5, 2);
    const float now = SynchronizationTimeManager::GetServerTime();
    // The start is an offset from now. With -20 and a life of 10, fish 2 has been over for 10
    // seconds.
    const auto announce = [&](int32_t id, float from, float live) {
        FishManager::AddFish({id, 0, {.classifyID = 5, .liveTime = live, .serverTime = now + from}, {}});
    };
    announce(1, 1000, 10);  // not yet
    announce(2, -20, 10);   // over
    announce(3, 0, 10);
    announce(4, 0, 10);
    std::string came;
    for (int frame = 0; frame < 7; ++frame) {
        FishManager::Tick();
        came += std::to_string(FishManager::GetFishCount());
    }
    // Each digit is the count after one tick: none in the first two, then fish 3 and fish 4 with
    // one tick each.
    EXPECT_EQ(came, "0012222");
    EXPECT_EQ(World().Count(FishManager::FishDesc()), 2);

    // What is announced while ignoring is on is dropped, not kept for later: fish 5 doesn't come
    // with the tick after IgnoreOff.
    FishManager::IgnoreOn();
    announce(5, 0, 10);
    FishManager::IgnoreOff();
    FishManager::Tick();
    // An id of 0 is refused, with the one error that this test expects.
    FishManager::AddFish({0, 0, {.classifyID = 5}, {}});
    EXPECT_EQ(FishManager::GetFishCount(), 2);
    EXPECT_THAT(Errors(),
                testing::ElementsAre(testing::StartsWith("Add fish parameter is invalid: F( 0-0 ) fish( 5-")));

    FishManager::Clear();
    for (int frame = 0; frame < 3; ++frame) Frame();
    EXPECT_EQ(World().Count(Engine::All<FishTag>()), 0);
    EXPECT_EQ(FishManager::GetFishCount(), 0);
}

TEST_F(FishTest, TheHostDecidesWhichHitFishDieAndPaysForThem) {
    Kind(5, 1);
    Kind(6, 1000000);
    const Entity small = Fish(1, 5), great = Fish(2, 6);
    GlobalPlayerData::GetSelf()->currentMultiple = 3;
    // No fish has the id 77. It stays in the report and mustn't disturb the judgement of the other
    // two.
    NetworkMessageManager::SendHit(0, 9, {1, 2, 77}, {});
    EXPECT_FALSE(World().Has<DieTag>(small));
    Host->Tick();
    EXPECT_TRUE(World().Has<DieTag>(small));
    EXPECT_FALSE(World().Has<DieTag>(great));
    // The start of 1000, plus the value 1 times the multiple 3.
    EXPECT_EQ(Gold(0), 1003);
    EXPECT_EQ(FishManager::GetFishCount(), 1);
    EXPECT_THAT(
        Host->TakeReports(),
        testing::ElementsAre(R"({"ClassifyID":0,"VerifyID":9,"HitUniqueIDs":[1,2,77],"HitPositions":[],"ID":9001})"));

    // Fish 1 has been paid for already and fish 2 is worth too much to die, so the second player
    // gets nothing.
    Host->Judge(101, {1, 2});  // too late
    EXPECT_EQ(Gold(101), 1000);
}

TEST_F(FishTest, AnExhibitedSwarmGoesWithItsLeader) {
    const Engine::Query leaders = Engine::All<BoidTargetTag>();
    Kind(105, 1);
    FishManager::CreateExhibitionBoid(105, {4, "Hunt"}, 3, 1, true);
    Frame();
    EXPECT_FALSE(World().IsEmpty(leaders));
    FishManager::ClearBoid();
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_TRUE(World().IsEmpty(leaders));
}

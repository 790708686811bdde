/*
 * Tests what surrounds a boss: how its award is shared out, how its helpers arrive in parts, and
 * how a programme sends fish down the lines. Bosses are built from a piece of XML whose timeline
 * signals stand for a film, and results are read from the UI data or the entity world.
 */
#include "game/Fishery/Fish/Bosses.h"
#include "game/Fishery/Fish/FishPerformManager.h"
#include "game/Fishery/Swarms/Boids.h"
#include "game/World/Lines/LineManagers.h"
#include "tests/game/Fishery/WeaponFixture.h"

using namespace Varnok;

namespace {

class BossTest : public ArmedFishery {};

}  // namespace

TEST_F(BossTest, WhatItIsToWinIsDividedAmongTheHuntsThatAreStillToCome) {
    // The award of 60 is divided by the hunts left: 60 / 3 = 20 and 60 / 2 = 30. At 9 the last
    // signal, at 4, is long past, yet one hunt still counts, so the divisor never becomes zero.
    struct {
        float Passed;  // of its film, when the player joins
        int32_t Hunts, Average;
    } const cases[] = {{0, 3, 20}, {2, 2, 30}, {9, 1, 60}};
    Reload<BossBehaviorParameterManager>();
    for (const auto& joined : cases) {
        const auto boss =
            Add(R"(<Object name="Shark"><BossCommon m_BossID="104" m_Director="."/><TimelinePlayer><Tracks>
            <Item Name="Motion"><Signals><Item Time="3" Method="On"/></Signals></Item>
            <Item Name="SubTrack"><Signals><Item Time="1"/><Item Time="2"/><Item Time="4"/></Signals></Item>
            </Tracks></TimelinePlayer></Object>)")
                ->GetComponent<BossElement>();
        boss->RefreshParameter({.tag = 0,
                                .uniqueID = 7,
                                .classifyID = 104,
                                .verifyID = 8,
                                .expectAward = 60,
                                .currentTime = joined.Passed,
                                .liveTime = 10});
        boss->BehaviorBegin();
        BossUIManager::UIData data;
        ASSERT_TRUE(BossUIManager::FindData(7, data));
        EXPECT_EQ(data.awardCount, joined.Hunts);
        EXPECT_EQ(data.averageAward, joined.Average);
        // The UI data must go with the boss, or the next round would find the old entry under the
        // same id 7.
        boss->Object().Destroy();
        Pass(0.1);
        EXPECT_FALSE(BossUIManager::ExistData(7));
    }
}

TEST_F(BossTest, ItsHelpersComeInPartsThatGoOnWhereTheLastHasEnded) {
    for (const int32_t kind : {5, 6}) Kind(kind, 1);
    // Six helpers in two targets of different kinds, three in each.
    FishManager::AddTargetElement({.OwnerID = 7, .Targets = {{5, "Reef", 2, {1, 2, 3}}, {6, "Back", 2, {4, 5, 6}}}});
    std::string came;
    for (int part = 0; part < 4; ++part) {
        // Each call takes the next two ids. The second part crosses from one target to the other
        // and so makes two groups, "3 4"; the fourth finds nobody left.
        FishManager::CooperateBossBehavior(7, 3, 2, 10);
        for (const Engine::Entity group : World().Entities(Engine::All<BoidGroupComponent>())) {
            for (const int32_t id : World().Get<BoidGroupComponent>(group).properties->identifies)
                came += std::to_string(id);
            came += ' ';
            // Removed once noted, so that the next part shows only its own groups.
            World().Destroy(group);
        }
        came += "| ";
    }
    EXPECT_EQ(came, "12 | 3 4 | 56 | | ");
}

TEST_F(BossTest, AProgrammeSendsOneFishDownEachLineAndNoneThatHardlyLives) {
    Kind(5, 1);
    FishPerformManager::PerformElement row;
    row.classifyID = 5;
    // Far more fish than lines are asked for, but the number that comes is the number of lines.
    row.fishCount = 50;
    row.liveTime = 11;
    row.lineSpeed = 2;
    row.lineList = "Reef";
    row.Perform();
    // A life of exactly the minimum is already too short: this row is refused with the one error
    // expected below.
    row.liveTime = FishPerformManager::PerformElement::mc_MinLive;
    row.Perform();
    for (int frame = 0; frame < 60; ++frame) FishManager::Tick();
    EXPECT_EQ(FishManager::GetFishCount(), LineAddressManager::LoadLineCount("Reef"));
    EXPECT_THAT(Errors(), testing::ElementsAre(testing::StartsWith("PerformElement( 0 ) perform failed: line=Reef")));
}

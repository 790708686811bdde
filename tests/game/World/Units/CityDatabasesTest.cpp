/*
 * Tests the static databases of a city: resources with limits, buildings by kind, and the player's
 * name and formation as events change them. The fixture starts the event dispatcher before the
 * databases and ends them in reverse order, then closes the session, so that each test begins with
 * empty data.
 */
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/World/Units/CityDatabases.h"

using namespace Varnok;

namespace {

class CityDatabasesTest : public testing::Test {
protected:
    CityDatabasesTest() {
        EventDispatcher::Initialize();
        CoreDatabase::Initialize();
    }
    ~CityDatabasesTest() override {
        CoreDatabase::Exit();
        EventDispatcher::Exit();
        Lifetime::EndSession();
    }
};

}  // namespace

TEST_F(CityDatabasesTest, ResourcesFillUpToTheirLimit) {
    struct Case {
        int32_t Limit, Number, More;
        bool IgnoreLimit;
        int32_t Left, TooMuch;
    };
    int32_t id = 0;
    // 90 + 30 at a limit of 100 leaves 100 and returns 20 as too much; if the limit is ignored,
    // all 120 stay. A limit of -1 means none. 20 - 50 stops at 0 and returns nothing, and 150 - 20
    // stays at 130, since taking away doesn't cut down to the limit.
    for (const auto& [limit, number, more, ignore, left, tooMuch] : {Case{100, 90, 30, false, 100, 20},
                                                                     {100, 90, 30, true, 120, 0},
                                                                     {-1, 90, 30, false, 120, 0},
                                                                     {100, 20, -50, false, 0, 0},
                                                                     {100, 150, -20, false, 130, 0}}) {
        GameResDatabase::AddResource({++id, number, limit});
        EXPECT_EQ(GameResDatabase::IncreaseResourceNumber(id, more, ignore), tooMuch);
        EXPECT_EQ(ICitadelData::Current->GetResource(id)->number, left);
    }
    EXPECT_EQ(ICitadelData::Current->LimitedResources().size(), 4u);
    EXPECT_EQ(GameResDatabase::GetResource(77).id, -1);
}

TEST_F(CityDatabasesTest, BuildingsAreCountedByKind) {
    for (const auto& [id, kind, level] : {std::array{5, 1, 2}, {9, 1, 4}, {7, 2, 0}})
        BuildingDatabase::AddBuilding({id, kind, level});
    BuildingDatabase::UpdateBuildingLevel(5, 6);
    EXPECT_EQ(BuildingDatabase::GetBuildingNumber(1), 2);
    EXPECT_EQ(BuildingDatabase::GetBuildingHighestLevel(1), 6);
    EXPECT_EQ(BuildingDatabase::GetBuildingHighestLevel(3), -1);
    // The highest ID, not the one added last, which was 7.
    EXPECT_EQ(BuildingDatabase::GetLastUniqueID(), 9);
}

TEST_F(CityDatabasesTest, EventsChangeTheNameAndTheFormation) {
    EventDispatcher::TriggerEvent<std::string>(Events::DatabaseEvent::ChangePlayerName, "Maren");
    // The first formation becomes the default, and the second doesn't replace it.
    for (const int32_t id : {3, 5}) EventDispatcher::TriggerEvent(Events::DatabaseEvent::AdjustDefaultFormation, id);
    EXPECT_EQ(PlayerDatabase::GetSelf().name, "Maren");
    EXPECT_EQ(FormationDatabase::GetDefaultFormationID(), 3);
}

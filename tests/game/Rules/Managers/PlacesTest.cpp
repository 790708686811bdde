/*
 * Two kinds of places on the battlefield are checked against small tables written for each test:
 * grid cells, which have a side, an occupant and passers-by, and support spots, which are laid out
 * in rows for one side. The grid's picture is driven through events and read back from the mesh's
 * texture coordinates. Tables and managers are static, so the fixture clears them before and after
 * each test.
 */
#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Rules/Managers/BattleGrids.h"
#include "game/Rules/Managers/SupportSpots.h"
#include "tests/game/Basics/Text/TextFixture.h"
#include "tests/ProjectRoot.h"

using namespace Varnok;
using Engine::Vector2, Engine::Vector3;

namespace {

class PlacesTest : public TextTest {
protected:
    PlacesTest() {
        // Tables may still hold rows read by an earlier test; they are emptied first so that the
        // files written below count.
        ForgetTables();
        EventDispatcher::Initialize();
        // Read once in a run, by other tests too.
        std::filesystem::copy_file(ProjectRoot() + "/content/SwitchData.json", Path("SwitchData.json"));
        Write("BattleCommonData.xml", "<D><row><id>0</id><battleGridCellSize>2</battleGridCellSize></row></D>");
        Write("FieldData.xml",
              "<D><row><id>0</id><width>20</width><length>40</length><spotWidthFactor>0.5</spotWidthFactor>"
              "<spotLengthFactor>0.5</spotLengthFactor></row></D>");
        Write("SupportSpotData.xml",
              "<D><row><id>0</id><updateTime>1</updateTime><spotNumX>10</spotNumX><spotNumZ>2</spotNumZ></row></D>");
    }
    ~PlacesTest() override {
        // The grid manager goes before the dispatcher, the reverse of the order in which they were
        // set up.
        BattleGridManager::Exit();
        EventDispatcher::Exit();
        ForgetTables();
    }
    static void ForgetTables() {
        Data::BattleCommonData::ClearData();
        Data::FieldData::ClearData();
        Data::SupportSpotData::ClearData();
    }
};

struct Fighter final : IGridEntity {
    explicit Fighter(bool isFriend) : Friend(isFriend) {}
    bool IsFriend() const override { return Friend; }
    bool Friend;
};

}  // namespace

TEST_F(PlacesTest, CellsBelongToASideAndShowWhoComes) {
    BattleGridManager::Initialize(5, 3);
    const auto& grid = *BattleGridManager::GetGrid();
    const std::array<Engine::Value, 1> ours{true};
    // The neighbourhood is cut at the grid's edges and filtered by side: of the 5 columns only the
    // first two are ours, with 3 rows each. The middle column, where the search starts, isn't
    // among them.
    EXPECT_EQ(grid.GetFilterGridObject(2, 1, GridAdjoinMode::TwentyFive, ours).size(), 2u * 3);

    const auto object = Engine::SceneObject::Create("Grid");
    // The object sleeps while its components are added, so the grid wakes with its renderer
    // already in place. On waking it hides itself until the Show event.
    object->SetActive(false);
    const auto renderer = object->AddComponent<Engine::MeshRenderer>();
    object->AddComponent<BattleGrid>();
    object->SetActive(true);
    EXPECT_FALSE(object->IsActive());
    using Events = GridEvents<BattleGridObject>;
    EventDispatcher::TriggerEvent(Events::Show);
    EXPECT_TRUE(object->IsActive());

    const auto cell = grid.GetGridObject(Vector3(-3, 0, 0));  // the second column, the middle row
    const Fighter fighter(true), other(true), enemy(false);
    const auto quarter = [&] {
        EventDispatcher::TriggerEvent(Events::Change, {cell});
        // Each node has four texture coordinates in a row, and the texture is split into four
        // quarters across. The left edge of quarter 3 is at 0.75, and times 4 that gives 3.
        return renderer->Mesh->Uvs[static_cast<size_t>(cell->GetNodeIndex()) * 4 + 2].x * 4;  // its lower left corner
    };
    // The steps share one cell and build on each other, so their order matters. An enemy passing
    // by changes the picture but doesn't block the cell; an occupant does. The occupant can't
    // announce himself on his own cell, while a second friend can, without making it walkable.
    const struct {
        const char* Name;
        std::function<void()> Do;
        float Quarter;
        bool Walkable;
    } steps[] = {{"free", [] {}, 1, true},
                 {"of the other side", [&] { cell->AttachEntity(enemy), cell->PassbyOn(enemy, false); }, 2, true},
                 {"gone", [&] { cell->PassbyOff(enemy); }, 1, true},
                 {"taken", [&] { cell->OccupyOn(fighter); }, 0, false},
                 {"its own", [&] { EXPECT_FALSE(cell->PassbyOn(fighter, true)); }, 0, false},
                 {"may come", [&] { EXPECT_TRUE(cell->PassbyOn(other, true)); }, 3, false},
                 {"as new", [&] { cell->Reset(); }, 1, true}};
    for (const auto& [name, act, shown, walkable] : steps) {
        act();
        EXPECT_EQ(quarter(), shown) << name;
        EXPECT_EQ(cell->IsWalkable(), walkable) << name;
    }
}

TEST_F(PlacesTest, SupportStandsInEvenRowsOnItsSide) {
    SupportSpotCalculator ours, theirs, none;
    EXPECT_FALSE(none.GetBestSupportSpot());
    ours.Initialize(true);
    theirs.Initialize(false);
    none.FillSpots(3, 6, true);
    EXPECT_TRUE(none.Spots().empty());
    ASSERT_EQ(ours.Spots().size(), 8u);
    for (size_t i = 0; i < 8; ++i) {
        // Spots go column by column, two to a column: i = 5 is column 2, lower row, so x = -9 + 2
        // * 2 = -5 and z = -2.5. The other side has the same places with x mirrored.
        const Vector3 place(-9 + 2 * static_cast<float>(i / 2), 0, i % 2 ? -2.5f : 2.5f);
        EXPECT_LT(glm::length(ours.Spots()[i].m_Position - place), 1e-4f) << i;
        EXPECT_LT(glm::length(theirs.Spots()[i].m_Position - Vector3(-place.x, 0, place.z)), 1e-4f) << i;
    }
    ours.InitSpotsDebug();
    EXPECT_EQ(ours.CalculateBestSupportSpot(), ours.Spots()[0].m_Position);
    // The handle is taken before Clear empties the spots, to see afterwards that the marker itself
    // is gone. A frame has to pass before that is checked.
    const auto mark = ours.Spots()[0].m_ShowObj;
    ours.Clear();
    EXPECT_FALSE(ours.GetBestSupportSpot());
    Frames(1);
    EXPECT_FALSE(mark);
}

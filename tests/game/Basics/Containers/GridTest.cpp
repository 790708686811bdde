/*
 * Checks a grid of cells lying in the x and z plane of the world: turning positions into cells,
 * gathering groups around a cell, and filtering, replacing and resetting what cells hold. Most
 * grids here hold their own coordinates as text, so an expected list shows directly which cells
 * were visited and in which order.
 */
#include "game/Basics/Containers/Grid.h"

using namespace Varnok;
using Engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Cells named by their place, as "41" for x 4 and y 1.
std::string Name(GridArea&, int32_t x, int32_t y) {
    return std::to_string(x) + std::to_string(y);
}

struct Plot final : IGridObject {
    int Use = 0;
    void Reset() override { Use = 0; }
    bool Filter(std::span<const Engine::Value> conditions) const override { return Use == conditions[0].As<int>(); }
};

TEST(GridTest, FindsCellsByTheirPlaceInTheWorld) {
    // Ten by six cells of size 2 from (-10, -6) reach up to, but not including, x 10 and z 6.
    const Grid<std::string> grid(10, 6, 2, {-10, 0, -6}, Name);
    EXPECT_EQ(grid.GetGridObject(Vector3(-10, 5, -6)), "00");
    EXPECT_EQ(grid.GetGridObject(Vector3(9.99f, 0, 5.99f)), "95");
    int32_t x = 7, y = 7;
    // Just left of the edge has to round down to -1. Cutting off the fraction would give 0 and
    // wrongly hit the first column.
    EXPECT_FALSE(grid.GetGridPosition({-10.01f, 0, -6}, x, y));
    EXPECT_EQ(x, -1);
    EXPECT_EQ(y, 0);
    // This is far beyond what an int32_t can hold, so it must be sorted out without relying on the
    // converted number.
    EXPECT_EQ(grid.GetGridObject(Vector3(1e30f, 0, 0)), "");
    EXPECT_EQ(grid.GetCenterPosition(0, 0), Vector3(-9, 0, -5));
    EXPECT_EQ(grid.GetSymmetryGridX(4), 5);
    // Inside, x is mirrored as 10 - 1 - x, so 4 becomes 5. A column outside comes back unchanged.
    EXPECT_EQ(grid.GetSymmetryGridX(10), 10);
    // With true only x decides, so a y of 100 doesn't matter. Columns 0 to 4 are the half.
    EXPECT_TRUE(grid.ContainsHalfGrid(4, 100, true));
    EXPECT_FALSE(grid.ContainsHalfGrid(5, 0, true));
    EXPECT_THROW(Grid<std::string>(0, 5, 1, {}, Name), std::invalid_argument);
}

TEST(GridTest, GathersGroupsFromTheMiddleOutwards) {
    const Grid<std::string> grid(6, 6, 1, {}, Name);
    using enum GridAdjoinMode;
    EXPECT_THAT(grid.GetAdjoinGridObject(0, 0, Nine), ElementsAre("00", "10", "01", "11"));
    EXPECT_THAT(grid.GetAdjoinGridObject(2, 2, Four), ElementsAre("22", "32", "23", "33"));
    // Sixteen covers offsets from -1 to 2, taken in the order 0, 1, -1, 2 on each axis. From 4 the
    // offset 2 would be 6, outside the grid, so nine cells remain.
    EXPECT_THAT(grid.GetAdjoinGridObject(4, 4, Sixteen),
                ElementsAre("44", "54", "34", "45", "55", "35", "43", "53", "33"));
    EXPECT_EQ(grid.GetAdjoinGridObject(2, 2, TwentyFive).size(), 25u);
    EXPECT_THAT(grid.GetAdjoinGridObject(2, 2, GridAdjoinMode(7)), IsEmpty());
    EXPECT_THAT(grid.GetNeighborAndSelfGridObject(5, 5), ElementsAre("55", "45", "54", "44"));
    EXPECT_THAT(grid.GetFilterGridObject(2, 2, Nine, {}), IsEmpty()) << "plain values can't be filtered";
}

TEST(GridTest, ObjectsAreFilteredAndReset) {
    Grid<std::shared_ptr<Plot>> grid(3, 3, 1, {}, [](auto&, int32_t, int32_t) { return std::make_shared<Plot>(); });
    std::vector<int32_t> changes;
    grid.GridObjectChanged.Add([&](int32_t x, int32_t y) { changes.push_back(x * 10 + y); });
    const auto used = std::make_shared<Plot>();
    used->Use = 5;
    grid.SetGridObject(Vector3(1.5f, 0, 2.5f), used);
    // Column 3 is outside a grid three wide. The call is ignored and raises no event, so only 12
    // is noted.
    grid.SetGridObject(3, 0, used);
    EXPECT_THAT(changes, ElementsAre(12));
    const std::array<Engine::Value, 1> five{5};
    EXPECT_THAT(grid.GetFilterGridObject(1, 1, GridAdjoinMode::Nine, five), ElementsAre(used));
    // Resets the objects in place, so the cell still holds the same one afterwards.
    grid.GridObjectReset();
    EXPECT_EQ(used->Use, 0);
    EXPECT_EQ(grid.GetGridObject(1, 2), used);
}

}  // namespace

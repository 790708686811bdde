/*
 * Checks small helpers, each by tables or pairs of inputs and results: the search for a path on a
 * grid, the packing of unit ids, sets of states and the compression of texts. DrawnGrid turns rows
 * of text into a map for the search, and the other helpers are called directly.
 */
#include "game/Framework/Actors/UnitID.h"
#include "game/Framework/Utils/AStarPath.h"
#include "game/Framework/Utils/StateData.h"
#include "game/Framework/Utils/ZipHelper.h"

namespace {

// '#' can't be entered.
class DrawnGrid : public AStarPath {
public:
    // The base reads the sizes before the rows are moved into the member. There must be at least
    // one row.
    explicit DrawnGrid(std::vector<std::string> rows)
        : AStarPath(int(rows[0].size()), int(rows.size())), m_rows(std::move(rows)) {}
    // Places outside count as passable here, so the empty paths for -1 and 9 must come from the
    // search itself. Asking InMap first also keeps the indices in range.
    bool CanPass(int32_t x, int32_t z) const override { return !InMap(x, z) || m_rows[z][x] != '#'; }

private:
    std::vector<std::string> m_rows;
};

}  // namespace

TEST(AStarPath, FindsTheWayFromTheEndBack) {
    const struct {
        std::vector<std::string> Rows;
        POS Begin, End;
        std::vector<POS> Path;
    } cases[] = {
        {{"..."}, {0, 0}, {2, 0}, {{2, 0}, {1, 0}, {0, 0}}},
        {{"..."}, {1, 0}, {1, 0}, {{1, 0}}},
        {{".#."}, {0, 0}, {2, 0}, {}},
        {{"..#"}, {0, 0}, {2, 0}, {}},
        {{"..."}, {-1, 0}, {2, 0}, {}},
        {{"..."}, {0, 0}, {9, 0}, {}},
        // Up is tried before down, and what was found first wins.
        {{"...", ".#.", "..."}, {0, 1}, {2, 1}, {{2, 1}, {2, 0}, {1, 0}, {0, 0}, {0, 1}}},
    };
    for (const auto& [rows, begin, end, path] : cases) EXPECT_EQ(DrawnGrid(rows).FindPath(begin, end), path) << rows[0];
}

TEST(UnitID, PacksTypeAndNumberIntoOne) {
    // The type keeps 16 bits: -4000 becomes 65536 - 4000 = 61536. A number of -1 fills the lower
    // 32 bits and is shown as -1 again.
    const std::tuple<int, int, uint64_t, const char*> cases[] = {
        {1003, 25, (uint64_t(1003) << 32) + 25, "[t: 1003, id: 25]"},
        {-4000, 7, (uint64_t(61536) << 32) + 7, "[t: -4000, id: 7]"},
        {1003, -1, (uint64_t(1003) << 32) + 4294967295, "[t: 1003, id: -1]"},
    };
    for (const auto& [type, id, packed, text] : cases) {
        const UnitID unit(type, static_cast<uint64_t>(id));
        EXPECT_EQ(unit.value(), packed);
        EXPECT_EQ(UnitID(packed), unit);
        EXPECT_EQ(UnitID(packed).dump(), text);
    }
}

TEST(StateData, OpensAndClosesStatesWithinItsRange) {
    StateData states(9), other(9);
    // Made for 9 states, it still has room for number 15, but not for 16.
    EXPECT_TRUE(states.Open(15));
    EXPECT_FALSE(states.Open(16));
    EXPECT_FALSE(states.Compare(other));
    EXPECT_TRUE(other.Open(15));
    EXPECT_TRUE(states.Compare(other));
    EXPECT_TRUE(states.Close(15));
    EXPECT_FALSE(states.HasOpen());
    EXPECT_TRUE(StateData::HasState(INT32_MIN, INT32_MIN));
}

TEST(ZipTool, TextsComeBack) {
    EXPECT_EQ(ZipTool::DecompressText(ZipTool::CompressText("中文 text")), "中文 text");
    EXPECT_THROW(ZipTool::DecompressText("no Base64!"), std::runtime_error);
    const std::string zipped = ZipHelper::Compress("text");
    EXPECT_EQ(ZipHelper::Decompress("x" + zipped + "y", 1, zipped.size()), "text");
}

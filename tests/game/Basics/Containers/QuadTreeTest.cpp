/*
 * Checks how a rectangle is cut into numbered leaves and looked up by position, and which calls an
 * object attached to a leaf receives. The Flag objects write shows, hides and exits with their
 * leaf's number into the shared s_calls. That string must be cleared first and read after the tree
 * is gone.
 */
#include "game/Basics/Containers/QuadTree.h"

using namespace Varnok;
using Engine::Vector3;

namespace {

std::string s_calls;

struct Flag final : IQuadObject {
    void Initialize(const QuadNode& node) override { Name = std::to_string(node.ID); }
    void Exit() override { s_calls += "x" + Name; }
    bool Used() const override { return IsUsed; }
    void UseOn() override { IsUsed = true; }
    void UseOff() override { IsUsed = false; }
    void Show() override { s_calls += "s" + Name; }
    void Hide() override { s_calls += "h" + Name; }
    void ValidShow() override { s_calls += "v" + Name; }
    void InvalidShow() override { s_calls += "i" + Name; }
    std::string Name;
    bool IsUsed = false;
};

TEST(QuadTreeTest, NumbersItsPiecesAndFindsPlaces) {
    QuadTree tree;
    EXPECT_EQ(tree.Query({}), 0);
    tree.FillQuadTree(0, 10, 10, 10, 1);
    const std::map<int32_t, Vector3> centres{{1, {2.5f, 0, 2.5f}}, {2, {2.5f, 0, 7.5f}}, {3, {7.5f, 0, 2.5f}},
                                             {4, {7.5f, 0, 7.5f}}, {5, {0, 0, 0}},       {0, {0, 0, 0}}};
    for (const auto& [id, centre] : centres) EXPECT_EQ(tree.GetCenter(id), centre) << id;
    // x = 0 is inside but z = 0 is not: a piece holds its lower x edge and its upper z edge.
    EXPECT_EQ(tree.Query({0, 0, 10}), 2);
    EXPECT_EQ(tree.Query({0, 0, 0}), 0) << "the lower edge belongs to nobody";
    EXPECT_TRUE(tree.Contains(4, {5, 99, 10}));

    // Four levels give 4^4 = 256 leaves, which replace the four from before.
    tree.FillQuadTree(-3, 7, 16, 8, 4);
    EXPECT_EQ(tree.LeafNodes().size(), 256u);
    for (int32_t id = 1; id <= 256; ++id) {
        EXPECT_EQ(tree.Query(tree.GetCenter(id)), id);
        EXPECT_EQ(tree.Query(tree.GetRandomPos(id)), id);
    }
}

TEST(QuadTreeTest, ShowsWhatIsAttached) {
    s_calls.clear();
    {
        QuadTree tree;
        tree.FillQuadObject<Flag>();
        tree.FillQuadTree(0, 10, 10, 10, 0);
        tree.FillQuadObject<Flag>();
        tree.ShowQuadObject(1);
        tree.UseQuadObject(1, true);
        tree.ShowQuadObject(1);
        tree.TagQuadObject(1, false);
        tree.HideQuadObject(2);
        tree.FillQuadObject<Flag>();
    }
    // The two x1 come from the third fill, which replaces the object, and from the tree's end.
    EXPECT_EQ(s_calls, "s1i1x1x1");
}

}  // namespace

/*
 * Checks the geometry of rectangular obstacles and the snapshots that the world manager takes of
 * its entities. The geometry tests need no battle, but the second one writes static fields of
 * EntityWorldManager and puts them back at its end. The snapshot test runs on the Battle fixture
 * and ends the world itself.
 */
#include "game/World/Entities/UnitTags.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Vector2, Engine::Vector3;

TEST(MapObstacles, PositionsArePushedToTheNearestSide) {
    const RectObstacle wall{{0, 0}, {10, 4}, {}};
    // The wall covers x 0 to 10 and y 0 to 4, and the radius is 1. What is pushed ends 0.1 beyond
    // the radius: above the wall at 4 + 1 + 0.1 = 5.1.
    const struct {
        Vector2 From, To;
    } cases[] = {
        {{5, 4.5f}, {5, 5.1f}},        // within the radius above
        {{5, 2}, {5, -1.1f}},          // the middle goes down
        {{1, 2}, {-1.1f, 2}},          // left
        {{9.5f, 2}, {11.1f, 2}},       // right
        {{-1, 2}, {-1, 2}},            // on the border nothing moves
        {{0.5f, 0.5f}, {-1.1f, 0.5f}}  // equally near: sideways
    };
    for (const auto& [from, to] : cases) {
        Vector3 position(from, 6);
        wall.PushOut(position, 1);
        EXPECT_EQ(position, Vector3(to, 6)) << from.x << ", " << from.y;
    }
}

TEST(MapObstacles, NearMeansNearARectangleOrTheEdgeOfTheRange) {
    using Map = EntityWorldManager;
    Map::m_MainRectObstacles = {{{0, 0}, {10, 4}, {}}};
    EXPECT_TRUE(Map::IsPointInObstacles({10, 4}));
    EXPECT_FALSE(Map::IsPointInObstacles({10.1f, 4}));
    // The margin counts along each axis: 1 off on both is near, 1.2 off on one isn't.
    EXPECT_TRUE(Map::IsPointNearObstacles({11, 5}, {}));     // 1.4 beyond a corner
    EXPECT_FALSE(Map::IsPointNearObstacles({5, 5.2f}, {}));  // 1.2 above the middle

    Map::ms_MoveRange = {MoveRange::RangeType::Rectangle, {-20, -20, 20, 20}, 0, {}};
    EXPECT_TRUE(Map::IsPointNearObstacles({15, 15}, {20, 15, 0}));
    EXPECT_FALSE(Map::IsPointNearObstacles({15, 15}, {19.8f, 15, 0}));
    EXPECT_FALSE(Map::IsPointNearObstacles({21, 15}, {25, 15, 0}));  // outside already
    // Both fields are static, so later tests would still meet the wall and the range.
    Map::ms_MoveRange.InitClear();
    Map::m_MainRectObstacles.clear();
}

namespace {
struct Strength {
    int Value = 0;
};
class WorldSnapshotTest : public Battle {};
}  // namespace

TEST_F(WorldSnapshotTest, SnapshotsHoldWhatTakesPartInTheBattle) {
    const auto add = [](int value, const Engine::ComponentTypes& types) {
        const Engine::Entity entity = World().Create(types);
        World().Add(entity, Strength{value});
        return entity;
    };
    const Engine::Entity living = add(1, Engine::TypesOf<ClickTag>());
    // Only the excluded RemoveTag keeps this one out; the query without exclusion counts it and
    // gives 2. The disabled one is in neither.
    add(2, Engine::TypesOf<ClickTag, RemoveTag>());
    World().SetEnabled(add(3, Engine::TypesOf<ClickTag>()), false);
    const auto found = EntityWorldManager::QueryComponent<ClickTag, Strength>(Engine::TypesOf<RemoveTag>());
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(std::get<1>(found[0]).Value, 1);
    EXPECT_EQ(std::get<2>(found[0]), living);
    EXPECT_EQ((EntityWorldManager::QueryEntitiesByComponent<ClickTag, Strength>().size()), 2u);

    EntityWorldManager::Exit();
    // The 5 must give way to the default 0: a failed read resets its output.
    Strength value{5};
    EXPECT_FALSE(EntityWorldManager::TryGetComponent(living, value));
    EXPECT_EQ(value.Value, 0);
    EXPECT_FALSE(EntityWorldManager::Exists());
}

/*
 * Checks what moves objects in the world: movers, aim prediction, transform behaviours, a leaning
 * model, numbered splines and the search for paths on a grid. Time is a manual clock, so a test
 * decides how long a frame lasts and can compute the expected place by hand. The path tests need
 * no scene; they draw a map as rows of text and compare the cells of the way found.
 */
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/World/Movement/MovePredictor.h"
#include "game/World/Movement/Movers.h"
#include "game/World/Movement/PathFinding.h"
#include "game/World/Movement/SplineController.h"
#include "game/World/Movement/TransformBehaviours.h"

using namespace Varnok;
using Engine::Ref, Engine::SceneObject, Engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class MovementTest : public testing::Test {
protected:
    ~MovementTest() override { Engine::Scenes::Reset(); }
    // Runs a single frame that lasts all these seconds, so a mover must cope with a frame that
    // goes far past its end.
    void Pass(double seconds) {
        Clock.Advance(seconds);
        Engine::Frame::Run();
    }
    Engine::Time::Manual Clock;
    Ref<SceneObject> Object = SceneObject::Create("Object");
};

TEST_F(MovementTest, MoversArriveInTimeOnTheirOwnWays) {
    const auto linear = Object->AddComponent<LinearMover>();
    Object->SetPosition({0, 0, 2});
    linear->Destination({0, 0, 12}, 2, false);
    linear->Moving();
    // The scale stays 0 for the rest of this test, so all the moves below run on unscaled time.
    // From z = 2 to 12 in 2 seconds, one second leads to 7.
    Engine::Time::SetScale(0);
    Pass(1);
    EXPECT_EQ(Object->Position(), Vector3(0, 0, 7)) << "also in a pause";
    // 2.5 seconds have passed for a move of 2; it stops at its destination and doesn't overshoot.
    Pass(1.5);
    EXPECT_EQ(Object->Position(), Vector3(0, 0, 12));
    Object->SetPosition({0, 0, 0});
    Pass(1);
    EXPECT_EQ(Object->Position(), Vector3(0)) << "the move has ended";
    // The duration passed is 0, yet the object doesn't jump: half a second later it has gone 5 of
    // the 10.
    linear->Destination({10, 0, 0}, 0, true);
    linear->Moving();
    Pass(0.5);
    // An object that is given back gets this message, which ends a move under way.
    Object->SendMessage("OnRevert");
    Pass(1);
    EXPECT_EQ(Object->Position(), Vector3(5, 0, 0)) << "stopped half-way";

    const auto thrown = SceneObject::Create("Thrown");
    const auto arc = thrown->AddComponent<ArcMover>();
    arc->m_HVOffset = {0, 0.5f};
    arc->Destination({0, 0, 10}, 1, false);
    arc->Moving();
    Pass(0.5);
    // The way is a circle's arc. With a distance of 10 and an offset of 0.5, the centre lies 5
    // below the middle, so the radius is the root of 5 * 5 + 5 * 5 = 50 and the top is about 2.07
    // high.
    EXPECT_NEAR(thrown->Position().y, std::sqrt(50.0f) - 5, 1e-4) << "above the middle of the way";
    Pass(0.6);
    EXPECT_EQ(thrown->Position(), Vector3(0, 0, 10));
}

TEST_F(MovementTest, PredictsWhereATargetWillBe) {
    // The predictor keeps its target statically, so it is emptied before and after the test.
    MovePredictor::Exit();
    Vector3 aim;
    MovePredictor::Register(1, 1, {10, 0, 0});
    // A single known position gives no speed yet, so there is no prediction.
    EXPECT_FALSE(MovePredictor::PredictPosition(1, {}, 5, 0, aim));
    MovePredictor::Register(1, 2, {10, 0, 3});
    ASSERT_TRUE(MovePredictor::PredictPosition(1, {10, 0, -1}, 5, 0, aim));
    // The target went 3 in one second. The shot needs 4 / (5 - 3) = 2 seconds, in which the target
    // goes 6 further, from z = 3 to 9.
    EXPECT_EQ(aim, Vector3(10, 0, 9)) << "the shot catches up 4 with a speed of 2";
    // A shot of speed 1 is slower than the target. The call still succeeds, but aims at the last
    // known position.
    EXPECT_TRUE(MovePredictor::PredictPosition(1, {10, 0, -1}, 1, 0, aim));
    EXPECT_EQ(aim, Vector3(10, 0, 3)) << "never caught";
    MovePredictor::Register(2, 2, {});
    EXPECT_FALSE(MovePredictor::PredictPosition(1, {}, 5, 0, aim)) << "one target at a time";
    MovePredictor::Exit();
}

TEST_F(MovementTest, ObjectsTakeTheirPlacesAndMoveWhileLentOut) {
    const auto parked = SceneObject::CreateParked("Template");
    const auto init = parked->AddComponent<InitTransform>();
    init->m_Location = {1, 2, 3};
    init->m_EulerAngles = {0, 90, 0};
    init->m_Scale = {2, 2, 2};
    parked->SetParent(Object.Get());
    // The set place isn't taken at once but by the next frame, whereas the scale curve below
    // applies its first value immediately.
    EXPECT_EQ(parked->Position(), Vector3(0));
    const auto rotate = Object->AddComponent<ConstantRotate>();
    rotate->m_RotSpeed = {0, 90, 0};
    const auto grown = SceneObject::CreateParked("Grown");
    grown->AddComponent<CurveScale>()->m_Curve = {{0, 0}, {0.5f, 1}};
    grown->SetParent(nullptr);
    EXPECT_EQ(grown->LocalScale(), Vector3(0));
    Pass(0.1);
    EXPECT_EQ(parked->Position(), Vector3(1, 2, 3));
    EXPECT_EQ(parked->Forward(), Vector3(1, 0, 0));
    EXPECT_EQ(parked->LocalScale(), Vector3(2));
    // The rotation waits for OnBorrow, so the 0.1 seconds have not turned the object.
    EXPECT_EQ(Object->Forward(), Vector3(0, 0, 1));

    for (const auto& object : {Object, grown}) object->BroadcastMessage("OnBorrow");
    Pass(0.25);
    // The curve goes from 0 to 1 in half a second, so a quarter of a second is half the size.
    EXPECT_EQ(grown->LocalScale(), Vector3(0.5f));
    Pass(0.25);
    // 90 degrees a second for half a second make 45.
    EXPECT_NEAR(Object->Angles().y, 45, 1e-3);
    grown->BroadcastMessage("OnRevert");
    EXPECT_EQ(grown->LocalScale(), Vector3(0));
}

TEST_F(MovementTest, AModelLeansWhereItsTargetGoes) {
    EventDispatcher::Initialize();
    const auto model = Object->AddComponent<ModelLookAtTarget>();
    model->m_ModelParent = SceneObject::Create("Parent");
    model->m_ModelNode = SceneObject::Create("Node", model->m_ModelParent.Get());
    const auto lean = [&](Vector3 position) {
        EventDispatcher::TriggerEvent(Events::TargetEvent::Movement, position);
        return model->m_ModelNode->LocalAngles().z;
    };
    EXPECT_NEAR(lean({1, 0, 0}), 90, 1e-3);
    EXPECT_EQ(model->m_ModelParent->Forward(), Vector3(1, 0, 0));
    // The same position twice gives no direction, so the lean from before has to stay.
    EXPECT_NEAR(lean({1, 0, 0}), 90, 1e-3) << "it stands still";
    // Angles are read from 0 to 360, so a lean of -90 shows as 270.
    EXPECT_NEAR(lean({-1, 0, 0}), 270, 1e-3);
    EventDispatcher::Exit();
}

TEST_F(MovementTest, SplinesAreNumbered) {
    const auto lines = Object->AddComponent<SplineController>();
    lines->ResetSplines("Lane", 2);
    const auto old = lines->Splines()[0];
    // Index 0 is already in use, so this leaves two splines; only the next call, without an index,
    // adds a third and gives it the number 2.
    lines->AddSpline("Boss", 0);
    lines->AddSpline("Boss");
    ASSERT_EQ(lines->Splines().size(), 3u);
    EXPECT_EQ(lines->Splines()[2]->Name(), "SPBoss_2");
    lines->RemoveSpline(1);
    // Removing a spline doesn't renumber those after it: the one at place 1 still has the index 2.
    EXPECT_EQ(lines->Splines()[1]->Index, 2);
    lines->ClearSplines();
    EXPECT_FALSE(old);
}

// --- Paths

struct Cell final : IPathNode {
    Cell(int32_t x, int32_t y, bool walkable) : X(x), Y(y), Walkable(walkable) {}
    bool IsWalkable() const override { return Walkable; }
    int32_t GetGridX() const override { return X; }
    int32_t GetGridY() const override { return Y; }
    int32_t GetNodeIndex() const override { return 0; }
    int32_t X, Y;
    bool Walkable;
};

// A map of rows, with # for blocked cells. The cells are squares of size 1 from (0, 0) on.
std::string PathOn(const std::vector<std::string>& rows, Engine::Vector2Int from, Engine::Vector2Int to) {
    const Grid<std::shared_ptr<Cell>> grid(
        static_cast<int32_t>(rows[0].size()), static_cast<int32_t>(rows.size()), 1, {},
        [&](auto&, int32_t x, int32_t y) { return std::make_shared<Cell>(x, y, rows[size_t(y)][size_t(x)] != '#'); });
    PathFindManager::SetPathGrid(grid);
    // One finder serves all the maps, so nothing of an earlier search may leak into the next.
    static PathFinding finding;
    std::string path;
    // Start and goal lie off the centres of their cells, while the way found goes through centres,
    // hence the 0.5 checked below. A cell is written as two digits, column and row, so maps must
    // stay below ten cells each way.
    for (const Vector3& place : finding.FindPath({from.x + 0.2f, 0, from.y + 0.7f}, {to.x + 0.9f, 0, to.y + 0.1f})) {
        EXPECT_EQ(place.x - std::floor(place.x), 0.5f);
        path += std::to_string(static_cast<int>(place.x)) + std::to_string(static_cast<int>(place.z)) + " ";
    }
    return path;
}

TEST(PathFindingTest, FindsTheCheapestWay) {
    EXPECT_EQ(PathOn({"....", "...."}, {0, 0}, {3, 0}), "00 10 20 30 ");
    EXPECT_EQ(PathOn({".#", "#."}, {0, 0}, {1, 1}), "00 11 ") << "across the corner";
    // Two diagonals round the end of the wall cost about 2 * 1.41 + 2 = 4.83, against 6 for the
    // way with straight steps only.
    EXPECT_EQ(PathOn({".#..", ".#..", "...."}, {0, 0}, {2, 0}), "00 01 12 21 20 ");
    EXPECT_EQ(PathOn({"#.."}, {0, 0}, {2, 0}), "00 10 20 ") << "out of a blocked cell";
    // No way is an empty list: for a blocked goal, a closed wall, a goal equal to the start, and a
    // goal outside the map.
    EXPECT_EQ(PathOn({"..#"}, {0, 0}, {2, 0}), "");
    EXPECT_EQ(PathOn({".#.", ".#."}, {0, 0}, {2, 1}), "");
    EXPECT_EQ(PathOn({"..."}, {1, 0}, {1, 0}), "");
    EXPECT_EQ(PathOn({"..."}, {1, 0}, {7, 0}), "");
}

}  // namespace

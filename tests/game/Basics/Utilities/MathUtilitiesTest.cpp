/*
 * Checks the numeric helpers of the game with inputs whose results can be worked out by hand:
 * geometry, colliders, packed directions, easing, curves, shots, walks along lines and random
 * draws. Results are compared exactly where the arithmetic allows it and within a tolerance
 * elsewhere. Random input comes from generators with fixed seeds, so a failure can be repeated.
 * The random helpers draw from one shared source, which their fixture seeds before a test starts,
 * so the order of the tests doesn't change the numbers.
 */
#include <set>

#include "engine/Contacts/Collider.h"
#include "engine/Core/Format.h"
#include "engine/Render/Sprites.h"
#include "game/Basics/Utilities/CurveUtils.h"
#include "game/Basics/Utilities/EcsUtils.h"
#include "game/Basics/Utilities/ExUtils.h"
#include "game/Basics/Utilities/GeometryUtils.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Basics/Utilities/TrajectoryUtils.h"
#include "game/Basics/Utilities/VectorUtils.h"

using namespace Varnok;
using Engine::Quaternion, Engine::Vector2, Engine::Vector3, Engine::Vector4;
using testing::ElementsAre;

namespace {

TEST(EcsUtilsTest, KnowsItsWayOnTheGround) {
    Vector2 one, two;
    // Seen from (2, 0), the tangent points lie where the cosine is radius over distance, 1/2. A
    // point inside the circle has no tangents and gives false.
    ASSERT_TRUE(Utils::GetTangent2D({2, 0}, {0, 0}, 1, one, two));
    EXPECT_LT(glm::distance(one, Vector2(0.5f, 0.8660254f)) + glm::distance(two, Vector2(0.5f, -0.8660254f)), 1e-5f);
    EXPECT_FALSE(Utils::GetTangent2D({0.5f, 0}, {0, 0}, 1, one, two));
    EXPECT_TRUE(Utils::IsLeft({0, 0, 1}, {-1, 0, 0}));
    // The length is that of the part of the first vector at right angles to the second: against
    // the x axis, (3, 4, 0) leaves 4, not its own length 5 or its projection 3.
    EXPECT_FLOAT_EQ(Utils::GetLengthV1ToV2({3, 4, 0}, {10, 0, 0}), 4);
    EXPECT_LT(glm::distance(EcsUtils::RotateAroundPivot({2, 0, 0}, {1, 0, 0}, {0, 0, Engine::Pi / 2}), {1, 1, 0}),
              1e-5f);

    const Segment2D across{{0, 0}, {4, 4}};
    for (const auto& [other, meets] : {std::pair(Segment2D{{0, 4}, {4, 0}}, true),
                                       {Segment2D{{4, 4}, {9, 0}}, true},   // at an end
                                       {Segment2D{{1, 1}, {2, 2}}, false},  // on the same line
                                       {Segment2D{{0, 4}, {1, 3}}, false}})
        EXPECT_EQ(across.IsIntersecting(other), meets) << other.b.x;

    int32_t index = 0;
    float lerp = 0;
    EcsUtils::CalculateLerpIndex(0.6f, 5, index, lerp);
    EXPECT_EQ(index, 2);
    EXPECT_NEAR(lerp, 0.4f, 1e-5f);
    EXPECT_EQ(Utils::IntLerp(10, 0, 0.55f), 5);
    std::vector<int> list{1, 2, 3, 4};
    // Removal doesn't keep the order: the last element fills the gap, so taking out index 1 leaves
    // 1, 4, 3. Indexes 4 and -1 are outside the list and change nothing.
    for (const int at : {1, 4, -1}) Utils::ListRemoveAt(list, at);
    EXPECT_THAT(list, ElementsAre(1, 4, 3));
}

TEST(EcsUtilsTest, MakesTheNearestBodyOfAMesh) {
    using EcsUtils::ColliderType;
    Engine::Mesh mesh;
    // The extents give half sizes 3, 4, 1 about (0, 0, 1), and a sphere takes the largest, 4, on
    // all axes. The first triangle spans 2 by 4 and the first two span 3 by 4, which tells
    // Triangle and Quad from bodies around the whole mesh.
    mesh.Positions = {{0, 0, 0}, {2, 0, 0}, {0, 4, 0}, {3, 4, 0}, {-3, -4, 2}};
    mesh.Indices = {0, 1, 2, 1, 3, 2, 2, 3, 4};
    Engine::Mesh upright;
    // Two points without triangles are enough for a capsule. The longest half size, 5, lies along
    // z and gives a round body, whose other sides take the larger of 1 and 2. The first mesh is
    // longest along y, and its capsule isn't round.
    upright.Positions = {{-1, -2, 0}, {1, 2, 10}};
    const struct {
        const Engine::Mesh& Of;
        ColliderType Type;
        bool Round;
        Vector3 HalfSize, Centre;
    } cases[] = {
        {mesh, ColliderType::Convex, false, {3, 4, 1}, {0, 0, 1}},
        {mesh, ColliderType::Sphere, true, {4, 4, 4}, {0, 0, 1}},
        {mesh, ColliderType::Capsule, false, {3, 4, 3}, {0, 0, 1}},
        {upright, ColliderType::Capsule, true, {2, 2, 5}, {0, 0, 5}},
        {mesh, ColliderType::Triangle, false, {1, 2, 0}, {1, 2, 0}},
        {mesh, ColliderType::Quad, false, {1.5f, 2, 0}, {1.5f, 2, 0}},
        {mesh, ColliderType::Box, false, {3, 4, 1}, {0, 0, 1}},
    };
    for (const auto& one : cases) {
        const Engine::Collider body = EcsUtils::CreateCollider(one.Of, one.Type);
        EXPECT_TRUE(body.Round == one.Round && body.HalfSize == one.HalfSize && body.Centre == one.Centre)
            << static_cast<int>(one.Type);
    }
    EXPECT_THROW(EcsUtils::CreateCollider(mesh, static_cast<ColliderType>(6)), std::invalid_argument);
}

TEST(VectorUtilsTest, DirectionsSurviveTheirPacking) {
    Engine::Random random(3);
    float coarse = 1, fine = 1;  // the cosine of the greatest error
    for (int i = 0; i < 2000; ++i) {
        const Vector3 d = random.OnUnitSphere();
        // The coarse form comes back turned a quarter about the y axis, so it is compared with (z,
        // y, -x) and not with the direction itself.
        const Vector3 turned(d.z, d.y, -d.x);
        coarse = std::min(coarse, glm::dot(turned, VectorUtils::DecodeFloat3(VectorUtils::EncodeFloat(d))));
        if (d.z < -0.5f) continue;  // the fine form is for what faces the viewer
        fine = std::min(fine, glm::dot(d, VectorUtils::DecodeHoudiniFloat3(VectorUtils::EncodeHoudiniFloat(d))));
    }
    EXPECT_GT(coarse, 0.89f);
    EXPECT_GT(fine, 0.94f);
    EXPECT_EQ(VectorUtils::EncodeFloat(Vector2(15, 15)), 1);
}

TEST(VectorUtilsTest, WritesAndReadsVectors) {
    // Halves go to the even neighbour: 2.5 becomes 2, while 3.5 becomes 4. A small negative such
    // as -0.4 is written as 0, without a sign.
    EXPECT_EQ(VectorUtils::ConvertString(Vector2(2.5f, -2.5f)), "2,-2");
    EXPECT_EQ(VectorUtils::ConvertString(Vector3(3.5f, 0.4f, -0.4f)), "4,0,0");
    EXPECT_EQ(VectorUtils::ConvertStringByMultiple(Vector2(1.25f, 0.5f), 100), "125,50");
    EXPECT_EQ(VectorUtils::ConvertVector2ByMultiple("125,50", 100), Vector2(1.25f, 0.5f));
    EXPECT_EQ(VectorUtils::ConvertVector3Int("1,-2,3,4"), Engine::Vector3Int(1, -2, 3));
    for (const char* text : {"", "1", "1,", "1,x"})
        EXPECT_THROW(VectorUtils::ConvertVector2(text), std::invalid_argument) << text;
}

TEST(GeometryUtilsTest, FieldsOfViewFitTogether) {
    EXPECT_NEAR(GeometryUtils::CalculateFieldOfViewVtoH(10, 90, 1), 90, 1e-4);
    EXPECT_NEAR(GeometryUtils::CalculateFieldOfViewVtoH(0, 60, 16.0f / 9), 91.49, 0.01);
    // A round trip: 20 · tan 25° ≈ 9.33, and atan(9.33 / 20) leads back to 25. The minus sign of
    // the distance must not reach the angle.
    const float half = GeometryUtils::CalculateHalfFrustumHeight(-20, 50);
    EXPECT_NEAR(GeometryUtils::CalculateHalfFieldOfView(20, 2 * half), 25, 1e-4);
    // The z difference is dropped before the length is taken, so (3, 4) is divided by 5. Equal
    // points have no direction and give zero.
    EXPECT_EQ(DirectionUtils::Convert2D({}, {3, 4, 5}), Vector3(0.6f, 0.8f, 0));
    EXPECT_EQ(DirectionUtils::Convert3D({1, 2, 3}, {1, 2, 3}), Vector3(0));
}

TEST(CurveUtilsTest, EasingStaysBetween0And1) {
    EXPECT_EQ(CurveUtils::Linear(0.8f, 2), 1);
    EXPECT_EQ(CurveUtils::Linear(-1), 0);
    EXPECT_EQ(CurveUtils::RaiseFastToSlow(0.5f), 0.9375f);
    EXPECT_EQ(CurveUtils::RaiseFastToSlow(0.5f, 1.5f), 1);
    EXPECT_EQ(CurveUtils::Bezier1(1.5f, 1, 2, 3, 7), 7);
}

// The curves join without a bend: value, tangent and curvature agree at the knots.
TEST(CurveUtilsTest, SmoothControlPointsJoin) {
    Engine::Random random(5);
    for (const size_t count : {3, 4, 9})
        for (const bool looped : {false, true}) {
            SCOPED_TRACE(Engine::Format("{0} knots, looped {1}", count, looped));
            std::vector<Vector4> knot, ctrl1(count), ctrl2(count);
            for (size_t i = 0; i < count; ++i) knot.emplace_back(random.Float(), random.Float(), random.Float(), i);
            (looped ? CurveUtils::CalculateSmoothControlPointsLooped : CurveUtils::CalculateSmoothControlPoints)(
                knot, ctrl1, ctrl2);
            // An open line is checked at its inner knots, which have a segment on both sides. On a
            // closed one the first knot finds its predecessor at the end of the list.
            for (size_t i = looped ? 0 : 1; i < (looped ? count : count - 1); ++i) {
                const size_t before = (i + count - 1) % count;
                const Vector4 in = knot[i] - ctrl2[before], out = ctrl1[i] - knot[i];
                // The second derivative goes with knot − 2·ctrl2 + ctrl1 where a cubic segment
                // ends and with knot − 2·ctrl1 + ctrl2 where the next begins. Both contain the
                // knot, so it is left out, as is the common factor 6.
                const Vector4 bendIn = ctrl1[before] - 2.0f * ctrl2[before], bendOut = ctrl2[i] - 2.0f * ctrl1[i];
                // A closed line is only nearly smooth where it begins.
                const float tolerance = looped ? 0.1f : 1e-4f;
                EXPECT_LT(glm::length(in - out), tolerance) << i;
                EXPECT_LT(glm::length(bendIn - bendOut), 2 * tolerance) << i;
            }
        }
    std::vector<Vector4> two{Vector4(0), Vector4(3)}, first(2), second(2);
    CurveUtils::CalculateSmoothControlPoints(two, first, second);
    EXPECT_NEAR(first[0].x, 0.99999f, 1e-6);
    EXPECT_NEAR(second[0].x, 1.99998f, 1e-6);
}

TEST(TrajectoryUtilsTest, ShotsMeetMovingTargets) {
    struct Case {
        const char* What;
        Vector3 Velocity;
        float Time;
    };
    // The target starts 10 away and the shot flies at 5. A negative time means no hit: fleeing at
    // 10 gives the root -2, a meeting in the past, because 10 + 10 · (-2) = -10 is as far off as 5
    // · 2. Fleeing aside at 10 has no root at all, and the answer is -1.
    for (const Case& each : std::initializer_list<Case>{{"stands still", {0, 0, 0}, 2},
                                                        {"comes nearer", {-5, 0, 0}, 1},
                                                        {"flees aside, too fast", {0, 10, 0}, -1},
                                                        {"flees too fast", {10, 0, 0}, -2},
                                                        {"flees as fast as the shot", {5, 0, 0}, -1}}) {
        const float time = TrajectoryUtils::CalculateMoveTime({10, 0, 0}, each.Velocity, 5);
        EXPECT_NEAR(time, each.Time, 1e-5) << each.What;
        const float away = glm::length(Vector3(10, 0, 0) + each.Velocity * time);
        EXPECT_TRUE(time < 0 || std::abs(away - 5 * time) < 1e-4f) << each.What;
    }
}

TEST(TrajectoryUtilsTest, WalksAlongALine) {
    const std::vector<Vector3> line{{0, 0, 0}, {1, 0, 0}, {2, 0, 0}};
    struct Case {
        float Distance;
        int32_t From, Index;
        float X;
    };
    for (const Case& each : std::initializer_list<Case>{
             {0.25f, 0, 0, 0.25f}, {1, 0, 1, 1}, {1.5f, 0, 1, 1.5f}, {5, 0, 2, 2}, {0.5f, 1, 1, 1.5f}}) {
        const auto place =
            TrajectoryUtils::EvaluateLineIndex(each.Distance, each.From, line[static_cast<size_t>(each.From)], line);
        ASSERT_TRUE(place);
        EXPECT_EQ(place->Index, each.Index) << each.Distance;
        EXPECT_EQ(place->Position, Vector3(each.X, 0, 0)) << each.Distance;
    }
    for (const int32_t from : {2, 99, -7}) EXPECT_FALSE(TrajectoryUtils::EvaluateLineIndex(1, from, line[2], line));
    EXPECT_FALSE(TrajectoryUtils::EvaluateLineIndex(0, 0, line[1], line)) << "already there";

    // Here the line is a ring. From the start, 5.5 covers 2 to the end, 2 back to the start and 1
    // to the middle point; the remaining 0.5 gives index 1 and x 1.5.
    const auto round = TrajectoryUtils::CalculateLineIndex(5.5f, 2, line[0], line);
    EXPECT_EQ(round.Index, 1);
    EXPECT_EQ(round.Position, Vector3(1.5f, 0, 0));

    EXPECT_EQ(TrajectoryUtils::CalculateLineLength(std::array{Vector3(0), Vector3(3, 4, 0), Vector3(3, 4, 12)}), 17);
    EXPECT_EQ(TrajectoryUtils::CalculateLineLength(std::array{Vector3(0), Vector3(3, 4, 0)}), 5);
    EXPECT_EQ(TrajectoryUtils::CalculateLineLength({}), 1);
}

TEST(TrajectoryUtilsTest, TurnsOnTheWay) {
    const std::vector<Vector3> line{{0, 0, 0}, {0, 0, 2}, {2, 0, 2}};
    std::vector<Quaternion> rotates;
    ASSERT_TRUE(TrajectoryUtils::FillRotates(line, rotates));
    // Of the 3 to walk, 2 reach the corner and 1 is half of the second leg. The heading has by
    // then turned halfway from +z to +x, not all at once at the corner.
    const auto place = TrajectoryUtils::EvaluateClipIndex(3, 0, line[0], rotates[0], line, rotates);
    ASSERT_TRUE(place);
    EXPECT_EQ(place->Position, Vector3(1, 0, 2));
    EXPECT_EQ(place->Rotation * Vector3(0, 0, 1), glm::normalize(Vector3(1, 0, 1)));
    EXPECT_FALSE(TrajectoryUtils::FillRotates(std::span(line).first(1), rotates));
    EXPECT_EQ(rotates.size(), 3u);
}

TEST(ExUtilsTest, Numbers) {
    const std::array bounds{10, 20, 30};
    // A bound belongs to the range above it, and the index is that of the upper bound. The last
    // bound, 30, is therefore in no range.
    const auto range = ExUtils::FindContainRange(bounds, 10);
    ASSERT_TRUE(range);
    EXPECT_EQ(std::tuple(range->Index, range->Lower, range->Upper), std::tuple(1, 10, 20));
    EXPECT_FALSE(ExUtils::FindContainRange(bounds, 30));
    int32_t index = 4;
    EXPECT_TRUE(ExUtils::IndexLoop(index, 5));
    EXPECT_EQ(index, 0);
    EXPECT_FALSE(ExUtils::IndexLoop(index, 0));
    EXPECT_EQ(ExUtils::FixedLineMoveDistance(-25, 10), -5);
    EXPECT_EQ(ExUtils::FixedLineMoveDistance(25, 0), 25);
}

TEST(ExUtilsTest, ArcsAndMirrors) {
    float time = 0;
    // The flight time is 10 / 5 = 2. Rising against -10 for half of it needs 10 upwards. The
    // sideways part is (10 + 0.11) / 2 = 5.055, so 0.11 lengthens the way but not the time.
    EXPECT_EQ(ExUtils::CalculateArcForce({}, {10, 0, 0}, time, 5, 0.11f, -10), Vector3(5.055f, 10, 0));
    EXPECT_EQ(time, 2);
    const Vector4 level(0, 1, 0, -3);
    EXPECT_EQ(Engine::TransformPoint(ExUtils::CalculateReflectionMatrix(level), {1, 5, 2}), Vector3(1, 1, 2));
    // The local point is scaled by 2, turned and then moved by (1, 1, 1). The target's extra
    // height of 4 is ignored, so forward becomes +x and x ends at 1 + 2.
    EXPECT_EQ(ExUtils::TransformLocalToWorldByLookAt({2, 2, 2}, {1, 1, 1}, {9, 5, 1}, {0, 0, 1}), Vector3(3, 1, 1));
}

// --- Chances

class RandomUtilsTest : public testing::Test {
protected:
    RandomUtilsTest() { RandomUtils::GenerateSeedRandomGenerator(11); }
    // Whether the call leaves the shared source as it was.
    template <class F>
    static bool NeedsNoDraw(F&& call) {
        // The source is copied before the call and again after it; equal next numbers show that
        // nothing was drawn. Drawing from copies keeps the check itself from moving the shared
        // source on.
        Engine::Random copy = Engine::SharedRandom();
        call();
        return copy.Next() == Engine::Random(Engine::SharedRandom()).Next();
    }
};

TEST_F(RandomUtilsTest, NumbersKeepToTheirRange) {
    for (int i = 0; i < 1000; ++i) {
        const int32_t below = RandomUtils::GetRandomInt(-10);
        EXPECT_TRUE(below > -10 && below <= 0) << below;
        const float swapped = RandomUtils::GetRandomFloat(5, 1);
        EXPECT_TRUE(swapped >= 1 && swapped < 5) << swapped;
        const Vector3 ring = RandomUtils::GetRandomVector3InAnnularFanShaped(2, 3, 0, 90, 7);
        EXPECT_TRUE(ring.x >= 0 && ring.z >= -1e-5f && ring.y == 7) << Engine::ToText(ring);
        EXPECT_NEAR(std::hypot(ring.x, ring.z), 2.5f, 0.5001f);
    }
    // A call without a real choice must not draw, or it would shift the numbers that later callers
    // get from the shared source.
    EXPECT_TRUE(NeedsNoDraw([] {
        EXPECT_EQ(RandomUtils::GetRandomInt(5, 5), 5);
        EXPECT_EQ(RandomUtils::GetRandomInt(7, 3), 3);
        EXPECT_EQ(RandomUtils::GetRandomFloat(2, 2), 2);
        EXPECT_EQ(RandomUtils::GetRandomElement(std::vector<std::string>{"only"}), "only");
        EXPECT_EQ(RandomUtils::GetRandomIntByList({}), std::nullopt);
        RandomUtils::GetRandomPositionOffset({1, 1, 1});
    }));
    EXPECT_EQ(RandomUtils::GetRandomColor(300).a, 1);
}

TEST_F(RandomUtilsTest, IndexesAreDifferentAndKeysComeByWeight) {
    std::vector<int32_t> indexes{99};
    // A refused request leaves the list alone, so 99 survives both. Success replaces the old
    // content.
    EXPECT_FALSE(RandomUtils::GetRandomIndexes(5, 10, indexes));
    EXPECT_FALSE(RandomUtils::GetRandomIndexes(10, 10, indexes, -1));
    EXPECT_THAT(indexes, ElementsAre(99));
    ASSERT_TRUE(RandomUtils::GetRandomIndexes(9, 10, indexes, 0));
    const std::set<int32_t> different(indexes.begin(), indexes.end());
    EXPECT_EQ(different.size(), 9u);
    EXPECT_TRUE(*different.begin() >= 0 && *different.rbegin() < 10);

    std::map<int32_t, int32_t> drawn;
    // The weights sum to 4, so 9 should come in three quarters of 4000 draws and 8 not at all. The
    // margin of 150 is over five standard deviations of about 27.
    for (int i = 0; i < 4000; ++i) ++drawn[RandomUtils::GetProbabilityInt(std::map<int, int>{{7, 1}, {8, 0}, {9, 3}})];
    EXPECT_EQ(drawn.size(), 2u);
    EXPECT_NEAR(drawn[9], 3000, 150);
    EXPECT_EQ(RandomUtils::GetProbabilityInt(std::map<int, int>{}), 0);
    EXPECT_THROW(RandomUtils::GetProbabilityInt(std::map<int, int>{{1, INT32_MAX}, {2, 1}}), std::overflow_error);
}

TEST_F(RandomUtilsTest, RatesAreChances) {
    float result = 5;
    EXPECT_TRUE(NeedsNoDraw([&] {
        EXPECT_TRUE(RandomUtils::RateOriginalSuccess(1.2f, &result));
        EXPECT_EQ(result, 1);
        EXPECT_FALSE(RandomUtils::RateFormulaSuccess(0.5f, &result, 2, -1));
        EXPECT_EQ(result, 0);
    }));
    int successes = 0;
    // The rate is multiplied first and then added to: 0.1 × 2 + 0.1 = 0.3, or 1200 of 4000. The
    // other order would give 1600.
    for (int i = 0; i < 4000; ++i) successes += RandomUtils::RateFormulaSuccess(0.1f, nullptr, 2, 0.1f);
    EXPECT_NEAR(successes, 1200, 120);
}

}  // namespace

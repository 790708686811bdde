/*
 * Checks rotations, matrices, smoothing, curves and boxes against known answers and against
 * identities that hold for any input. Results are mostly compared by what they do to a vector,
 * because different angles or parts can describe the same rotation or matrix. Random inputs come
 * from fixed seeds, so a failure repeats.
 */
#include "engine/Core/Curve.h"
#include "engine/Core/Random.h"

using namespace Engine;

namespace {
// Compares by distance, so the tolerance covers all three axes together.
void ExpectNear(Vector3 a, Vector3 b, float tolerance = 1e-4f) {
    EXPECT_LT(glm::length(a - b), tolerance)
        << a.x << " " << a.y << " " << a.z << " / " << b.x << " " << b.y << " " << b.z;
}
}  // namespace

TEST(Math, RotationsFollowTheAxesOfTheWorld) {
    // x right, y up, z forward: a quarter turn about y takes forward to right, about x forward to down.
    ExpectNear(Rotate(FromEuler({0, 90, 0}), Axis::Forward), Axis::Right);
    ExpectNear(Rotate(FromEuler({90, 0, 0}), Axis::Forward), -Axis::Up);
    ExpectNear(Rotate(FromEuler({0, 0, 90}), Axis::Right), Axis::Up);
    // z first, then x, then y.
    ExpectNear(Rotate(FromEuler({90, 90, 90}), Axis::Right), Axis::Right);
    // Angles come back between 0 and 360: -30 as 330 and 400 as 40.
    ExpectNear(ToEuler(FromEuler({-30, 400, 10})), {330, 40, 10}, 1e-3f);
    // A quaternion of zeros has no direction and counts as no rotation.
    const Quaternion zeros(0, 0, 0, 0);
    ExpectNear(Rotate(zeros, {1, 2, 3}), {1, 2, 3});
    ExpectNear(ToEuler(zeros), {});
}

TEST(Math, RotationIdentitiesHoldForRandomAndAwkwardDirections) {
    Random random(3);
    const Vector3 awkward[] = {Axis::Up, -Axis::Up, Axis::Forward, -Axis::Forward, -Axis::Right};
    for (int i = 0; i < 500; ++i) {
        // The first 25 rounds pair each of the five axis directions with each, which includes
        // equal and opposite ones, where the axis of the turn is not determined. Later rounds are
        // random.
        const Vector3 a = i < 25 ? awkward[i % 5] : random.OnUnitSphere(),
                      b = i < 25 ? awkward[i / 5] : random.OnUnitSphere();
        ExpectNear(Rotate(FromToRotation(a * 3.0f, b), a), b, 2e-3f);
        ExpectNear(Rotate(LookRotation(a, b), Axis::Forward), a, 2e-3f);
        // What was up stays on the upper side.
        EXPECT_GT(glm::dot(Rotate(LookRotation(a, b), Axis::Up), b), -2e-3f);

        // Each tenth pitch is exactly 90 degrees. There the other two angles turn about the same
        // axis and cannot be told apart, so the check below compares the rotations and not the
        // angles.
        const Vector3 angles{i % 10 == 0 ? 90 : random.Float(-89, 89), random.Float(0, 360), random.Float(0, 360)};
        const Quaternion rotation = FromEuler(angles), again = FromEuler(ToEuler(rotation));
        ExpectNear(Rotate(rotation, a), Rotate(again, a), 5e-3f);

        // Length and direction are blended apart: lengths 2 and 4 meet at 3, and equal dot
        // products mean the direction lies halfway.
        const Vector3 between = Slerp(a * 2.0f, b * 4.0f, 0.5f);
        EXPECT_NEAR(glm::length(between), 3, 1e-3f);
        EXPECT_NEAR(glm::dot(between, a), glm::dot(between, b), 1e-2f);
    }
    // The short way from 350 to 30 is 40 degrees, and a quarter of it ends at 360, which is
    // straight ahead.
    ExpectNear(Rotate(Slerp(FromEuler({0, 350, 0}), FromEuler({0, 30, 0}), 0.25f), Axis::Forward), Axis::Forward);
}

TEST(Math, PlacementsComeBackFromTheirMatrices) {
    Random random(4);
    for (int i = 0; i < 200; ++i) {
        // Scales include a mirrored x in even rounds and a flat z in each seventh.
        const Placement placement{random.InsideUnitSphere() * 50.0f,
                                  FromEuler(random.OnUnitSphere() * 180.0f),
                                  {i % 2 ? 2.0f : -2.0f, random.Float(0.1f, 3), i % 7 ? 1.0f : 0.0f}};
        const Matrix4 matrix = Compose(placement);
        const Vector3 point = random.OnUnitSphere();
        ExpectNear(TransformPoint(matrix, point),
                   placement.Position + Rotate(placement.Rotation, placement.Scale * point));
        // Compared by effect, as a mirrored or flat matrix does not determine its parts uniquely.
        ExpectNear(TransformPoint(Compose(Decompose(matrix)), point), TransformPoint(matrix, point), 1e-3f);
    }
}

TEST(Math, SmoothDampArrivesWithoutOvershootAtAnyFrameRate) {
    for (const float step : {0.001f, 0.016f, 0.1f, 1.0f}) {
        float value = 0, velocity = 0;
        Vector3 place, speed;
        for (float time = 0; time < 10; time += step) {
            const float next = SmoothDamp(value, 10, velocity, 0.5f, step);
            // The value may neither fall back nor pass the target, even with a step of 1 s, twice
            // the smoothing time.
            EXPECT_GE(next, value);
            EXPECT_LE(next, 10);
            value = next;
            place = SmoothDamp(place, {0, 10, 0}, speed, 0.5f, step);
        }
        EXPECT_NEAR(value, 10, 1e-2f);
        ExpectNear(place, {0, value, 0}, 1e-2f);
    }
    float velocity = 0;
    // At a top speed of 5, a step of 0.1 s can cover 0.5 at most.
    EXPECT_LE(SmoothDamp(0, 1000, velocity, 0.1f, 0.1f, 5), 0.5f);
}

TEST(Math, CurvesPassThroughTheirKeysWithTheirSlopes) {
    // A parabola is reproduced exactly from its slopes.
    const Curve curve({{2, 4, 4, 4}, {0, 0, 0, 0}, {3, 9, 6, 6}});
    for (const float t : {0.0f, 0.5f, 1.7f, 2.0f, 2.9f}) EXPECT_NEAR(curve.Evaluate(t), t * t, 1e-5f);
    // Outside its keys the curve holds the value of the nearest one.
    EXPECT_EQ(curve.Evaluate(-1), 0);
    EXPECT_EQ(curve.Evaluate(7), 9);
    EXPECT_EQ(Curve().Evaluate(1), 0);
    const float endless = std::numeric_limits<float>::infinity();
    // An endless slope makes a step: the value stays 1 until the next key is reached.
    EXPECT_EQ(Curve({{0, 1, 0, endless}, {1, 5, 0, 0}}).Evaluate(0.99f), 1);
}

TEST(Math, BoundsTouchAndGrow) {
    Bounds box = Bounds::FromMinMax({0, 0, 0}, {2, 2, 2});
    EXPECT_TRUE(box.Contains({2, 2, 0}));
    EXPECT_FALSE(box.Contains({2.1f, 1, 1}));
    // Given as centre and half size, this box spans x from 2 to 4 and touches at 2, which counts.
    // The next one starts at 3.
    EXPECT_TRUE(box.Intersects({{3, 1, 1}, {1, 1, 1}}));
    EXPECT_FALSE(box.Intersects({{4, 1, 1}, {1, 1, 1}}));
    box.Include({5, 1, -1});
    EXPECT_EQ(box.Min(), Vector3(0, 0, -1));
    EXPECT_EQ(box.Max(), Vector3(5, 2, 2));
}

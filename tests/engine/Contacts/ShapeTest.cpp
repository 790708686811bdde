/*
 * Compares Overlap, Sweep and Body with a second, simpler geometry. Placed makes a random collider
 * and gives it out twice: as a Body for the engine and as an Outline for the judge. OutlineOf
 * builds the outline and Meet decides whether two of them touch; a sweep is judged by moving an
 * outline in small steps. Cases too close for float precision are left out.
 */
#include <random>

#include "engine/Contacts/Body.h"

using namespace Engine;

// Judges shapes anew, in another way: by corners and edges, in double precision.
namespace {

using Point = glm::dvec2;

struct Outline {
    std::vector<Point> Corners;  // of a box, counter-clockwise; a disc has just its centre
    double Radius = 0;
    // The range along z, which Meet checks apart from the flat outline.
    double Low, High;
};

// Scales, then turns, then moves. The growth is added after scaling, so a half size of 1 at scale
// 2 with growth 0.01 becomes 2.01; a negative growth shrinks.
Outline OutlineOf(const Collider& collider, Vector3 position, double angle, double scale, double growth) {
    const double c = std::cos(angle), s = std::sin(angle);
    const Point middle =
        Point(position)
        + scale * Point(c * collider.Centre.x - s * collider.Centre.y, s * collider.Centre.x + c * collider.Centre.y);
    const double z = position.z + scale * collider.Centre.z, depth = scale * collider.HalfSize.z + growth;
    Outline outline{{}, 0, z - depth, z + depth};
    if (collider.Round) {
        outline.Corners = {middle};
        outline.Radius = scale * collider.HalfSize.x + growth;
        return outline;
    }
    const double x = scale * collider.HalfSize.x + growth, y = scale * collider.HalfSize.y + growth;
    // This order runs counter-clockwise, which Inside needs.
    for (const Point& p : {Point(x, y), Point(-x, y), Point(-x, -y), Point(x, -y)})
        outline.Corners.push_back(middle + Point(c * p.x - s * p.y, s * p.x + c * p.y));
    return outline;
}

// Positive when b points to the left of a, zero when they are parallel.
double Cross(Point a, Point b) {
    return a.x * b.y - a.y * b.x;
}

// Inside means not to the right of any edge; a point on an edge counts. A disc's single corner
// passes the loop, as its edge has no length, and is turned down by the size at the end.
bool Inside(Point p, const std::vector<Point>& corners) {
    for (size_t i = 0; i < corners.size(); ++i)
        if (Cross(corners[(i + 1) % corners.size()] - corners[i], p - corners[i]) < 0) return false;
    return corners.size() > 2;
}

// Distance to the nearest point of the edge from a to b. For a disc both ends are the same point,
// and the check for a zero length avoids dividing by it: from (3, 4) to (0, 0) it gives 5.
double Distance(Point p, Point a, Point b) {
    const Point edge = b - a;
    const double along = dot(edge, edge) > 0 ? std::clamp(dot(p - a, edge) / dot(edge, edge), 0.0, 1.0) : 0;
    return length(p - a - along * edge);
}

bool Meet(const Outline& a, const Outline& b) {
    if (a.High < b.Low || b.High < a.Low) return false;
    // One corner of each is enough: if a shape lies wholly within the other, all of its corners
    // do, and otherwise the edges below meet.
    if (Inside(a.Corners[0], b.Corners) || Inside(b.Corners[0], a.Corners)) return true;
    for (size_t i = 0; i < a.Corners.size(); ++i)
        for (size_t j = 0; j < b.Corners.size(); ++j) {
            const Point a1 = a.Corners[i], a2 = a.Corners[(i + 1) % a.Corners.size()];
            const Point b1 = b.Corners[j], b2 = b.Corners[(j + 1) % b.Corners.size()];
            // For edges that do not cross, the shortest way between them starts at one of the four
            // ends.
            const double near =
                std::min({Distance(a1, b1, b2), Distance(a2, b1, b2), Distance(b1, a1, a2), Distance(b2, a1, a2)});
            if (near <= a.Radius + b.Radius) return true;
            // Edges can cross like a plus sign with all ends far apart; then each edge has the
            // ends of the other on opposite sides.
            if (Cross(a2 - a1, b1 - a1) * Cross(a2 - a1, b2 - a1) < 0
                && Cross(b2 - b1, a1 - b1) * Cross(b2 - b1, a2 - b1) < 0)
                return true;
        }
    return false;
}

// A collider somewhere near the origin, turned and scaled, and the same for the judge.
struct Placed {
    explicit Placed(std::mt19937& generator, bool round) {
        std::uniform_real_distribution<float> any(-1, 1), size(0.1f, 1);
        const Vector3 centre(any(generator), any(generator), any(generator));
        Shape = round ? Collider::Cylinder(size(generator), size(generator), centre)
                      : Collider::Box({size(generator), 2 * size(generator), size(generator)}, centre);
        Position = {any(generator), any(generator), any(generator) / 2};
        Angle = 3 * any(generator);
        Scale = 2 * size(generator);
    }
    Body Real() const { return Body(Shape, Position, glm::angleAxis(Angle, Vector3(0, 0, 1)), Scale); }
    Outline Judged(double growth, Vector3 moved = {}) const {
        return OutlineOf(Shape, Position + moved, Angle, Scale, growth);
    }
    Collider Shape;
    Vector3 Position;
    float Angle, Scale;
};

class ContactsShapes : public testing::TestWithParam<std::tuple<bool, bool>> {};

TEST_P(ContactsShapes, MeetsWhenAndWhereItsCornersAndEdgesSay) {
    const auto [firstRound, secondRound] = GetParam();
    std::mt19937 generator(7);
    int overlaps = 0, touches = 0;
    for (int i = 0; i < 3000; ++i) {
        const Placed a(generator, firstRound), b(generator, secondRound);
        // Judged once slightly grown and once slightly shrunk. If the answers differ, the shapes
        // only just touch, and rounding could decide either way.
        const bool meets = Meet(a.Judged(1e-5), b.Judged(0));
        if (meets != Meet(a.Judged(-1e-5), b.Judged(0))) continue;  // too near to call
        ASSERT_EQ(Overlap(a.Real(), b.Real()), meets) << "pair " << i;
        overlaps += meets;

        if (i % 10) continue;
        // Goes half as far again as the other's position, a little off the straight line, so
        // sweeps both hit and graze.
        const Vector3 motion = (b.Position - a.Position) * 1.5f + Vector3(0.3f, -0.2f, 0.1f);
        constexpr int Steps = 1000;
        // Becomes the first step at which the judge sees a touch, or 1001 if there is none.
        int step = 0;
        while (step <= Steps && !Meet(a.Judged(0, motion * (float(step) / Steps)), b.Judged(0))) ++step;
        const auto touch = Sweep(a.Real(), motion, b.Real());
        if (!touch || step > Steps) {
            // Only a graze shorter than a step may go unseen by one of the two.
            EXPECT_FALSE(touch && Meet(a.Judged(-0.01, motion * touch->Fraction), b.Judged(-0.01))) << "pair " << i;
            EXPECT_GT(step, Steps) << "pair " << i;
            continue;
        }
        ++touches;
        // Allows two steps, 0.002: a touch first seen at step 400 must have a fraction of 0.4
        // within that.
        EXPECT_NEAR(touch->Fraction, double(step) / Steps, 2.0 / Steps) << "pair " << i;
        // The normal faces against the motion, except where the shapes already met at the start.
        EXPECT_TRUE(step == 0 || dot(touch->Normal, motion) < 0) << "pair " << i;
    }
    // Too few hits would mean that the comparisons above had hardly tested anything.
    EXPECT_GT(overlaps, 200);
    EXPECT_GT(touches, 50);
}
// Runs all four pairings of disc and box, in both orders, since either may be the one that moves.
INSTANTIATE_TEST_SUITE_P(, ContactsShapes, testing::Combine(testing::Bool(), testing::Bool()));

TEST(ContactsBody, IsTheSameFromATransformAndFromItsMatrix) {
    const Collider collider = Collider::Box({1, 2, 20}, {0.5f, 0.25f, 0});
    const Quaternion turned = glm::angleAxis(0.7f, Vector3(0, 0, 1)),
                     flipped = glm::angleAxis(float(M_PI), Vector3(0, 1, 0));
    for (const Quaternion& rotation : {turned, flipped, Quaternion()}) {
        const Body body(collider, {3, 4, 5}, rotation, 2);
        // Scale applies first, then rotation, then the move, the same order as in the constructor
        // above.
        const Matrix4 matrix =
            glm::translate(Matrix4(1), {3, 4, 5}) * glm::mat4_cast(rotation) * glm::scale(Matrix4(1), Vector3(2));
        const Body same(collider, matrix);
        EXPECT_LT(length(body.Centre - same.Centre), 1e-5f);
        EXPECT_LT(length(body.HalfSize - same.HalfSize), 1e-5f);
        EXPECT_LT(length(body.Axis - same.Axis), 1e-5f);
    }
    // Half a turn about y takes the collider's centre from 0.5 to -0.5 along x: 3 - 0.5 = 2.5.
    EXPECT_NEAR(Body(collider, {3, 4, 5}, flipped).Centre.x, 2.5f, 1e-5f);
    // Old records hold an all-zero rotation for none.
    EXPECT_NEAR(Body(collider, {3, 4, 5}, Quaternion(0, 0, 0, 0)).Centre.x, 3.5f, 1e-5f);
}

}  // namespace

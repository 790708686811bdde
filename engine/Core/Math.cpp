/*
 * Does the engine's vector, rotation, spring, matrix and curve maths on top of GLM. Rotations are
 * normalized on the way in, and a direction too short to normalize becomes a zero vector, which
 * the rotation builders test for. FromEuler and ToEuler share one order of turns, as Compose and
 * Decompose share one order of scale, rotation and position, so each pair has to change together.
 */
#include "engine/Core/Math.h"

#include "engine/Core/Curve.h"

namespace Engine {
namespace {
constexpr float NearlyZero = 1e-5f;

// Some direction at a right angle to `v`.
Vector3 Perpendicular(Vector3 v) {
    // Crosses with x or y, whichever `v` leans on less, so that the two are not parallel: x for
    // (0, 1, 0), y for (1, 0, 0).
    return Normalize(glm::cross(v, std::abs(v.x) < std::abs(v.y) ? Axis::Right : Axis::Up));
}

float PositiveAngle(float radians) {
    const float degrees = radians * RadiansToDegrees, positive = degrees < 0 ? degrees + 360 : degrees;
    return positive < 360 ? positive : 0;  // a tiny negative angle is rounded up to 360
}
}  // namespace

bool Bounds::Contains(Vector3 point) const {
    return glm::all(glm::lessThanEqual(glm::abs(point - Centre), Extents));
}

bool Bounds::Intersects(const Bounds& other) const {
    // Boxes meet when, on each axis, their centres are no further apart than their half sizes
    // together: half sizes 1 and 2 still touch at a distance of 3.
    return glm::all(glm::lessThanEqual(glm::abs(other.Centre - Centre), Extents + other.Extents));
}

float Lerp(float a, float b, float t) {
    return a + (b - a) * Clamp01(t);
}
Vector2 Lerp(Vector2 a, Vector2 b, float t) {
    return a + (b - a) * Clamp01(t);
}
Vector3 Lerp(Vector3 a, Vector3 b, float t) {
    return a + (b - a) * Clamp01(t);
}
Colour Lerp(const Colour& a, const Colour& b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

Vector2 Normalize(Vector2 v) {
    const float length = glm::length(v);
    return length > NearlyZero ? v / length : Vector2();
}
Vector3 Normalize(Vector3 v) {
    const float length = glm::length(v);
    return length > NearlyZero ? v / length : Vector3();
}
Quaternion Normalize(Quaternion q) {
    const float length = glm::length(q);
    return length > 0 ? q / length : Quaternion();
}

Vector3 Rotate(Quaternion rotation, Vector3 v) {
    return Normalize(rotation) * v;
}

Quaternion AngleAxis(float degrees, Vector3 axis) {
    const Vector3 direction = Normalize(axis);
    // Vector equality is approximate, but a normalized direction has length 1, so only the zero
    // for a too short axis matches.
    return direction == Vector3() ? Quaternion() : glm::angleAxis(degrees * DegreesToRadians, direction);
}

Quaternion FromEuler(Vector3 degrees) {
    // The rightmost factor acts first.
    return AngleAxis(degrees.y, Axis::Up) * AngleAxis(degrees.x, Axis::Right) * AngleAxis(degrees.z, Axis::Forward);
}

Vector3 ToEuler(Quaternion rotation) {
    const glm::mat3 m = glm::mat3_cast(Normalize(rotation));  // m[column][row]
    // In FromEuler's order the z column is (cos x sin y, -sin x, cos x cos y), so its middle entry
    // depends on x alone.
    const float sine = -m[2][1];
    if (std::abs(sine) > 0.999999f) {
        // Looking straight up or down, turns about y and z are the same: all of it is given to y.
        return {PositiveAngle(std::copysign(Pi / 2, sine)), PositiveAngle(std::atan2(-m[0][2], m[0][0])), 0};
    }
    // asin keeps x within 90 degrees of level, so the factor cos x is positive and cancels inside
    // each atan2. Angles may come back in another form: (100, 0, 0) returns as (80, 180, 180),
    // which is the same rotation.
    return {PositiveAngle(std::asin(sine)), PositiveAngle(std::atan2(m[2][0], m[2][2])),
            PositiveAngle(std::atan2(m[0][1], m[1][1]))};
}

Quaternion LookRotation(Vector3 forward, Vector3 up) {
    const Vector3 z = Normalize(forward);
    if (z == Vector3()) return {};
    const Vector3 x = Normalize(glm::cross(up, z));
    // `forward` runs along `up`, or `up` is zero, so there is no sideways direction to build on.
    if (x == Vector3()) return FromToRotation(Axis::Forward, z);
    // The columns are where x, y and z end up. Swapping the cross product's operands would mirror
    // the matrix, and it would no longer be a rotation.
    return Normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

Quaternion FromToRotation(Vector3 from, Vector3 to) {
    const Vector3 a = Normalize(from), b = Normalize(to);
    if (a == Vector3() || b == Vector3()) return {};
    const float cosine = glm::dot(a, b);
    // For opposite directions both 1 + cosine and the cross product vanish, so a half turn about
    // some perpendicular axis is used.
    if (cosine < -0.999999f) return AngleAxis(180, Perpendicular(a));
    const Vector3 axis = glm::cross(a, b);
    // (1 + cosine, cross product) points the same way as the half-angle quaternion, so normalizing
    // it is enough. At 90 degrees, w = 1 and an axis part of length 1 both become 0.707.
    return Normalize(Quaternion(1 + cosine, axis.x, axis.y, axis.z));
}

Quaternion Slerp(Quaternion a, Quaternion b, float t) {
    return Normalize(glm::slerp(Normalize(a), Normalize(b), Clamp01(t)));
}

Vector3 Slerp(Vector3 a, Vector3 b, float t) {
    const float lengthA = glm::length(a), lengthB = glm::length(b);
    if (lengthA <= NearlyZero || lengthB <= NearlyZero) return Lerp(a, b, t);
    const Quaternion turn = Slerp(Quaternion(), FromToRotation(a, b), t);
    // Halfway from (2, 0, 0) to (0, 4, 0) this gives length 3 at 45 degrees.
    return Rotate(turn, a / lengthA) * Lerp(lengthA, lengthB, t);
}

namespace {
// One step of a critically damped spring; the exponential is replaced by a close fraction that stays stable at any
// frame rate.
template <class V, class Length>
V DampedStep(V current, V target, V& velocity, float smoothTime, float deltaTime, float maxSpeed, Length length) {
    if (deltaTime <= 0) return current;
    smoothTime = std::max(0.0001f, smoothTime);
    const float omega = 2 / smoothTime, x = omega * deltaTime;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);

    V change = current - target;
    const float farthest = maxSpeed * smoothTime, distance = length(change);
    // Shortening the distance caps the speed, and `end` moves nearer to match. With an infinite
    // `maxSpeed` this never applies.
    if (distance > farthest) change *= farthest / distance;
    const V end = current - change;
    // `pull` needs the old velocity, so it comes before the update. From 0 at rest towards 10,
    // with smoothTime 1 and deltaTime 0.1, omega is 2, decay about 0.819 and pull -2; the velocity
    // becomes 3.28 and the result 0.17.
    const V pull = (velocity + change * omega) * deltaTime;
    velocity = (velocity - pull * omega) * decay;
    return end + (change + pull) * decay;
}
}  // namespace

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed) {
    const float next = DampedStep(current, target, velocity, smoothTime, deltaTime, maxSpeed,
                                  [](float change) { return std::abs(change); });
    if ((target > current) != (next > target)) return next;
    // Without time passing, a motion that is just crossing its target keeps its velocity.
    if (deltaTime > 0) velocity = 0;
    return target;
}

Vector3 SmoothDamp(Vector3 current, Vector3 target, Vector3& velocity, float smoothTime, float deltaTime,
                   float maxSpeed) {
    const Vector3 next = DampedStep(current, target, velocity, smoothTime, deltaTime, maxSpeed,
                                    [](Vector3 change) { return glm::length(change); });
    // A positive product means that the step went past the target: from 0 to 10 along x, a step to
    // 11 gives 10 and is cut back, one to 9 gives -10 and stands.
    if (glm::dot(target - current, next - target) <= 0) return next;
    velocity = {};
    return target;
}

Matrix4 Compose(const Placement& placement) {
    Matrix4 matrix = glm::mat4_cast(Normalize(placement.Rotation));
    for (int i = 0; i < 3; ++i) matrix[i] *= placement.Scale[i];
    matrix[3] = Vector4(placement.Position, 1);
    return matrix;
}

Placement Decompose(const Matrix4& matrix) {
    glm::mat3 axes(matrix);
    Placement placement{Vector3(matrix[3]), {}, {glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2])}};
    // Lengths can't show a mirroring, but the determinant's sign does. This comes before the
    // division below, which then flips the x axis too and leaves a proper rotation.
    if (glm::determinant(axes) < 0) placement.Scale.x = -placement.Scale.x;
    // An axis scaled to nothing has lost its direction; it is found again from the other two.
    int lost = 0;
    for (int i = 0; i < 3; ++i) {
        if (std::abs(placement.Scale[i]) > 0)
            axes[i] /= placement.Scale[i];
        else
            ++lost, axes[i] = {};
    }
    // A single remaining axis doesn't settle a rotation, so the default of none stays.
    if (lost > 1) return placement;
    // The cyclic order keeps the handedness: a lost y is z cross x.
    for (int i = 0; i < 3 && lost; ++i)
        if (placement.Scale[i] == 0) axes[i] = glm::cross(axes[(i + 1) % 3], axes[(i + 2) % 3]);
    placement.Rotation = Normalize(glm::quat_cast(axes));
    return placement;
}

Vector3 TransformPoint(const Matrix4& matrix, Vector3 point) {
    return Vector3(matrix * Vector4(point, 1));
}

Curve::Curve(std::vector<Key> keys) : m_keys(std::move(keys)) {
    // Stable, so keys at the same time keep their given order and form a jump.
    std::stable_sort(m_keys.begin(), m_keys.end(), [](const Key& a, const Key& b) { return a.Time < b.Time; });
}

float Curve::Evaluate(float time) const {
    if (m_keys.empty()) return 0;
    const auto right =
        std::upper_bound(m_keys.begin(), m_keys.end(), time, [](float t, const Key& key) { return t < key.Time; });
    if (right == m_keys.begin()) return m_keys.front().Value;
    if (right == m_keys.end()) return m_keys.back().Value;
    // upper_bound ensures a.Time <= time < b.Time, so the width is above zero even where keys
    // share a time.
    const Key &a = right[-1], &b = *right;
    // An infinite slope on either side makes a step: the left value holds until the next key.
    if (std::isinf(a.Out) || std::isinf(b.In)) return a.Value;
    const float width = b.Time - a.Time, t = (time - a.Time) / width, t2 = t * t, t3 = t2 * t;
    // Cubic Hermite blend; slopes are per unit of time, hence the width. With flat slopes, values
    // 0 and 10 give 5 halfway.
    return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * width * a.Out + (3 * t2 - 2 * t3) * b.Value
           + (t3 - t2) * width * b.In;
}

}  // namespace Engine

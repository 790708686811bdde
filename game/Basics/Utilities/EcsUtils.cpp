/*
 * Offers small calculations without shared state: directions and tangents on the ground, positions
 * within animation frames, distance tests, colliders from the bounds of a mesh, and the crossing
 * of two segments. On the ground, turning from +z to +x counts as clockwise, and the functions for
 * sides and rotation agree on it.
 */
#include "game/Basics/Utilities/EcsUtils.h"

#include "engine/Contacts/Collider.h"
#include "engine/Core/Numbers.h"
#include "engine/Render/Sprites.h"
#include "game/Basics/Utilities/VectorUtils.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3;

int32_t Utils::IntLerp(int32_t a, int32_t b, float t) {
    // Near the end, cutting the fraction could leave the result one short of b. Below that, 0 to
    // 10 at 0.37 gives 3.
    if (t > 0.9999f) return b;
    return a + Engine::Truncate((static_cast<float>(b) - static_cast<float>(a)) * t);
}

bool Utils::IsLeft(Vector3 face, Vector3 direction) {
    const float length = glm::length(direction);
    // The y part of the cross product tells the side: facing +z, a direction of -x gives -1, which
    // is left. Straight ahead, straight behind and almost no direction give false.
    return length > 1e-5f && (face.z * direction.x - face.x * direction.z) / length < 0;
}
bool Utils::IsClockwiseV1ToV2ByY(Vector3 v1, Vector3 v2) {
    return v1.z * v2.x > v1.x * v2.z;
}
Vector3 Utils::GetRotateDirectionByY(Vector3 direction, float degrees, bool clockwise) {
    return Engine::AngleAxis(clockwise ? degrees : -degrees, Engine::Axis::Up) * direction;
}
// Degrees run from +x towards +z, against the clockwise sense of GetRotateDirectionByY.
Vector3 Utils::GetCircleYZeroPosition(Vector3 center, float radius, float degrees) {
    const float angle = glm::radians(degrees);
    return {center.x + std::cos(angle) * radius, 0, center.z + std::sin(angle) * radius};
}
// Finds where the lines from origin touch the circle around target. Origin (5, 0), target (0, 0)
// and radius 3 give (1.8, 2.4) and (1.8, -2.4). On or inside the circle the outputs stay
// untouched, and the same check keeps a distance of 0 from the divisions.
bool Utils::GetTangent2D(Vector2 origin, Vector2 target, float radius, Vector2& tangent1, Vector2& tangent2) {
    const Vector2 way = origin - target;
    const float distanceSq = glm::dot(way, way), radiusSq = radius * radius;
    if (distanceSq <= radiusSq) return false;
    const Vector2 ahead = way * (radiusSq / distanceSq);
    const Vector2 aside = Vector2(-way.y, way.x) * (std::sqrt(distanceSq - radiusSq) * radius / distanceSq);
    tangent1 = target + ahead + aside;
    tangent2 = target + ahead - aside;
    return true;
}
bool Utils::GetTangent3DYZero(Vector3 origin, Vector3 target, float radius, Vector3& tangent1, Vector3& tangent2) {
    Vector2 first, second;
    if (!GetTangent2D({origin.x, origin.z}, {target.x, target.z}, radius, first, second)) return false;
    tangent1 = {first.x, 0, first.y};
    tangent2 = {second.x, 0, second.y};
    return true;
}
// The distance of the point from a line through the origin; `line` gives its direction and must
// not be zero.
float Utils::GetLengthV1ToV2(Vector3 point, Vector3 line) {
    return glm::length(glm::cross(point, line)) / glm::length(line);
}

// 5 keys at 0.6 give place 2.4, so index 2 and lerp 0.4. At 1 the index is already the last, so no
// key follows it.
void EcsUtils::CalculateLerpIndex(float percent, int32_t count, int32_t& index, float& lerp) {
    const float place = static_cast<float>(count - 1) * percent, whole = std::floor(place);
    index = static_cast<int32_t>(whole);
    lerp = place - whole;
}
// sampleRate is the length of a frame, not frames per second: time 0.25 at 0.1 is frame 2, and
// CalculateTimeOffset then gives 0.5.
int32_t EcsUtils::CalculateFrameIndex(float currentTime, float sampleRate) {
    return Engine::Truncate(currentTime / sampleRate);
}
float EcsUtils::CalculateTimeOffset(int32_t frameIndex, float currentTime, float sampleRate) {
    return (currentTime - static_cast<float>(frameIndex) * sampleRate) / sampleRate;
}

bool EcsUtils::CheckCollisionBySphere(Vector3 pos1, Vector3 pos2, float radiusSqr) {
    const Vector3 way = pos2 - pos1;
    return glm::dot(way, way) <= radiusSqr;
}
bool EcsUtils::CheckCollisionBySphereNoY(Vector3 pos1, Vector3 pos2, float radiusSqr) {
    return CheckCollisionBySphere({pos1.x, 0, pos1.z}, {pos2.x, 0, pos2.z}, radiusSqr);
}
// The angles are in radians; FromEuler gets degrees.
Vector3 EcsUtils::RotateAroundPivot(Vector3 point, Vector3 pivot, Vector3 angles) {
    return pivot + Engine::FromEuler(glm::degrees(angles)) * (point - pivot);
}

Engine::Collider EcsUtils::CreateCollider(const Engine::Mesh& mesh, ColliderType type) {
    using Engine::Collider;
    if (type < ColliderType::Convex || type > ColliderType::Box) throw std::invalid_argument("not implemented");
    Engine::Mesh part;
    if (type == ColliderType::Triangle)
        for (size_t i = 0; i < std::min<size_t>(3, mesh.Positions.size()); ++i)
            part.Positions.push_back(mesh.Positions[i]);
    if (type == ColliderType::Quad)
        for (size_t i = 0; i < std::min<size_t>(6, mesh.Indices.size()); ++i)
            part.Positions.push_back(mesh.Positions.at(mesh.Indices[i]));
    // Without picked corners the whole mesh counts. Convex, Triangle and Quad end as the box
    // around these bounds.
    const auto [centre, half] = (part.Positions.empty() ? mesh : part).Bounds();
    const float longest = std::max({half.x, half.y, half.z});
    if (type == ColliderType::Sphere) return Collider::Sphere(longest, centre);
    if (type != ColliderType::Capsule) return Collider::Box(half * 2.0f, centre);
    // The middle one of the three half sizes: 1, 3 and 2 give 2. Only a shape that is longest
    // along z becomes a cylinder; this one is longest along y and becomes a box of 4 by 6 by 4.
    const float radius = half.x + half.y + half.z - longest - std::min({half.x, half.y, half.z});
    if (half.z == longest) return Collider::Cylinder(radius, 2 * longest, centre);
    return Collider::Box(
        2.0f * (half.x == longest ? Vector3(longest, radius, radius) : Vector3(radius, longest, radius)), centre);
}

bool Segment2D::IsIntersecting(const Segment2D& other, Vector2& intersection) const {
    intersection = {};
    const Vector2 way = b - a, otherWay = other.b - other.a, between = other.a - a;
    // Solves a + way * t = other.a + otherWay * u. Parallel segments give 0 and don't count as
    // crossing, even where they overlap; ends that touch do count. (0, 0) to (4, 4) and (0, 4) to
    // (4, 0) meet at t 0.5, in (2, 2).
    const float denominator = VectorUtils::Determinant(way, otherWay);
    if (denominator == 0) return false;
    const float t = VectorUtils::Determinant(between, otherWay) / denominator;
    const float u = VectorUtils::Determinant(between, way) / denominator;
    if (t < 0 || t > 1 || u < 0 || u > 1) return false;
    intersection = a + way * t;
    return true;
}

}  // namespace Varnok

#pragma once

#include <vector>

#include "engine/Core/Math.h"

namespace Engine {
struct Collider;
class Mesh;
}  // namespace Engine

// Small calculations with places and samples. They may run in jobs.
namespace Varnok {

namespace Utils {

using Engine::Vector2, Engine::Vector3;

// Between two whole numbers, cut towards zero; the second one from 0.9999 on.
int32_t IntLerp(int32_t a, int32_t b, float t);

// The last element takes the place of the removed one. Nothing happens outside of the list.
template <class T>
void ListRemoveAt(std::vector<T>& list, int32_t index) {
    if (index < 0 || static_cast<size_t>(index) >= list.size()) return;
    std::swap(list[static_cast<size_t>(index)], list.back());
    list.pop_back();
}

// --- On the ground, seen from above

bool IsLeft(Vector3 face, Vector3 direction);
bool IsClockwiseV1ToV2ByY(Vector3 v1, Vector3 v2);
Vector3 GetRotateDirectionByY(Vector3 direction, float degrees, bool clockwise);
Vector3 GetCircleYZeroPosition(Vector3 center, float radius, float degrees);
// Where the tangents from a point touch a circle; false, and nothing else, within it.
bool GetTangent2D(Vector2 origin, Vector2 target, float radius, Vector2& tangent1, Vector2& tangent2);
bool GetTangent3DYZero(Vector3 origin, Vector3 target, float radius, Vector3& tangent1, Vector3& tangent2);
// From a point to the line through the origin along `line`.
float GetLengthV1ToV2(Vector3 point, Vector3 line);

}  // namespace Utils

namespace EcsUtils {

using Engine::Vector3;

// The sample before a part of the way from the first to the last, and how far it is from there to the next.
void CalculateLerpIndex(float percent, int32_t count, int32_t& index, float& lerp);
// The same for a time; sampleRate is how long a sample lasts.
int32_t CalculateFrameIndex(float currentTime, float sampleRate);
float CalculateTimeOffset(int32_t frameIndex, float currentTime, float sampleRate);

bool CheckCollisionBySphere(Vector3 pos1, Vector3 pos2, float radiusSqr);
bool CheckCollisionBySphereNoY(Vector3 pos1, Vector3 pos2, float radiusSqr);
// Angles in radians, about z, then x, then y.
Vector3 RotateAroundPivot(Vector3 point, Vector3 pivot, Vector3 angles);

// The body of a mesh. Bodies are boxes and round ones that stand along z, so a capsule along z becomes a cylinder. One
// that lies becomes the box around it, and so do the corners of a convex body, of a triangle (the first three of the
// mesh) and of a quad (its first two triangles).
enum class ColliderType : int32_t { Convex = 0, Sphere = 1, Capsule = 2, Triangle = 3, Quad = 4, Box = 5 };
Engine::Collider CreateCollider(const Engine::Mesh& mesh, ColliderType type);

}  // namespace EcsUtils

struct Segment2D {
    Engine::Vector2 a{}, b{};

    // Touching ends count; parallel ones never meet. The intersection is zero without one.
    bool IsIntersecting(const Segment2D& other, Engine::Vector2& intersection) const;
    bool IsIntersecting(const Segment2D& other) const {
        Engine::Vector2 intersection;
        return IsIntersecting(other, intersection);
    }
};

}  // namespace Varnok

#pragma once

#define GLM_FORCE_CTOR_INIT
#define GLM_FORCE_XYZW_ONLY
#define GLM_ENABLE_EXPERIMENTAL
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <limits>

// Two vectors are equal when they are nearer than a hundred-thousandth: values that went through different sums still
// meet. These plain overloads win over GLM's exact templates everywhere.
namespace glm {
inline bool operator==(const vec2& a, const vec2& b) {
    const vec2 d = a - b;
    return d.x * d.x + d.y * d.y < 9.9999994e-11f;
}
inline bool operator==(const vec3& a, const vec3& b) {
    const vec3 d = a - b;
    return d.x * d.x + d.y * d.y + d.z * d.z < 9.9999994e-11f;
}
inline bool operator!=(const vec2& a, const vec2& b) {
    return !(a == b);
}
inline bool operator!=(const vec3& a, const vec3& b) {
    return !(a == b);
}
}  // namespace glm

namespace Engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Vector2Int = glm::ivec2;
using Vector3Int = glm::ivec3;
using Quaternion = glm::quat;  // constructor order w, x, y, z; the default is no rotation
using Matrix4 = glm::mat4;

// Components from 0 to 1.
struct Colour {
    float r = 0, g = 0, b = 0, a = 1;
    bool operator==(const Colour&) const = default;
};

// A rectangle by its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    bool operator==(const Rect&) const = default;
};

// A box along the axes, by its centre and half its size.
struct Bounds {
    Vector3 Centre, Extents;

    static Bounds FromMinMax(Vector3 min, Vector3 max) { return {(min + max) * 0.5f, (max - min) * 0.5f}; }
    Vector3 Min() const { return Centre - Extents; }
    Vector3 Max() const { return Centre + Extents; }
    Vector3 Size() const { return Extents * 2.0f; }
    // Touching counts in both.
    bool Contains(Vector3 point) const;
    bool Intersects(const Bounds& other) const;
    // Grows to hold the point.
    void Include(Vector3 point) { *this = FromMinMax(glm::min(Min(), point), glm::max(Max(), point)); }
    bool operator==(const Bounds&) const = default;
};

// The world is left-handed: x points right, y up and z forward. Angles are in degrees.

inline constexpr float Pi = 3.14159265f;
inline constexpr float DegreesToRadians = Pi / 180;
inline constexpr float RadiansToDegrees = 180 / Pi;

namespace Axis {
inline constexpr Vector3 Right{1, 0, 0}, Up{0, 1, 0}, Forward{0, 0, 1};
}

// Between a and b, and never beyond them.
float Lerp(float a, float b, float t);
Vector2 Lerp(Vector2 a, Vector2 b, float t);
Vector3 Lerp(Vector3 a, Vector3 b, float t);
Colour Lerp(const Colour& a, const Colour& b, float t);
inline float Clamp01(float value) {
    return value > 0 ? (value < 1 ? value : 1) : 0;
}

// Zero for a vector of length 0.00001 or less.
Vector2 Normalize(Vector2 v);
Vector3 Normalize(Vector3 v);
// All zeros, as in data that was never filled, mean no rotation; so they do in all functions below.
Quaternion Normalize(Quaternion q);

Vector3 Rotate(Quaternion rotation, Vector3 v);
// Turns about z, then about x, then about y.
Quaternion FromEuler(Vector3 degrees);
// From 0 to below 360.
Vector3 ToEuler(Quaternion rotation);
Quaternion AngleAxis(float degrees, Vector3 axis);
// Turns z to `forward` and y as near to `up` as it gets. No rotation without a direction.
Quaternion LookRotation(Vector3 forward, Vector3 up = Axis::Up);
// The shortest turn that takes one direction to the other.
Quaternion FromToRotation(Vector3 from, Vector3 to);
// The shorter way round; t is limited to 0 to 1.
Quaternion Slerp(Quaternion a, Quaternion b, float t);
// Turns the direction and blends the length.
Vector3 Slerp(Vector3 a, Vector3 b, float t);

// Moves towards a target like a spring that never overshoots and takes about `smoothTime` seconds. `velocity` belongs
// to the motion and is kept by the caller from one frame to the next.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime,
                 float maxSpeed = std::numeric_limits<float>::infinity());
Vector3 SmoothDamp(Vector3 current, Vector3 target, Vector3& velocity, float smoothTime, float deltaTime,
                   float maxSpeed = std::numeric_limits<float>::infinity());

struct Placement {
    Vector3 Position;
    Quaternion Rotation;
    Vector3 Scale{1, 1, 1};
};
// Scales, then rotates, then moves.
Matrix4 Compose(const Placement& placement);
// Exact for what Compose made; a mirrored matrix gets a negative x scale. Shear can't be kept.
Placement Decompose(const Matrix4& matrix);
Vector3 TransformPoint(const Matrix4& matrix, Vector3 point);

}  // namespace Engine

#pragma once

#define GLM_FORCE_CTOR_INIT
#define GLM_FORCE_XYZW_ONLY
#define GLM_ENABLE_EXPERIMENTAL
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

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

}  // namespace Engine

#pragma once

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"

namespace Varnok {

// A plane of the world.
ENGINE_ENUM(AxisPair, int32_t, XY = 0, XZ = 1, YZ = 2)

// What cameras see. Angles are in degrees.
namespace GeometryUtils {

inline constexpr float Sqrt2 = 1.4142135f;
inline float IsoscelesRightTriangleHypotenuse(float cathetus) {
    return Sqrt2 * cathetus;
}
inline float IsoscelesRightTriangleCathetus(float hypotenuse) {
    return hypotenuse / Sqrt2;
}

// The field of view from left to right that belongs to an upright one.
float CalculateFieldOfViewVtoH(float distance, float verticalFov, float aspect);
// Half of what is seen at a distance, from bottom to top.
float CalculateHalfFrustumHeight(float distance, float fov);
float CalculateHalfFieldOfView(float distance, float frustumHeight);

// The direction after a bounce at the lower (x) or upper (y) boundary: 1 or -1.
inline int BoundaryBounce(int direction, float position, Engine::Vector2 boundary) {
    return position <= boundary.x ? 1 : position >= boundary.y ? -1 : direction;
}

}  // namespace GeometryUtils

// From one point to another, with length 1; zero where both are the same.
namespace DirectionUtils {

Engine::Vector3 Convert3D(Engine::Vector3 origin, Engine::Vector3 target);
// Within a plane.
Engine::Vector3 Convert2D(Engine::Vector3 origin, Engine::Vector3 target, AxisPair axis = AxisPair::XY);

}  // namespace DirectionUtils
}  // namespace Varnok

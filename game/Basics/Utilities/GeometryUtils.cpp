/*
 * Relates angles of view to visible sizes through the right triangle between the line of sight and
 * the edge of the view, and turns two points into a direction.
 */
#include "game/Basics/Utilities/GeometryUtils.h"

#include "game/Basics/Utilities/Utils.h"

namespace Varnok {

using Engine::DegreesToRadians, Engine::RadiansToDegrees, Engine::Vector3;

float GeometryUtils::CalculateFieldOfViewVtoH(float distance, float verticalFov, float aspect) {
    const float away = std::abs(Utils::ZeroDivisor(distance));
    // The distance cancels out again below: 90 degrees upright and aspect 2 give about 127 degrees
    // across.
    const float halfWidth = away * std::tan(verticalFov / 2 * DegreesToRadians) * aspect;
    return 2 * std::atan(halfWidth / away) * RadiansToDegrees;
}
float GeometryUtils::CalculateHalfFrustumHeight(float distance, float fov) {
    return std::abs(distance) * std::tan(fov / 2 * DegreesToRadians);
}
// Expects the whole visible height, while CalculateHalfFrustumHeight returns half of it.
float GeometryUtils::CalculateHalfFieldOfView(float distance, float frustumHeight) {
    return std::atan(frustumHeight / 2 / Utils::ZeroDivisor(std::abs(distance))) * RadiansToDegrees;
}

Vector3 DirectionUtils::Convert3D(Vector3 origin, Vector3 target) {
    const Vector3 way = target - origin;
    const float square = glm::dot(way, way);
    // Squares too small for a normal float count as no way, which avoids a division by zero.
    return square > std::numeric_limits<float>::min() ? way / std::sqrt(square) : Vector3(0);
}
Vector3 DirectionUtils::Convert2D(Vector3 origin, Vector3 target, AxisPair axis) {
    if (axis == AxisPair::XY) target.z = origin.z;
    if (axis == AxisPair::XZ) target.y = origin.y;
    if (axis == AxisPair::YZ) target.x = origin.x;
    return Convert3D(origin, target);
}

}  // namespace Varnok

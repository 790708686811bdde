/*
 * Turns points between the world, the viewport and pixels for one camera, and builds the matrix
 * that draws its view. Both directions share HalfExtent, so that they agree on what the view
 * spans.
 */
#include "engine/Render/Camera.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Engine {

Matrix4 Camera::ToClip() const {
    // The conjugate of a unit quaternion is its inverse: the world is moved and then turned the
    // opposite way of the camera.
    const Matrix4 view = glm::mat4_cast(glm::conjugate(Normalize(Rotation))) * glm::translate(Matrix4(1), -Position);
    if (!Orthographic) return glm::perspectiveLH_NO(glm::radians(FieldOfView), Aspect(), Near, Far) * view;
    const Vector2 half = HalfExtent(0);
    return glm::orthoLH_NO(-half.x, half.x, -half.y, half.y, Near, Far) * view;
}

// Half of what the view shows at a distance.
Vector2 Camera::HalfExtent(float distance) const {
    const float height = Orthographic ? Size : distance * std::tan(glm::radians(FieldOfView) / 2);
    return {height * Aspect(), height};
}

Vector3 Camera::WorldToViewport(Vector3 world) const {
    const Vector3 seen = Rotate(glm::conjugate(Normalize(Rotation)), world - Position);
    const Vector2 half = HalfExtent(seen.z);
    // In perspective the view has no extent at distance 0, and dividing by it would fail.
    if (half.x == 0 || half.y == 0) return {0, 0, seen.z};
    return {0.5f + seen.x / half.x / 2, 0.5f + seen.y / half.y / 2, seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 viewport) const {
    const Vector2 half = HalfExtent(viewport.z);
    return Position
           + Rotate(Rotation, Vector3((viewport.x * 2 - 1) * half.x, (viewport.y * 2 - 1) * half.y, viewport.z));
}

Vector3 Camera::WorldToScreen(Vector3 world) const {
    return WorldToViewport(world) * Vector3(Pixels, 1);
}

Vector3 Camera::ScreenToWorld(Vector3 pixels) const {
    if (Pixels.x <= 0 || Pixels.y <= 0) return Position;
    return ViewportToWorld(pixels / Vector3(Pixels, 1));
}

Camera::Ray Camera::ScreenRay(Vector2 pixels) const {
    // Two points under the same pixel, one unit of depth apart, give the direction in both
    // projections.
    const Vector3 near = ScreenToWorld({pixels, Near}), far = ScreenToWorld({pixels, Near + 1});
    return {near, glm::normalize(far - near)};
}

}  // namespace Engine

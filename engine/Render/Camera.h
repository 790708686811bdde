#pragma once

#include "engine/Core/Math.h"

namespace Engine {

// A view of the world as plain data. It looks along its own z axis, so smaller z is in front; x runs to the right and y
// upwards. Pixels and viewport points (0 to 1) count from the lower left, and may lie outside of the picture. The z of
// a viewport or screen point is its distance in front of the camera.
struct Camera {
    Vector3 Position{0, 0, -10};
    Quaternion Rotation{1, 0, 0, 0};
    bool Orthographic = true;
    float Size = 5;          // half the height of the view, orthographic
    float FieldOfView = 60;  // upright, in degrees, perspective
    float Near = 0.3f, Far = 1000;
    Vector2 Pixels{1280, 720};

    float Aspect() const { return Pixels.y > 0 ? Pixels.x / Pixels.y : 1; }
    Matrix4 ToClip() const;

    Vector3 WorldToViewport(Vector3 world) const;
    Vector3 ViewportToWorld(Vector3 viewport) const;
    Vector3 WorldToScreen(Vector3 world) const;
    Vector3 ScreenToWorld(Vector3 pixels) const;

    struct Ray {
        Vector3 Origin{0, 0, 0}, Direction{0, 0, 0};  // the direction has length 1
    };
    Ray ScreenRay(Vector2 pixels) const;

private:
    Vector2 HalfExtent(float distance) const;
};

}  // namespace Engine

#pragma once

#include <optional>

#include "engine/Contacts/Collider.h"
#include "engine/Ecs/Entity.h"

namespace Engine {

// A collider placed in the world.
struct Body {
    Engine::Entity Entity;
    Vector3 Centre;
    Vector3 HalfSize;  // in the plane nothing for a round one
    float Radius = 0;
    Vector2 Axis{1, 0};  // the direction in the plane of a box's x side
    bool Round = false;
    bool Listens = false;  // wants to know what it touches; pairs in which neither side does are left out
    ContactFilter Filter;

    Body() = default;
    // Boxes turn about z; flipping by half a turn about y mirrors the centre. Other tilts change the outline no
    // further.
    Body(const Collider& collider, Vector3 position, const Quaternion& rotation = {}, float scale = 1);
    Body(const Collider& collider, const Matrix4& placement);

    // Half the size of the upright rectangle around the outline.
    Vector2 Reach() const;
    // False for a placement that is no number or out of this world; such a collider is no body.
    bool IsValid() const;

private:
    void Shape(const Collider& collider, Vector3 scale, Vector2 side);
};

// True also when the two only just touch.
bool Overlap(const Body& a, const Body& b);

struct Impact {
    float Fraction;    // of the motion; 0 when the two overlap from the start
    Vector3 Normal;    // of the body's surface, towards the moving one; when they overlap, away from the body's centre
    Vector3 Position;  // the body's point nearest to the moving one's centre at that moment
};

// The first moment at which `moving`, going straight on by `motion` without turning, touches the body.
std::optional<Impact> Sweep(const Body& moving, Vector3 motion, const Body& body);

}  // namespace Engine

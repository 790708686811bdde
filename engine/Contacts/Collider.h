#pragma once

#include "engine/Core/Math.h"

namespace Engine {

// Who meets whom: two bodies meet when each collides with something that the other belongs to. Bodies of the same group
// other than 0 always meet when it is positive, and never when it is negative.
struct ContactFilter {
    uint32_t BelongsTo = ~0u;
    uint32_t CollidesWith = ~0u;
    int32_t Group = 0;

    bool Meets(const ContactFilter& other) const {
        if (Group != 0 && Group == other.Group) return Group > 0;
        return (CollidesWith & other.BelongsTo) != 0 && (other.CollidesWith & BelongsTo) != 0;
    }
};

// The component that makes its entity a body: others can touch it and queries find it. Bodies push nothing.
// Every shape is an outline in the plane with a depth along z, so a sphere counts as the cylinder around it.
struct Collider {
    Vector3 HalfSize;  // of a round shape, x is the radius
    Vector3 Centre;    // in the entity's space
    bool Round = false;
    ContactFilter Filter;

    static Collider Box(Vector3 size, Vector3 centre = {}) { return {size * 0.5f, centre, false, {}}; }
    static Collider Cylinder(float radius, float height, Vector3 centre = {}) {
        return {{radius, radius, height * 0.5f}, centre, true, {}};
    }
    static Collider Sphere(float radius, Vector3 centre = {}) { return Cylinder(radius, 2 * radius, centre); }
};

}  // namespace Engine

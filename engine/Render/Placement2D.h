#pragma once

#include "engine/Core/Math.h"

namespace Engine {

// Moves, turns and scales the plane: a point (x, y) lands on Origin + x * X + y * Y.
struct Placement2D {
    Vector2 X{1, 0};
    Vector2 Y{0, 1};
    Vector2 Origin{0, 0};

    static Placement2D At(Vector2 origin, float scale = 1) { return {{scale, 0}, {0, scale}, origin}; }

    Vector2 Direction(Vector2 v) const { return v.x * X + v.y * Y; }
    Vector2 operator*(Vector2 point) const { return Origin + Direction(point); }
    // The inner placement happens first: parent * child.
    Placement2D operator*(const Placement2D& inner) const {
        return {Direction(inner.X), Direction(inner.Y), *this * inner.Origin};
    }
    bool operator==(const Placement2D&) const = default;
};

}  // namespace Engine

#pragma once

#include <span>

#include "engine/Core/Math.h"

// Thin lines in the world that help to see what code does. Drawn over everything else, for this frame or some seconds.
namespace Engine::DebugLines {

struct Line {
    Vector3 From, To;
    Engine::Colour Colour;
    double Until;  // game time
};

void Add(Vector3 from, Vector3 to, const Colour& colour, float seconds = 0);
// Those that show now.
std::span<const Line> All();

}  // namespace Engine::DebugLines

#pragma once

#include <vector>

#include "engine/Core/Math.h"

namespace Engine {

// A band through points of the world.
struct Line {
    std::vector<Vector3> Points;
    float Width = 0.2f;
    Colour Start{1, 1, 1}, End{1, 1, 1};
    bool Enabled = true;
};

// The line that a moving object leaves behind; it fades from its end.
class Trail {
public:
    // The object's place now and the time since the last call.
    void Advance(Vector3 position, float seconds);
    void Clear();  // also before the object jumps
    const Line& Shape() const { return m_line; }
    Line& Shape() { return m_line; }

    float Life = 0.5f;       // seconds that a point stays
    float Distance = 0.05f;  // between neighbouring points

private:
    Line m_line{.Points = {}, .End = {1, 1, 1, 0}};
    std::vector<double> m_born;
    double m_time = 0;
};

}  // namespace Engine

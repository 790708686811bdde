#pragma once

#include <vector>

#include "game/World/Avoidance/OrcaRecords.h"

namespace Varnok {

// Finds, for one agent, the velocity nearest to the one it wants that all lines allow and that isn't faster than
// `radius`. Safe on any thread.
class OrcaLineUtils {
public:
    using Vector2 = Engine::Vector2;
    using Lines = std::vector<OrcaLine>;

    static float Det(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }
    // Above 0 when c lies to the left of the line from a to b.
    static float LeftOf(Vector2 a, Vector2 b, Vector2 c) { return Det(a - c, b - a); }
    // Not a number for a segment without length.
    static float DistSqPointLineSegment(Vector2 a, Vector2 b, Vector2 c);

    // On one line, as the earlier ones allow. False when none is allowed. With dirOpt, optVel is the direction in which
    // to go as far as possible.
    static bool LP1(const Lines& lines, size_t lineNo, float radius, Vector2 optVel, bool dirOpt, Vector2& result);
    // Returns the first line that can't be kept, or their number.
    static size_t LP2(const Lines& lines, float radius, Vector2 optVel, bool dirOpt, Vector2& result);
    // Where the agents leave no way out: the velocity that breaks their lines least. Obstacles, whose lines come first,
    // stay forbidden.
    static void LP3(const Lines& lines, size_t numObstLines, size_t beginLine, float radius, Vector2& result);
};

}  // namespace Varnok

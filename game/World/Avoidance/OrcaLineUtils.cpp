/*
 * Solves a small linear program in the plane of velocities: each line allows what lies on its
 * left, and a circle limits the speed. LP2 takes the lines in order and calls LP1 whenever its
 * result breaks one; where that fails, LP3 goes on from the returned line and the result reached
 * so far, and uses LP2 again on lines of its own.
 */
#include "game/World/Avoidance/OrcaLineUtils.h"

#include "engine/Jobs/Jobs.h"

namespace Varnok {
namespace {

constexpr float Epsilon = 0.00001f;  // lines that turn less against each other are parallel

}  // namespace

float OrcaLineUtils::DistSqPointLineSegment(Vector2 a, Vector2 b, Vector2 c) {
    const Vector2 along = b - a, to = c - a;
    const float r = glm::dot(to, along) / glm::dot(along, along);
    // Beyond an end, that end is the nearest point: from (0,0) to (4,0) with c at (5,2), r is 1.25
    // and the result 1 + 4 = 5.
    const Vector2 away = r < 0 ? to : r > 1 ? c - b : to - r * along;
    return glm::dot(away, away);
}

bool OrcaLineUtils::LP1(const Lines& lines, size_t lineNo, float radius, Vector2 optVel, bool dirOpt, Vector2& result) {
    const auto [dir, point] = lines[lineNo];
    const float dot = glm::dot(point, dir);
    const float discriminant = dot * dot + radius * radius - glm::dot(point, point);
    if (discriminant < 0) return false;  // it is too far for this speed
    const float reach = std::sqrt(discriminant);
    // The stretch of the line inside the circle, as distances from point along dir, which must
    // have length 1. With dir (1,0), point (0,1) and radius 2 it runs from -1.73 to 1.73.
    float left = -dot - reach, right = -dot + reach;

    for (size_t i = 0; i < lineNo; ++i) {
        const float denominator = Det(dir, lines[i].dir);
        const float numerator = Det(lines[i].dir, point - lines[i].point);
        if (std::abs(denominator) <= Epsilon) {
            // Parallel, and wholly on the other line's forbidden side.
            if (numerator < 0) return false;
            continue;
        }
        const float t = numerator / denominator;
        // The sign tells which end the other line cuts off. In the example above, a line through
        // (1,0) with dir (0,1) gives t = 1 and lowers right to 1.
        if (denominator >= 0)
            right = std::min(right, t);
        else
            left = std::max(left, t);
        if (left > right) return false;
    }

    const float t = dirOpt ? (glm::dot(optVel, dir) > 0 ? right : left)
                           : std::min(std::max(glm::dot(dir, optVel - point), left), right);
    result = point + t * dir;
    return true;
}

size_t OrcaLineUtils::LP2(const Lines& lines, float radius, Vector2 optVel, bool dirOpt, Vector2& result) {
    const float speedSq = glm::dot(optVel, optVel);
    if (dirOpt)
        result = optVel * radius;
    else
        result = speedSq > radius * radius ? optVel * (radius / std::sqrt(speedSq)) : optVel;
    // A line that is already kept costs nothing; if one is broken, the new best lies on it. LP1
    // leaves result alone when it fails, so it still keeps the lines before i.
    for (size_t i = 0; i < lines.size(); ++i)
        if (Det(lines[i].dir, lines[i].point - result) > 0 && !LP1(lines, i, radius, optVel, dirOpt, result)) return i;
    return lines.size();
}

void OrcaLineUtils::LP3(const Lines& lines, size_t numObstLines, size_t beginLine, float radius, Vector2& result) {
    static Engine::Jobs::Scratch<Lines> s_projected;
    Lines& projected = s_projected.Mine();
    float distance = 0;
    for (size_t i = beginLine; i < lines.size(); ++i) {
        const auto [dir, point] = lines[i];
        // distance is how far the line handled last is still broken; one broken no more than that
        // changes nothing.
        if (!(Det(dir, point - result) > distance)) continue;
        projected.assign(lines.begin(), lines.begin() + static_cast<ptrdiff_t>(numObstLines));
        for (size_t j = numObstLines; j < i; ++j) {
            const OrcaLine& other = lines[j];
            const float determinant = Det(dir, other.dir);
            OrcaLine line;
            // Along the new line both are broken equally. It starts where they cross or, if they
            // are opposed, halfway between: y >= 1 against y <= 0 meet at y = 0.5.
            if (std::abs(determinant) > Epsilon)
                line.point = point + Det(other.dir, point - other.point) / determinant * dir;
            else if (glm::dot(dir, other.dir) > 0)
                continue;  // it says the same
            else
                line.point = 0.5f * (point + other.point);
            line.dir = Engine::Normalize(other.dir - dir);
            projected.push_back(line);
        }
        // LP2 overwrites result even when it fails.
        const Vector2 before = result;
        // It fails only by rounding.
        if (LP2(projected, radius, {-dir.y, dir.x}, true, result) < projected.size()) result = before;
        distance = Det(dir, point - result);
    }
}

}  // namespace Varnok

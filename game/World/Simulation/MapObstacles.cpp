/*
 * Tests and corrects positions against a shared list of rectangles. PushOut moves a position out
 * of one rectangle, and ModifyPostionByObsacles applies it along the list. The near test measures
 * to the closest point of a rectangle and falls back on the movement range when none is near.
 */
#include "game/World/Simulation/MapObstacles.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3;

std::vector<RectObstacle> MapObstacles::m_MainRectObstacles;
MoveRange MapObstacles::ms_MoveRange;

void RectObstacle::PushOut(Vector3& position, float radius) const {
    // Growing by the radius lets the unit count as a point. For (0, 0) to (10, 4), radius 1 and
    // position (5, 3.5), top is 1.5 and the smallest, so y becomes 5.1.
    const Vector2 min = Min - radius, max = Max + radius;
    const float left = position.x - min.x, right = max.x - position.x;
    const float bottom = position.y - min.y, top = max.y - position.y;
    // A position on the grown border already counts as outside.
    if (!(left > 0 && right > 0 && bottom > 0 && top > 0)) return;
    constexpr float Beyond = 0.1f;
    const float side = std::min(left, right);
    if (top < std::min(bottom, side))
        position.y = max.y + Beyond;
    else if (bottom < side)
        position.y = min.y - Beyond;
    else
        position.x = right < left ? max.x + Beyond : min.x - Beyond;
}

void MapObstacles::ModifyPostionByObsacles(Vector3& worldPosition, float radius) {
    for (const RectObstacle& obstacle : m_MainRectObstacles) obstacle.PushOut(worldPosition, radius);
}

bool MapObstacles::IsPointInObstacles(Vector2 point) {
    return std::any_of(m_MainRectObstacles.begin(), m_MainRectObstacles.end(),
                       [&](const RectObstacle& obstacle) { return obstacle.Contains(point); });
}

bool MapObstacles::IsPointNearObstacles(Vector2 point, Vector3 targetPos) {
    float distance;
    Vector2 nearest;
    for (const RectObstacle& obstacle : m_MainRectObstacles)
        if (IsNearObstacle(point, obstacle.Min, obstacle.Max, distance, nearest, 1)) return true;
    return ms_MoveRange.CheckMoveOut(Vector3(point, 0), targetPos, 0.1f);
}

bool MapObstacles::IsNearObstacle(Vector2 Pos, Vector2 lowerLeft, Vector2 upperRight, float& distance,
                                  Vector2& nearestPoint, float nearThreshold) {
    // A point inside is its own nearest point, at distance 0.
    nearestPoint = glm::min(glm::max(Pos, lowerLeft), upperRight);
    distance = glm::distance(Pos, nearestPoint);
    // Both coordinates differ only diagonally off a corner: with threshold 1, (11, 5) is 1.41 from
    // (10, 4) and still near, as the limit there is 1.5.
    const bool beyondCorner = Pos.x != nearestPoint.x && Pos.y != nearestPoint.y;
    return distance <= (beyondCorner ? nearThreshold * 1.5f : nearThreshold);
}

}  // namespace Varnok

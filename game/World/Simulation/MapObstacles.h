#pragma once

#include <vector>

#include "engine/Core/Math.h"
#include "game/World/Avoidance/MoveRange.h"

namespace Varnok {

// A rectangle that units may not enter.
struct RectObstacle {
    static constexpr float Open = -100;

    Engine::Vector2 Min, Max;
    // For units of the other side, and for friendly ones: below -1 it lets them pass.
    Engine::Vector2 Markers;

    bool Blocks(bool isFriend) const { return (isFriend ? Markers.y : Markers.x) >= -1; }
    bool Contains(Engine::Vector2 point) const {
        return point.x >= Min.x && point.x <= Max.x && point.y >= Min.y && point.y <= Max.y;
    }
    // Moves a position that is nearer than the radius just beyond the nearest side.
    void PushOut(Engine::Vector3& position, float radius) const;
    bool operator==(const RectObstacle&) const = default;
};

// What the map allows: part of EntityWorldManager. It outlives the world; the battle scene clears it when it is left.
// Main thread only; jobs get copies. The markers count only for those who read the list themselves.
class MapObstacles {
public:
    static std::vector<RectObstacle> m_MainRectObstacles;  // equal ones may be listed twice
    static MoveRange ms_MoveRange;

    static void CloneRectObstacles(std::vector<RectObstacle>& rectArray) { rectArray = m_MainRectObstacles; }
    // Out of each rectangle in turn, so it may end in an earlier one.
    static void ModifyPostionByObsacles(Engine::Vector3& worldPosition, float radius);
    static bool IsPointInObstacles(Engine::Vector2 point);  // or on a border
    // Nearer than 1 to a rectangle, or about to leave the movement range.
    static bool IsPointNearObstacles(Engine::Vector2 point, Engine::Vector3 targetPos);
    // Beyond a corner half as far again counts as near.
    static bool IsNearObstacle(Engine::Vector2 Pos, Engine::Vector2 lowerLeft, Engine::Vector2 upperRight,
                               float& distance, Engine::Vector2& nearestPoint, float nearThreshold);
};

}  // namespace Varnok

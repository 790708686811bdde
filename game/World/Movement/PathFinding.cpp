/*
 * Finds routes over one shared grid with an A* search. FindPath turns both world positions into
 * cells, gives every cell a fresh record in m_Nodes, lets Search link the records through Previous
 * and then follows those links back from the end. PathFindManager holds the grid and answers for
 * bounds, positions and step costs, so SetPathGrid has to run before a path can be found.
 */
#include "game/World/Movement/PathFinding.h"

namespace Varnok {

using Engine::Vector2Int, Engine::Vector3;

bool PathFindManager::GetPathNodeIndex(int32_t x, int32_t y, int32_t& index) {
    const bool inside = Contains(x, y);
    index = inside ? ms_PathGrid->GetMeshIndex(x, y) : -1;
    return inside;
}
bool PathFindManager::GetGridPosition(Vector3 worldPosition, int32_t& x, int32_t& y) {
    x = y = -1;
    return ms_PathGrid && ms_PathGrid->GetGridPosition(worldPosition, x, y);
}
bool PathFindManager::GetPathPosition(int32_t x, int32_t y, Vector3& worldPosition) {
    const bool inside = Contains(x, y);
    worldPosition = inside ? ms_PathGrid->GetCenterPosition(x, y) : Vector3(0);
    return inside;
}
int32_t PathFindManager::CalculateDistanceCost(Vector2Int aPos, Vector2Int bPos) {
    // Goes diagonally as far as the shorter side allows and straight for the rest. For 5 cells
    // across and 2 up that is 2 * 14 + 3 * 10 = 58.
    const Vector2Int way = glm::abs(aPos - bPos);
    const int32_t aslant = std::min(way.x, way.y);
    return MOVE_DIAGONAL_COST * aslant + MOVE_STRAIGHT_COST * (std::max(way.x, way.y) - aslant);
}

std::vector<Vector3> PathFinding::FindPath(Vector3 startWorldPosition, Vector3 endWorldPosition) {
    Vector2Int from, to;
    if (!PathFindManager::GetGridPosition(startWorldPosition, from.x, from.y)
        || !PathFindManager::GetGridPosition(endWorldPosition, to.x, to.y) || from == to)
        return {};
    const PathFindManager::PathGrid& grid = *PathFindManager::GetPathGrid();
    m_Nodes.clear();
    // With y as the inner loop, cell (x, y) lands at x * height + y. GetMeshIndex has to number
    // the cells in the same way, because its results index m_Nodes.
    for (int32_t x = 0; x < grid.GetWidth(); ++x)
        for (int32_t y = 0; y < grid.GetHeight(); ++y) m_Nodes.push_back({{x, y}});
    int32_t index = grid.GetMeshIndex(to.x, to.y);
    if (!Search(grid.GetMeshIndex(from.x, from.y), index)) return {};

    std::vector<Vector3> path;
    // The start is the one node on the path whose Previous is still -1, which ends the walk. The
    // cells come out last to first, hence the reversal.
    for (; index != -1; index = m_Nodes[index].Previous)
        path.push_back(grid.GetCenterPosition(m_Nodes[index].Cell.x, m_Nodes[index].Cell.y));
    std::reverse(path.begin(), path.end());
    return path;
}

bool PathFinding::Search(int32_t start, int32_t end) {
    static constexpr Vector2Int Steps[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}};
    // This estimate ignores blocked cells and so never exceeds the real cost. That is why a closed
    // node needn't be opened again, and why the path is the cheapest once the end is taken from
    // the list.
    const auto left = [&](const PathNode& node) {
        return PathFindManager::CalculateDistanceCost(node.Cell, m_Nodes[end].Cell);
    };
    m_Nodes[start].Cost = 0;
    m_Nodes[start].Total = left(m_Nodes[start]);
    m_OpenList = {start};
    while (!m_OpenList.empty()) {
        // On a tie min_element returns the first one, so the node found earlier wins.
        const auto cheapest = std::min_element(m_OpenList.begin(), m_OpenList.end(), [&](int32_t a, int32_t b) {
            return m_Nodes[a].Total < m_Nodes[b].Total;
        });
        const int32_t current = *cheapest;
        if (current == end) return true;
        m_OpenList.erase(cheapest);
        m_Nodes[current].IsClosed = true;
        for (const Vector2Int& step : Steps) {
            const Vector2Int cell = m_Nodes[current].Cell + step;
            int32_t index;
            if (!PathFindManager::GetPathNodeIndex(cell.x, cell.y, index) || m_Nodes[index].IsClosed) continue;
            PathNode& node = m_Nodes[index];
            if (!PathFindManager::GetPathGrid()->GetGridObject(cell.x, cell.y)->IsWalkable()) {
                // Closing a blocked cell spares its other neighbours the question. A blocked end
                // is therefore never reached, and the search fails.
                node.IsClosed = true;
                continue;
            }
            const int32_t cost =
                m_Nodes[current].Cost + PathFindManager::CalculateDistanceCost(m_Nodes[current].Cell, cell);
            if (cost >= node.Cost) continue;
            // Previous is -1 only until a node is first reached, so none enters the open list
            // twice; a cheaper way found later just updates it in place.
            if (node.Previous == -1) m_OpenList.push_back(index);
            node.Previous = current;
            node.Cost = cost;
            node.Total = cost + left(node);
        }
    }
    return false;
}

}  // namespace Varnok

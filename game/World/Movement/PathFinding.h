#pragma once

#include <memory>
#include <optional>

#include "game/Basics/Containers/Grid.h"

namespace Varnok {

// A cell that can be walked on, or can't.
class IPathNode {
public:
    virtual ~IPathNode() = default;
    virtual bool IsWalkable() const = 0;
    virtual int32_t GetGridX() const = 0;
    virtual int32_t GetGridY() const = 0;
    virtual int32_t GetNodeIndex() const = 0;
};

// The one grid on which paths are found.
class PathFindManager {
public:
    using PathGrid = Grid<std::shared_ptr<IPathNode>>;

    static constexpr int32_t MOVE_STRAIGHT_COST = 10;
    static constexpr int32_t MOVE_DIAGONAL_COST = 14;

    // The grid's size and place as they are now, with the same cells. T is a std::shared_ptr to an IPathNode.
    template <class T>
    static void SetPathGrid(const Grid<T>& grid) {
        ms_PathGrid = std::make_unique<PathGrid>(
            grid.GetWidth(), grid.GetHeight(), grid.GetCellSize(), grid.GetOrigin(),
            [&](PathGrid&, int32_t x, int32_t y) -> std::shared_ptr<IPathNode> { return grid.GetGridObject(x, y); });
    }
    static const PathGrid* GetPathGrid() { return ms_PathGrid.get(); }  // null before the first

    static bool Contains(int32_t x, int32_t y) { return ms_PathGrid && ms_PathGrid->Contains(x, y); }
    // -1 outside.
    static bool GetPathNodeIndex(int32_t x, int32_t y, int32_t& index);
    static bool GetGridPosition(Engine::Vector3 worldPosition, int32_t& x, int32_t& y);
    // The middle of a cell; zero outside.
    static bool GetPathPosition(int32_t x, int32_t y, Engine::Vector3& worldPosition);
    // Of the cheapest way between two cells on free ground.
    static int32_t CalculateDistanceCost(Engine::Vector2Int aPos, Engine::Vector2Int bPos);

private:
    static inline std::unique_ptr<PathGrid> ms_PathGrid;
};

// Finds the cheapest way from cell to cell, also across a corner between two blocked cells. Keeps its memory from one
// search to the next, so it serves one caller at a time.
class PathFinding {
public:
    // The middles of all cells from the first to the last one. Empty when there is no way, when both places lie in the
    // same cell, and when one lies outside. The first cell itself may be blocked.
    std::vector<Engine::Vector3> FindPath(Engine::Vector3 startWorldPosition, Engine::Vector3 endWorldPosition);

private:
    struct PathNode {
        Engine::Vector2Int Cell;
        int32_t Previous = -1;
        int32_t Cost = INT32_MAX;   // from the start
        int32_t Total = INT32_MAX;  // with what is left at least
        bool IsClosed = false;
    };
    bool Search(int32_t start, int32_t end);

    std::vector<PathNode> m_Nodes;
    std::vector<int32_t> m_OpenList;  // in the order of finding
};

}  // namespace Varnok

#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/Core/Value.h"
#include "game/Basics/Containers/SharedListeners.h"

namespace Varnok {

// Square groups of cells. Four and Sixteen have the cell in question left below the middle.
ENGINE_ENUM(GridAdjoinMode, int32_t, Single = 0, Four = 1, Nine = 2, Sixteen = 3, TwentyFive = 4)

// What a cell may offer.
class IGridObject {
public:
    virtual void Reset() = 0;
    // What the conditions mean is up to the cell.
    virtual bool Filter(std::span<const Engine::Value> conditions) const = 0;

protected:
    ~IGridObject() = default;
};

// Square cells on the ground: x along the world's x axis, y along its z axis, counted from the corner at the origin.
class GridArea {
public:
    GridArea(int32_t width, int32_t height, float cellSize, Engine::Vector3 origin);  // at least one cell

    int32_t GetWidth() const { return m_Width; }
    int32_t GetHeight() const { return m_Height; }
    float GetCellSize() const { return m_CellSize; }
    float GetRealWidth() const { return m_CellSize * static_cast<float>(m_Width); }
    float GetRealHeight() const { return m_CellSize * static_cast<float>(m_Height); }
    Engine::Vector3 GetCellRectSize() const { return {m_CellSize, 0, m_CellSize}; }
    Engine::Vector3 GetOrigin() const { return m_Origin; }
    void SetOrigin(Engine::Vector3 origin) { m_Origin = origin; }

    bool Contains(int32_t x, int32_t y) const { return x >= 0 && x < m_Width && y >= 0 && y < m_Height; }
    bool Contains(Engine::Vector3 worldPosition) const;
    // The first half of the columns, or of the rows.
    bool ContainsHalfGrid(int32_t x, int32_t y, bool widthDirection) const;
    bool ContainsHalfGrid(Engine::Vector3 worldPosition, bool widthDirection) const;
    // The number of a cell; they are counted column by column.
    int32_t GetMeshIndex(int32_t x, int32_t y) const { return y + x * m_Height; }
    // The corner next to the origin; also of cells outside.
    Engine::Vector3 GetWorldPosition(int32_t x, int32_t y) const;
    Engine::Vector3 GetCenterPosition(int32_t x, int32_t y) const;
    // The cell there; false when it lies outside.
    bool GetGridPosition(Engine::Vector3 worldPosition, int32_t& x, int32_t& y) const;
    // The mirrored column or row; one outside stays.
    int32_t GetSymmetryGridX(int32_t x) const { return x >= 0 && x < m_Width ? m_Width - 1 - x : x; }
    int32_t GetSymmetryGridY(int32_t y) const { return y >= 0 && y < m_Height ? m_Height - 1 - y : y; }

    // How many cells such a group has; -1 for what is no group.
    static int32_t ValidAdjoinCount(GridAdjoinMode adjoin);

protected:
    // Calls visit(x, y) for each cell of a group, the middle first, as far as it lies inside.
    template <class F>
    void EachAdjoining(int32_t x, int32_t y, GridAdjoinMode adjoin, F&& visit) const {
        static constexpr int32_t Steps[] = {0, 1, -1, 2, -2};
        const int32_t side = ValidAdjoinCount(adjoin) < 0 ? 0 : static_cast<int32_t>(adjoin) + 1;
        for (int32_t row = 0; row < side; ++row)
            for (int32_t column = 0; column < side; ++column)
                if (Contains(x + Steps[column], y + Steps[row])) visit(x + Steps[column], y + Steps[row]);
    }
    // The same for the eight neighbours, the nearer ones first.
    template <class F>
    void EachNeighbour(int32_t x, int32_t y, F&& visit) const {
        static constexpr int32_t Steps[][2] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}};
        for (const auto& [dx, dy] : Steps)
            if (Contains(x + dx, y + dy)) visit(x + dx, y + dy);
    }

    // For developers: shows the cells with a label each. Returns what changes a label.
    using SetLabel = std::function<void(int32_t x, int32_t y, const std::string& text)>;
    SetLabel ShowCells() const;
    static bool AreCellsShown();

private:
    int32_t m_Width, m_Height;
    float m_CellSize;
    Engine::Vector3 m_Origin;
};

// A value for each cell. Where these are objects, T is a pointer of any kind, and those that are IGridObjects can be
// filtered and reset. Outside of the grid there is nothing: reads give T(), writes do nothing. Cells can also be named
// by a place in the world. Main thread only.
template <class T>
class Grid : public GridArea {
    using Vector3 = Engine::Vector3;

public:
    // Makes the value of each cell, column by column.
    using CreateGridObject = std::function<T(Grid& grid, int32_t x, int32_t y)>;

    Grid(int32_t width, int32_t height, float cellSize, Vector3 origin, const CreateGridObject& createGridObject)
        : GridArea(width, height, cellSize, origin), m_GridArray(static_cast<size_t>(width) * height) {
        for (int32_t x = 0; x < width; ++x)
            for (int32_t y = 0; y < height; ++y) m_GridArray[GetMeshIndex(x, y)] = createGridObject(*this, x, y);
        if (!AreCellsShown()) return;
        GridObjectChanged.Add([this, label = ShowCells()](int32_t x, int32_t y) {
            if (Contains(x, y)) label(x, y, CellText(x, y));
        });
    }

    SharedListeners<void(int32_t x, int32_t y)> GridObjectChanged;
    // After a change within a cell's object.
    void TriggerGridObjectChanged(int32_t x, int32_t y) { GridObjectChanged.Fire(x, y); }

    T GetGridObject(int32_t x, int32_t y) const { return Contains(x, y) ? T(m_GridArray[GetMeshIndex(x, y)]) : T(); }
    T GetGridObject(Vector3 worldPosition) const {
        return At(worldPosition, [&](int32_t x, int32_t y) { return GetGridObject(x, y); });
    }
    void SetGridObject(int32_t x, int32_t y, T value) {
        if (!Contains(x, y)) return;
        m_GridArray[GetMeshIndex(x, y)] = std::move(value);
        TriggerGridObjectChanged(x, y);
    }
    void SetGridObject(Vector3 worldPosition, T value) {
        At(worldPosition, [&](int32_t x, int32_t y) { SetGridObject(x, y, std::move(value)); });
    }
    // Without an event.
    void GridObjectReset() {
        const bool objects = IsGridObject();
        for (auto&& cell : m_GridArray)
            if (!objects)
                cell = T();
            else if (IGridObject* object = AsGridObject(cell))
                object->Reset();
    }

    // --- Groups of cells, as far as they lie inside.

    std::vector<T> GetAdjoinGridObject(int32_t x, int32_t y, GridAdjoinMode adjoin) const {
        std::vector<T> found;
        EachAdjoining(x, y, adjoin, [&](int32_t cx, int32_t cy) { found.push_back(GetGridObject(cx, cy)); });
        return found;
    }
    std::vector<T> GetAdjoinGridObject(Vector3 worldPosition, GridAdjoinMode adjoin) const {
        return At(worldPosition, [&](int32_t x, int32_t y) { return GetAdjoinGridObject(x, y, adjoin); });
    }
    // Those whose objects accept the conditions.
    std::vector<T> GetFilterGridObject(int32_t x, int32_t y, GridAdjoinMode adjoin,
                                       std::span<const Engine::Value> conditions) const {
        std::vector<T> found = GetAdjoinGridObject(x, y, adjoin);
        std::erase_if(found, [&](const T& cell) {
            const IGridObject* object = AsGridObject(cell);
            return !object || !object->Filter(conditions);
        });
        return found;
    }
    std::vector<T> GetNeighborGridObject(int32_t x, int32_t y) const {
        std::vector<T> found;
        EachNeighbour(x, y, [&](int32_t cx, int32_t cy) { found.push_back(GetGridObject(cx, cy)); });
        return found;
    }
    std::vector<T> GetNeighborGridObject(Vector3 worldPosition) const {
        return At(worldPosition, [&](int32_t x, int32_t y) { return GetNeighborGridObject(x, y); });
    }
    std::vector<T> GetNeighborAndSelfGridObject(int32_t x, int32_t y) const {
        std::vector<T> found = GetNeighborGridObject(x, y);
        if (Contains(x, y)) found.insert(found.begin(), GetGridObject(x, y));
        return found;
    }
    std::vector<T> GetNeighborAndSelfGridObject(Vector3 worldPosition) const {
        return At(worldPosition, [&](int32_t x, int32_t y) { return GetNeighborAndSelfGridObject(x, y); });
    }

private:
    template <class F>
    auto At(Vector3 worldPosition, F&& call) const {
        int32_t x, y;
        GetGridPosition(worldPosition, x, y);
        return call(x, y);
    }
    // Null for plain values.
    static IGridObject* AsGridObject(const T& cell) {
        if constexpr (requires { dynamic_cast<IGridObject*>(&*cell); })
            return cell ? dynamic_cast<IGridObject*>(&*cell) : nullptr;
        else
            return nullptr;
    }
    // All cells are alike.
    bool IsGridObject() const { return AsGridObject(m_GridArray[0]); }
    std::string CellText(int32_t x, int32_t y) const {
        if constexpr (Engine::HasText<T>) {
            using Engine::ToText;
            return ToText(GetGridObject(x, y));
        }
        return {};
    }

    std::vector<T> m_GridArray;
};

}  // namespace Varnok

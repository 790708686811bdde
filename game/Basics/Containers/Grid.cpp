/*
 * Converts between world positions and cells, and draws the grid for debugging. Both position
 * tests go through GetGridPosition, which fills in x and y even for a place outside and tells by
 * its result whether that cell exists. ShowCells returns a function that holds the labels it made,
 * and Grid calls it when a cell changes.
 */
#include "game/Basics/Containers/Grid.h"

#include "engine/Core/Format.h"
#include "engine/Core/Numbers.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/Utilities/DisplayUtils.h"

namespace Varnok {

using Engine::Vector3;

GridArea::GridArea(int32_t width, int32_t height, float cellSize, Vector3 origin)
    : m_Width(width), m_Height(height), m_CellSize(cellSize), m_Origin(origin) {
    // This base is built before Grid's own members, so a negative size is turned away before Grid
    // sizes its array by it.
    if (width < 1 || height < 1) throw std::invalid_argument("a grid without cells");
}

bool GridArea::Contains(Vector3 worldPosition) const {
    int32_t x, y;
    return GetGridPosition(worldPosition, x, y);
}
bool GridArea::ContainsHalfGrid(int32_t x, int32_t y, bool widthDirection) const {
    // Only the coordinate in the chosen direction counts. With 5 columns, 5 / 2 is 2, so columns 0
    // and 1 pass and the middle one doesn't.
    return widthDirection ? x >= 0 && x < m_Width / 2 : y >= 0 && y < m_Height / 2;
}
bool GridArea::ContainsHalfGrid(Vector3 worldPosition, bool widthDirection) const {
    int32_t x, y;
    GetGridPosition(worldPosition, x, y);
    return ContainsHalfGrid(x, y, widthDirection);
}

Vector3 GridArea::GetWorldPosition(int32_t x, int32_t y) const {
    return m_Origin + Vector3(x, 0, y) * m_CellSize;
}
Vector3 GridArea::GetCenterPosition(int32_t x, int32_t y) const {
    return GetWorldPosition(x, y) + GetCellRectSize() * 0.5f;
}
bool GridArea::GetGridPosition(Vector3 worldPosition, int32_t& x, int32_t& y) const {
    const Vector3 cell = (worldPosition - m_Origin) / m_CellSize;
    // Rounding down comes first because truncating alone would turn -0.5 into 0, a valid cell;
    // this way it becomes -1 and lies outside.
    x = Engine::Truncate(std::floor(cell.x));
    y = Engine::Truncate(std::floor(cell.z));
    return Contains(x, y);
}

int32_t GridArea::ValidAdjoinCount(GridAdjoinMode adjoin) {
    const auto side = static_cast<int32_t>(adjoin) + 1;
    return side >= 1 && side <= 5 ? side * side : -1;
}

bool GridArea::AreCellsShown() {
    const SwitchData* switches = SwitchDataManager::Instance().GetCommonData();
    return switches && switches->showGridDebug;
}

GridArea::SetLabel GridArea::ShowCells() const {
    constexpr float Seconds = 100;
    constexpr Engine::Colour White{1, 1, 1, 1};
    const auto line = [&](int32_t x, int32_t y, int32_t toX, int32_t toY) {
        DrawUtils::Line(GetWorldPosition(x, y), GetWorldPosition(toX, toY), White, Seconds);
    };
    std::vector<Engine::Ref<Engine::Text>> labels;
    for (int32_t x = 0; x < m_Width; ++x)
        for (int32_t y = 0; y < m_Height; ++y) {
            labels.push_back(DisplayUtils::CreateWorldText(Engine::Format("G_{0}_{1}", x, y), nullptr,
                                                           GetCenterPosition(x, y), 10, 0.1f, White,
                                                           DisplayUtils::TextAnchor::MiddleCenter));
            line(x, y, x, y + 1);
            line(x, y, x + 1, y);
        }
    // Each cell drew only its two sides next to the origin, so the far edges are still open.
    line(0, m_Height, m_Width, m_Height);
    line(m_Width, 0, m_Width, m_Height);
    // The labels were stored column by column, hence x * height + y. Nothing is checked here: the
    // cell must lie inside.
    return [labels, height = m_Height](int32_t x, int32_t y, const std::string& text) {
        if (const auto& label = labels[static_cast<size_t>(x * height + y)]) label->SetText(text);
    };
}

}  // namespace Varnok

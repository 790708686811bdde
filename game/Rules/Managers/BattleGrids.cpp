/*
 * Builds the grids of cells and shows each as one mesh with a quad per cell. GridDisplay reads the
 * cells once when it wakes and places the quads; afterwards it only changes texture coordinates,
 * for the cells that a Change event brings. The grid has to be initialized before its display
 * wakes, or there is no mesh and Change does nothing.
 */
#include "game/Rules/Managers/BattleGrids.h"

#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Utilities/MeshUtils.h"

namespace Varnok {

ENGINE_REGISTER(BattleGrid, Engine::Component);
ENGINE_REGISTER(FloorGrid, Engine::Component);

// Somebody passing over wins over occupied: u starts at 0 when occupied, 0.25 when free, 0.5 for
// an invalid passby and 0.75 for a valid one.
Engine::Vector2 FloorGridObject::CalculateUV00() const {
    // Occupied, free, no place for this one, a place for him.
    const float quarter = IsValidPassby() ? 3 : IsPassby() ? 2 : m_Occupy ? 0 : 1;
    return {quarter / 4, 0};
}

template <class Cell>
void GridManager<Cell>::Initialize(int32_t width, int32_t height) {
    const auto* data = Data::BattleCommonData::GetData();
    if (!data) return;
    const float size = data->battleGridCellSize;
    // Half the size back from the origin, which centres the grid there: 10 cells of 2 run from -10
    // to 10.
    const Engine::Vector3 corner(static_cast<float>(width) * size * -0.5f, 0,
                                 static_cast<float>(height) * size * -0.5f);
    ms_Grid = std::make_unique<Cells>(width, height, size, corner, [](Cells& grid, int32_t x, int32_t y) {
        return std::make_shared<Cell>(grid, x, y);
    });
}
// The members are defined only here, so each cell type needs its instantiation for other files to
// link.
template class GridManager<BattleGridObject>;
template class GridManager<FloorGridObject>;

template <class Cell>
void GridDisplay<Cell>::Awake() {
    using Events = GridEvents<Cell>;
    CreateGridMesh();
    EventDispatcher::AddEventListener(Events::Show, {this, &GridDisplay::Show});
    EventDispatcher::AddEventListener(Events::Hide, {this, &GridDisplay::Hide});
    EventDispatcher::AddEventListener(Events::Change, {this, &GridDisplay::Change});
    // Last, when the mesh and the listeners are in place, so that Show can bring it back.
    Hide();
}
template <class Cell>
void GridDisplay<Cell>::OnDestroy() {
    using Events = GridEvents<Cell>;
    // The same object and method as in Awake, so that no event calls a destroyed display.
    EventDispatcher::RemoveEventListener(Events::Show, {this, &GridDisplay::Show});
    EventDispatcher::RemoveEventListener(Events::Hide, {this, &GridDisplay::Hide});
    EventDispatcher::RemoveEventListener(Events::Change, {this, &GridDisplay::Change});
}

template <class Cell>
void GridDisplay<Cell>::CreateGridMesh() {
    const auto* grid = GridManager<Cell>::GetGrid();
    if (!grid) return;
    m_Mesh = MeshUtils::CreateQuadEmptyMesh(grid->GetWidth() * grid->GetHeight());
    for (int32_t x = 0; x < grid->GetWidth(); ++x)
        for (int32_t y = 0; y < grid->GetHeight(); ++y) {
            const auto cell = grid->GetGridObject(x, y);
            MeshUtils::FillQuadMeshParameter(*m_Mesh, cell->GetNodeIndex(), grid->GetCenterPosition(x, y), 0,
                                             grid->GetCellRectSize(), cell->CalculateUV00(), cell->CalculateUV11());
        }
    if (const auto renderer = Object().GetComponent<Engine::MeshRenderer>()) renderer->Mesh = m_Mesh;
}
template <class Cell>
void GridDisplay<Cell>::Change(const Cells& grids) {
    if (!m_Mesh) return;
    for (const auto& cell : grids)
        MeshUtils::ChangeQuadMeshUVParameter(m_Mesh, cell->GetNodeIndex(), cell->CalculateUV00(),
                                             cell->CalculateUV11());
}
template class GridDisplay<BattleGridObject>;
template class GridDisplay<FloorGridObject>;

}  // namespace Varnok

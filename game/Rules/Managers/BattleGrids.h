#pragma once
// In reserve: for a battle on a grid.

#include "engine/App/MeshRenderer.h"
#include "game/Basics/Events/Events.h"
#include "game/World/Movement/PathFinding.h"

// Two grids of places for units, on the ground: that of the battle, with a half for each side, and that of the floor.
// Main thread only.
namespace Varnok {

// What can stand on a cell.
class IGridEntity {
public:
    virtual bool IsFriend() const = 0;

protected:
    ~IGridEntity() = default;
};

// What a cell shows of somebody who is moved over it.
ENGINE_ENUM(BattleGridState, int32_t, NonePassby = 0, ValidPassby = 1, InvalidPassby = 2)
using FloorGridState = BattleGridState;

class FloorGridObject : public IGridObject, public IPathNode {
public:
    FloorGridObject(const GridArea& grid, int32_t x, int32_t y) : m_X(x), m_Y(y), m_Index(grid.GetMeshIndex(x, y)) {}

    int32_t GetGridX() const override { return m_X; }
    int32_t GetGridY() const override { return m_Y; }
    int32_t GetNodeIndex() const override { return m_Index; }
    bool IsWalkable() const override { return !m_Occupy; }
    bool Filter(std::span<const Engine::Value>) const override { return true; }
    void Reset() override {
        OccupyOff();
        m_State = BattleGridState::NonePassby;
    }

    // Somebody belongs here, but needn't stand here.
    virtual bool IsValidFriend(const IGridEntity&) const { return true; }
    void AttachEntity(const IGridEntity& entity) {
        if (IsValidFriend(entity)) m_OccupyEntity = &entity;
    }
    void DetachEntity(const IGridEntity& entity) {
        if (IsBound(entity)) m_OccupyEntity = nullptr;
    }

    bool IsOccupy() const { return m_Occupy; }
    bool IsOccupyByOther(const IGridEntity& entity) const { return m_Occupy && !IsBound(entity); }
    void OccupyOn(const IGridEntity& entity) {
        m_Occupy = true;
        m_OccupyEntity = &entity;
    }
    void OccupyOff() {
        m_Occupy = false;
        m_OccupyEntity = nullptr;
    }

    bool IsPassby() const { return m_State != BattleGridState::NonePassby; }
    bool IsValidPassby() const { return m_State == BattleGridState::ValidPassby; }
    // False, changing nothing, for the one who belongs here.
    bool PassbyOn(const IGridEntity& entity, bool valid) {
        return Pass(entity, valid ? BattleGridState::ValidPassby : BattleGridState::InvalidPassby);
    }
    bool PassbyOff(const IGridEntity& entity) { return Pass(entity, BattleGridState::NonePassby); }

    // The part of the texture that shows how it is.
    Engine::Vector2 CalculateUV00() const;
    Engine::Vector2 CalculateUV11() const { return CalculateUV00() + Engine::Vector2(0.25f, 1); }

private:
    bool IsBound(const IGridEntity& entity) const { return &entity == m_OccupyEntity; }
    bool Pass(const IGridEntity& entity, BattleGridState state) {
        if (IsBound(entity)) return false;
        m_State = state;
        return true;
    }

    bool m_Occupy = false;
    int32_t m_X, m_Y, m_Index;
    BattleGridState m_State = BattleGridState::NonePassby;
    const IGridEntity* m_OccupyEntity = nullptr;  // only compared
};

class BattleGridObject final : public FloorGridObject {
public:
    BattleGridObject(const GridArea& grid, int32_t x, int32_t y)
        : FloorGridObject(grid, x, y), m_Friend(grid.ContainsHalfGrid(x, y, true)) {}

    bool IsValidFriend(const IGridEntity& entity) const override { return entity.IsFriend() == m_Friend; }
    // By one condition: whether it is on the friendly half.
    bool Filter(std::span<const Engine::Value> conditions) const override {
        return !conditions.empty() && conditions[0].As<bool>() == m_Friend;
    }

private:
    bool m_Friend;
};

// The one grid with such cells, round the middle of the world. Null before Initialize.
template <class Cell>
class GridManager {
public:
    using Cells = Grid<std::shared_ptr<Cell>>;

    static void Initialize(int32_t width, int32_t height);
    static void Exit() { ms_Grid.reset(); }
    static const Cells* GetGrid() { return ms_Grid.get(); }
    static void ResetAllGridObject() {
        if (ms_Grid) ms_Grid->GridObjectReset();
    }

private:
    static inline std::unique_ptr<Cells> ms_Grid;
};
using BattleGridManager = GridManager<BattleGridObject>;
using FloorGridManager = GridManager<FloorGridObject>;

// What their displays listen to.
template <class Cell>
struct GridEvents;
template <>
struct GridEvents<BattleGridObject> {
    static constexpr Event<> Show{Events::BattleEvent::ShowGrid}, Hide{Events::BattleEvent::HideGrid};
    static constexpr Event<std::vector<std::shared_ptr<BattleGridObject>>> Change{Events::BattleEvent::ChangeGrid};
};
template <>
struct GridEvents<FloorGridObject> {
    static constexpr Event<> Show{Events::TerrainEvent::ShowFloorGrid}, Hide{Events::TerrainEvent::HideFloorGrid};
    static constexpr Event<std::vector<std::shared_ptr<FloorGridObject>>> Change{Events::TerrainEvent::ChangeFloorGrid};
};

// Shows the grid that there is when it wakes up, and hides itself until it is asked for. Changed cells have to be sent.
template <class Cell>
class GridDisplay : public Engine::Component {
public:
    using Cells = std::vector<std::shared_ptr<Cell>>;

    void Awake() override;
    void OnDestroy() override;
    void ReleaseReferences() override { m_Mesh = {}; }

private:
    void CreateGridMesh();
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
    void Change(const Cells& grids);

    Engine::Ref<Engine::Mesh> m_Mesh;
};
class BattleGrid final : public GridDisplay<BattleGridObject> {};
class FloorGrid final : public GridDisplay<FloorGridObject> {};

}  // namespace Varnok

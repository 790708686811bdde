#pragma once

#include "engine/Core/Delegate.h"
#include "game/Account/State/TrialRun.h"
#include "game/Framework/Utils/AStarPath.h"
#include "game/Screens/UIFormBase.h"

namespace Msg {
class CampInfo;
}  // namespace Msg

class LuckConfig;
class SoldierConfig;

namespace VK_UI {

// Ways over the cells of the island.
class AFindMapPath final : public AStarPath {
public:
    AFindMapPath(int32_t w, int32_t h) : AStarPath(w, h), mPathCell(static_cast<size_t>(std::max(w * h, 0))) {}
    void SetCellPass(int32_t x, int32_t y, bool bCanPass);
    bool CanPass(int32_t x, int32_t y) const override;

    // The camp that the player looks at: it is closed, but a way may end there.
    int32_t mLastClickEnemyIndex = -1;

private:
    std::vector<bool> mPathCell;
};

// Lets the player drag the map around it, within its ends, and tells where he taps it.
class UIMapDrag final : public Engine::Component, public Engine::DragHandler, public Engine::ClickHandler {
public:
    static inline bool& mbCanDrag = PerSession();
    Engine::Listeners<void(Engine::Vector2 place)> Tapped;  // in units of the map

    void OnDragBegin(const Engine::PointerEvent&) override {}
    void OnDrag(const Engine::PointerEvent& event) override;
    void OnDragEnd(const Engine::PointerEvent& event) override;
    void OnClick(const Engine::PointerEvent& event) override;
    // Where the map may lie, with its lower left corner on that of the screen or beyond it.
    static void MoveTo(Engine::Rectangle& map, Engine::Vector2 place);
    void ReleaseReferences() override { Tapped.Clear(); }

private:
    Engine::Rectangle& Map() const;
};

// A piece of the sea.
class MapEmptyForm final : public UIFormBase {
public:
    Bound<Image> m_star{this, "m_star"};
};

// The island: its ground, what stands on it, and the player's figure.
class TrialMapPanel final : public UIFormBase {
public:
    static constexpr int32_t mCellSize = 128;
    static constexpr int32_t GreatCamp = 3003;  // a kind of cell: its mark is larger than that, and can be pressed

    struct CellObjectData {
        Ref<SceneObject> mStarObj, mIconObj;
        const TrailCellConfig* mCellConfig = nullptr;
        const SoldierConfig* mSoldierConfig = nullptr;  // who may join there
        const LuckConfig* mLuckConfig = nullptr;
    };

    void OnInit(const Value& userdata) override;
    Engine::Listeners<void(POS cell)> Chosen;

    // Shows the island as the run has it. A newer call ends the older one.
    void UpdataMap();
    void UpdateCell(const Msg::CampInfo& camp);  // one that has changed
    // The player's figure stands where the run says.
    FreeTask<> ResetRole();
    void ResetMapPostionByRole() { LookAt(mRolePos, true); }
    void LookAt(POS cell, bool follows);

    POS Landing() const;  // where runs begin
    const TrialMapConfig* TileAt(POS cell) const;
    const CellObjectData* CellAt(POS cell) const;
    static const TrailCellConfig* GetCellConfig(const TrialMapConfig& tile);
    // Supplies, recruits and the like that the player hasn't taken yet.
    static bool SomethingLies();
    // From the player's cell to another one, both included; empty without a way.
    std::vector<POS> WayTo(POS cell) const;
    void AimAt(POS camp) { mFindPath.mLastClickEnemyIndex = mFindPath.GetCellIndex(camp.mX, camp.mY); }
    void AimAtNothing() { mFindPath.mLastClickEnemyIndex = -1; }
    bool CanPass(POS cell) const { return mFindPath.CanPass(cell.mX, cell.mY); }

    // Walks over the cells after the first. False when the screen has ended meanwhile.
    Task<bool> Walk(std::vector<POS> way);
    POS RolePos() const { return mRolePos; }
    void ShowTips(POS cell, const std::string& text);  // a word that rises from there
    // Something to point at, which takes the tap like the cell below it. There is one; it moves.
    Ref<Button> ButtonOn(POS cell);

private:
    static Engine::Vector2 GetPos(POS cell);  // its middle
    void ShowSea();
    void FullEmpty(MapEmptyForm& water, POS cell);
    void ShowGround();
    FreeTask<> ShowCell(const TrialMapConfig& tile, int32_t build);
    void DrawPaths();
    void DrawPath(const TrialMapConfig& tile);
    void PlaceRole(Engine::Vector2 place);
    void Hop(bool walks);

    AFindMapPath mFindPath{0, 0};
    std::vector<const TrialMapConfig*> m_tiles;  // upper ones first: lower ones lie above them
    std::map<int32_t, const TrialMapConfig*> msIndexMap;
    std::map<int32_t, CellObjectData> mCellList;
    int32_t m_build = 0;
    POS mRolePos;
    Ref<SceneObject> mPlayer, m_figure;  // the second is what hops
    Ref<Button> m_pointedAt;

    Bound<SceneObject> m_sea{this, "m_sea"};
    Bound<SceneObject> m_map_block{this, "m_map_block"};
    Bound<SceneObject> m_line_root{this, "m_line_root"};
    Bound<UIMapDrag> m_drag_layer{this, "m_drag_layer"};
    Bound<SceneObject> m_icon_root{this, "m_icon_root"};
    Bound<SceneObject> m_role_root{this, "m_role_root"};
};

}  // namespace VK_UI

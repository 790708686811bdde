/*
 * Draws the island of a run as layers of cells and turns drags and taps on it into chosen cells.
 * UpdataMap reads the table of tiles into lookups by cell index, lays sea and ground, lets
 * ShowCell set each cell's kind and load its pictures, and draws the roads last. The way finder
 * holds which cells are open; ShowCell writes it, and the roads, WayTo and CanPass read it. The
 * player's cell is set by ResetRole and moves on with Walk, so both the island and the figure must
 * be up before a way is asked for. Pictures arrive late, and a build number tells whether they
 * still belong to the island on show.
 */
#include "game/Screens/Trials/TrialMap.h"

#include "engine/Core/Random.h"
#include "engine/UI/Canvas.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/FormAnimations.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Widgets/CitySoldierUIItem.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/CampInfo.h"
#include "game/Tables/Messages/PosXY.h"
#include "game/Tables/Messages/S2CApplyTrialCampInfo.h"

namespace VK_UI {

using Engine::Vector2;

ENGINE_REGISTER(UIMapDrag, Engine::Component);
ENGINE_REGISTER(MapEmptyForm, UIFormBase);
ENGINE_REGISTER(TrialMapPanel, UIFormBase);

// --- Ways

void AFindMapPath::SetCellPass(int32_t x, int32_t y, bool bCanPass) {
    // A negative index turns into a huge number here, but InMap and the size check below keep it
    // from being used. Cells outside the map are passed over silently.
    const auto index = static_cast<size_t>(GetCellIndex(x, y));
    if (InMap(x, y) && index < mPathCell.size()) mPathCell[index] = bCanPass;
}

// The aimed camp counts as open whatever its flag says, so a search can end on it. While the aim
// is -1 no cell matches, because the index must be at least 0 first.
bool AFindMapPath::CanPass(int32_t x, int32_t y) const {
    const int32_t index = GetCellIndex(x, y);
    if (index >= 0 && index == mLastClickEnemyIndex) return true;
    return index >= 0 && static_cast<size_t>(index) < mPathCell.size() && mPathCell[static_cast<size_t>(index)];
}

// --- The hand on the map

Engine::Rectangle& UIMapDrag::Map() const {
    // The drag layer is a child of the map, so what moves is its parent, together with all the
    // layers beside it.
    return *Engine::Rectangle::Of(*Object().Parent());
}

// Position and screen size are in the units of the map's parent, so the map's own size has to be
// multiplied by its scale. With a screen 1000 wide and a scaled map 3200 wide, x stays between
// -2200 and 0: a wish for 50 gives 0, one for -2500 gives -2200.
void UIMapDrag::MoveTo(Engine::Rectangle& map, Vector2 place) {
    const Vector2 screen = Engine::Rectangle::Of(*map.Object().Parent())->Size();
    const Vector2 size = map.Size() * Vector2(map.Object().LocalScale());
    // This lowers the upper limit of the map only. On a screen 1600 high with a map of 3200, y may
    // go down to -1710, which leaves the map's top edge 110 below that of the screen.
    constexpr float Head = 110;  // the title and what stands below it hide so much of the screen
    // Of a map that is smaller than the screen, the upper right corner stays there.
    map.SetAnchoredPosition({std::max(screen.x - size.x, std::min(place.x, 0.0f)),
                             std::max(screen.y - Head - size.y, std::min(place.y, 0.0f))});
}

void UIMapDrag::OnDrag(const Engine::PointerEvent& event) {
    if (!mbCanDrag) return;
    Engine::Rectangle& map = Map();
    const auto& screen = *Engine::Rectangle::Of(*map.Object().Parent());
    // Both points are taken in the space of the map's parent, which stands still. In the map's own
    // space the result would shift with the map and be wrong by its scale. If either point can't
    // be converted, this movement is dropped.
    const auto now = ScreenToLocal(screen, event.Position);
    const auto before = ScreenToLocal(screen, event.Position - event.Movement);
    if (now && before) MoveTo(map, map.AnchoredPosition() + *now - *before);
}

// A hand that couldn't move the map has tapped it.
void UIMapDrag::OnDragEnd(const Engine::PointerEvent& event) {
    if (!mbCanDrag) OnClick(event);
}

void UIMapDrag::OnClick(const Engine::PointerEvent& event) {
    if (const auto place = ScreenToLocal(Map(), event.Position)) Tapped.Fire(*place);
}

// --- The island

void TrialMapPanel::OnInit(const Value& userdata) {
    // The place is in map units from the lower left corner, so whole division gives the cell:
    // (300, 130) becomes (2, 1). This is the reverse of GetPos.
    m_drag_layer->Tapped.Add([this](Vector2 place) {
        Chosen.Fire({static_cast<int32_t>(place.x) / mCellSize, static_cast<int32_t>(place.y) / mCellSize});
    });
    UIFormBase::OnInit(userdata);
}

// Half a cell is added to reach the middle: cell (2, 1) lies at (320, 192).
Vector2 TrialMapPanel::GetPos(POS cell) {
    return {(static_cast<float>(cell.mX) + 0.5f) * mCellSize, (static_cast<float>(cell.mY) + 0.5f) * mCellSize};
}

// Takes the first match in m_tiles, which is sorted from top to bottom, so of several such cells
// the uppermost wins. Before UpdataMap has filled the list, or without a match, the result is a
// default POS.
POS TrialMapPanel::Landing() const {
    constexpr int32_t Kind = 10;  // of cells
    const auto tile = std::ranges::find(m_tiles, Kind, &TrialMapConfig::cellID);
    return tile == m_tiles.end() ? POS() : POS{(*tile)->tilePosX, (*tile)->tilePosY};
}

// A cell outside the map gives null even if its index happens to be listed.
const TrialMapConfig* TrialMapPanel::TileAt(POS cell) const {
    const auto tile = msIndexMap.find(mFindPath.GetCellIndex(cell.mX, cell.mY));
    return mFindPath.InMap(cell.mX, cell.mY) && tile != msIndexMap.end() ? tile->second : nullptr;
}
// The pointer leads into mCellList itself. ShowCell changes that entry in place, but UpdataMap
// clears the list, so don't keep the pointer beyond the call that asked for it.
const TrialMapPanel::CellObjectData* TrialMapPanel::CellAt(POS cell) const {
    const auto shown = mCellList.find(mFindPath.GetCellIndex(cell.mX, cell.mY));
    return shown == mCellList.end() ? nullptr : &shown->second;
}

// A camp of the run belongs to the tile whose id it carries. Null means that the run says nothing
// about this tile, and then the table alone decides.
static std::shared_ptr<Msg::CampInfo> CampOn(const TrialMapConfig& tile) {
    const auto& camps = TrialRun::Camps();
    const auto found = std::ranges::find(camps, static_cast<uint32_t>(tile.id), &Msg::CampInfo::ConfigId);
    return found == camps.end() ? nullptr : *found;
}

// What the run says goes before the table: a tile of kind 10 whose camp has type 3003 is treated
// as 3003. Without a row for the kind the result is null, and callers must check for it.
const TrailCellConfig* TrialMapPanel::GetCellConfig(const TrialMapConfig& tile) {
    const auto camp = CampOn(tile);
    const int32_t kind = camp ? static_cast<int32_t>(camp->TypeId()) : tile.cellID;
    const auto* cell = DataConfig::Get<TrailCellDataConfig>().Find(kind, false);
    if (!cell) LOG::logError(Engine::Format("不存在的地块类型配置: {0}", kind));
    return cell;
}

// Only the camps of the run are asked, not the table of tiles. Bare grass, enemies and stone or
// sea don't count, and neither does a kind without a row.
bool TrialMapPanel::SomethingLies() {
    return std::ranges::any_of(TrialRun::Camps(), [](const auto& camp) {
        const auto* cell = DataConfig::Get<TrailCellDataConfig>().Find(static_cast<int32_t>(camp->TypeId()), false);
        return cell && cell->tileType != ETileType::eGrass1 && cell->tileType != ETileType::eEnemy
               && cell->tileType != ETileType::eStoneOrSea;
    });
}

void TrialMapPanel::UpdataMap() {
    const auto size = ParamConfig::NewGetInt(ParamId::IslandSize, ',').value_or(std::vector<int32_t>());
    if (size.size() < 2) return LOG::logError("地图长宽设置错误 285");
    // The finder is replaced below, and a new one starts with no aim and all cells closed. Without
    // carrying the aim over, a rebuild would shut the camp that the player is looking at.
    const int32_t aim = mFindPath.mLastClickEnemyIndex;
    mFindPath = AFindMapPath(size[0], size[1]);
    mFindPath.mLastClickEnemyIndex = aim;
    Engine::Rectangle::Of(Object())->SetSize(Vector2(size[0], size[1]) * static_cast<float>(mCellSize));

    m_tiles.clear();
    msIndexMap.clear();
    mCellList.clear();
    for (const auto& row : DataConfig::Get<TrialMapDataConfig>().values) {
        // The reference is to the entry in the map, so writing to it below fills the entry. When
        // two rows share a cell, the later one is logged and replaces the earlier one.
        const TrialMapConfig*& tile = msIndexMap[mFindPath.GetCellIndex(row->tilePosX, row->tilePosY)];
        if (tile)
            LOG::logError(Engine::Format("已经设置地图块: {0}, x {1} : y {2}, Now id {3}, x {4} : y{5}", tile->id,
                                         tile->tilePosX, tile->tilePosY, row->id, row->tilePosX, row->tilePosY));
        tile = row.get();
    }
    // The list is built from the index and not from the table, so a replaced row isn't drawn. The
    // sort puts high rows first and leaves tiles of one row in the order of their index.
    for (const auto& [index, tile] : msIndexMap) m_tiles.push_back(tile);
    std::ranges::stable_sort(m_tiles, std::greater(), &TrialMapConfig::tilePosY);
    // The drag layer is emptied too, because the marks of great camps and the button of ButtonOn
    // hang there and not under the icons.
    for (const auto* root : {&m_map_block, &m_icon_root}) ClearChilden(*root);
    ClearChilden(&m_drag_layer->Object());
    if (m_sea->Children().empty()) ShowSea();  // it never changes
    ShowGround();
    // Must rise before the cells are shown. Pictures still loading for an earlier build carry the
    // old number and are thrown away by ShowCell when they arrive.
    ++m_build;
    for (const TrialMapConfig* tile : m_tiles) ShowCell(*tile, m_build);
    // The roads can be searched already, though pictures are still on their way: ShowCell sets the
    // open and closed cells before its first wait.
    DrawPaths();
}

// Goes by the tile's kind in the table and not by its camp, so the ground stays the same whatever
// happens to the camps during a run.
static bool IsLand(const TrialMapConfig& tile) {
    const auto* cell = DataConfig::Get<TrailCellDataConfig>().Find(tile.cellID, false);
    return cell && cell->tileType != ETileType::eStoneOrSea;
}

// Wherever there is no land.
void TrialMapPanel::ShowSea() {
    std::vector<POS> cells;
    for (int32_t y = 0; y < mFindPath.mTitleY; ++y)
        for (int32_t x = 0; x < mFindPath.mTitleX; ++x)
            if (const auto* tile = TileAt({x, y}); !tile || !IsLand(*tile)) cells.push_back({x, y});
    FillItems<MapEmptyForm>(m_sea, std::move(cells), [this](MapEmptyForm& water, POS cell) { FullEmpty(water, cell); });
}

void TrialMapPanel::FullEmpty(MapEmptyForm& water, POS cell) {
    constexpr int32_t Pictures = 11;
    Engine::Rectangle::Of(water.Object())->SetAnchoredPosition(GetPos(cell));
    SetSprite(water.m_star,
              "MapTexture/TrialMapTile/haiyang" + std::to_string(Engine::SharedRandom().Int(1, Pictures + 1)));
}

// Sand around the land, then the land itself.
void TrialMapPanel::ShowGround() {
    // The margin is added on both sides: 44 makes a square of 216 and 18 one of 164, while the
    // land keeps the bare 128. The wider squares overlap those of their neighbours, which joins
    // them into one coast.
    const auto lay = [&](const TrialMapConfig& tile, const char* style, float margin) {
        const auto node = SceneObject::Create(style, m_map_block.Get().Get());
        const auto image = node->AddComponent<Image>();
        image->SetStyle(style);
        image->SetTakesHits(false);
        auto* place = Engine::Rectangle::Of(*node);
        place->SetAnchors({0, 0}, {0, 0});
        place->SetSize(Vector2(mCellSize + 2 * margin));
        place->SetAnchoredPosition(GetPos({tile.tilePosX, tile.tilePosY}));
    };
    // Each layer needs its own pass over all tiles, since later nodes lie above earlier ones. In a
    // single pass the shallows of one cell would cover the grass of the cell before it.
    for (const TrialMapConfig* tile : m_tiles)
        if (IsLand(*tile)) lay(*tile, "IslandShallows", 44);
    for (const TrialMapConfig* tile : m_tiles)
        if (IsLand(*tile)) lay(*tile, "IslandShore", 18);
    // The two greens alternate like a chessboard: (7, 25) has the even sum 32 and is meadow, (8,
    // 25) has 33 and is grass.
    for (const TrialMapConfig* tile : m_tiles)
        if (IsLand(*tile)) lay(*tile, (tile->tilePosX + tile->tilePosY) % 2 ? "IslandGrass" : "IslandMeadow", 0);
}

// One cell with all that it offers; also when it has changed. Its kind is known at once, its pictures come later.
Engine::FreeTask<> TrialMapPanel::ShowCell(const TrialMapConfig& tile, int32_t build) {
    // The place is copied because the work goes on after waits. Past the first wait neither the
    // tile nor the reference to the entry below is used, as UpdataMap may have cleared the list by
    // then.
    const POS place{tile.tilePosX, tile.tilePosY};
    CellObjectData& cell = mCellList[mFindPath.GetCellIndex(place.mX, place.mY)];
    // A cell shown again within the same build still has its former pictures, and these would stay
    // under the new ones.
    for (const auto& old : {cell.mStarObj, cell.mIconObj})
        if (old) old->Destroy();
    cell = {};
    cell.mCellConfig = GetCellConfig(tile);
    if (!cell.mCellConfig) co_return;
    const ETileType kind = cell.mCellConfig->tileType;
    const auto camp = CampOn(tile);
    if (kind == ETileType::eEnemy && !camp && TrialRun::HasRun())
        LOG::logError(
            Engine::Format("--> 地图ID {0} [{1}:{2}] 敌人据点, 但服务器没有给数据", tile.id, place.mX, place.mY));
    // Enemies and stone or sea are closed, all other kinds are open. Since this also runs when a
    // camp changes, a beaten camp whose kind is no longer an enemy opens the way behind it.
    mFindPath.SetCellPass(place.mX, place.mY, kind != ETileType::eEnemy && kind != ETileType::eStoneOrSea);
    // Only the first of the offered soldiers is shown on the map, and likewise the first luck
    // below. A cell has one kind, so at most one of the two is set and they can share mIconObj.
    if (kind == ETileType::eRandSoldier && camp && !camp->Soldier().empty())
        cell.mSoldierConfig = SoldierConfig::Get(static_cast<int32_t>(camp->Soldier().front()));
    if (kind == ETileType::eRandLuck && camp && !camp->Fates().empty())
        cell.mLuckConfig = LuckConfig::Get(static_cast<int32_t>(camp->Fates().front()));
    const SoldierConfig* soldier = cell.mSoldierConfig;
    const LuckConfig* luck = cell.mLuckConfig;
    const bool isGreat = cell.mCellConfig->id == GreatCamp;

    // The cell may be another one when these have come.
    const auto put = [this, place, build](const Ref<SceneObject>& node, Ref<SceneObject> CellObjectData::*where) {
        if (!node) return false;
        // A node that comes too late belongs to nobody, so it has to be destroyed here. The false
        // result also tells the caller to stop, as the later pictures would be just as late.
        if (!IsAlive() || build != m_build) {
            node->Destroy();
            return false;
        }
        auto* rectangle = Engine::Rectangle::Of(*node);
        rectangle->SetAnchors({0, 0}, {0, 0});
        rectangle->SetAnchoredPosition(GetPos(place));
        // The entry is looked up anew instead of being kept through the wait. A picture already in
        // that slot makes room, so the slot never holds two.
        auto& shown = mCellList[mFindPath.GetCellIndex(place.mX, place.mY)].*where;
        if (shown) shown->Destroy();
        shown = node;
        return true;
    };
    if (!cell.mCellConfig->picName.empty()) {
        // The mark of a great camp goes into the drag layer, where its button can take the press.
        // Other marks go to the icon root.
        const auto making = LoadGameObject("UIItem/" + cell.mCellConfig->picName,
                                           isGreat ? Ref<SceneObject>(&m_drag_layer->Object()) : m_icon_root.Get());
        const Ref<SceneObject> marker = co_await making;
        if (!put(marker, &CellObjectData::mStarObj)) co_return;
        if (const auto button = marker->GetComponentInChildren<Button>())
            AddClick(button, [this, place] { Chosen.Fire(place); });
    }
    if (luck) {
        const auto making = AddItem<LuckIconUIItem>(m_icon_root, "UIItem/LuckIconUIItem", Boxed(luck));
        const Ref<LuckIconUIItem> icon = co_await making;
        if (!icon || !put(&icon->Object(), &CellObjectData::mIconObj)) co_return;
        icon->Object().SetLocalScale({0.72f, 0.72f, 1});
        // Has to follow put, which places the icon on the middle of the cell and would undo this
        // shift downwards.
        Engine::Rectangle::Of(icon->Object())->SetAnchoredPosition(GetPos(place) - Vector2(0, 18));
        SetShow(icon->Object().Find("m_Name"), false);
        VKTools::SetAllClickDisable(&icon->Object());
    }
    if (soldier) {
        const auto making = AddItem<CitySoldierUIItem>(m_icon_root, "UIItem/CitySoldierUIItem", Boxed(soldier));
        const Ref<CitySoldierUIItem> icon = co_await making;
        if (!icon || !put(&icon->Object(), &CellObjectData::mIconObj)) co_return;
        SetShow(icon->RedImage, false);
        icon->Object().SetLocalScale({0.7f, 0.7f, 1});
        Engine::Rectangle::Of(icon->Object())->SetAnchoredPosition(GetPos(place) - Vector2(0, 13));
        SetShow(icon->Object().Find("m_Name"), false);
        // The icon's own clicks are turned off so that a tap on it chooses the cell like a tap
        // beside it.
        VKTools::SetAllClickDisable(&icon->Object());
    }
}

// The message only says which tile to show. The kind and contents are read from the run's own list
// of camps, so that list must hold the change before this is called. Before the first UpdataMap
// there is nothing to update.
void TrialMapPanel::UpdateCell(const Msg::CampInfo& camp) {
    const auto* tile = DataConfig::Get<TrialMapDataConfig>().Find(static_cast<int32_t>(camp.ConfigId()), false);
    if (!tile || m_tiles.empty()) return;
    ShowCell(*tile, m_build);
    DrawPaths();  // a road leads on from there
}

void TrialMapPanel::DrawPaths() {
    // All roads are drawn anew, because one cell that opens can change the way of roads that begin
    // elsewhere.
    ClearChilden(m_line_root);
    for (const TrialMapConfig* tile : m_tiles)
        if (tile->nearCampID > 0) DrawPath(*tile);
}

// The road from one place to the next, as far as it is open.
void TrialMapPanel::DrawPath(const TrialMapConfig& tile) {
    const auto* to = DataConfig::Get<TrialMapDataConfig>().Find(tile.nearCampID, false);
    const POS ends[] = {{tile.tilePosX, tile.tilePosY}, to ? POS{to->tilePosX, to->tilePosY} : POS{-1, -1}};
    // Both ends are tested before the search, so a road to a closed camp isn't drawn at all until
    // that camp opens.
    if (!CanPass(ends[0]) || !CanPass(ends[1])) return;
    const std::vector<POS> way = mFindPath.FindPath(ends[0], ends[1]);
    for (size_t i = 1; i < way.size(); ++i) {
        const Vector2 from = GetPos(way[i - 1]), by = GetPos(way[i]) - from;
        const auto node = SceneObject::Create("ui_line", m_line_root.Get().Get());
        const auto line = node->AddComponent<Image>();
        line->SetStyle("IslandRoad");
        line->SetTakesHits(false);
        auto* place = Engine::Rectangle::Of(*node);
        place->SetAnchors({0, 0}, {0, 0});
        // A piece between neighbours side by side spans (128, 0) and becomes 150 by 22, centred
        // halfway. It reaches 11 past both middles, so two pieces that meet at a corner close it
        // without a notch.
        place->SetSize(Vector2(std::abs(by.x), std::abs(by.y)) + Vector2(22));
        place->SetAnchoredPosition(from + by * 0.5f);
    }
}

Engine::Ref<Engine::Button> TrialMapPanel::ButtonOn(POS cell) {
    // Made on first use, and again after UpdataMap has emptied the drag layer.
    if (!m_pointedAt) {
        const auto node = SceneObject::Create("m_pointedAt", &m_drag_layer->Object());
        // The image can't be seen, but it gives the button an area that can be hit.
        node->AddComponent<Image>()->SetAlpha(0);
        m_pointedAt = node->AddComponent<Button>();
        auto* place = Engine::Rectangle::Of(*node);
        place->SetAnchors({0, 0}, {0, 0});
        place->SetSize(Vector2(mCellSize));
    }
    Engine::Rectangle::Of(m_pointedAt->Object())->SetAnchoredPosition(GetPos(cell));
    AddClick(m_pointedAt, [this, cell] { Chosen.Fire(cell); });
    return m_pointedAt;
}

// --- The player's figure

Engine::FreeTask<> TrialMapPanel::ResetRole() {
    ClearChilden(m_role_root);
    const auto& told = TrialRun::msApplyTrialCampInfo;
    if (!told) co_return;
    // Reset first, so that a run without a position doesn't keep the cell of the one before.
    mRolePos = {};
    if (told->CampInfo() && told->CampInfo()->PlayerPos()) {
        const Msg::PosXY& place = *told->CampInfo()->PlayerPos();
        mRolePos = {static_cast<int32_t>(place.X()), static_cast<int32_t>(place.Y())};
    }
    const auto hero = static_cast<int32_t>(told->HeroId());
    const auto* row = DataConfig::Get<HeroDataConfig>().Find(hero, false);
    if (!row) LOG::logError(Engine::Format("不存在英雄配置 : {0}", hero));
    mPlayer = SceneObject::Create("hero", m_role_root.Get().Get());
    auto* place = Engine::Rectangle::Of(*mPlayer);
    place->SetAnchors({0, 0}, {0, 0});
    // The point that is placed lies a fifth of the height up, 34 of 170, so the figure stands on
    // the middle of its cell instead of floating around it.
    place->SetPivot({0.5f, 0.2f});
    place->SetSize({150, 170});
    PlaceRole(GetPos(mRolePos));
    // A later call replaces mPlayer while this one waits. The copy lets the check after the wait
    // ask for this call's own node. The figure is made after the shadow so that it lies above it.
    const Ref<SceneObject> parent = mPlayer;
    const auto making = LoadGameObject("OutSide/ui_role_shadow", parent);
    co_await making;
    if (!parent || !row) co_return;
    m_figure = SceneObject::Create("figure", parent.Get());
    const auto look = m_figure->AddComponent<Image>();
    look->SetSprite(VKTools::GetCharacterPicByStr(row->picture_Q));
    look->SetKeepAspect(true);
    look->SetTakesHits(false);
    Engine::Rectangle::Of(*m_figure)->SetSize({150, 170});
}

void TrialMapPanel::PlaceRole(Vector2 place) {
    if (mPlayer) Engine::Rectangle::Of(*mPlayer)->SetAnchoredPosition(place);
}

void TrialMapPanel::Hop(bool walks) {
    constexpr float Height = 16, Seconds = 0.1f;
    const Ref<SceneObject> figure = m_figure;
    if (!figure) return;
    const auto lift = [figure](float height) { Engine::Rectangle::Of(*figure)->SetAnchoredPosition({0, height}); };
    // The old hopping is ended and the height set to 0 before anything else; a figure stopped in
    // mid-hop would otherwise stay in the air. The new tween has no end of its own, so each
    // Hop(true) needs a Hop(false).
    Engine::Tweens::Kill(figure);
    lift(0);
    if (walks)
        Engine::Tweens::Start(figure, 0.0f, Height, Seconds, Clock::Game, lift,
                              {.Passes = Engine::TweenOptions::Endless, .Loop = Engine::TweenLoop::BackAndForth});
}

std::vector<POS> TrialMapPanel::WayTo(POS cell) const {
    // The goal goes in first and the player's cell second. Walk and Go skip the front as the cell
    // he stands on, and Visit takes the back as the goal, so the order of these arguments matters.
    return mFindPath.FindPath(cell, mRolePos);
}

// The way is taken by value, since the walk outlasts the call. A way of one cell or none moves
// nothing and still counts as arrived.
Engine::Task<bool> TrialMapPanel::Walk(std::vector<POS> way) {
    constexpr float Speed = 1000;  // units of the map in a second
    Hop(true);
    for (size_t i = 1; i < way.size(); ++i) {
        const POS next = way[i];
        const Vector2 from = GetPos(mRolePos), to = GetPos(next);
        // The figure is mirrored by its scale. It faces right only when x grows; steps straight up
        // or down turn it left.
        if (mPlayer) mPlayer->SetLocalScale({mRolePos.mX < next.mX ? 1.0f : -1.0f, 1, 1});
        const Engine::Tween step =
            Engine::Tweens::Start(this, from, to, glm::distance(from, to) / Speed, Clock::Game,
                                  [this](Vector2 place) { PlaceRole(place); }, {.Ease = Engine::Ease::Linear});
        const Task<> arriving = step.Wait();  // also ends when the player loses the map on the way
        co_await arriving;
        if (!IsAlive()) co_return false;
        // Set on each arrival and not once at the end, because the next step starts from here. At
        // 1000 units a second, one cell of 128 takes 0.128 seconds.
        mRolePos = next;
    }
    Hop(false);
    co_return true;
}

// --- The view

void TrialMapPanel::LookAt(POS cell, bool follows) {
    const int32_t parameter = follows ? ParamId::IslandWalkScale : ParamId::IslandScale;
    const auto scale = ParamConfig::GetFloatList(parameter, ',').value_or(std::vector<float>());
    // The scale must be set before the position is worked out below, as both the offset and the
    // limits in MoveTo depend on it. With fewer than two numbers the present scale stays.
    if (scale.size() >= 2) Object().SetLocalScale({scale[0], scale[1], 1});
    Engine::Rectangle& map = *Engine::Rectangle::Of(Object());
    const Vector2 screen = Engine::Rectangle::Of(*Object().Parent())->Size();
    // Puts the cell's middle on that of the screen, as far as the limits allow. At scale 0.5, cell
    // (9, 25) lies at (608, 1632), so a screen of 1000 by 1600 asks for (-108, -832).
    UIMapDrag::MoveTo(map, screen * 0.5f - GetPos(cell) * Vector2(Object().LocalScale()));
}

void TrialMapPanel::ShowTips(POS cell, const std::string& text) {
    // The lambda captures nothing and takes its values as parameters: those are copied into the
    // coroutine, while captures would be gone with the lambda once this method returns.
    const auto show = [](Ref<TrialMapPanel> map, POS place, std::string words) -> FreeTask<> {
        const auto making = map->LoadGameObject("UIItem/map_ui_tips_text", map->m_icon_root);
        const Ref<SceneObject> node = co_await making;
        const auto label = node ? node->GetComponentInChildren<Text>() : Ref<Text>();
        if (!label) co_return;
        SetText(label, words);
        auto* rectangle = Engine::Rectangle::Of(*node);
        rectangle->SetAnchors({0, 0}, {0, 0});
        const Vector2 from = GetPos(place);
        Engine::Tweens::Start(node, from, from + Vector2(0, 200), 3, Clock::Real,
                              [rectangle](Vector2 at) { rectangle->SetAnchoredPosition(at); },
                              {.OnComplete = [node] { node->Destroy(); }});
        FormAnimations::FadeShow(node, true, {.mTime = 1, .mWaitTime = 2000});
    };
    show(this, cell, text);
}

}  // namespace VK_UI

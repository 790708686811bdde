#pragma once

#include "engine/UI/Dropdown.h"
#include "game/Screens/Arena/ArenaTools.h"
#include "game/Screens/Widgets/CitySoldierUIItem.h"
#include "game/Screens/Widgets/Draggable.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/ItemWidgets.h"

class BondArenaConfig;

namespace VK_UI {

class ArenaEditor;

// Lets the player drag a unit: out of a list, or from one place of the line-up to another.
class DragItemComponent final : public Engine::Component, public Draggable {
public:
    Engine::Ref<ArenaEditor> Editor;
    int32_t Unit = 0;            // 0 for nobody
    std::optional<size_t> From;  // the place where he stands

    void ReleaseReferences() override;

private:
    const Engine::SceneObject& DraggedNode() const override { return Object(); }
    bool CanDrag() const override { return Unit && Editor; }
    List InList() const override { return From ? List::None : List::Sideways; }
    void Lift(const Engine::PointerEvent& event) override;
    void Follow(const Engine::PointerEvent& event) override;
    void Drop(const Engine::PointerEvent& event) override;
};

// A place of a line-up, opened with its number. A tap sends away who stands there.
class KuangComponent final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Show(int32_t unit);  // or 0
    void OnTap(Call action) { AddClick(m_frame, std::move(action)); }
    DragItemComponent& Drag() { return *Object().GetOrAddComponent<DragItemComponent>(); }

    size_t mKuangId = 0;

private:
    static std::string BackNumByRank(::Rank rank);
    Bound<Image> m_db{this, "m_db"};
    Bound<Button> m_frame{this, "m_db"};
    Bound<SceneObject> rolePic{this, "rolePic"};
    Bound<Image> IconPic{this, "rolePic/IconPic"};
    Bound<Text> nameText{this, "rolePic/nameText"};
    Bound<Text> num{this, "rolePic/num"};
};

// A bond of callings: one that is active, opened with its row; the same in short, with an ArenaJiBanData; or all levels
// of one, with their rows.
struct ArenaJiBanData {
    const BondArenaConfig* Config = nullptr;
};
class ArenaJiBanUIItem final : public UIFormBase {
public:
    using Rows = std::vector<const BondArenaConfig*>;
    static std::vector<Rows> All();
    void OnInit(const Value& userdata) override;

private:
    void ShowIcon(const BondArenaConfig& bond);
    Bound<Image> m_zyicon{this, "m_zyicon"};
    Bound<Text> m_zyname{this, "m_zyname"};
    Bound<Text> m_zytiaojian{this, "m_zytiaojian"};
    Bound<Text> m_zydestext{this, "m_zydestext"};
};
// A bond has just come about. Opened with its row.
class ArenaJiBanUpUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    bool WaitsItsTurn() const override { return true; }

private:
    Bound<Button> m_db{this, "m_db"};
    Bound<SceneObject> m_JiHuo{this, "image/m_JiHuo"};
};

// What a line-up has: how many of each kind, who helps, and its bonds. A panel.
class ArenaSummary final : public UIFormBase {
public:
    void Show(const ArenaLineup::Units& units, const ArenaTools::Skills& help);

private:
    Bound<Text> m_yx{this, "m_yx"};
    Bound<Text> m_cq{this, "m_cq"};
    Bound<Text> m_ss{this, "m_ss"};
    Bound<Text> m_xy{this, "m_xy"};
    Bound<SceneObject> m_AidSkill{this, "m_AidSkill"};
    Bound<SceneObject> m_jiban{this, "m_jiban"};
};
// The window with the same at length, and all bonds that there are. A panel, too.
class ArenaDetail final : public UIFormBase {
public:
    void Open(const std::string& title, const ArenaLineup::Units& units, const ArenaTools::Skills& help);

private:
    Bound<Text> m_title{this, "m_title"};
    Bound<Button> m_shutDetail{this, "m_shutDetail"};
    Bound<Button> m_close1{this, "m_close1"};
    Bound<Text> m_limits{this, "m_limits"};
    Bound<SceneObject> m_AidSkillD{this, "m_AidSkillD"};
    Bound<SceneObject> m_JBD{this, "m_JBD"};
    Bound<SceneObject> m_JBDall{this, "m_JBDall"};
};

// Where the player makes a line-up: its nine places, and below them his heroes and soldiers, whom he drags there.
// Attack and defence are two screens over it.
class ArenaEditor : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    void Lift(int32_t unit, const Engine::PointerEvent& event);
    void Follow(const Engine::PointerEvent& event);
    void Drop(const DragItemComponent& dragged, const Engine::PointerEvent& event);

protected:
    const ArenaLineup::Units& Lineup() const { return m_units; }
    bool HasMore() const;                        // one of the player's units could join them
    void Load(const ArenaLineup::Units& units);  // in place of the present one
    void OpenDetail() { m_Detail->Open(Language("Arena_Own"), m_units, ArenaTools::HelpOf(m_units)); }
    virtual void Changed() = 0;  // the player has changed it
    static void ShowFrames(UIFormBase& form, const Ref<SceneObject>& places, const ArenaLineup::Units& units);

    Panel<ArenaDetail> m_Detail{this, "m_DetailUIForm"};

private:
    void Put(size_t place, int32_t unit);
    void Change(const ArenaLineup::Units& units);
    void Remove(int32_t unit);  // wherever he stands
    void ShowLineup();
    void LoadHeroAndSoldier();
    void LoadChoosePage();
    void MarkCards();
    void Listen(SceneObject& card, const Bound<Button>& face, const Bound<Button>& mark, int32_t unit);

    ArenaLineup::Units m_units{};
    Bound<Button> m_return{this, "m_return"};
    Panel<ItemPurse> m_rongyao{this, "UpPanel/m_rongyao"};
    Panel<ItemPurse> m_Juan{this, "UpPanel/m_Juan"};
    Bound<Image> m_mapicon{this, "m_mapicon"};
    Bound<Text> m_mapname{this, "m_mapname"};
    Bound<Text> m_mapdes{this, "m_mapdes"};
    Bound<Text> m_myranknum{this, "m_myranknum"};
    Bound<SceneObject> m_TuoRu{this, "m_TuoRu"};
    Panel<ArenaSummary> m_Summary{this, "m_mySummary"};
    Bound<Button> m_xiangxi{this, "m_xiangxi"};
    Bound<SceneObject> m_XiaChang{this, "m_XiaChang"};  // whoever is dropped there leaves the line-up
    Bound<SceneObject> m_hero{this, "m_XiaChang/m_hero"};
    Bound<SceneObject> m_soldier{this, "m_XiaChang/m_soldier"};
    Bound<Engine::Dropdown> m_DropdownZY{this, "m_XiaChang/m_DropdownZY"};
    Bound<Engine::Dropdown> m_DropdownLX{this, "m_XiaChang/m_DropdownLX"};
    Bound<Image> m_MoveImage{this, "m_MoveImage"};
};

}  // namespace VK_UI

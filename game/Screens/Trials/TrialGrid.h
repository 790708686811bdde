#pragma once

#include "game/Account/State/TrialRun.h"
#include "game/Screens/UIFormBase.h"
#include "game/Screens/Widgets/Draggable.h"

namespace Msg {
class CampBossInfo;
class TrialCampSoldier;
}  // namespace Msg

class SoldierConfig;
class HeroConfig;

namespace VK_UI {

// The bag of the camp: whoever is dropped on that node goes there.
class SoldierBagTag final : public Engine::Component {};

// A unit of the camp that the player drags to another place.
class TrialUnitItem : public UIFormBase, public Engine::PressHandler, public Draggable {
public:
    // For the screen around it. `Dropped` gets the place, 0 for the bag.
    Engine::Action<bool> Dragged;
    Engine::Action<uint32_t> Dropped;
    TrialRun::Unit trialSoldier;

    void OnPress(const Engine::PointerEvent&) override { SetShow(m_selected, trialSoldier && !banDrag); }
    void OnRelease(const Engine::PointerEvent&) override { SetShow(m_selected, false); }
    void GoBack();  // to where it lies
    void ReleaseReferences() override;

protected:
    bool banDrag = false;
    Bound<SceneObject> m_content{this, "m_content"};  // moves with the pointer
    Bound<SceneObject> m_selected{this, "m_selected"};

private:
    const SceneObject& DraggedNode() const override { return Object(); }
    bool CanDrag() const override;
    List InList() const override;
    void Lift(const Engine::PointerEvent& event) override;
    void Follow(const Engine::PointerEvent& event) override;
    void Drop(const Engine::PointerEvent& event) override;

    Engine::Vector2 m_lifted{0, 0};  // where it was then, on the screen
};

// A place of the camp, opened with its number and whether units can be moved there.
class TrialGridUIItem final : public TrialUnitItem {
public:
    using Place = std::pair<uint32_t, bool>;
    void OnInit(const Value& userdata) override;
    void Init(const TrialRun::Unit& unit);  // or nobody
    void ChangeUpgradeShow(bool show) { SetShow(m_upgrade, show); }
    // What the new star is worth, for a moment.
    void ShowUpgradeEffect(const Msg::TrialCampSoldier& unit);

    uint32_t mPlace = 0;

private:
    Bound<Image> m_state{this, "m_state"};
    Engine::BoundList<Image> m_figure{this, "m_content/m_figure{0}", 1, 3};
    Engine::BoundList<SceneObject> m_star{this, "m_rank/m_star{0}", 1, 3};
    Bound<SceneObject> m_upgrade{this, "m_upgrade"};
    Bound<Text> m_lvUp{this, "m_lvUp"};
};

// A unit in the bag, opened with it.
class SoldierUIItem final : public TrialUnitItem {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_Icon{this, "m_content/m_Icon"};
    Bound<Image> m_Rank{this, "m_content/m_Rank"};
    Bound<Image> m_Occ{this, "m_content/m_Occ"};
    Bound<Text> m_Name{this, "m_content/m_Name"};
    Engine::BoundList<SceneObject> m_star{this, "m_content/m_Level/m_star{0}", 1, 3};
    Bound<SceneObject> m_accountStar{this, "m_content/m_star"};  // outside the run
    Bound<Text> m_starNum{this, "m_content/m_star/m_starNum"};
};

// A place of a camp of enemies, opened with its number.
class TrialMonsterGridUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Init(const Msg::CampBossInfo& info);
    // Which places a large unit covers beside its own: 3 covers its neighbours, as far as there are any.
    static std::vector<uint32_t> GetSurroundingIndices(uint32_t place, uint32_t size);

    uint32_t mPlace = 0;

private:
    void ShowDes();

    Value m_unit;
    const char* m_description = "";
    Bound<Image> m_state{this, "m_state"};
    Bound<Button> m_check{this, "m_state"};
    Bound<SceneObject> m_content{this, "m_content"};
    Engine::BoundList<Image> m_figure{this, "m_content/m_figure{0}", 1, 3};
    Engine::BoundList<SceneObject> m_star{this, "m_rank/m_star{0}", 1, 3};
};

}  // namespace VK_UI

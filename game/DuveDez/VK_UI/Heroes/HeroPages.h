#pragma once

#include "game/DuveDez/VK_UI/UIFormBase.h"

class HeroConfig;
namespace VK_Base {
class HeroAttributeDetail;
}

// Pages of the hero's screen that only tell.
namespace VK_UI {

// What he is good at, and his numbers with all bonuses.
class HeroAttributePage final : public UIFormBase {
public:
    HeroAttributePage();
    void OnInit(const Value& userdata) override;
    void ShowHero(const HeroConfig& hero, const VK_Base::HeroAttributeDetail* detail);

private:
    struct Line {
        Line(HeroAttributePage* page, const std::string& node) : Name(page, node + "name"), Value(page, node) {}
        Bound<Text> Name, Value;
    };
    void ShowDetails(bool basic, bool advanced);

    std::vector<std::unique_ptr<Line>> mLines;
    Bound<Text> m_AtkDes{this, "m_AtkDes"};
    Bound<Text> m_DefDes{this, "m_DefDes"};
    Bound<Text> m_MoveDes{this, "m_MoveDes"};
    Bound<Text> m_HpDes{this, "m_HpDes"};
    Bound<Text> m_MoveSpeedDominate{this, "m_MoveSpeedDominate"};
    Bound<Text> m_characteristic{this, "m_characteristic"};
    // What the numbers mean.
    Bound<Button> m_AttributeDetail{this, "m_AttributeDetail"};
    Bound<Button> m_AdvancedPropertiesDetail{this, "m_AdvancedPropertiesDetail"};
    Bound<SceneObject> m_AttributeDetailArea{this, "m_AttributeDetailArea"};
    Bound<SceneObject> m_AdvancedPropertiesDetailArea{this, "m_AdvancedPropertiesDetailArea"};
    Bound<Button> m_ReActiveArea{this, "m_ReActiveArea"};
};

// The weapon that only this hero carries, with what each of its stars would give.
class ExcWeaponPage final : public UIFormBase {
public:
    void ShowHero(int32_t heroId);

private:
    Bound<Text> m_Weaponname{this, "m_Weaponname"};
    Bound<Image> m_ExcIcon{this, "m_ExcIcon"};
    Bound<Text> m_weijihuo{this, "m_weijihuo"};  // it isn't activated
    Engine::BoundList<SceneObject> m_star{this, "m_star{0}", 1, 5};
    Engine::BoundList<Text> m_starBase{this, "m_star{0}/Textbase", 1, 5};
    Engine::BoundList<Text> m_starSpecial{this, "m_star{0}/Textspecial", 1, 5};
    // How many weapons there are of those that the first star and the others need.
    Bound<Text> m_leftgreytext{this, "m_leftgreytext"};
    Bound<Text> m_rightgreytext{this, "m_rightgreytext"};
};

}  // namespace VK_UI

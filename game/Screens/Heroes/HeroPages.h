#pragma once

#include "game/Screens/Widgets/AttributePage.h"

class HeroConfig;
namespace VK_Base {
class HeroAttributeDetail;
}

// Pages of the hero's screen that only tell.
namespace VK_UI {

class HeroAttributePage final : public AttributePage<VK_Base::HeroAttributeDetail> {
public:
    HeroAttributePage();
    void ShowHero(const HeroConfig& hero, const VK_Base::HeroAttributeDetail* detail);

private:
    static const Shown Values[];
    Bound<Text> m_MoveSpeedDominate{this, "m_MoveSpeedDominate"};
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

#pragma once

#include "game/Screens/Equipment/GearColumn.h"
#include "game/Screens/Widgets/Choice.h"

namespace VK_UI {

// What the forge has just made, beside what a hero wears in its place if the player likes. Opened with the piece.
class EquipmentForgingUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    using Piece = VK_Base::Data::EquipmentInfo;

    void Contrast(bool shows);
    void ShowLeftHeroInfo();
    void ShowLeftEquipInfo(int32_t heroId);

    std::shared_ptr<Piece> m_piece;
    Choice<int32_t> m_hero;
    Panel<GearColumn> m_ItemPanel{this, "m_ItemPanel"};
    Bound<Button> m_confirmButton{this, "m_confirmButton"};
    Bound<Button> m_forgeButton{this, "m_forgeButton"};
    Bound<Button> m_contrastBtn{this, "m_contrastBtn"};
    Bound<SceneObject> m_EquipContrast{this, "m_EquipContrast"};
    Bound<SceneObject> m_HeroLIst{this, "m_EquipContrast/m_HeroLIst/Viewport/Content"};
    Bound<Button> m_CloseEquipLeft{this, "m_EquipContrast/m_CloseEquipLeft"};
    Panel<GearColumn> m_LeftPanel{this, "m_EquipContrast/m_LeftPanel"};
    Bound<SceneObject> m_NoHaveLeftEquip{this, "m_EquipContrast/m_NoHaveLeftEquip"};
};

}  // namespace VK_UI

#pragma once

#include "game/Screens/Equipment/GearColumn.h"
#include "game/Screens/Widgets/ItemWidgets.h"

namespace VK_UI {

// Raises a mythic piece of equipment with stones, one level or as many as there are stones for, and takes it back to
// level 1. A panel of EquipmentUIItem, which shows the result.
class MythPanel final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // `back` is what happens when the player leaves it.
    void Open(const VK_Base::Data::EquipmentInfo& piece, Call back);

private:
    // The base values now and at a level, as lines.
    std::string GetUpgrade(int32_t level) const;
    Task<> ForgeEquip(int32_t level);

    VK_Base::Data::EquipmentInfo m_piece;
    Panel<GearColumn> m_Piece{this, "m_Piece"};
    Bound<Button> m_CloseM{this, "m_CloseM"};
    Panel<ItemPurse> m_Stones{this, "m_Stones"};
    Bound<Text> m_LevelText{this, "m_LevelText"};
    // What shows as long as there is a next level, and what does at the highest.
    Bound<SceneObject> m_Arrow{this, "m_Arrow"};
    Bound<SceneObject> m_Next{this, "m_Next"};
    Bound<Text> m_Top{this, "m_Top"};
    Bound<Text> m_Lvup_LevelText{this, "m_Lvup_LevelText"};
    Bound<Text> m_Lvup_attribute{this, "m_Lvup_attribute"};
    Bound<Button> m_LvupBtn{this, "m_LvupBtn"};
    Bound<Text> m_Lvup_MaterialText{this, "m_Lvup_MaterialText"};
    Bound<Button> m_AllLvupBtn{this, "m_AllLvupBtn"};
    Bound<Button> m_LvReset_Btn{this, "m_LvReset_Btn"};
    // As far as it goes.
    Bound<SceneObject> m_Lvup_Tips{this, "m_Lvup_Tips"};
    Bound<Text> m_lv01{this, "m_Lvup_Tips/m_lv01"};
    Bound<Text> m_lv02{this, "m_Lvup_Tips/m_lv02"};
    Bound<Text> m_Imagedb{this, "m_Lvup_Tips/m_Imagedb"};
    Bound<Text> m_LvupStone{this, "m_Lvup_Tips/m_LvupStone"};
    Bound<Button> m_LButtonlv{this, "m_Lvup_Tips/m_LButtonlv"};
    Bound<Button> m_RButtonlv{this, "m_Lvup_Tips/m_RButtonlv"};
    // Back to level 1.
    Bound<SceneObject> m_Reset_Tips{this, "m_Reset_Tips"};
    Bound<Text> m_ItemResetNum{this, "m_Reset_Tips/m_ItemResetNum"};
    Bound<Text> m_Resetprice{this, "m_Reset_Tips/m_Resetprice"};
    Bound<Button> m_LButton{this, "m_Reset_Tips/m_LButton"};
    Bound<Button> m_RButton{this, "m_Reset_Tips/m_RButton"};
};

}  // namespace VK_UI

#pragma once

#include "game/Screens/UIFormBase.h"

// What a chapter of the story brings.
namespace VK_UI {

// How rare equipment is: a row, opened with its EquipRate. It also tells what the player's equipment, talents and cards
// add.
class EquipRewardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowUper();  // it rises

private:
    void ShowBonus(int32_t rank);

    bool isUper = false;
    Bound<Image> m_beforeDb{this, "m_beforeDb"};
    Bound<Text> m_RareName{this, "m_RareName"};
    Bound<Text> m_beforeNum{this, "m_beforeNum"};
    Bound<SceneObject> m_arrow{this, "m_arrow"};
    Bound<Image> m_nextDb{this, "m_nextDb"};
    Bound<Text> m_nextNum{this, "m_nextNum"};
    Bound<Text> m_upNum{this, "m_upNum"};
    Bound<Button> m_upButton{this, "m_upNum"};
    Bound<SceneObject> m_DesPanel{this, "m_DesPanel"};
    Bound<Text> m_zbup{this, "m_DesPanel/m_zbup"};
    Bound<Text> m_tfup{this, "m_DesPanel/m_tfup"};
    Bound<Text> m_tqkup{this, "m_DesPanel/m_tqkup"};
    Bound<Button> m_close{this, "m_DesPanel/m_close"};
};

// The rates of the player's chapter beside those of the next one, on the map.
class MapRewardUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OpenPanel();

private:
    Bound<Button> m_shadow{this, "m_shadow"};
    Bound<Button> m_Shut{this, "db/m_Shut"};
    Bound<Text> m_Cpt{this, "db/Image2/cpt/m_Cpt"};
    Bound<Text> m_NextCpt{this, "db/Image2/cpt/m_NextCpt"};
    Bound<SceneObject> m_EquipmentRate{this, "db/Image2/m_EquipmentRate/Viewport/Content"};
};

// A victory has raised them. Opened with the level.
class EquipRewardUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> m_shadow{this, "m_shadow"};
    Bound<SceneObject> m_ScrollView{this, "m_ScrollView/Viewport/Content"};
};

}  // namespace VK_UI

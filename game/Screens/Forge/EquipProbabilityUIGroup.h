#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// How rare equipment is: a row, opened with its EquipRate.
class EquipForgingUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Image> m_beforeDb{this, "m_beforeDb"};
    Bound<Text> m_RareName{this, "m_RareName"};
    Bound<Text> m_beforeNum{this, "m_beforeNum"};
};

// The rates of the player's chapter.
class EquipProbabilityUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OpenPanel();

private:
    Bound<Button> m_shadow{this, "m_shadow"};
    Bound<Button> m_Shut{this, "m_Shut"};
    Bound<SceneObject> m_EquipmentRate{this, "m_EquipmentRate/Viewport/Content"};
};

}  // namespace VK_UI

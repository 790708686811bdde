#pragma once

#include "engine/UI/Layout.h"
#include "engine/UI/ScrollView.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// What the screens of heroes and soldiers have in common: left all of them, in the middle the chosen one, and right
// pages about him.
class UnitScreen : public UIFormBase {
public:
    bool NeedClearMemory() const override { return true; }
    void OnClosing() override;

protected:
    // In OnInit, with all that the player has. Moving figures are made one after the other before they are needed.
    void Start(const std::vector<int32_t>& units);
    void ShowPortrait(int32_t unit);

    Bound<SceneObject> m_BigView{this, "m_BigView"};
    Bound<Engine::GridLayout> m_SoldierContent{this, "m_SoldierContent"};
    Bound<Image> m_Ocpimg{this, "m_Ocpimg"};
    Bound<Engine::ScrollView> m_SkillArea{this, "m_SkillArea"};

private:
    std::vector<std::string> m_figures, m_toPreload;
    Ref<AI::Timer> m_preloading;

    Bound<SceneObject> m_SmallView{this, "m_SmallView"};
    Bound<Button> m_OpenBigView{this, "m_OpenBigView"};
    Bound<Button> m_CloseBigView{this, "m_CloseBigView"};
    Bound<Image> m_Background{this, "m_Background"};
    Bound<SceneObject> m_Character{this, "m_Character"};
    Bound<Image> m_CharacterImg{this, "m_Character/m_CharacterImg"};
    Bound<Button> m_return{this, "m_return"};
};

}  // namespace VK_UI

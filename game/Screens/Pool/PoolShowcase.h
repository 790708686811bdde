#pragma once

#include "game/Account/State/PoolState.h"
#include "game/Screens/Pool/UnitFigure.h"

class PoolConfig;

namespace VK_UI {

// Whom a pool is about: in full size, with name and class, and alone on the screen when the player wants to see him.
class PoolShowcase final : public UIFormBase, PoolUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void ShowZanShiSoldier();
    void Reload();  // the figure, after another form had it
    void Greet();   // in his own voice

private:
    static int32_t UnitOf(const PoolConfig& pool);
    void ShowPlate(int32_t unit);
    void ShowUp(const PoolConfig& pool);
    void ShowSSRAnimation();
    void EndSSRAnimation();

    int32_t m_unit = 0;
    Bound<Image> m_character{this, "m_character"};  // the landscape
    Panel<UnitFigure> m_Figure{this, "m_character/m_Figure"};
    Bound<Button> m_AnimationCloseButton{this, "m_AnimationCloseButton"};
    Bound<SceneObject> m_characterName{this, "m_characterName"};
    Bound<Text> m_Name{this, "m_characterName/m_Name"};
    Bound<Image> m_Ocpimg{this, "m_characterName/m_Ocpimg"};
    Bound<Text> m_Ocptext{this, "m_characterName/m_Ocptext"};
    Bound<Image> m_Rankimg{this, "m_characterName/m_Rankimg"};
    Bound<Image> m_Qpanel{this, "m_characterName/m_Qpanel"};
    Bound<Button> m_SoldierDesBtn{this, "m_SoldierDesBtn"};
    Bound<Button> m_playVideo{this, "m_playVideo"};
    Bound<SceneObject> m_up{this, "m_up"};
};

}  // namespace VK_UI

#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The hero's level, how fast the battle runs, and what of it the player wants to see and feel.
class PlayerMessAreaUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;

    // "1", "1.5" or "2". For any other text the answer is false; on wish the battle then runs at 1.
    bool ResetGameSpeed(const std::string& speedSet, bool errorStringParamApply1);

private:
    void NextSpeed();
    void ShowSwitches();
    void GiveExpToLevel7();

    std::pair<int32_t, int32_t> m_Shown{-1, -1};  // level and experience
    bool m_IsGiveExpToLevel7 = false;
    Bound<Engine::Slider> m_PlayerLevelBar{this, "m_PlayerLevelBar"};
    Bound<Text> m_Level{this, "m_PlayerLevelBar/m_Level"};
    Bound<Button> m_GameSpeed{this, "m_GameSpeed"};
    Bound<Text> m_GameSpeedText{this, "m_GameSpeed/m_GameSpeedText"};
    Bound<Button> m_DamageWord{this, "m_DamageWord"};
    Bound<SceneObject> m_damageWordHide{this, "m_DamageWord/m_damageWordHide"};
    Bound<Button> m_Vibrate{this, "m_Vibrate"};
    Bound<SceneObject> m_VibrateHide{this, "m_Vibrate/m_VibrateHide"};
};

}  // namespace VK_UI

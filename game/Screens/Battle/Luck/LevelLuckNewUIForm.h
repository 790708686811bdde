#pragma once

#include "game/Account/State/LuckState.h"
#include "game/Screens/Battle/BattleWindow.h"

class LuckConfig;

namespace VK_UI {

// The player takes one of three cards of luck, which hold for the whole battle. Opened with the list from which they
// are drawn. Whatever else asks for it meanwhile follows in the same window.
class LevelLuckNewUIForm final : public BattleChoice, public LevelLuckNewUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void Close(const Value& userdata = {}, bool bUseAnimation = true) override;

private:
    void ForgetWaiting() override;
    void LoadLuckSelect();

    std::vector<const LuckConfig*> LuckConfigs, m_Shown;
    bool m_IsChosen = false;
    Bound<SceneObject> m_LuckSelect{this, "m_LuckSelect"};
    Bound<Button> m_RefreshButton{this, "m_RefreshButton"};
    Bound<Text> m_RefreshTime{this, "m_RefreshButton/m_RefreshTime"};
    Bound<SceneObject> m_LevelLuckUIFormRookieGuide{this, "m_LevelLuckUIFormRookieGuide"};
};

}  // namespace VK_UI

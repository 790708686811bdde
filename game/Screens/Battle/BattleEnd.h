#pragma once

#include "game/Screens/Battle/BattleWindow.h"

namespace VK_UI {

// Base of the screens at the end of a battle: who has done most in it, and the way back to the lobby.
class BattleEnd : public BattleWindow {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;
    void ClosePanel();  // to the lobby

protected:
    void ShowMvp(bool speaks);
    // Lets a tap lead to the lobby, once the player has seen what stands here: taps that were meant for a story or for
    // the battle still come when the result does.
    void LetLeave(std::initializer_list<Ref<Button>> taps);
    virtual void Leave() { ClosePanel(); }

private:
    Bound<Image> m_bg{this, "m_bg"};
    Bound<Image> m_SoldierUI{this, "m_SoldierUI"};
    Bound<SceneObject> m_Mvp{this, "MvpBg"};
    Bound<Text> m_MvpName{this, "MvpBg/m_MvpName"};
};

}  // namespace VK_UI

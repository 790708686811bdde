#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Base of the windows for which the battle stands still: from their opening until they have gone, whatever closes them.
// What moves in them runs on the real clock.
class BattleWindow : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;
};

// Offers the player something. Of several that come together he sees one after the other, and after the pause those
// that come during it: a battle royale goes on behind that.
//
// He closes it with its animation. A close without one is forced: the battle ends, or he gives it up. Then what waits
// behind the window is forgotten, too.
class BattleChoice : public BattleWindow {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;
    void OnClose(const Value& userdata) override;
    void Close(const Value& userdata = {}, bool bUseAnimation = true) override;
    static void CloseAll();  // forced
    // They wait unseen for another choice, which has its time.
    static void HoldBack(bool holds);

protected:
    virtual void ForgetWaiting() {}
    // In place of AddClick. It comes in the midst of a fight, and a tap that was meant for that chooses nothing.
    void AddChoice(const Ref<Button>& button, ClickAction action);

private:
    Bound<Button> m_Setting{this, "m_Setting"};
};

}  // namespace VK_UI

#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

class BattleEnd;

// After a defeat: where the player can become stronger. Each way leads there through the lobby. A panel.
class WaysUp final : public UIFormBase {
public:
    Ref<Button> Show(BattleEnd& result);  // the first way that makes the army stronger now

private:
    Bound<Button> m_gotoCity{this, "m_gotoCity"};
    Bound<Button> m_gotoUp{this, "m_gotoUp"};
    Bound<Button> m_gotoEquip{this, "m_gotoEquip"};
    Bound<Button> m_gotoTalent{this, "m_gotoTalent"};
    Bound<Button> m_gotoSoldier{this, "m_gotoSoldier"};
    Bound<Button> m_gotoPool{this, "m_gotoPool"};
};

}  // namespace VK_UI

#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Offers gold diamonds for the diamonds that a summoning still needs; it is opened with their number.
class DiamondTipUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Task<> Exchange(int32_t gold);

    int32_t m_gold = 0;  // what he is offered
    Bound<Button> m_shutTip{this, "m_shutTip"};
    Bound<Text> m_jinNum{this, "TipsFrame/m_content/m_jinNum"};
    Bound<Text> m_zuanNum{this, "TipsFrame/m_content/m_zuanNum"};
    Bound<Button> m_OK{this, "TipsFrame/m_OK"};
    Bound<Button> m_CancelBtn{this, "TipsFrame/m_CancelBtn"};
    Bound<Button> m_close{this, "TipsFrame/m_close"};
};

}  // namespace VK_UI

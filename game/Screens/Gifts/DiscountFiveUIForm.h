#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Tells a new player, once, what the shop has for him. The shop's tutorial goes on behind it.
class DiscountFiveUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Task<> Acknowledge();
    Bound<Button> m_Button_click{this, "m_Button_click"};
};

}  // namespace VK_UI

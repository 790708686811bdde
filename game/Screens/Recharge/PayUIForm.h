#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The ways to pay, as the server numbers them.
enum class ZfType : uint32_t { eZFB = 1, eWx = 2 };

struct PayUIParam {
    int32_t mRechageAllConfigID = 0;
    std::function<void(bool bOK, ZfType type)> mBuyCall;  // called once, whatever closes the window
};

// Asks how the player wants to pay.
class PayUIForm final : public UIFormBase {
public:
    // Nothing when he doesn't.
    static Task<std::optional<ZfType>> Choose(int32_t rechargeAllID);

    void OnInit(const Value& userdata) override;
    void OnClosing() override { Decide(false); }

private:
    void Decide(bool bOK);

    PayUIParam mParam;
    Bound<Text> m_RechargeItem{this, "m_RechargeItem"};
    Bound<Text> m_Price{this, "m_Price"};
    Bound<Engine::ToggleGroup> m_way{this, "m_way"};
    Bound<Engine::Toggle> m_ToggleZfb{this, "m_way/m_ToggleZfb"};
    Bound<Engine::Toggle> m_ToggleWx{this, "m_way/m_ToggleWx"};
    Bound<Button> m_Confirm{this, "m_Confirm"};
    Bound<Button> m_close{this, "m_close"};
};

}  // namespace VK_UI

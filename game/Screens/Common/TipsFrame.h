/*
 * Declares a text window that is opened through its static Show calls, and the event that tells of
 * its closing.
 */
#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A longer text that the player closes.
inline constexpr AI::Event<> TipsClosed{"SHOW_TIPS_ONCLOSE"};
class TipsFrame final : public UIFormBase {
public:
    static void Show(const std::string& text);
    // The number serves as the key of the text: 283 looks up Language("283").
    static void Show(int32_t textID) { Show(Language(std::to_string(textID))); }
    static void ShowAgeTips() { Show(283); }
    static void ShowRechargeTips() { Show(285); }

    void OnInit(const Value& userdata) override;
    void OnClosing() override;

private:
    Bound<Button> m_shut{this, "m_shut"};
    Bound<Text> m_text1{this, "Image/m_text1"};
    Bound<Button> m_RButton{this, "Image/m_RButton"};
};

}  // namespace VK_UI

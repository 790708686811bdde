#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

struct TipsData {
    std::string str;
    float time = 2;  // seconds
    ENGINE_RECORD(TipsData, str, time)
};

// A line of text that goes by itself. Most come from UIFormBase::ShowTips.
class TipsUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    bool Says(std::string_view text) const;

private:
    Bound<Engine::Rectangle> m_Line{this, "Line"};
    Bound<Text> m_TipStr{this, "Line/m_TipStr"};
};

}  // namespace VK_UI

#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

struct ChoosenPageDetail {
    std::string Title, Des;
    ClickAction leftButton, rightButton;
    Engine::Ref<UIFormBase> Asker;
};

// A question with two answers. What they do closes it, and so does the end of the form that asks.
class ChoosenPageUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_Title{this, "m_Title"};
    Bound<Text> m_Des{this, "m_Des"};
    Bound<Button> m_LButton{this, "m_LButton"};
    Bound<Button> m_RButton{this, "m_RButton"};
};

}  // namespace VK_UI

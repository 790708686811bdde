#pragma once

#include "game/Screens/UIFormBase.h"

// Windows whose whole content is their template: tutorials open, fill and close them.
namespace VK_UI {

class HeroTalkGuideUIForm final : public UIFormBase {};

// A question with two answers.
class FrameUIForm final : public UIFormBase {
public:
    Bound<Text> m_text{this, "Image/m_text"};
    Bound<Text> m_text1{this, "Imagedb/m_text1"};
    Bound<Button> m_LButton{this, "m_LButton"};
    Bound<Text> m_text2{this, "m_LButton/m_text2"};
    Bound<Button> m_RButton{this, "m_RButton"};
    Bound<Text> m_text3{this, "m_RButton/m_text3"};
};

}  // namespace VK_UI

#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Attribute.h"

namespace Msg {
class ChatInfo;
}  // namespace Msg

namespace VK_UI {

class HeroIconUIitem;

// Lends a soldier to somebody who has asked for help in a chat. Opened with his message, which then tells whom he got.
class ChooseHelpUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    void LoadSoldier(VK_Base::Occupation occupation);
    void Choose(const Ref<HeroIconUIitem>& card);
    Task<> Lend();

    std::shared_ptr<Msg::ChatInfo> mChatInfo;
    Ref<HeroIconUIitem> ChoosenHeroIconUIitem;
    Bound<SceneObject> m_helpListScrollView{this, "m_helpListScrollView/Viewport/Content"};
    Bound<Text> m_Nobody{this, "m_Nobody"};
    Bound<Button> m_ConfirmButton{this, "m_ConfirmButton"};
    Bound<Button> m_CloseButton{this, "m_CloseButton"};
    // One class, or all of them.
    Bound<Button> m_Dropdown{this, "m_Dropdown"};
    Bound<Text> m_CurrentLabel{this, "m_Dropdown/m_CurrentLabel"};
    Bound<SceneObject> m_Template{this, "m_Template"};
    Bound<Button> m_All{this, "m_Template/m_All"};
    Engine::BoundEnum<Button, VK_Base::Occupation> m_Classes{
        this, "m_Template/m_{0}", {VK_Base::Occupation::Special, VK_Base::Occupation::Null, VK_Base::Occupation::Max}};
};

}  // namespace VK_UI

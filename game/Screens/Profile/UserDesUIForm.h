#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Another player, opened with his Msg::CommonPlayerInfo. The others can become friends, friends can be talked to.
class UserDesUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> m_close{this, "m_close"};
    Bound<Image> m_head{this, "Card/m_head"};
    Bound<Image> m_Frame{this, "Card/m_Frame"};
    Bound<Text> m_username{this, "Card/m_username"};
    Bound<SceneObject> m_Title{this, "Card/m_Title"};
    Bound<Text> m_cityLv{this, "Card/m_cityLv"};
    Bound<Button> m_AddFriend{this, "Card/m_AddFriend"};
    Bound<Button> m_Grey{this, "Card/m_Grey"};
};

}  // namespace VK_UI

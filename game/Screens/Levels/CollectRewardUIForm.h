#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Whom the player has overtaken with a resource level, and what he gets for it. Opened with the server's answer to the
// end of the battle.
class CollectRewardUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> m_Bg{this, "m_Bg"};
    Bound<Text> m_LevelName{this, "m_LevelName"};
    Bound<Text> m_FriendName{this, "m_FriendName"};
    Bound<SceneObject> m_InAll{this, "m_InAll"};
    Bound<Text> m_num{this, "m_num"};
    Bound<SceneObject> m_HeadScroll{this, "m_HeadScroll"};
    Bound<SceneObject> m_ItemScroll{this, "m_ItemScroll"};
};

}  // namespace VK_UI

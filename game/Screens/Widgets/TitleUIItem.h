#pragma once

#include "game/Screens/UIFormBase.h"

class TitleConfig;

namespace VK_UI {

// A player's title, opened with its boxed row. On the player's own page those that he hasn't got are locked.
class TitleUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    const TitleConfig* mConfig = nullptr;

    // For the screen around it.
    Bound<Button> mButton{this, "m_db/m_Text"};
    Bound<Image> mChoose{this, "m_choose"};
    Bound<Image> mRed{this, "m_Red"};

private:
    Bound<Image> m_db{this, "m_db"};
    Bound<Text> m_Text{this, "m_db/m_Text"};
    Bound<Image> m_Lock{this, "m_Lock"};
};

// The title with this id, in place of what the node holds; 0 for none.
void ShowTitle(UIFormBase& form, const Engine::Ref<Engine::SceneObject>& place, int32_t title);

}  // namespace VK_UI

#pragma once

#include "game/Account/State/HeroState.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"

namespace VK_UI {

// Chooses who stands on the hub. Opened with a ChooseSoldierData, it chooses the soldier for a place in the line-up.
class ChangeCharacterUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    void ShowAll();
    void ShowSoldiersFor(const ChooseSoldierData& place);
    void Choose(const Ref<HeroIconUIitem>& card);
    FreeTask<> MarkSeen(Ref<HeroIconUIitem> card);
    void Confirm();
    void Confirm(const ChooseSoldierData& place);

    Ref<HeroIconUIitem> ChoosenHeroIconUIitem;

    Bound<Text> m_Title{this, "m_Title"};
    Bound<Text> m_TitleLine{this, "m_TitleLine"};
    Bound<SceneObject> m_HeroList{this, "m_HeroListScrollView/m_HeroList"};
    Bound<SceneObject> m_Nobody{this, "m_Nobody"};
    Bound<Button> m_SelectHeroButton{this, "m_SelectHeroButton"};
    Bound<Button> m_CloseButton{this, "m_CloseButton"};
};

}  // namespace VK_UI

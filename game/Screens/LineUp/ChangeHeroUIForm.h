#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Screens/Widgets/Choice.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"

namespace VK_UI {

// Chooses a hero: for the line-up when it is opened with the id of its present one, who fights when it is opened with
// true. Opened with anything else, it chooses a hero or soldier for the main screen.
class ChangeHeroUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    enum class For : uint8_t { LineUp, Battle, MainScreen };
    void ShowCard(HeroIconUIitem& card, int32_t id);
    void Confirm(For purpose);

    int32_t m_present = 0;
    Choice<int32_t> m_choice;

    Bound<Button> m_SelectHeroButton{this, "m_SelectHeroButton"};
    Bound<SceneObject> m_HeroListScrollView{this, "m_HeroListScrollView"};
    Bound<Button> m_CloseButton{this, "m_CloseButton"};
};

}  // namespace VK_UI

#pragma once

#include "game/Account/State/BattleFormData.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The colours that the whole screen of a battle takes while such skills work.
class TintUIGroup final : public UIFormBase {
public:
    void Fade(ScreenTint tint, float alpha, float seconds);
    // The same for any other graphic, in game time.
    static void Fade(const Ref<Engine::Graphic>& graphic, float alpha, float seconds, Call end = {});
    // The hero has been hit: the edges of the screen are red for a while.
    static void ShowHurt(UIFormBase& form, const Ref<Image>& edges);

private:
    Engine::BoundEnum<Image, ScreenTint> m_Tint{this, "m_{0}"};
};

}  // namespace VK_UI

#include "game/Screens/Tools/OnceSeen.h"

#include "engine/Core/Time.h"
#include "engine/UI/Curtain.h"
#include "game/Screens/UIRoot.h"

namespace VK_UI {

void ClickOnceSeen(UIFormBase& form, std::vector<Engine::Ref<Engine::Button>> buttons, ClickAction action,
                   double seconds) {
    if (seconds <= 0) {
        for (const auto& button : buttons) UIFormBase::AddClick(button, action);
        return;
    }
    form.After(0, UIFormBase::Clock::Real, [=, &form] {
        constexpr float Glance = 0.05f;  // nobody sees more of a frame that takes longer
        const bool isSeen = !Engine::Curtain::IsDown(form.Object()) && !UIRoot::IsCovered();
        ClickOnceSeen(form, buttons, action,
                      isSeen ? seconds - std::min(Engine::Time::UnscaledDelta(), Glance) : seconds);
    });
}

}  // namespace VK_UI
